#include "Scenes/outgame/view/hero/outgame_ui_view_hero.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Belongings/Skin.h"
#include "User/Belongings/Weapon.h"
#include "User/Economy/Currency.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/Town/Town.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_global_tab.h"

DESCRIBE(outgame_ui_view_hero, Observer_MultiRefresher, tab, img_hero, img_hero_locked, figure, text_name,
         obj_notice_rank, obj_notice_skin, obj_notice_weapon, obj_ether, On_Esc);

void outgame_ui_view_hero::On_Esc() { outgame::ins->Swap_View(outgame::ViewType::home); }

const data_character_element_hero* outgame_ui_view_hero::hero_selected() const {
  return _hero_selected ? _hero_selected : UserData::Hero::heroList().front();
}

void outgame_ui_view_hero::SelectHero(const data_character_element_hero* element) {
  _hero_selected = element;
  if (!_hero_list) _hero_list = GetNode().GetBelow<outgame_ui_view_hero_list>(Inactive::Include);
  _hero_list->Set_Selected(hero_selected());
  OnSelectedHeroChanged.Invoke();
}

void outgame_ui_view_hero::TryOn(const data_skin_element_hero* skin) {
  triedOn = skin;
  changed = true;
}

void outgame_ui_view_hero::OnChanged() {
  UserData& user = *User::userData;
  auto& hero = *user.hero->Get_element(hero_selected());
  Update_Refresers({&user.currency->OnAnyElementChanged, &user.skin->OnAnyElementChanged, &user.town->OnChanged,
                    &hero.OnChanged, &OnSelectedHeroChanged});

  const bool hasJoined = hero.Get_isUnlocked();
  img_hero->GetNode().SetActive(hasJoined);
  img_hero_locked->GetNode().SetActive(!hasJoined);
  if (hasJoined) {
    const engine::Sprite* face = Outfit::Portrait(*hero.myData);
    img_hero->SetSprite(face == hero.myData->icon() ? hero.myData->portrait() : face);
  } else {
    img_hero_locked->SetSprite(hero.myData->portrait_locked());
  }
  text_name->SetText(hasJoined ? hero.myData->ToString_name() : "???");
  figure->GetNode().SetActive(hasJoined);
  if (hasJoined) Dress();

  const bool hasRanks = user.unlockInfo->Get_IsUnlocked("dailyStage");
  ui_dot::Show(*obj_notice_rank, hasRanks && hero.Can_Upgrade_rank(), false);
  const bool hasNewSkin = hero.Get_HasNewSkin();
  ui_dot::Show(*obj_notice_skin, hasNewSkin || hero.Get_CanUpgradeAnySkin(), hasNewSkin);
  obj_notice_weapon->SetActive(hero.Get_WeaponNeedCheck());
  obj_ether->SetActive(hasRanks);
}

void outgame_ui_view_hero::Dress() {
  const bool fits = triedOn && triedOn->character() == hero_selected();
  const auto* skin = fits ? triedOn : User::userData->town->Get_HeroSkin(hero_selected());
  Outfit::Present(*figure, skin->name);
}

DESCRIBE(outgame_ui_view_hero_list, Observer, pooler);

Refresher* outgame_ui_view_hero_list::refresher() { return &User::userData->hero->OnAnyElementChanged; }

void outgame_ui_view_hero_list::OnChanged() { pooler.ClearAndPool(UserData::Hero::heroList()); }

void outgame_ui_view_hero_list::Set_Selected(const data_character_element_hero* hero) {
  for (const auto& node : pooler.pool()) {
    auto* cell = node->Get<outgame_ui_view_hero_list_element>();
    cell->Set_Selected(cell->myData() == hero);
  }
}

DESCRIBE(outgame_ui_view_hero_list_element, Observer_MultiRefresher, instantiator, obj_enabled, obj_locked,
         obj_locked_selected, obj_notice, img_locked, text_locked_needStageFloor, OnClick);

void outgame_ui_view_hero_list_element::Set_refreshers() {
  UserData& user = *User::userData;
  userHero = user.hero->Get_element(myData());
  refreshers = {&userHero->OnChanged, &user.currency->OnAnyElementChanged, &user.skin->OnAnyElementChanged,
                &user.weapon->onWeaponLvChanged};
}

void outgame_ui_view_hero_list_element::Initialize() {
  instantiator.Instantiate(myData());
  img_locked->SetSprite(myData()->icon());
  text_locked_needStageFloor->SetText(UserData::Task::Get_Language_Short(myData()->unlockTask()));
  Set_Selected(_myParent().hero_selected() == myData());
  OnChanged();
}

void outgame_ui_view_hero_list_element::OnChanged() {
  obj_enabled->SetActive(userHero->Get_isUnlocked());
  obj_locked->SetActive(!userHero->Get_isUnlocked());
  ui_dot::Show(*obj_notice, userHero->Get_isNoticeEnabled(),
               userHero->Get_HasNewSkin() || userHero->Get_WeaponNeedCheck());
}

void outgame_ui_view_hero_list_element::Set_Selected(bool selected) {
  instantiator.instance()->Get<ui_heroElement>()->Set_Selected(selected);
  obj_locked_selected->SetActive(selected);
}

void outgame_ui_view_hero_list_element::OnClick() {
  AppServices::Play_SFX("outgame/sfx_paper_pos");
  _myParent().SelectHero(myData());
}

DESCRIBE(outgame_ui_view_hero_tab, Observer_MultiRefresher, text_unlockInfo);

void outgame_ui_view_hero_tab::FollowSelection(std::vector<Ref<Refresher>> alsoWatched) {
  if (!_root) _root = GetNode().GetAbove<outgame_ui_view_hero>();
  userHero = User::userData->hero->Get_element(_root->hero_selected());
  alsoWatched.emplace_back(&_root->OnSelectedHeroChanged);
  alsoWatched.emplace_back(&userHero->OnChanged);
  Update_Refresers(std::move(alsoWatched));
}
