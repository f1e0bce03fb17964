#include "Data/Loading/Keys.h"

#include <algorithm>

bool data::detail::MayBeNegative(std::string_view key) {
  static constexpr std::string_view kSigned[] = {"value",
                                                 "rawValue",
                                                 "xAmount",
                                                 "yAmount",
                                                 "priority",
                                                 "reorderWeight",
                                                 "maxStack",
                                                 "maxMonsterLimit",
                                                 "number",
                                                 "typeID",
                                                 "monsterCombatPowerAddRate"};
  return std::find(std::begin(kSigned), std::end(kSigned), key) != std::end(kSigned);
}
