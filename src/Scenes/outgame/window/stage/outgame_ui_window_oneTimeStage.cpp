#include "Data/Characters/RecommendHeroInfo.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/view/view_data.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"
#include "User/Stages/OneTimeStage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/IOn_Esc.h"

// The way to the first season's last boss, who is beaten once.
class outgame_ui_window_oneTimeStage : public Observer_MultiRefresher_PrefabElement<data_oneTimeStage_element>,
                                       public IOn_Esc {
 public:
  FIELDS(Observer_MultiRefresher, partySelector, text_title, text_combatPower, img_combatPower, OnClick_Start);

  void Initialize(const Value& value) override {
    if (value.As<data_oneTimeStage_element>()) return Observer_MultiRefresher_PrefabElement::Initialize(value);
    LogError("The window of a one-time stage needs a stage");
    On_Esc();
  }

  void OnClick_Start() {
    const std::string party = myData()->Get_FullCode();
    if (SettingOff::NobodyGoes(party)) return;

    FightData::Given fight = SettingOff::WithParty(
        party, {.view = outgame::ViewType::mainStory,
                .viewInitData = outgame_ui_view_mainStory_InitData{outgame_ui_view_mainStory_Season::s1},
                .window = "oneTimeStage",
                .windowInitData = myData()});
    fight.floorStyle = myData()->Get_floorStyle();
    fight.monsterLv = myData()->monsterLv;
    fight.afterStories = myData()->stories_afterFight();
    fight.subOptions = std::make_shared<FightData::SubOptions_OneTimeStage>(myData());
    SettingOff::AskIfNotFull(party, SettingOff::StoriesThenFight(std::move(fight), myData()->stories_beforeFight()));
  }

  void On_Esc() override { GetNode().SetActive(false); }

 private:
  void Set_refreshers() override {
    UserData& user = *User::userData;
    userOneTimeStage = user.oneTimeStage->Get_element(myData());
    refreshers = {&userOneTimeStage->OnChanged, &user.party->OnChanged, &user.collection->OnAnyElementChanged};
  }

  void Initialize() override {
    AppServices::Play_SFX("outgame/sfx_wood_low");
    text_title->SetText(myData()->ToString_name());
    ui_monsterCombatPower::Draw(myData()->monsterLv, ui_partySelector::PowerOf(myData()->Get_FullCode()),
                                *text_combatPower, *img_combatPower);
    OnChanged();
  }

  void OnChanged() override {
    const auto* boss =
        dynamic_cast<const data_character_element_monster*>(data::character().Get_element("monster_s1_boss"));
    partySelector->Refresh({}, data::recommendHeroInfo().GetRecommendedHeros_ByBoss(boss), myData()->Get_FullCode(),
                           UserData::Party::maxPartyCount);
  }

  Ref<ui_partySelector> partySelector;
  Ref<engine::Text> text_title, text_combatPower;
  Ref<engine::Image> img_combatPower;

  user_element::OneTimeStage* userOneTimeStage = nullptr;
};
REGISTER_CLASS(outgame_ui_window_oneTimeStage);
