/*
 * Draws the doors of the home screen with their locks, dots and short status texts, and sends each
 * click on to a view, a window, a refusal or a story. OnChanged redraws everything when one of the
 * sources from Set_refreshers reports a change, while Frame keeps the countdowns, the sale gauge
 * and the upgrade dot current in between. The two meet in the food door: DrawFood stores the time
 * left and the moment it was read, and DrawSelling works from that pair on every frame. Season
 * starts and the first fishing trip pass through the story scene before they go on.
 */
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"

#include "App/Main.h"
#include "App/Server/Main_serverStatus.h"
#include "Data/Economy/Global.h"
#include "Data/Economy/Shop.h"
#include "Data/Language/Language.h"
#include "Data/Progress/Story.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/AllParts.h"
#include "Utilities/AppServices.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

using EventStatus = MainController_serverAPI::EventStatus;
using TaskType = UserData::Task::Type;
using ViewType = outgame::ViewType;

constexpr std::string_view kBannerPath = "prefabs/scenes/outgame/ui/view/pool/gachaBanner/gachaBanner_";
constexpr std::string_view kDefaultBannerStyle = "zodiac";
// Used only to choose the warning before a trip; nothing is deducted here.
constexpr int kStaminaOfAFishingTrip = 50;
constexpr std::string_view kFirstFishing = "sub_008";

// The first two fields decide when the start button shows: from the unlock until the opening story
// has been viewed. The last two name the task progress that Start adds; the task names are not
// spelled alike for all seasons and are passed on as they stand.
struct Season {
  std::string_view unlockCode, story;
  TaskType taskType;
  std::string_view taskName;
};
constexpr Season kSeason2{"season2", "main_035", TaskType::mazeStatus, "unlocked"};
constexpr Season kSeason3{"season3", "main_052", TaskType::s3Status, "unlocked"};
constexpr Season kSeason4{"season4", "main_093", TaskType::s4Status, "_unlocked"};
constexpr Season kEpilogue{"epilogue", "main_105", TaskType::epilogueMainStatus, "_unlocked"};

UserData& Player() { return *User::userData; }
bool IsUnlocked(std::string_view code) { return Player().unlockInfo->Get_IsUnlocked(code); }
const std::string& UnlockTask(std::string_view code) { return data::unlockInfo().ConditionOf(code).unlockTask; }

// Passes `shown` on, for what is drawn only then.
bool Show(Node* node, bool shown) {
  node->SetActive(shown);
  return shown;
}

// Shows one of a door's two looks; true when it is the open one.
bool DrawLock(std::string_view code, Node* unlocked, Node* locked, engine::Text& unlockInfo) {
  const bool isUnlocked = Show(unlocked, IsUnlocked(code));
  // The text names the task that opens the door, and is written only while the locked look is on.
  if (Show(locked, !isUnlocked)) unlockInfo.SetText(UserData::Task::Get_Language_Short(UnlockTask(code)));
  return isUnlocked;
}

// The door's node must carry a ui_button, since the result of Get is used straight away.
void Refuse(const Node& door, std::string_view unlockCode) {
  door.Get<ui_button>()->Refuse(Offers::NotYet(unlockCode));
}

// The style comes from the server and goes into a path, so it counts only if the tables know it.
std::string_view BannerStyle() {
  for (const auto& [code, event] : data::eventInfoDicionary()) {
    if (event.skinStyle == EventStatus::currentEventSkinStyle()) return event.skinStyle;
  }
  // Reached when no table entry has the server's style, so the path is still built from a known
  // word.
  return kDefaultBannerStyle;
}

// A fight whose reward is only there today, or this week.
bool AnyDungeonPaysNow(UserData& user) {
  const int today = user.Get_current_dateIndex();
  // Either stage info may be null, so both are tested before their fields are read below.
  const auto& weapon = user.weeklyBossWeaponV2->Get_StageInfo();
  const auto& cellar = user.weeklyBossS2V2->Get_StageInfo();
  // Zero percent means that nothing of today's stage has been cleared. Its unlock is not asked
  // here because DrawDungeon calls this only after the "dailyStage" door proved open; the other
  // three fights bring their own unlock checks.
  return user.dailyStage->Get_ClearedLvPercentage(today) <= 0 ||
         (user.dailyBossS1->Get_IsUnlocked() && user.dailyBossS1->Get_TryRewardEnabled(today)) ||
         (weapon && IsUnlocked("weeklyBossWeapon") && !weapon->Get_IsTry()) ||
         (cellar && IsUnlocked("weeklyBossS2") && !cellar->isTry);
}

bool CanMine(UserData& user) { return IsUnlocked("miningStage") && user.miningStage->fuel > 0; }

// Kept apart from the affordable upgrades because Frame hands this result to the dot twice: as a
// reason to show it and as the last flag.
bool AnyUpgradeIsNewOrFree(UserData& user) {
  return user.collection->Get_AnyElement_CanUpgrade() || user.pet->Get_hasNew();
}

bool CanAffordAnyUpgrade(UserData& user) {
  return user.goldLv->Get_AnyElement_CanUpgradeAndHasGold() || user.miningLv->Get_AnyElement_CanUpgrade() ||
         user.pet->Get_CanUpgradeAnyPetSkin() || user.creamSkin->Get_CanUpgradeAnySkin();
}

// The floor of the first season that the player has come to; empty when that season is over.
std::string FurthestFloor(UserData::Stage& stages) {
  if (stages.Get_stageFloor_AllDone()) return {};
  std::string floor;
  // Each unlocked stage overwrites the one before, so the last unlocked one in the order of All()
  // wins: with the first three of five unlocked, the third gives the floor. If none is unlocked
  // the text stays empty, and DrawStory hides the label just as it does after the season's end.
  for (const auto* stage : stages.All()) {
    if (stage->Get_isUnlocked()) floor = stage->Get_LatestStageFloor().ToString_info();
  }
  return floor;
}

// Turns false again once the opening story has been viewed, which takes the start button away. The
// main story view tests the same story to tell whether a season has begun.
bool CanStart(const Season& season) {
  return IsUnlocked(season.unlockCode) && !Player().story->Get_isViewed(data::story().Get_element(season.story));
}

void PlayStory(const data_story_element* story, std::function<void()> onFinished) {
  Main::ins()->ChangeScene("story", story_InitializeData::BuildStoryData(story, std::move(onFinished), false));
}

void Start(const Season& season) {
  // The progress is added before the scene changes and not in the story's callback, so it does not
  // wait for the story to end.
  Player().task->Add_Progress(season.taskType, season.taskName, 1);
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  PlayStory(data::story().Get_element(season.story),
            [] { Main::ins()->ChangeScene("outgame", outgame::InitUIState{.view = ViewType::home}); });
}

void GoFishing() {
  // Captures nothing, so it can be kept as the story's callback after this function has returned.
  const auto toThePier = [] { Main::ins()->ChangeScene("fishing"); };
  const auto* story = data::story().Find(kFirstFishing);
  // The first trip shows the story and reaches the pier through its callback; later trips go there
  // directly.
  Player().story->Get_isViewed(story) ? toThePier() : PlayStory(story, toThePier);
}

}  // namespace

DESCRIBE(outgame_ui_view_home, Observer_MultiRefresher, button_food, obj_food_Selling, obj_food_SoldOut,
         text_food_SoldOut, obj_food_Notice, text_food_timeLeft, img_food_nextSale, button_hero, obj_hero_Notice,
         button_furniture, obj_furniture_Notice, obj_goldLv, obj_goldLv_Notice, button_fishing_locked,
         button_fishing_enabled, obj_fishing_notice, obj_fishing_hasBait, obj_fishing_noBait,
         text_fishing_locked_unlockInfo, text_fishing_hasBait_baitAmount, text_fishing_noBait_resetTime,
         gachaBannerWrapper, button_adShop, button_adShopNotice, obj_s2Start, obj_s3Start, obj_s4Start,
         obj_epilogueStart, obj_mainStory, obj_mainStory_notice, text_mainStory_floor, obj_dungeon, obj_dungeon_locked,
         obj_dungeon_unlocked, obj_dungeon_unlocked_notice, text_dungeon_locked_unlockInfo, obj_alchemy,
         obj_alchemy_Notice, obj_alchemy_locked, obj_alchemy_unlocked, obj_alchemy_unlocked_melting,
         obj_alchemy_unlocked_notMelting, text_alchemy_locked_unlockInfo, text_alchemy_unlocked_melting_timeLeft,
         text_alchemy_unlocked_notMelting_curreny, OnClick_hero, OnClick_food, OnClick_mission, OnClick_furniture,
         OnClick_MainStory, OnClick_Dungeon_Unlocked, OnClick_upgrade, OnClick_AdShop, OnClick_alchemy, OnClick_Fishing,
         OnClick_Fishing_locked, OnClick_Dungeon_Locked, OnClick_alchemy_locked, OnClick_S2Start, OnClick_S3Start,
         OnClick_S4Start, OnClick_EpilogueStart);

void outgame_ui_view_home::Set_refreshers() {
  UserData& user = Player();
  // These are addresses inside the user's data, so userData must be set by now and its parts must
  // outlive their use here. Pets, the collection and mining levels are not in the list: the
  // upgrade dot that reads them is worked out in Frame instead.
  refreshers = {&user.food->OnAnyElementChanged,   &user.hero->OnAnyElementChanged,
                &user.skin->OnAnyElementChanged,   &user.stage->OnAnyElementChanged,
                &user.goldLv->OnAnyElementChanged, &user.currency->OnAnyElementChanged,
                &user.fishing->OnChanged,          &user.ads->OnChanged,
                &user.dailyStage->OnChanged,       &user.miningStage->OnChanged,
                &user.dailyBossS1->OnChanged,      &user.weeklyBossWeaponV2->OnChanged,
                &user.weeklyBossS2V2->OnChanged,   &user.alchemy->OnChanged,
                &user.creamSkin->OnChanged,        &EventStatus::OnEventStatusChanged};
}

void outgame_ui_view_home::OnChanged() {
  using Category = data_skin_element::Category;
  UserData& user = Player();
  // Gates the doors below on top of their own unlocks. Of the Draw methods called here, only
  // DrawStory goes without it.
  const bool hasWon = IsUnlocked("isNotFirstPlay");

  DrawBanner(hasWon && IsUnlocked("gacha"));
  DrawFood(hasWon && IsUnlocked("cook"));
  if (Show(button_hero, hasWon && IsUnlocked("hero"))) {
    const auto status = user.hero->Get_Status();
    // A new skin or an unchecked weapon also raises the last flag; any other true status only
    // shows the dot.
    ui_dot::Show(*obj_hero_Notice, status.Get_hasTrueValue(), status.hasNewSkin || status.weaponNeedCheck);
  }
  if (Show(button_furniture, hasWon && IsUnlocked("furniture"))) {
    const bool hasNew = user.skin->Get_hasNew(Category::furniture);
    ui_dot::Show(*obj_furniture_Notice, hasNew || user.skin->Get_anyFurniture_canUpgrade(), hasNew);
  }
  DrawFishing(hasWon);
  obj_goldLv->SetActive(hasWon);
  button_adShop->SetActive(hasWon);
  button_adShopNotice->SetActive(user.ads->Can_get_reward());
  DrawStory();
  DrawDungeon(hasWon);
  DrawAlchemy(hasWon);
}

void outgame_ui_view_home::DrawBanner(bool isShown) {
  // OnChanged runs for many reasons, such as a change of currency, so the banner is rebuilt only
  // when the style differs from the stored one. Ten refreshes with the same style load and
  // instantiate nothing new.
  if (const std::string_view style = BannerStyle(); style != storedEventCode) {
    // Stored before the template is loaded, so a style without a template is not tried again on
    // each refresh; there is simply no banner until the style changes.
    storedEventCode = style;
    if (obj_gachBanner) obj_gachBanner->Destroy();
    const Template* banner = Template::Load(Concat(kBannerPath, style));
    obj_gachBanner = banner ? &banner->Instantiate(*gachaBannerWrapper) : nullptr;
  }
  // Outside the rebuild, because the unlock can change while the style stays the same.
  if (obj_gachBanner) obj_gachBanner->SetActive(isShown);
}

void outgame_ui_view_home::DrawFood(bool isShown) {
  if (!Show(button_food, isShown)) return;
  const auto status = Player().food->Get_Status();
  ui_dot::Show(*obj_food_Notice, status.canCook, !status.isSelling);
  // One dish that was ever cooked is enough to turn the label from "neverCooked" to "soldOut"; the
  // colour follows the same choice.
  const bool wasCooked = std::ranges::any_of(Player().food->All(), &user_element::Food::Get_wasCooked);
  text_food_SoldOut->SetText(data_language::Get_element("global", wasCooked ? "soldOut" : "neverCooked"));
  text_food_SoldOut->SetColor(ColorPalette::GetColor(wasCooked ? "tomato_deep" : "text_paper_120"));
  // This value and the moment on the next line belong together: DrawSelling subtracts the time
  // passed since that moment, so setting one without the other would shift the countdown. An empty
  // value means that nothing is selling.
  checkedFoodSellTime = status.isSelling ? std::optional(status.timeLeft) : std::nullopt;
  checkedSinceStartupTime = Main_serverStatus::Now();
  DrawSelling();
}

void outgame_ui_view_home::DrawFishing(bool isShown) {
  // The locked and the enabled button are separate nodes with no common one to switch off here,
  // and DrawLock would show one of them, so both are hidden by hand.
  if (!isShown) {
    button_fishing_enabled->SetActive(false);
    button_fishing_locked->SetActive(false);
    return;
  }
  if (!DrawLock("fishing", button_fishing_enabled, button_fishing_locked, *text_fishing_locked_unlockInfo)) return;

  const UserData::Fishing& fishing = *Player().fishing;
  const bool isNew = !Player().story->Get_isViewed(data::story().Find(kFirstFishing));
  const bool hasCatch = fishing.Get_isTrapCaughtAnyFish();
  // Bait or a catch shows the dot; a catch or an unseen first trip raises the last flag. With 3
  // bait, no catch and the story already viewed, the dot shows without the flag.
  ui_dot::Show(*obj_fishing_notice, fishing.bait > 0 || hasCatch, isNew || hasCatch);
  obj_fishing_noBait->SetActive(fishing.bait < 1);
  if (Show(obj_fishing_hasBait, fishing.bait >= 1)) text_fishing_hasBait_baitAmount->SetText(Concat(fishing.bait));
}

void outgame_ui_view_home::DrawStory() {
  UserData& user = Player();
  obj_s2Start->SetActive(CanStart(kSeason2));
  obj_s3Start->SetActive(CanStart(kSeason3));
  obj_s4Start->SetActive(CanStart(kSeason4));
  obj_epilogueStart->SetActive(CanStart(kEpilogue));
  const bool hasPrize = user.mazeStage->Get_HasMissionClear();
  // A finished mission both shows the dot and raises the flag, while quest targets only show it.
  ui_dot::Show(*obj_mainStory_notice, hasPrize || user.stage->HasAnyQuestTarget() || user.weapon->Get_HasQuestTarget(),
               hasPrize);

  const std::string floor = FurthestFloor(*user.stage);
  if (Show(&text_mainStory_floor->GetNode(), !floor.empty())) text_mainStory_floor->SetText(floor);
}

void outgame_ui_view_home::DrawDungeon(bool isShown) {
  if (!Show(obj_dungeon, isShown)) return;
  if (!DrawLock("dailyStage", obj_dungeon_unlocked, obj_dungeon_locked, *text_dungeon_locked_unlockInfo)) return;
  const bool paysNow = AnyDungeonPaysNow(Player());
  // Mining fuel alone shows the dot but leaves the last flag down, since it is not tied to today
  // or this week.
  ui_dot::Show(*obj_dungeon_unlocked_notice, paysNow || CanMine(Player()), paysNow);
}

void outgame_ui_view_home::DrawAlchemy(bool isShown) {
  if (!Show(obj_alchemy, isShown)) return;
  if (!DrawLock("alchemy", obj_alchemy_unlocked, obj_alchemy_locked, *text_alchemy_locked_unlockInfo)) return;

  const UserData::Alchemy& alchemy = *Player().alchemy;
  const bool isMelting = Show(obj_alchemy_unlocked_melting, alchemy.Get_IsMelting());
  ui_dot::Show(*obj_alchemy_Notice, !isMelting, false);
  obj_alchemy_unlocked_notMelting->SetActive(!isMelting);
  // The currency text belongs to the idle look, so it is left alone while something melts.
  if (isMelting) return DrawMelting();
  text_alchemy_unlocked_notMelting_curreny->SetText(
      BigNumToString::ToString_BigNum(alchemy.Get_UserCurrency()->number));
}

void outgame_ui_view_home::DrawMelting() {
  const TimeSpan left = Player().alchemy->Get_TotalMeltLeftTime();
  // The label is rewritten only when the countdown reports a tick, which lets Frame call this
  // every time.
  if (melting.Ticked(left))
    text_alchemy_unlocked_melting_timeLeft->SetText(Extension_TimeSpan::ToString_shortFormat(left));
}

void outgame_ui_view_home::Frame() {
  // All the drawing below reads the user's data, which may not be there yet or any more.
  if (!User::userData) return;
  if (button_food->IsActiveSelf()) DrawSelling();
  // DrawAlchemy and DrawFishing return early when their door is hidden or locked and leave the
  // inner nodes' own flags as they were. The inner nodes are therefore asked with IsActive, the
  // outer ones with IsActiveSelf.
  if (obj_alchemy_unlocked_melting->IsActive()) DrawMelting();
  if (obj_goldLv->IsActiveSelf()) {
    const bool isNewOrFree = AnyUpgradeIsNewOrFree(Player());
    // The affordable upgrades are searched only if nothing is new or free, which spares that work
    // on many frames.
    ui_dot::Show(*obj_goldLv_Notice, isNewOrFree || CanAffordAnyUpgrade(Player()), isNewOrFree);
  }
  if (obj_fishing_noBait->IsActive()) baitReset.WriteResetTime(*text_fishing_noBait_resetTime, Player().Get_tomorrow());
}

void outgame_ui_view_home::DrawSelling() {
  // Unless the time calculation succeeded, the sale display is left as it stands.
  if (outgame::ins->calcError != Extension_UserData_CalculateTime::ErrorType::success) return;
  obj_food_SoldOut->SetActive(!checkedFoodSellTime);
  if (!Show(obj_food_Selling, checkedFoodSellTime.has_value())) return;

  // With 600 seconds stored and 45 passed since the reading, 555 are left. The stored value itself
  // is never counted down, so skipped frames add no error.
  const TimeSpan left = *checkedFoodSellTime - (Main_serverStatus::Now() - checkedSinceStartupTime);
  if (selling.Ticked(left)) text_food_timeLeft->SetText(Extension_TimeSpan::ToString_shortFormat(left));

  // The gauge follows the dish closest to its next sale. Dishes at 0.2 and 0.7 give 0.7, even if
  // one with none left stands at 0.9; with no dish in stock it is 0.
  float nextSale = 0;
  for (const auto* dish : Player().food->Held()) {
    if (dish->number > 0) nextSale = std::max(nextSale, dish->sellProgress);
  }
  img_food_nextSale->SetFillAmount(nextSale);
}

void outgame_ui_view_home::OnClick_hero() { outgame::ins->Swap_View(ViewType::hero); }
void outgame_ui_view_home::OnClick_food() { outgame::ins->Swap_View(ViewType::food); }
void outgame_ui_view_home::OnClick_mission() { outgame::ins->Swap_View(ViewType::mission); }
void outgame_ui_view_home::OnClick_furniture() { outgame::ins->Swap_View(ViewType::townSkin); }
void outgame_ui_view_home::OnClick_MainStory() { outgame::ins->Swap_View(ViewType::mainStory); }
void outgame_ui_view_home::OnClick_Dungeon_Unlocked() { outgame::ins->Swap_View(ViewType::dungeonList); }

void outgame_ui_view_home::OnClick_upgrade() { outgame::Ui().window->Open("upgrade"); }
void outgame_ui_view_home::OnClick_AdShop() { outgame::Ui().window->Open("shop", "ads"); }
void outgame_ui_view_home::OnClick_alchemy() { outgame::Ui().window->Open("alchemy"); }
void outgame_ui_view_home::On_Esc() { outgame::Ui().window->Open("menu"); }

// The codes in these three refusals must match those given to DrawLock, or the refusal would speak
// of another door than the label does.
void outgame_ui_view_home::OnClick_Fishing_locked() { Refuse(*button_fishing_locked, "fishing"); }
void outgame_ui_view_home::OnClick_Dungeon_Locked() { Refuse(*obj_dungeon_locked, "dailyStage"); }
void outgame_ui_view_home::OnClick_alchemy_locked() { Refuse(*obj_alchemy_locked, "alchemy"); }

void outgame_ui_view_home::OnClick_S2Start() { Start(kSeason2); }
void outgame_ui_view_home::OnClick_S3Start() { Start(kSeason3); }
void outgame_ui_view_home::OnClick_S4Start() { Start(kSeason4); }
void outgame_ui_view_home::OnClick_EpilogueStart() { Start(kEpilogue); }

void outgame_ui_view_home::OnClick_Fishing() {
  // The comparison is strict: with a maximum of 110, 59 extra stamina leaves room (109), but 60
  // reaches 110 and counts as full. This only picks the warning; confirming leads to GoFishing
  // either way.
  const bool hasRoom =
      Player().stamina->number_additional + kStaminaOfAFishingTrip < data::global().stamina_add_maxValue;
  outgame::Ui().selector->Show_Warning(
      {.text_code = hasRoom ? "goFishing" : "goFishing_staminaAddIsFull", .action_ok = GoFishing});
}
