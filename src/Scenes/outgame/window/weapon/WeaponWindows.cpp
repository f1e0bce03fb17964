/*
 * Runs two windows that lead into weapon fights: a ladder of floors turned page by page, and a
 * weekly boss. Each redraws from user data in OnChanged, passing its floor's world effects and
 * style to the party selector. Starting a fight follows one path in both: check that someone goes,
 * build the fight with the screen to return to, fill in floor style, monster level and effects,
 * then let AskIfNotFull run the start. The ladder's state is currentPage; the weekly window
 * remembers the floor and the week it was opened in.
 */
#include "Scenes/outgame/window/weapon/WeaponWindows.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/Stages/WeaponStage.h"
#include "Data/Stages/WeeklyBoss.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/widgets/ui_counters.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"
#include "User/Belongings/Weapon.h"
#include "User/Growth/CombatPower.h"
#include "User/Stages/WeeklyBosses.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

// Each is the name of a window and of its party.
constexpr const char *kWeaponStage = "weaponStage", *kWeeklyWeapon = "weeklyBossWeapon";

// Gives one effect or none. A code that is not found, or that names another kind of character row,
// ends as null and so as an empty list.
WorldEffectList TroublesOf(const UserData::WeeklyBossWeaponV2::FloorInfo& floor) {
  const auto* row =
      dynamic_cast<const data_character_element_worldeffect*>(data::character().Find(floor.worldEffectCode));
  return row ? WorldEffectList{row} : WorldEffectList{};
}

}  // namespace

// The ladder of the kitchen tools, one floor a page, up to the first that is not cleared.
class outgame_ui_overlayWindow_weaponStage : public Observer_MultiRefresher,
                                             public IPrefabInitializable,
                                             public IOn_Esc {
 public:
  FIELDS(Observer_MultiRefresher, pooler_worldEffect, text_stagetitle, text_pageTitle, img_pageImage,
         text_fight_combatPower, img_fight_combatPower, text_pageMonsterInfo, text_monsterName, obj_reward_curreny,
         obj_reward_currecny_isDone, text_reward_curreny, obj_reward_weapon, obj_reward_weapon_isDone,
         img_reward_weapon, text_reward_weapon, party, button_page_before, button_page_next, OnClick_Page_Before,
         OnClick_Page_Next, OnClick_Start);

  void Initialize(const Value& value) override {
    AppServices::Play_SFX("outgame/sfx_wood_low");
    // Without a page in the value currentPage is left alone, and OnChanged falls back to the
    // weapon level if it is unset.
    if (const auto page = value.As<int>()) ChangePage(*page);
  }

  void ChangePage(int page) {
    currentPage = page;
    OnChanged();
  }

  void OnClick_Page_Before() {
    // An unset page must be ruled out first, since Turn dereferences it.
    if (currentPage && *currentPage >= 1) Turn(-1);
  }

  void OnClick_Page_Next() {
    // The limit is worked out anew on each click, so a risen weapon level opens the next page at
    // once.
    if (currentPage && *currentPage < Get_MaxPage()) Turn(1);
  }

  void OnClick_Start() {
    if (SettingOff::NobodyGoes(kWeaponStage)) return;
    const data_weaponStage::FloorInfo& floor = Floor();
    FightData::Given fight = SettingOff::WithParty(
        kWeaponStage,
        {.view = outgame::ViewType::home, .overlayWindow = kWeaponStage, .overlayWindowInitData = *currentPage},
        [](outgame::InitUIState& screens, bool isRewarded) {
          // After a rewarded fight the page number is dropped, so the window is not sent back to
          // the floor just fought. Otherwise the player returns to the same page.
          if (isRewarded) screens.overlayWindowInitData = {};
        });
    fight.floorStyle = data::floorstyle().Get_element(floor.floorStyle);
    fight.monsterLv = floor.monsterLv;
    fight.worldEffects = floor.Get_worldEffect();
    fight.afterStories = floor.stories_afterFight();
    fight.subOptions = std::make_shared<FightData::SubOptions_Weapon>(*currentPage);
    // The fight is moved away here, so every field has to be filled in before this line.
    SettingOff::AskIfNotFull(kWeaponStage, SettingOff::StoriesThenFight(std::move(fight), floor.stories_beforeFight()));
  }

  void On_Esc() override { GetNode().SetActive(false); }

 private:
  static int WeaponLv() { return User::userData->weapon->Get_WeaponLv(); }
  // The weapon level is also the number of the first floor not cleared. With level 3 and a
  // maxFloor of 10, pages 0 to 3 can be opened; at level 12 the table's end stops it at 10.
  static int Get_MaxPage() { return std::min(data::weaponStage().maxFloor, WeaponLv()); }
  // Needs currentPage to be set and to name a floor in the table, as neither is checked.
  const data_weaponStage::FloorInfo& Floor() const { return *data::weaponStage().floorInfoDic.Find(*currentPage); }

  void Set_refreshers() override {
    UserData& user = *User::userData;
    refreshers = {&user.weapon->onWeaponLvChanged, &user.party->OnChanged, &user.collection->OnAnyElementChanged};
  }

  void OnChanged() override {
    // An unset page becomes the weapon level, then the limits apply: at level 4 with a maxFloor of
    // 10, unset gives 4 and a stale 7 also gives 4.
    const int page = std::clamp(currentPage.value_or(WeaponLv()), 0, Get_MaxPage());
    // Stored before Floor() is called, because that reads currentPage; the arrows and the start
    // button rely on it too.
    currentPage = page;
    const data_weaponStage::FloorInfo& floor = Floor();
    const WorldEffectList troubles = floor.Get_worldEffect();

    pooler_worldEffect.ClearAndPool(troubles);
    text_stagetitle->SetText(data_weaponStage::Get_StageTitle());
    text_pageTitle->SetText(data_weaponStage::Get_PageTitle(page));
    img_pageImage->SetSprite(data::weaponStage().Get_PageMonsterSprite(page));
    ui_monsterCombatPower::Draw(floor.monsterLv, ui_partySelector::PowerOf(kWeaponStage), *text_fight_combatPower,
                                *img_fight_combatPower);
    text_pageMonsterInfo->SetText(data::weaponStage().Get_floorStyleInfo_String(page));
    text_monsterName->SetText(data_language::Get_element("character", floor.bossCode));
    // A floor counts as cleared once the weapon level has passed it: at level 3, floors 0 to 2 are
    // marked done and floor 3 is not.
    DrawRewards(floor, WeaponLv() > page);
    party->Refresh(kWeaponStage, troubles, floor.floorStyle);
    button_page_before->interactable = page >= 1;
    button_page_next->interactable = page < Get_MaxPage();
  }

  void DrawRewards(const data_weaponStage::FloorInfo& floor, bool cleared) {
    // The two rewards are independent, so a floor may show both, one or neither. A done mark
    // appears only together with its reward.
    const bool pays = floor.Get_RewardItem().has_value(), bringsWeapon = !floor.unlockWeaponHero_raw.empty();
    obj_reward_curreny->SetActive(pays);
    obj_reward_currecny_isDone->SetActive(pays && cleared);
    if (pays) text_reward_curreny->SetText(Concat(floor.reward_amount_raw));
    obj_reward_weapon->SetActive(bringsWeapon);
    obj_reward_weapon_isDone->SetActive(bringsWeapon && cleared);
    // Without a hero code there is nothing to look up, and the cast below works on a reference,
    // which throws if the row is not a hero.
    if (!bringsWeapon) return;
    const auto& hero =
        dynamic_cast<const data_character_element_hero&>(*data::character().Get_element(floor.unlockWeaponHero_raw));
    img_reward_weapon->SetSprite(hero.icon_weapon());
    text_reward_weapon->SetText(hero.Get_Weapon_Name());
  }

  void Turn(int pages) {
    ChangePage(*currentPage + pages);
    AppServices::Play_SFX("outgame/sfx_paper_pos");
  }

  std::optional<int> currentPage;
  PrefabPooler pooler_worldEffect;
  Ref<engine::Text> text_stagetitle, text_pageTitle, text_fight_combatPower, text_pageMonsterInfo, text_monsterName,
      text_reward_curreny, text_reward_weapon;
  Ref<engine::Image> img_pageImage, img_fight_combatPower, img_reward_weapon;
  Ref<Node> obj_reward_curreny, obj_reward_currecny_isDone, obj_reward_weapon, obj_reward_weapon_isDone;
  Ref<ui_partySelector> party;
  Ref<ui_button> button_page_before, button_page_next;
};
REGISTER_CLASS(outgame_ui_overlayWindow_weaponStage);

DESCRIBE(outgame_ui_window_weeklyBossWeapon, Observer_MultiRefresher, img_monsterIcon, text_monsterName,
         text_resetRemainingTime, text_noParty, obj_isCleared, monsterCP, worldEffectInfo, pooler_reward, partySelector,
         tutorialPanel, OnClick_StartFight);

void outgame_ui_window_weeklyBossWeapon::Initialize(const Value& value) {
  // A value without a floor keeps the earlier targetFloor; the window is drawn either way.
  if (const auto floor = value.As<int>()) targetFloor = *floor;
  OnChanged();
}

void outgame_ui_window_weeklyBossWeapon::Disabled() {
  Observer_MultiRefresher::Disabled();
  // Forgetting the week lets the next opening take the current one; otherwise a window reopened
  // after the reset would close itself at once.
  targetWeekIndex.reset();
}

void outgame_ui_window_weeklyBossWeapon::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.weeklyBossWeaponV2->OnChanged, &user.party->OnChanged, &user.collection->OnAnyElementChanged};
}

void outgame_ui_window_weeklyBossWeapon::OnChanged() {
  UserData& user = *User::userData;
  const auto& stage = user.weeklyBossWeaponV2->Get_StageInfo();
  if (!stage) return On_Esc();
  const int week = user.Get_current_weekIndex_forWed();
  // The first draw after opening has no stored week, so it always passes and adopts the current
  // one. If the window was opened in week 12 and a redraw finds week 13, its contents are out of
  // date and it leaves with a message.
  if (targetWeekIndex.value_or(week) != week) {
    outgame::Ui().toast->Print_LanguageCode("weeklyBoss_isReseted");
    return On_Esc();
  }
  targetWeekIndex = week;

  const auto& floor = *stage->floorInfo;
  const WorldEffectList troubles = TroublesOf(floor);
  DrawPower();
  img_monsterIcon->SetSprite(data_weeklyBossWeapon::Get_MonsterSprite(floor.bossName));
  text_monsterName->SetText(data_language::Get_element("character", floor.bossName));
  worldEffectInfo.parent->SetActive(!troubles.empty());
  // TroublesOf never gives more than one effect, so the front is the whole list.
  if (!troubles.empty()) worldEffectInfo.Instantiate(troubles.front());
  obj_isCleared->SetActive(stage->Get_isFloorCleared(targetFloor));
  pooler_reward.ClearAndPool(ui_rewardElement::Get_uiInitDataList(*user.weeklyBossWeaponV2->Get_RewardItem()));
  partySelector->Refresh(kWeeklyWeapon, troubles, floor.floorStyle);
  RefreshTime();
}

// Power is compared only when the party has a hero; an empty one gets the text instead.
void outgame_ui_window_weeklyBossWeapon::DrawPower() {
  const bool hasParty = !User::userData->party->Get_HeroList(kWeeklyWeapon).empty();
  text_noParty->SetActive(!hasParty);
  monsterCP->GetNode().SetActive(hasParty);
  if (hasParty)
    monsterCP->Draw(User::userData->weeklyBossWeaponV2->GetTargetStageMonsterLv(),
                    ui_partySelector::PowerOf(kWeeklyWeapon));
}

void outgame_ui_window_weeklyBossWeapon::RefreshTime() {
  // Does nothing while there is no user data, unlike OnChanged, which reads it straight away.
  if (User::userData) countdown.WriteResetTime(*text_resetRemainingTime, User::userData->Get_NextWeek_forWed());
}

void outgame_ui_window_weeklyBossWeapon::OnClick_StartFight() {
  const UserData::WeeklyBossWeaponV2& record = *User::userData->weeklyBossWeaponV2;
  const auto stage = record.Get_StageInfo();
  // The missing stage is tested first because the next test dereferences it. With 2 as the cleared
  // floor, targets up to 2 may start and 3 is refused.
  if (!stage || stage->Get_ClearedFloor() < targetFloor || SettingOff::NobodyGoes(kWeeklyWeapon)) return;

  FightData::Given fight = SettingOff::WithParty(
      kWeeklyWeapon, {.view = outgame::ViewType::dungeonList, .window = kWeeklyWeapon, .windowInitData = targetFloor},
      &SettingOff::LeaveWindow);
  fight.floorStyle = data::floorstyle().Get_element(stage->floorInfo->floorStyle);
  fight.monsterLv = record.GetTargetStageMonsterLv();
  fight.worldEffects = TroublesOf(*stage->floorInfo);
  fight.subOptions = std::make_shared<FightData::SubOptions_WeeklyBossWeapon>(stage);
  // The try is recorded inside the callback, just before the start, so merely being asked about a
  // party that is not full does not record one. The stage is captured by value because the
  // callback may run after this method has returned.
  SettingOff::AskIfNotFull(kWeeklyWeapon, [stage, start = SettingOff::StoriesThenFight(std::move(fight))] {
    stage->Set_Try();
    start();
  });
}
