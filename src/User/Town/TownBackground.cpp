/*
 * Unlocks town backgrounds by points, which are recounted from the owned skins at each call rather
 * than stored.
 */
#include "User/Town/TownBackground.h"

#include "Engine/Describe/Describe.h"
#include "User/Belongings/Skin.h"

namespace user_element {

void TownBackground::Describe(engine::Class<TownBackground>& c) { MEMBERS(confirmed); }

int TownBackground::Get_CurrentPoint() const {
  // Summed in 64 bits before the clamp. A skin of level 3 with a currencyNum of 20 adds 60.
  int64_t points = 0;
  for (const Skin* skin : root->skin->Held()) {
    const auto* row = skin->lv >= 1 ? skin->playable() : nullptr;
    if (row && row->style == myData->style) points += int64_t{skin->lv} * row->currencyNum();
  }
  return ClampedAmount(points);
}

bool TownBackground::Get_IsUnlocked() const {
  return myData->needPoints == 0 || Get_CurrentPoint() >= myData->needPoints;
}

// May exceed 1: 150 points of 100 give 1.5.
float TownBackground::Get_CurrentPointFillRate() const {
  return myData->needPoints == 0 ? 1 : static_cast<float>(Get_CurrentPoint()) / static_cast<float>(myData->needPoints);
}

void TownBackground::Set_Confirmed() {
  // Confirming happens once; repeats and locked backgrounds raise no event.
  if (confirmed || !Get_IsUnlocked()) return;
  confirmed = true;
  OnChanged.Invoke();
}

}  // namespace user_element

void UserData::TownBackground::Describe(engine::Class<TownBackground>& c) { MEMBERS(dic); }
