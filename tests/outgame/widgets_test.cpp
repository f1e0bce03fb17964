#include "Data/Tables.h"
#include "Data/data.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/widgets/ui_counters.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "Scenes/widgets/ui_skinElement.h"
#include "Scenes/widgets/ui_worldeffect.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Prefabs/PrefabCopies.h"
#include "outgame/Outgame.h"

namespace {

using Server = MainController_serverAPI;

class Widgets : public Outgame {
 protected:
  static Node& Make(std::string_view name, Template::Start start = Template::Start::AsWritten) {
    return Template::Load(Concat("prefabs/widgets/", name))->Instantiate(ui().GetNode(), start);
  }
};

TEST_F(Widgets, ACounterRollsWhileItIsSeenAndJumpsWhenItComesIntoSight) {
  auto& gems = *Play().currency->gem();
  gems.number = 100;
  Node& node = Make("currency_counter", Template::Start::Asleep);
  auto& counter = *node.Get<ui_curNumPair>();
  counter.currencyCode = "normal_gem";
  counter.withMaxValue = true;
  counter.text_number->SetFontSize(40);
  const auto shows = [&](const char* amount) {
    return counter.text_number->GetText() == Concat(amount, "<size=28> / ", gems.myData->maxValue, "</size>");
  };
  node.SetActive(true);
  EXPECT_TRUE(shows("100"));

  gems.Add(900);
  player.StepFrames(1);
  EXPECT_TRUE(shows("175"));
  player.Do("wait 2");
  EXPECT_TRUE(shows("1,000"));

  node.SetActive(false);
  gems.Use(993);
  node.SetActive(true);
  EXPECT_TRUE(shows("7"));

  gems.Add(gems.myData->maxValue);
  player.StepFrames(1);
  EXPECT_EQ(counter.text_number->GetColor(), ColorPalette::GetColor("text_red"));
}

TEST_F(Widgets, ACounterOfNoCurrencyStaysBlankAndSaysWhy) {
  Play();
  Node& node = Make("big_currency_counter", Template::Start::Asleep);
  node.Get<ui_curBigNumPair>()->currencyCode = "normal_gem";
  node.SetActive(true);
  player.StepFrames(2);
  EXPECT_EQ(node.Get<ui_curBigNumPair>()->text_number->GetText(), "");
  EXPECT_TRUE(log.Has("big_currency_counter : currencyCode"));
}

TEST_F(Widgets, OneRewardCellShowsEveryKindInTurn) {
  UserData& user = Play();
  const auto* heirloom = data::collection().list().front();
  user.collection->Get_element(heirloom)->ownAmount = 3;
  RewardItem_Dynamic reward;
  reward.AddBigCurrency("normal_gold", 12345).AddCurrency("normal_gem", 1500);
  reward.stamina = 1200;
  reward.skinList.Add(data::skin().Get_listOfType<data_skin_element_hero>().front(), 1);
  reward.collectionList.Add(heirloom, 2);
  auto& cell = *Make("reward_cell").Get<ui_rewardElement>();
  cell.plusSign = true;

  std::vector<std::string> seen;
  for (const Value& value : ui_rewardElement::Get_uiInitDataList(reward)) {
    cell.Initialize(value);
    const auto texts = cell.GetNode().GetAllBelow<engine::Text>();
    ASSERT_EQ(texts.size(), 1u);
    seen.push_back(texts[0]->GetText() + (cell.img_rank->GetNode().IsActive() ? " ranked" : ""));
  }
  EXPECT_THAT(seen, testing::ElementsAre("1,200", "1 ranked", "+2", "1.50a", "12.34a"));
  EXPECT_EQ(cell.img_collection_fillAmount->FillAmount(), 1);
}

TEST_F(Widgets, ASkinWithoutWordsIsLockedAndZeroIsANumber) {
  Play();
  const auto* skin = data::skin().Get_listOfType<data_skin_element_hero>().front();
  auto& cell = *Make("skin_cell").Get<ui_skinElement>();
  cell.Initialize(ui_skinElement::InitData{.icon = skin->icon(), .rankInfo = &skin->rankInfo(), .number = 0});
  player.Do("until skin_cell/lock 0.1\nexpect skin_cell \"0\"");
  cell.Initialize(ui_skinElement::InitData{.icon = skin->icon(), .info = "Lv.2", .rankInfo = &skin->rankInfo()});
  player.Do("absent skin_cell/lock\nexpect skin_cell \"Lv.2\"");
}

TEST_F(Widgets, ThePartyRowCallsForHeroesOnlyWhereOneCouldStillBeChosen) {
  UserData& user = Play("day30");
  const HeroList all = UserData::Hero::heroList();
  user.party->Set_HeroList("normal", {all[0], all[1]});
  auto& row = *Make("party_row").Get<ui_partySelector>();
  // h: a hero, R: a recommended one, !: an empty seat with a dot, -: one without.
  const auto seats = [&] {
    std::string text;
    for (const auto* seat : row.GetNode().GetAllBelow<ui_partySelector_element>()) {
      text += seat->obj_recommended->IsActive()  ? 'R'
              : seat->panel_selected->IsActive() ? 'h'
              : seat->obj_notice->IsActive()     ? '!'
                                                 : '-';
    }
    return text;
  };

  row.Refresh(HeroList{}, {all[1], all[5]}, "normal", 4);
  EXPECT_EQ(seats(), "hR!!");
  EXPECT_FALSE(row.spirit->GetNode().IsActive());

  for (size_t i = 2; i < all.size(); ++i) user.hero->Get_element(all[i])->hiddenStatus = HiddenStatus::hidden;
  row.Refresh({}, {}, "normal", 4);
  EXPECT_EQ(seats(), "hh--");

  user.task->Set_Once(UserData::Task::Type::spirit, "spirit_earth");
  row.Refresh(HeroList{all[2], all[3], all[4]}, {}, "normal", 4);
  EXPECT_EQ(seats(), "hhh-");
  EXPECT_TRUE(row.spirit->obj_notice->IsActive());
  player.Do("tap party_seat:4");
  EXPECT_EQ(Toast(), "This floor chose its heroes.");

  const auto& power = *row.GetNode().GetBelow<ui_heroElement>()->text_combatPower;
  const std::string before = power.GetText();
  user.hero->Get_element(all[2])->rank += 5;
  user.hero->Get_element(all[2])->OnChanged.Invoke();
  player.StepFrames(1);
  EXPECT_NE(power.GetText(), before);
}

TEST_F(Widgets, ATroubleExplainsItselfWhileItIsHeld) {
  Play();
  const auto* trouble = data::character().Get_listOfType<data_character_element_worldeffect>().front();
  auto& viewer = *Make("trouble_row").Get<ui_worldeffectButton_viewer>();
  auto& button = *Template::Load("prefabs/widgets/trouble_button")
                      ->Instantiate(*viewer.GetNode().Find("buttons"))
                      .Get<ui_worldeffectButton>();
  button.Initialize(trouble);

  player.Do("absent trouble_row/panel\nhold trouble_button 0.3\nabsent trouble_row/panel");
  EXPECT_EQ(viewer.text_info->GetText(), trouble->ToString_info());

  // It stays to be read, but not until the window opens again.
  const auto& panel = engine::RectTransform::Of(*viewer.panel);
  EXPECT_TRUE(panel.lingers);
  viewer.GetNode().SetActive(false);
  viewer.GetNode().SetActive(true);
  EXPECT_FALSE(panel.lingers);
}

TEST_F(Widgets, ALostConnectionCanBeTriedAgainAfterFiveSeconds) {
  Play();
  Server::Set_criticalErrorStatus(Server::CriticalErrorStatus::connectionFail_getServerStatuts);
  player.Do("wait 1.5\nexpect retry \"3 s\"\ntap retry\nback\nwait 1\nabsent criticalWarn/quit\nabsent menu/scrim");
  EXPECT_NE(Server::criticalErrorStatus(), Server::CriticalErrorStatus::idle);

  player.Do("until \"Try again\" 3\ntap retry\ngone criticalWarn/warn 2\nabsent criticalWarn/wait");
}

TEST_F(Widgets, AClockThatRanAheadStopsTheGameAndSaysByHowMuch) {
  UserData& user = Play();
  user.time_calculated += 3 * 3'600'000 + 60'000;
  player.Do("until \"*3 h*\" 1\nabsent retry\nuntil criticalWarn/leave 0.1\nabsent criticalWarn/quit");

  Server::Set_criticalErrorStatus(Server::CriticalErrorStatus::tokenError);
  player.Do("until criticalWarn/quit 1\nabsent criticalWarn/leave\ntap help\ntap support/copy");
  EXPECT_EQ(engine::Device::Clipboard(), User::userAuth->uid);
  player.Do("absent support/page");
}

}  // namespace
