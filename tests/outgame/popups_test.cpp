#include "Data/Tables.h"
#include "Data/data.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Input/Input.h"
#include "Engine/Play/Sight.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Sound/SoundRecorder.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/popup/NewsPopups.h"
#include "Scenes/outgame/popup/UpgradePopups.h"
#include "Scenes/outgame/popup/cookResult/outgame_ui_popup_cookResult.h"
#include "Scenes/outgame/popup/gachaResult/outgame_ui_popup_gachaResult.h"
#include "Scenes/outgame/popup/outgame_ui_popup_reward.h"
#include "Scenes/widgets/OnTheWay.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Economy/Currency.h"
#include "User/Town/Town.h"
#include "outgame/Outgame.h"

namespace {

class Popups : public Outgame {
 protected:
  template <class Record>
  Node& Show(Record record) {
    while (ui().popup->HasAnyData()) ui().popup->Next();
    ui().popup->Add(std::move(record));
    player.StepFrames(1);
    return *ui().popup->Shown();
  }

  static const data_skin_element_playable* AnySkin(data_skin_element::Category category) {
    return static_cast<const data_skin_element_playable*>(data::skin().Get_SkinList(category).back());
  }

  static GachaTable::ResultElement Drawn(const data_skin_element_playable* skin, std::optional<int> paidInstead = {}) {
    GachaTable::ResultElement result{.skin = skin, .rankInfo = &skin->rankInfo()};
    if (paidInstead) result.currency = {skin->currency(), *paidInstead};
    return result;
  }
};

using enum data_skin_element::Category;

TEST_F(Popups, ARewardShowsOnlyWhatWasGained) {
  Play();
  RewardResult reward{.effects = {"Faster", "Richer"}};
  Show(outgame_ui_popup_reward_InitData(reward));
  player.Do("wait 0.3\nexpect reward/effects \"Faster\\nRicher\"\nabsent reward/line\nabsent reward/cells");

  reward.currency.Add(data::currency().Get_element("normal_gem"), 0);
  reward.currency.Add(data::currency().Get_element("normal_timeSkip"), 5);
  reward.stamina = 7;
  Show(outgame_ui_popup_reward_InitData(reward));
  player.Do("wait 0.6\nexpect reward/cells \"7\\nSpare Appetite\\n5\\nEgg Timer\"\nuntil reward/line 0.1");
}

TEST_F(Popups, EarningsAreCountedWhenTheyLandAndSpendingAtOnce) {
  UserData& user = Play();
  auto& gems = *user.currency->gem();
  const std::string_view counter = "top/gem/amount";
  const auto expect = [&](int amount) { player.Do(Concat("expect ", counter, " \"", amount, "\"")); };
  const int before = gems.number;
  const auto earn = [&] {
    RewardResult reward;
    reward.currency.Add(gems.myData, 30);
    user.currency->Add({gems.myData, 30});
    outgame::ins->ShowReward(reward);
  };
  earn();
  earn();
  player.Do("wait 1.5");
  expect(before);
  player.Do("back\nwait 1.5");  // the second popup keeps the pictures of the first waiting
  expect(before);
  user.currency->Use({gems.myData, 10});
  player.Do("wait 1.5");
  expect(before - 10);
  player.Do("back\nwait 0.3");
  expect(before - 10);
  player.Do("wait 2");
  expect(before + 50);

  earn();
  player.StepFrames(2);
  outgame::ins->ResetView();  // nothing flies
  player.Do("wait 2");
  expect(before + 80);
}

TEST_F(Popups, WhatFliesHomeRingsARisingTuneAsItLands) {
  UserData& user = Play();
  const engine::SoundRecorder ear;
  RewardResult reward;
  reward.currency.Add(user.currency->gem()->myData, 30);
  user.currency->Add({user.currency->gem()->myData, 30});
  outgame::ins->ShowReward(reward);
  player.Do("wait 1\ntap popup/reward\nwait 0.4");
  EXPECT_EQ(ear.StartsOf("sfx/outgame/tick").size(), 1u);
  EXPECT_THAT(ear.StartsOf("sfx/outgame/lands_gem"), testing::IsEmpty());

  player.Do("wait 2");
  std::vector<float> pitches, gains;
  for (const auto& note : ear.notes) {
    if (note.turn != engine::SoundRecorder::Turn::start || note.sound.clip->name != "lands_gem") continue;
    pitches.push_back(note.sound.pitch);
    gains.push_back(note.sound.gain);
  }
  ASSERT_EQ(pitches.size(), 8u);
  EXPECT_TRUE(std::ranges::is_sorted(pitches, std::less_equal()));
  EXPECT_GT(gains.back(), gains.front());
}

TEST_F(Popups, OnlyWhatIsLeftOfAPresentIsOnItsWay) {
  UserData& user = Play();
  auto& gems = *user.currency->gem();
  const int most = gems.myData->maxValue;
  struct Case {
    int before, given, spentAtOnce;
    std::string_view meanwhile, after;
  };
  for (const auto& [before, given, spentAtOnce, meanwhile, after] :
       {Case{100, 30, 0, "100", "130"}, Case{100, 30, 120, "10", "10"}, Case{100, 30, 10, "100", "120"},
        Case{most - 10, 500, 0, "99,999,989", "99,999,999"}}) {
    gems.number = before;
    gems.OnChanged.Invoke();
    player.Do("wait 5");  // the counter rolls there
    gems.Add(given);
    if (spentAtOnce > 0) gems.Use(spentAtOnce);
    RewardResult reward;
    reward.currency.Add(gems.myData, given);
    outgame::ins->ShowReward(reward);
    player.Do(Concat("wait 4\nexpect top/gem/amount \"", meanwhile, "\"\nback\nwait 5\nexpect top/gem/amount \"", after,
                     "\""));
  }
}

TEST_F(Popups, WhatAFightHasBroughtFliesInAtHome) {
  UserData& user = SignIn();
  auto& gems = *user.currency->gem();
  for (int i = 0; i < 15; ++i) OnTheWay::TakeHome({&gems.OnChanged, gems.myData->icon(), 2});
  Enter();
  player.Do(Concat("wait 0.3\nexpect top/gem/amount \"", gems.number - 30, "\""));
  const Node* picture = nullptr;
  EXPECT_TRUE(player.StepUntil([&] {
    picture = ui().earnings->GetNode().FindChild("picture");
    return picture && picture->LocalScale().x > 0;
  }));
  EXPECT_LT(std::abs(picture->LocalPosition().x), 200);  // out of the middle, however many popups there were
  player.Do(Concat("wait 3\nexpect top/gem/amount \"", gems.number, "\""));
}

TEST_F(Popups, WhatADrawPaysInsteadFliesToACounterThatComesOutForIt) {
  UserData& user = Play();
  const auto* piece = AnySkin(furniture);
  auto& held = *user.currency->Get_element(piece->currency());
  const int before = held.number;
  held.Add(50);
  RewardResult paid;
  paid.currency.Add(held.myData, 50);
  ui().earnings->HoldBack(paid);
  Show(outgame_ui_popup_gachaResult_InitData({Drawn(piece, 25), Drawn(piece, 25)}));
  player.Do("wait 4\nabsent counters/brief_counter");
  player.Do(Concat("back\nwait 0.2\nexpect brief_counter/amount \"", before, "\""));
  player.Do(Concat("wait 1.3\nexpect brief_counter/amount \"", before + 50, "\"\nwait 1\nabsent brief_counter"));
}

TEST_F(Popups, APictureSaysWhatItIsWhileItIsHeldAndATapOnItClosesThePopup) {
  Play();
  RewardResult reward;
  reward.currency.Add(data::currency().Get_element("normal_timeSkip"), 5);
  const Node& cell = Show(outgame_ui_popup_reward_InitData(reward)).GetBelow<ui_about>()->GetNode();
  player.Do("wait 0.6");
  const Vec2 place = engine::sight::ScreenCenterOf(cell);
  engine::Input::PressPointer(place);
  player.Do("wait 0.5\nuntil about 0.1");
  engine::Input::ReleasePointer(place);
  player.Do("wait 0.5\nabsent about\nuntil reward/cells 0.1");
  engine::Input::PressPointer(place);
  player.StepFrames(2);
  engine::Input::ReleasePointer(place);
  player.Do("gone popup/reward 0.5");
}

TEST_F(Popups, ALongRewardScrollsUnderTheFingerAndClosesOnATap) {
  Play();
  RewardResult reward;
  for (const auto* row : data::currency().list()) reward.currency.Add(row, 1);
  const auto& list = *Show(outgame_ui_popup_reward_InitData(reward)).GetBelow<engine::ScrollView>();
  player.Do("wait 0.5\ndrag reward/list 0 -150\nwait 1");
  EXPECT_NEAR(list.NormalizedPosition().y, 0, 0.05);
  EXPECT_EQ(Shown(*ui().popup), "reward");
  player.Do("tap reward/list\ngone popup/reward 0.1");
}

TEST_F(Popups, AHeldPictureTellsWhatItIsAndATapOnItGoesOn) {
  Play();
  RewardResult reward;
  reward.currency.Add(data::currency().Get_element("normal_timeSkip"), 5);
  Node& popup = Show(outgame_ui_popup_reward_InitData(reward));
  player.Do("wait 0.6");
  const auto& cell = popup.GetBelow<ui_rewardElement>()->GetNode();
  engine::Input::PressPointer(engine::RectTransform::On(cell)->ScreenRect()->Center());
  player.Do("wait 0.5\nuntil \"Egg Timer\\nTwist it*\" 0");
  engine::Input::ReleasePointer(engine::Input::PointerPosition());
  player.Do(
      "wait 0.5\nabsent \"Egg Timer\\nTwist it*\"\nuntil popup/reward 0\ntap reward/cells/*\ngone popup/reward 0.1");
}

TEST_F(Popups, WhoeverWasThereCheersInTheOutfitThatTheyWear) {
  UserData& user = Play();
  const auto* host = data::character().Get_element<data_character_element_hero>("hero_000");
  const auto* crumb = data::character().Get_element<data_character_element_hero>("hero_003");
  user.party->Set_HeroList("normal", {host});
  for (const auto* hero : {host, crumb}) user.town->Set_HeroSkin(hero, hero->Get_mySkinList().back());
  const auto figureOn = [](const Node& screen) { return screen.GetBelow<engine::Skeleton>()->GetRig()->name; };

  outgame_ui_popup_reward_InitData catches({.stamina = 3});
  EXPECT_EQ(figureOn(Show(catches)), host->Get_mySkinList().back()->name);
  catches.friends = {crumb};
  EXPECT_EQ(figureOn(Show(catches)), crumb->Get_mySkinList().back()->name);

  outgame::ins->Swap_View(outgame::ViewType::food);
  outgame::ins->Swap_View(outgame::ViewType::home);
  EXPECT_EQ(figureOn(*ui().view->Shown()), host->Get_mySkinList().back()->name);

  outgame::ins->Swap_View(outgame::ViewType::hero);
  const engine::Image& cell = *ui().view->Shown()->GetBelow<ui_heroElement>()->img_icon;
  EXPECT_EQ(cell.GetSprite()->name, Concat("outfit.", host->Get_mySkinList().back()->name));
  user.town->Set_HeroSkin(host, host->Get_mySkinList().front());
  player.StepFrames(2);
  EXPECT_EQ(cell.GetSprite(), host->icon());
}

TEST_F(Popups, ARewardRunsItsActionOnlyInOtherScenes) {
  SignIn();
  int closings = 0;
  outgame_ui_popup_reward_InitData record({.stamina = 1});
  record.OnClose_IfNotOutgame = [&] { ++closings; };

  Node& canvas = Template::Load("prefabs/ui/canvas")->Instantiate(engine::World::Root());
  auto& viewer = *Template::Load("prefabs/widgets/reward_viewer")->Instantiate(canvas).Get<ui_rewardResult_viewer>();
  for (const int stamina : {3, 4}) {
    viewer.Show({.stamina = stamina}, record.OnClose_IfNotOutgame);
    player.Do(Concat("wait 0.4\nexpect reward/cells \"", stamina, "\\nSpare Appetite\"\ntap reward\ngone reward 0.2"));
  }
  EXPECT_EQ(closings, 2);

  Enter();
  player.Do("wait 0.3");
  Show(record);
  player.Do("wait 0.4\ntap popup/reward\ngone popup/reward 0.1");
  EXPECT_EQ(closings, 2);
}

TEST_F(Popups, TenLidsGoUpInTurnAndKeepThePopupForThreeSeconds) {
  UserData& user = Play();
  const auto* outfit = AnySkin(hero);
  user.hero->Get_element(outfit->skinType)->hiddenStatus = HiddenStatus::hidden;
  Show(outgame_ui_popup_gachaResult_InitData(std::vector(10, Drawn(outfit))));
  const auto cards = ui().popup->Shown()->GetAllBelow<outgame_ui_popup_gachaResult_element>();
  player.Do("wait 1.1\nuntil not_met 0.1");
  EXPECT_EQ(cards[3]->card->LocalScale().x, 1);
  EXPECT_EQ(cards[6]->card->LocalScale().x, 0);
  EXPECT_EQ(cards[3]->img_skin_icon->GetColor().r, 0);  // a shadow

  player.Do("wait 1.6\nback\nuntil popup/gachaResult 0.1\nwait 0.3\nback\ngone popup/gachaResult 0.1");
}

TEST_F(Popups, ACardDrawnTwiceEndsOnItsPayAndNeverHoldsTwoEffects) {
  Play();
  const auto again = Drawn(AnySkin(furniture), 25);
  auto& card = *Show(outgame_ui_popup_gachaResult_InitData({again})).GetBelow<outgame_ui_popup_gachaResult_element>();
  card.Initialize(outgame_ui_popup_gachaResult_element::InitData{again});
  EXPECT_EQ(card.gacha_fx_pivot->ChildCount(), 1);

  player.Do(
      "wait 0.5\nuntil card/again 0.1\nwait 0.8\nexpect paid/amount \"25\"\nexpect paid/why \"Have it\"\nabsent "
      "card/skin\nabsent not_met");
  EXPECT_EQ(card.card->LocalScale().x, 1);
  EXPECT_EQ(ui().popup->Shown()->Get<outgame_ui_popup_gachaResult>()->text_statIncreased_attackPower_diff->GetText(),
            "");
}

TEST_F(Popups, AttackPowerShowsThePieceInTheMakingUnlessOneWasJustFinished) {
  UserData& user = Play();
  const auto* line = data::miningLv().Get_element("miningLv.attackPower");
  const auto alphasAt = [&](int lv) {
    user.miningLv->Get_element(line)->lv = lv;
    std::vector<float> alphas;
    for (auto* piece :
         Show(outgame_ui_popup_miningLvUpgrade_InitData(line)).Find("pieces")->GetAllBelow<engine::Image>()) {
      alphas.push_back(piece->GetColor().a);
    }
    return alphas;
  };
  int finishesTwo = 0;
  while (line->lvInfo.at(finishesTwo).sourceIndex < 2) ++finishesTwo;

  EXPECT_THAT(alphasAt(finishesTwo), testing::ElementsAre(1, 1));
  EXPECT_THAT(alphasAt(finishesTwo + 1), testing::ElementsAre(1, 1, 0.15f));
}

TEST_F(Popups, AnUpgradeSaysOnlyWhatAppliesToIt) {
  UserData& user = Play();
  const auto* damage = data::goldLv().Get_element("damage");
  user.goldLv->Get_element(damage)->lv = 2;
  Show(outgame_ui_popup_goldUpgrade_InitData(damage));
  player.Do("wait 0.6\nexpect heading/level \"Lv.2\"\nexpect stat/gain \"(+*%)\"");
  user.goldLv->Get_element(damage)->lv = 1;
  Show(outgame_ui_popup_goldUpgrade_InitData(damage));
  player.Do("wait 0.6\nabsent stat/gain");

  Show(outgame_ui_popup_skinUpgrade_InitData({AnySkin(furniture), 1, 4}));
  player.Do("wait 0.6\nexpect skinUpgrade/room \"Room in town for 3 more.\"");
  Show(outgame_ui_popup_skinUpgrade_InitData({AnySkin(hero), 1, 4}));
  player.Do("wait 0.6\nabsent skinUpgrade/room");
}

TEST_F(Popups, ARankShowsItsOwnNotesAndAToolEachOfItsSkills) {
  UserData& user = Play();
  const data_character_element_hero* cook = user.hero->All().front()->myData;
  const int noted = cook->rankInfo.back()->rank;
  const auto notesAt = [&](int rank) {
    Node& popup = Show(outgame_ui_popup_heroRankUpgrade_InitData({cook, rank - 1, rank}));
    const engine::Text& notes = *popup.Get<outgame_ui_popup_heroRankUpgrade>()->text_info;
    return notes.GetNode().IsActive() ? notes.GetText() : "none";
  };
  EXPECT_THAT(notesAt(noted), testing::EndsWith(cook->rankInfo.back()->ToString_info()));
  EXPECT_EQ(notesAt(noted + 1), "none");

  Node& tool = Show(outgame_ui_popup_newWeapon_InitData(cook->name));
  const auto lines = tool.GetAllBelow<outgame_ui_popup_newWeapon_statElement>();
  ASSERT_EQ(lines.size(), cook->Get_WeaponInfoList().size());
  EXPECT_NE(lines.at(0)->text_info->GetText(), "");
}

TEST_F(Popups, APetSkinNeverShowsThePictureOfTheOneBefore) {
  log.Allow("unpainted.json");
  Play();
  const data_pet_element* pet = data::pet().list().front();
  const auto picturesFor = [&](const data_pet_element::SkinInfo& skin) {
    Node& popup = Show(outgame_ui_popup_petSkinUpgrade_InitData(pet, &skin));
    return popup.Get<outgame_ui_popup_petSkinUpgrade>()->trans_icon->ChildCount();
  };
  EXPECT_EQ(picturesFor(pet->skinInfoList[0]), 1);
  EXPECT_EQ(picturesFor(pet->skinInfoList[1]), 1);
  EXPECT_EQ(picturesFor({.name = "unpainted"}), 0);
}

TEST_F(Popups, NewsThatWasShownIsNotToldAgain) {
  UserData& user = Play("late");
  user.pet->All().front()->popupViewed = false;
  user.mazeStage->unlockedSpirit = "spirit_fire";
  user.weapon->weaponLv_checked = user.weapon->Get_WeaponLv() - 1;
  const auto toldOnEntering = [&] {
    Enter();
    std::vector<std::string> told;
    for (player.Do("wait 0.5"); ui().popup->Shown(); player.Do("wait 0.4")) {
      told.push_back(Shown(*ui().popup));
      player.Do("wait 0.4\nback");
    }
    return told;
  };
  EXPECT_THAT(toldOnEntering(), testing::IsSupersetOf({"spiritUnlocked", "weaponStageCleared", "petFound"}));
  EXPECT_THAT(toldOnEntering(), testing::IsEmpty());
}

TEST_F(Popups, ACookedDishsBarGlidesUpFromNoLessThanEmpty) {
  UserData& user = Play();
  auto& dish = *user.food->All().back();  // slow to sell
  dish.number = dish.Get_maxValue() / 2;
  UserData::Food::FoodResult cooked;
  cooked.foodAdded.Add(dish.myData, dish.number * 3);
  const float share = static_cast<float>(dish.number) / static_cast<float>(dish.Get_maxValue());

  const auto& bar =
      *Show(outgame_ui_popup_cookResult_InitData(cooked)).GetBelow<outgame_ui_popup_cookResult_foodElement>()->img_fill;
  player.Do("wait 0.1");
  EXPECT_THAT(bar.FillAmount(), testing::AllOf(testing::Gt(0), testing::Lt(share)));
  player.Do("wait 3");
  EXPECT_FLOAT_EQ(bar.FillAmount(), share);
}

}  // namespace
