#include "Data/data.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/Ui/Control.h"
#include "Outgame.h"
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_goldLv.h"
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_miningLv.h"
#include "Scenes/town/town.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button.h"
#include "Utilities/Widgets/ui_global_tab.h"

using testing::ElementsAre;
using testing::IsEmpty;
using GoldCard = outgame_ui_window_upgrade_goldLv_element;
using MiningCard = outgame_ui_window_upgrade_miningLv_element;

namespace {

class Windows : public Outgame {
 protected:
  UserData& Open(std::string_view save, std::string_view window, const Value& page = {}) {
    UserData& user = Play(save);
    AppServices::Hooks().playSfx = [this](std::string_view name) { sounds.emplace_back(name); };
    ui().window->Open(window, page);
    player.Do("wait 0.4");
    return user;
  }
  ~Windows() override { AppServices::Hooks().playSfx = nullptr; }

  static Node& At(std::string_view path) { return *Ref(ui().window->Shown()->Find(path)); }
  template <class T>
  static std::vector<T*> All(std::string_view path = "") {
    return At(path).GetAllBelow<T>();
  }
  static std::string_view OpenPage() { return All<ui_global_tab>()[0]->page_name_opened(); }
  static Main_Options& Options() { return *Main::ins()->options; }

  void Hold(std::string_view currency, double amount) {
    auto* held = User::userData->bigCurrency->Get_element(currency);
    held->number = amount;
    held->OnChanged.Invoke();
    player.StepFrames(1);
  }

  std::vector<std::string> sounds;
};

}  // namespace

TEST_F(Windows, UpgradesOpenOnTheGivenPageAndOnlyTheFirstTimeInSilence) {
  Open("day3", "upgrade", "miningLv");
  EXPECT_EQ(OpenPage(), "miningLv");
  player.Do("back");
  ui().window->Open("upgrade");
  EXPECT_EQ(OpenPage(), "miningLv");
  EXPECT_THAT(sounds, testing::Not(testing::Contains("outgame/sfx_paper_pos")));
  ui().window->Open("upgrade", 0);
  EXPECT_EQ(OpenPage(), "goldLv");
  EXPECT_THAT(sounds, testing::Contains("outgame/sfx_paper_pos"));

  player.Do("tap buttons/pet");
  EXPECT_EQ(OpenPage(), "pet");
}

TEST_F(Windows, LieOverAFreshStillOfTheTownWhichLeavesWithThem) {
  Open("day3", "upgrade");
  const auto first = outgame::ins->town->cam()->blur_texture2d;
  player.Do("until windowBg/still\nback\nwait 0.3\nabsent windowBg/still\ntap home/upgrade\nuntil windowBg/still");
  EXPECT_NE(outgame::ins->town->cam()->blur_texture2d, first);
}

TEST_F(Windows, AGoldCardFollowsThePurseWithinAFrameAndSaysWhyItIsShut) {
  UserData& user = Open("first_floor", "upgrade");
  const GoldCard &damage = *All<GoldCard>()[0], &selling = *All<GoldCard>()[2];
  const double price = damage.myData()->Get_LvInfo(2).price;
  EXPECT_FALSE(damage.text_stat_now->GetNode().IsActive());
  for (const bool payable : {false, true}) {
    Hold("normal_gold", payable ? price : price - 1);
    EXPECT_EQ(damage.button_upgrade->interactable, payable);
    EXPECT_EQ(damage.text_needprice->GetColor() == engine::kWhite, payable);
  }

  Hold("normal_gold", 1e30);
  EXPECT_TRUE(At("buttons/goldLv/dot").IsActive());
  EXPECT_FALSE(selling.button_upgrade->interactable);
  EXPECT_EQ(selling.text_warn->GetText(), "Clear floor 5-3");

  auto* line = user.goldLv->Get_element("damage");
  line->lv = data_goldLv_element::GetGoldLvMax("damage");
  line->OnChanged.Invoke();
  player.StepFrames(1);
  EXPECT_FALSE(damage.button_upgrade->interactable);
  EXPECT_EQ(damage.text_warn->GetText(), "Highest level");
  EXPECT_FALSE(damage.text_stat_next->GetNode().IsActive());
}

TEST_F(Windows, OnlyAnUpgradeThatWasPaidIsCelebrated) {
  UserData& user = Open("day30", "upgrade");
  struct Case {
    const char *page, *currency, *popup;
    const int& lv;
  };
  for (const auto& [page, currency, popup, lv] :
       {Case{"goldLv", "normal_gold", "goldUpgrade", user.goldLv->All()[0]->lv},
        Case{"miningLv", "normal_mining", "miningLvUpgrade", user.miningLv->All()[0]->lv}}) {
    SCOPED_TRACE(page);
    ui().window->Open("upgrade", page);
    const int before = lv;
    const auto work = [&, page = page, currency = currency](const auto& meanwhile) {
      Hold(currency, 1e12);
      player.Do(Concat("tap pages/", page, "/buy\nuntil selector/working"));
      meanwhile();
      player.Do("gone selector/working\nwait 0.1");
    };

    work([&] { player.Do("back"); });
    work([&, currency = currency] { Hold(currency, 0); });
    EXPECT_EQ(lv, before);
    EXPECT_FALSE(ui().popup->HasAnyData());

    work([] {});
    EXPECT_EQ(lv, before + 1);
    EXPECT_EQ(Shown(*ui().popup), popup);
    ui().popup->Next();
  }
}

TEST_F(Windows, ATierFoldsWhenItsLastLineIsFullAndTheNextOneAppears) {
  UserData& user = Open("late", "upgrade", "miningLv");
  EXPECT_EQ(All<MiningCard>("attackPower").size(), 1);
  EXPECT_THAT(All<MiningCard>("lines"), IsEmpty());
  player.Do(R"(expect unified "Season to Taste\nDamage +100%\n*")");

  auto* last = user.miningLv->Get_element("miningLv.shield");
  --last->lv;
  last->OnChanged.Invoke();
  player.Do("wait 0.1\nabsent unified\nabsent attackPower");
  EXPECT_EQ(All<MiningCard>("lines").size(), 9);

  last->Upgrade();
  player.Do("wait 0.1\nabsent lines\nuntil unified 0\nuntil attackPower 0");
}

TEST_F(Windows, AMiningCardKeepsNothingOfTheLineThatItShowedBefore) {
  UserData& user = Open("day30", "upgrade", "miningLv");
  Hold("normal_mining", 1e9);
  Hold("normal_ether", 1800);
  user.miningLv->Get_element("miningLv.attackSpeed")->lv = 3;
  MiningCard& card = *All<MiningCard>()[0];
  const auto show = [&](std::string_view line) {
    static_cast<IPrefabInitializable&>(card).Initialize(data::miningLv().Get_element(line));
  };

  show("miningLv.attackSpeed");
  EXPECT_EQ(card.text_hasLv_ether->GetText(), "1.80a / 7.20a");
  EXPECT_FALSE(card.button_hasLv_upgrade->interactable);
  show("miningLv.miningHp");
  EXPECT_FALSE(card.text_hasLv_ether->GetNode().IsActive());
  EXPECT_TRUE(card.button_hasLv_upgrade->interactable);

  user.miningLv->Get_element("miningLv.attackPower")->lv = 1;
  show("miningLv.attackPower");
  EXPECT_FALSE(card.button_hasLv_upgrade->interactable) << "it waits for its task";
}

TEST_F(Windows, TheMenuShowsTheOptionsWithoutTouchingThemOrSounding) {
  Play();
  Options().Set_graphic_frameRate(15);
  Options().Set_effect_glow(0.375f);
  Options().Set_graphic_hideNpc(true);
  Options().Set_sound_sfx(0);
  Options().Set_ui_skip(true);
  Options().Set_sciencific_notation(true);
  AppServices::Hooks().playSfx = [this](std::string_view name) { sounds.emplace_back(name); };

  for (const char* page : {"graphic", "sound", "ui", "language"}) ui().window->Open("menu", page);
  EXPECT_THAT(sounds, IsEmpty());
  EXPECT_EQ(Shown(*ui().selector), "");
  EXPECT_EQ(Options().graphic_frameRate(), 15);
  EXPECT_EQ(Options().effect_glow(), 0.375f) << "not rounded to the slider's steps";
  EXPECT_EQ(At("frameRate/value").Get<engine::Text>()->GetText(), "15");
  EXPECT_EQ(At("sfx/value").Get<engine::Text>()->GetText(), "0%");
  EXPECT_TRUE(At("skip/toggle").Get<engine::Toggle>()->IsOn());
}

TEST_F(Windows, VolumeAndMuteReachTheMixerAtOnce) {
  using engine::Bus, engine::Mixer;
  Open("day3", "menu", "sound");
  for (const auto& [row, bus] : {std::pair{"bgm", Bus::Music}, {"sfx", Bus::Effects}, {"ambient", Bus::Ambient}}) {
    EXPECT_EQ(Mixer::Of(bus).decibels, 0) << row;
    player.Do(Concat("tap ", row, "/slider"));
    EXPECT_NEAR(Mixer::Of(bus).decibels, -6, 0.1) << row;
  }

  sounds.clear();
  player.Do("tap mute/toggle");
  EXPECT_EQ(Mixer::Of(Bus::Master).decibels, Mixer::kSilence);
  EXPECT_THAT(sounds, IsEmpty());
  player.Do("tap mute/toggle");
  EXPECT_EQ(Mixer::Of(Bus::Master).decibels, 0);
  EXPECT_THAT(sounds, ElementsAre("outgame/sfx_pop_pos"));
}

TEST_F(Windows, ARefusedQuestionTurnsItsToggleBackWithoutAskingAgain) {
  Open("day3", "menu", "ui");
  for (const std::string row : {"skip", "scientific"}) {
    sounds.clear();
    player.Do("tap " + row + "/toggle\ntap warning/no");
    EXPECT_FALSE(At(row + "/toggle").Get<engine::Toggle>()->IsOn()) << row;
    EXPECT_EQ(Shown(*ui().selector), "") << row;
    EXPECT_THAT(sounds, ElementsAre("outgame/sfx_pop_neg")) << "the dialog's own";
  }
  EXPECT_FALSE(Options().ui_skip() || Options().sciencific_notation());

  player.Do("tap skip/toggle\ntap warning/yes");
  EXPECT_TRUE(Options().ui_skip());
  player.Do("tap skip/toggle\nabsent warning");
  EXPECT_FALSE(Options().ui_skip());
}

TEST_F(Windows, TheLanguageStaysUnlessAKnownOneIsConfirmed) {
  Open("day3", "menu", "language");
  player.Do("tap others/zh\ntap languageCheck/no\ntap others/ko\nback\nabsent languageCheck\nwait 1");
  ui().selector->Open("languageCheck", "xx");
  EXPECT_EQ(Shown(*ui().selector), "");
  EXPECT_EQ(Options().language(), "en");
  EXPECT_EQ(Shown(*ui().window), "menu");
}
