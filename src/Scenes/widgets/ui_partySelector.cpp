/*
 * Shows a party as a row of seats with a spirit slot, and opens the selectors that change it.
 * Refresh takes the heroes either from a prescribed list or from the player's saved party, and
 * stores the party's code, size and recommended heroes in the row. Seats and slot keep no copy of
 * these but look them up in the row above them when drawn or tapped. A filled seat holds a
 * ui_heroElement, which redraws its combat power when its hero or the collection changes.
 */
#include "Scenes/widgets/ui_partySelector.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/UnlockInfo.h"

namespace {

// The seat's node must lie below a ui_partySelector, since the result is dereferenced at once.
const ui_partySelector& RowOf(const Component& seat) { return *Ref(seat.GetNode().GetAbove<ui_partySelector>()); }

}  // namespace

REGISTER_CLASS(ui_partySelector);
void ui_partySelector::Describe(Class<ui_partySelector>& c) {
  c.Base<Component>();
  c.Field("pooler", &ui_partySelector::pooler);
  c.Field("text_combatPower", &ui_partySelector::text_combatPower);
  c.Field("spirit", &ui_partySelector::spirit);
}

void ui_partySelector::Refresh(const std::optional<HeroList>& needHeroes, HeroList recommended, std::string code,
                               int maxNum) {
  // Stored before the seats are pooled at the end, because each seat reads recommendedHeroes from
  // the row while it is set up.
  recommendedHeroes = std::move(recommended);
  partyCode = std::move(code);
  partyMaxNum = maxNum;

  UserData& user = *User::userData;
  const HeroList heroes = needHeroes ? *needHeroes : user.party->Get_HeroList(partyCode);
  // A prescribed list fixes the party, even if it is empty: only a missing one falls back to the
  // saved party and lets the player change it.
  const bool canChange = !needHeroes;
  const bool hasRoom = canChange && !user.party->Get_HeroIsFulled(partyCode, partyMaxNum);
  std::vector<ui_partySelector_element::InitData> seats;
  // There are always partyMaxNum seats. With two heroes and a maximum of four, the first two are
  // filled and the others get null; heroes beyond the maximum get no seat.
  for (int i = 0; i < partyMaxNum; ++i)
    seats.push_back({i < std::ssize(heroes) ? heroes[i] : nullptr, hasRoom, canChange});

  text_combatPower->SetText(
      UserData::CombatPower::Get_CombatPower_ToString(user.combatPower->Get_HeroAverageCombatPower(heroes)));
  const bool hasSpirits = user.unlockInfo->Get_IsUnlocked("spirit_earth");
  spirit->GetNode().SetActive(hasSpirits);
  // The spirit comes from the saved party under this code, also when the heroes are prescribed.
  if (hasSpirits) spirit->Initialize(ui_partySelector_spirit::InitData{user.party->Get_Spirit(partyCode)});
  pooler.ClearAndPool(seats);
}

REGISTER_CLASS(ui_partySelector_element);
void ui_partySelector_element::Describe(Class<ui_partySelector_element>& c) {
  c.Base<Component>();
  c.Field("instantiator", &ui_partySelector_element::instantiator);
  c.Field("panel_selected", &ui_partySelector_element::panel_selected);
  c.Field("panel_needSelect", &ui_partySelector_element::panel_needSelect);
  c.Field("obj_notice", &ui_partySelector_element::obj_notice);
  c.Field("obj_recommended", &ui_partySelector_element::obj_recommended);
  c.Method("OnClick", &ui_partySelector_element::OnClick);
}

void ui_partySelector_element::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  // Kept for OnClick, which needs canChange. A value of another type resets the seat, so that a
  // pooled one does not go on with its former hero.
  initData = given ? *given : InitData{};

  const auto* hero = initData.hero;
  panel_selected->SetActive(hero != nullptr);
  panel_needSelect->SetActive(!hero);
  // All seats are told whether the party has room, but only the empty ones show it.
  obj_notice->SetActive(!hero && initData.showNotice);
  // The row's list is searched for the same row pointer, so an empty seat is never marked as
  // recommended.
  obj_recommended->SetActive(hero && std::ranges::count(RowOf(*this).recommendedHeroes, hero) > 0);
  if (!hero) return;

  instantiator.Instantiate(hero);
  // Has to follow Instantiate, which provides the instance. The mark for a chosen hero belongs to
  // lists one picks from, so it is off in a seat.
  instantiator.instance()->Get<ui_heroElement>()->Set_Selected(false);
}

void ui_partySelector_element::OnClick() {
  // The heroes of a prescribed party cannot be swapped; the tap only brings up a message that says
  // so.
  if (!initData.canChange) return outgame::Ui().toast->Print_LanguageCode("stage_hasNeedHeroes");
  const ui_partySelector& row = RowOf(*this);
  // Any seat, filled or empty, opens the selector for the whole party, with the row's values as
  // they are at the tap.
  outgame::Ui().selector->Open(
      "party", outgame_ui_selector_party_PartyInfo{row.partyCode, row.partyMaxNum, row.recommendedHeroes});
}

REGISTER_CLASS(ui_partySelector_spirit);
void ui_partySelector_spirit::Describe(Class<ui_partySelector_spirit>& c) {
  c.Base<Component>();
  c.Field("panel_selected", &ui_partySelector_spirit::panel_selected);
  c.Field("panel_needSelect", &ui_partySelector_spirit::panel_needSelect);
  c.Field("obj_notice", &ui_partySelector_spirit::obj_notice);
  c.Field("img_icon", &ui_partySelector_spirit::img_icon);
  c.Method("OnClick", &ui_partySelector_spirit::OnClick);
}

void ui_partySelector_spirit::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  // A value of another type counts as no spirit, and the slot is drawn empty.
  const auto* spirit = given ? given->spirit : nullptr;
  panel_selected->SetActive(spirit != nullptr);
  panel_needSelect->SetActive(!spirit);
  // Unlike the seats, an empty slot shows its notice without asking whether the party may be
  // changed.
  obj_notice->SetActive(!spirit);
  if (spirit) img_icon->SetSprite(spirit->icon());
}

void ui_partySelector_spirit::OnClick() {
  // There is no check for a prescribed party here, so the spirit can be chosen even when the
  // heroes are fixed.
  outgame::Ui().selector->Open("partySpirit", outgame_ui_selector_partySpirit_PartyInfo{RowOf(*this).partyCode});
}

REGISTER_CLASS(ui_heroElement);
void ui_heroElement::Describe(Class<ui_heroElement>& c) {
  c.Base<Observer_MultiRefresher>();
  c.Field("img_icon", &ui_heroElement::img_icon);
  c.Field("img_selected", &ui_heroElement::img_selected);
  c.Field("text_combatPower", &ui_heroElement::text_combatPower);
}

void ui_heroElement::Set_refreshers() {
  // myData() must already name the hero at this point, as its element is looked up among the
  // player's heroes.
  refreshers = {&User::userData->hero->Get_element(myData())->OnChanged,
                &User::userData->collection->OnAnyElementChanged};
}

void ui_heroElement::Initialize() {
  // The icon is set only here, since OnChanged redraws nothing but the power. It is the hero's own
  // icon, whatever outfit is worn.
  img_icon->SetSprite(myData()->icon());
  OnChanged();
}

void ui_heroElement::OnChanged() {
  const float power = User::userData->combatPower->Get_HeroCombatPower(myData());
  text_combatPower->SetText(UserData::CombatPower::Get_CombatPower_ToString(power));
}

void ui_heroElement::Set_Selected(bool selected) { img_selected->SetActive(selected); }
