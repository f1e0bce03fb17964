/*
 * Draws a row with a party's seats, its spirit and its combat power, and opens the selectors when
 * a seat or the spirit is tapped. Refresh stores the party code, the limit and the recommended
 * heroes on the row, then pools one element per seat; the elements look up to the row for those
 * values. The hero cell at the end is shared with the hero selector and redraws itself when its
 * hero, the collection or the town changes.
 */
#include "Scenes/outgame/party/ui_partySelector.h"

#include <algorithm>

#include "Data/Characters/RecommendHeroInfo.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/UnlockInfo.h"
#include "User/Town/Town.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

// The seat must sit below a ui_partySelector, as the result is dereferenced at once.
const ui_partySelector& RowOf(const Component& seat) { return *Ref(seat.GetNode().GetAbove<ui_partySelector>()); }

}  // namespace

DESCRIBE(ui_partySelector, Component, pooler, text_combatPower, spirit, OPTIONAL(place), OPTIONAL(button_go));

void ui_partySelector::Refresh(const std::optional<HeroList>& needHeroes, HeroList recommended, std::string code,
                               int maxNum) {
  // Stored before the pooling below, because each seat looks up the recommended heroes here while
  // it is initialized.
  recommendedHeroes = std::move(recommended);
  partyCode = std::move(code);
  partyMaxNum = maxNum;

  UserData& user = *User::userData;
  // A stage may prescribe its heroes. No list and an empty list both mean a free choice; any other
  // list replaces the stored party and can't be changed.
  const bool canChange = !needHeroes || needHeroes->empty();
  const HeroList heroes = canChange ? user.party->Get_HeroList(partyCode) : *needHeroes;
  const bool hasRoom = canChange && !user.party->Get_HeroIsFulled(partyCode, partyMaxNum);
  std::vector<ui_partySelector_element::InitData> seats;
  // One seat up to the limit, filled or not. With a limit of 5 and three heroes, seats 0 to 2 get
  // a hero and seats 3 and 4 get null, with a notice if the choice is free.
  for (int i = 0; i < partyMaxNum; ++i)
    seats.push_back({i < std::ssize(heroes) ? heroes[i] : nullptr, hasRoom, canChange});

  text_combatPower->SetText(
      UserData::CombatPower::Get_CombatPower_ToString(user.combatPower->Get_HeroAverageCombatPower(heroes)));
  // Until this is unlocked the spirit's place is hidden altogether and not initialized.
  const bool hasSpirits = user.unlockInfo->Get_IsUnlocked("spirit_earth");
  spirit->GetNode().SetActive(hasSpirits);
  if (hasSpirits) spirit->Initialize(ui_partySelector_spirit::InitData{user.party->Get_Spirit(partyCode)});
  pooler.ClearAndPool(seats);
  // The button is optional in the layout. It is locked by the heroes shown, so a prescribed list
  // keeps it open even if the stored party is empty.
  if (button_go) button_go->Set_Lock(heroes.empty() ? data_language::Get_element("toast", "stage_needHeroes") : "");
}

void ui_partySelector::Refresh(std::string code, const WorldEffectList& worldEffects, std::string_view floorStyle) {
  const data_recommendHeroInfo& advice = data::recommendHeroInfo();
  HeroList recommended = advice.GetRecommendedHeros_ByWorldEffectList(worldEffects);
  const HeroList forTheFloor = advice.GetRecommendedHeros_ByFloorstyleName(floorStyle);
  // A hero good for both the effects and the floor is listed twice. That does no harm, since the
  // readers only ask whether a hero occurs at all.
  recommended.insert(recommended.end(), forTheFloor.begin(), forTheFloor.end());
  Refresh({}, std::move(recommended), std::move(code), UserData::Party::maxPartyCount);
}

// The same average that the row shows for a freely chosen party, for callers that need the number
// and not the text.
float ui_partySelector::PowerOf(std::string_view partyCode) {
  return User::userData->combatPower->Get_HeroAverageCombatPower(User::userData->party->Get_HeroList(partyCode));
}

DESCRIBE(ui_partySelector_element, Component, instantiator, panel_selected, panel_needSelect, obj_notice,
         obj_recommended, OnClick);

void ui_partySelector_element::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  // Kept for OnClick, which needs canChange later. A value of another type falls back to a default
  // InitData.
  initData = given ? *given : InitData{};

  const auto* hero = initData.hero;
  panel_selected->SetActive(hero != nullptr);
  panel_needSelect->SetActive(!hero);
  // An empty seat alone isn't enough: in a prescribed party the player can do nothing about it, so
  // hasRoom is false there and no notice shows.
  obj_notice->SetActive(!hero && initData.showNotice);
  obj_recommended->SetActive(hero && std::ranges::count(RowOf(*this).recommendedHeroes, hero) > 0);
  if (!hero) return;

  instantiator.Instantiate(hero);
  // The cell is the one the selector uses, where the mark means chosen. Here every hero shown is
  // in the party, so it is turned off.
  instantiator.instance()->Get<ui_heroElement>()->Set_Selected(false);
}

void ui_partySelector_element::OnClick() {
  if (!initData.canChange) return outgame::Ui().toast->Print_LanguageCode("stage_hasNeedHeroes");
  const ui_partySelector& row = RowOf(*this);
  // The recommended heroes are passed on, so that the selector marks the same ones as this row.
  outgame::Ui().selector->Open(
      "party", outgame_ui_selector_party_PartyInfo{.partyCode = row.partyCode,
                                                   .partyMaxNum = row.partyMaxNum,
                                                   .recommendedHeroes = row.recommendedHeroes,
                                                   .place = row.place ? row.place->GetSprite() : nullptr});
}

DESCRIBE(ui_partySelector_spirit, Component, panel_selected, panel_needSelect, obj_notice, img_icon, OnClick);

// Without a spirit the icon keeps its last sprite and the panels alone tell the state; a value of
// another type counts as no spirit.
void ui_partySelector_spirit::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  const auto* spirit = given ? given->spirit : nullptr;
  panel_selected->SetActive(spirit != nullptr);
  panel_needSelect->SetActive(!spirit);
  obj_notice->SetActive(!spirit);
  if (spirit) img_icon->SetSprite(spirit->icon());
}

void ui_partySelector_spirit::OnClick() {
  outgame::Ui().selector->Open("partySpirit", outgame_ui_selector_partySpirit_PartyInfo{RowOf(*this).partyCode});
}

DESCRIBE(ui_heroElement, Observer_MultiRefresher, img_icon, img_selected, text_combatPower);

// Watches this one hero, so myData() must be set by the time the refreshers are asked for.
void ui_heroElement::Set_refreshers() {
  refreshers = {&User::userData->hero->Get_element(myData())->OnChanged,
                &User::userData->collection->OnAnyElementChanged, &User::userData->town->OnChanged};
}

void ui_heroElement::Initialize() { OnChanged(); }

// Sets just the portrait and the power text. The mark and the shading belong to Set_Selected and
// Set_Stranger, which the owner calls after the cell is instantiated.
void ui_heroElement::OnChanged() {
  img_icon->SetSprite(Outfit::Portrait(*myData()));
  const float power = User::userData->combatPower->Get_HeroCombatPower(myData());
  text_combatPower->SetText(UserData::CombatPower::Get_CombatPower_ToString(power));
}

void ui_heroElement::Set_Selected(bool selected) { img_selected->SetActive(selected); }

// Works both ways, so a pooled cell that showed a locked hero gets its colours and its power back
// for an unlocked one.
void ui_heroElement::Set_Stranger(bool isStranger) {
  Outfit::Shade(*img_icon, isStranger);
  text_combatPower->GetNode().SetActive(!isStranger);
}
