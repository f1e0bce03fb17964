/*
 * Adds up rank rows and puts single rows into words. A sum takes each row whose rank has been
 * reached, and the dynamic type of the row decides whether it belongs to a stat or to a skill.
 * RankInfoField lets a fight component use such a sum in place of a fixed number.
 */
#include "Data/Characters/RankInfo.h"

#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Utilities/Text/Format.h"

using namespace data::lookups;

RECORD_KEYS(RankInfo, rank, variable, value)
KIND_KEYS(RankInfo_stat, RankInfo)
KIND_KEYS(RankInfo_skill, RankInfo, skillName)
RECORD_KEYS(RankInfoField, fromRankInfo, statID, rawValue)

namespace {

const std::string& PatternOf(std::string_view kind, const RankInfo& row) {
  // The sign chooses the sentence, and the callers print the number without it: a stat row for
  // defense with -5 uses stat.defense.minus and shows 5. A value of 0 counts as minus.
  return Text("rankInfo", engine::Concat(kind, ".", row.variable, row.value > 0 ? ".plus" : ".minus"));
}

}  // namespace

RankInfo_stat::RankInfo_stat(int rank, std::string variable, float value)
    : RankInfo(rank, std::move(variable), value) {}

std::string RankInfo_stat::ToString_info() const { return Format(PatternOf("stat", *this), std::abs(value)); }

RankInfo_skill::RankInfo_skill(int rank, std::string skillName, std::string variable, float value)
    : RankInfo(rank, std::move(variable), value), skillName(std::move(skillName)) {}

std::string RankInfo_skill::ToString_info() const {
  return Format(PatternOf("skill", *this), Text("skill", skillName), std::abs(value));
}

// With rows of 10 at rank 1, 5 at rank 3 and 5 at rank 5, rank 4 gives 15. No matching row gives
// 0. Skill rows are passed over even if they have the same variable.
float RankInfoListExtension::Get_Value(const RankInfoList& list, int rank, std::string_view variable) {
  float sum = 0;
  for (const auto& row : list) {
    if (row->rank <= rank && row->variable == variable && dynamic_cast<const RankInfo_stat*>(row.get()))
      sum += row->value;
  }
  return sum;
}

float RankInfoListExtension::Get_Value(const RankInfoList& list, int rank, std::string_view characterName,
                                       std::string_view skillName, std::string_view variable) {
  // Rows carry the whole id, so the two halves are joined once before the loop.
  const std::string skillID = engine::Concat(characterName, "_", skillName);
  float sum = 0;
  for (const auto& row : list) {
    const auto* ofSkill = dynamic_cast<const RankInfo_skill*>(row.get());
    if (ofSkill && row->rank <= rank && ofSkill->skillName == skillID && row->variable == variable) sum += row->value;
  }
  return sum;
}

float RankInfoField::GetValue(const IRankedCharacter* characterActor) const {
  // A fixed number needs no character, so null is fine up to here. Beyond this line a missing
  // character is logged and counts as 0.
  if (!fromRankInfo) return rawValue;
  if (!characterActor || !characterActor->data_character()) {
    engine::LogError("This is not a character actor!");
    return 0;
  }
  return characterActor->data_character()->Get_RankInfo_Stat(characterActor->CharacterRank(), statID);
}
