#include "Scenes/outgame/Offers.h"

#include "Data/Characters/Character.h"
#include "Data/Language/Language.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Hero.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_button.h"

namespace Offers {

std::string First(std::string_view whatToDo) {
  return Format(data_language::Get_element("toast", "needStageFloorToEnter"), whatToDo);
}

std::string NotYet(const UnlockCondition& lock) {
  const bool isOpen = User::userData->task->Get_isCleared(lock.unlockTask, lock.unlockProgress);
  return isOpen ? std::string() : First(UserData::Task::WhatOpens(lock));
}

std::string NotYet(std::string_view unlockCode) {
  const bool isOpen = User::userData->unlockInfo->Get_IsUnlocked(unlockCode);
  return isOpen ? std::string() : First(UserData::Task::WhatOpens(data::unlockInfo().ConditionOf(unlockCode)));
}

std::string LockOfFunction(std::string_view unlockCode) {
  if (User::userData->unlockInfo->Get_IsUnlocked(unlockCode)) return {};
  return Format(data_language::Get_element("global", "unlockInfo_function"),
                UserData::Task::WhatOpens(data::unlockInfo().ConditionOf(unlockCode)));
}

std::string LockOfHero(const data_character_element_hero& hero) {
  if (User::userData->hero->Get_element(&hero)->Get_isUnlocked()) return {};
  return Format(data_language::Get_element("global", "unlockInfo_hero"),
                UserData::Task::WhatOpens({hero.unlockTask(), hero.unlockProgress()}));
}

bool ShowUnlessLocked(const std::string& lock, Node& content, Node& locked, engine::Text& reason) {
  content.SetActive(lock.empty());
  locked.SetActive(!lock.empty());
  reason.SetText(lock);
  return lock.empty();
}

Color PriceColor(bool isAffordable) { return AmountColor(!isAffordable); }

const std::string& TooLittleOf(std::string_view currency) {
  return data_language::Get_element("label", Concat("tooLittle.", currency));
}

void ShowPayable(ui_button& button, bool isPayable, std::string_view currency) {
  button.Set_Lock(isPayable ? std::string() : TooLittleOf(currency));
}

Color ButtonInk(bool canPress) { return ColorPalette::GetColor(canPress ? "text_paper" : "tomato_deep"); }

void ShowEquip(ui_button& button, engine::Text& label, bool isWorn) {
  button.interactable = !isWorn;
  label.SetText(data_language::Get_element("global", isWorn ? "equiping" : "equip"));
  label.SetColor(ButtonInk(!isWorn));
}

bool HasRoomFor(const RewardItem& gift) {
  const UserData& user = *User::userData;
  const char* full = nullptr;
  if (gift.stamina && !user.stamina->Can_Add_Additional(1)) full = "stamina_add_isFull";
  if (gift.Get_CurruncyValue("normal_timeSkip") && !user.currency->timeSkip()->Can_Add(1)) full = "timeSkip_isFull";
  if (full) outgame::Ui().toast->Print_LanguageCode(full);
  return !full;
}

std::string Total(std::string_view stat) { return Concat(data_language::Get_element("global", "total"), " : ", stat); }

float ShareOfNextLevel(const user_element::Collection& card) {
  const int need = card.Get_IsMaxLv() ? 0 : card.Get_NeedAmount_Upgrade();
  return card.ownAmount >= need ? 1 : static_cast<float>(card.ownAmount) / static_cast<float>(need);
}

}  // namespace Offers
