/*
 * Passes requests on to the outgame scene while it exists. Without it the requests do nothing, and
 * `HasRoomFor` answers yes.
 */
#include "Scenes/town/town_screen.h"

#include "Engine/Core/Enum.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/hud/outgame_ui_longclick.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Progress/UnlockInfo.h"

namespace town_screen {

bool Exists() { return outgame::ins; }

// `Door` and `ViewType` are matched by enumerator name, not by number, so a door needs a view of
// the same name, and renaming one means renaming the other.
void Open(Door door, const Value& value) {
  if (Exists()) outgame::ins->Swap_View(engine::ParseEnum<outgame::ViewType>(engine::EnumName(door)).value(), value);
}

void ShowReward(const RewardResult& result) {
  if (Exists()) outgame::ins->ShowReward(result);
}

void ShowCoupons(int amount) {
  if (Exists() && !User::userData->unlockInfo->Get_IsUnlocked("gacha"))
    outgame::Ui().toast->Print_LanguageCode("coupons_found", {amount});
}

bool HasRoomFor(const RewardItem& gift) { return !Exists() || Offers::HasRoomFor(gift); }

void ShowRing(float progress, Vec2 screenPoint) {
  if (!Exists()) return;
  outgame_ui_longclick& ring = *outgame::Ui().longclick;
  ring.Show();
  ring.SetProgress(progress);
  ring.UpdatePos({screenPoint, 0});
}

void HideRing() {
  if (Exists()) outgame::Ui().longclick->Hide();
}

}  // namespace town_screen
