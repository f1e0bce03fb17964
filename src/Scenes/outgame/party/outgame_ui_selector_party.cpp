/*
 * Lets the player put heroes into the party named by a PartyInfo and take them out again. The
 * selector pools a cell for each hero row and shows the count, the average power and the figures
 * on the bench. A tapped cell works out its status afresh and writes the new list to the user's
 * party, whose OnChanged is among the selector's refreshers; the cells never update the selector
 * directly. The stored party is therefore the one source for both.
 */
#include "Scenes/outgame/party/outgame_ui_selector_party.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/Task.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button.h"

DESCRIBE(outgame_ui_selector_party, Observer_MultiRefresher_NeedInitialize, button_done, pooler, text_selected,
         text_combatPower, place, bench, emptySeats, legend, OnClick_Done);

void outgame_ui_selector_party::Initialize(const Value& value) {
  const auto* given = value.As<PartyInfo>();
  if (!given) {
    LogError("The party selector needs a PartyInfo");
    return On_Esc();
  }
  // Must be in place before the calls below, because OnChanged and the cells read the party code
  // and the limit from it.
  partyInfo = *given;
  if (partyInfo.place) place->SetSprite(partyInfo.place);
  Observer_MultiRefresher_NeedInitialize::Initialize();
  OnChanged();
}

void outgame_ui_selector_party::Set_refreshers() {
  refreshers = {&User::userData->party->OnChanged, &User::userData->collection->OnAnyElementChanged};
}

void outgame_ui_selector_party::OnChanged() {
  HeroList everybody;
  for (const auto* row : data::character().list()) {
    // The character table also holds rows that aren't heroes; the cast leaves those out. Locked
    // heroes stay in, and their cells show what is missing.
    if (const auto* hero = dynamic_cast<const data_character_element_hero*>(row)) everybody.push_back(hero);
  }
  pooler.ClearAndPool(everybody);

  const HeroList heroes = User::userData->party->Get_HeroList(partyInfo.partyCode);
  button_done->interactable = !heroes.empty();
  text_selected->SetText(Concat(heroes.size(), " / ", partyInfo.partyMaxNum));
  text_combatPower->SetText(
      UserData::CombatPower::Get_CombatPower_ToString(User::userData->combatPower->Get_HeroAverageCombatPower(heroes)));
  Seat(heroes);
  const auto canGo = [](const auto* hero) { return User::userData->hero->Get_element(hero)->Get_isUnlocked(); };
  // The legend explains a mark that locked heroes don't get, so it appears only if at least one
  // recommended hero is unlocked.
  legend->SetActive(std::ranges::any_of(partyInfo.recommendedHeroes, canGo));
}

// Seats follow the order of the list. With a bench of 5, a limit of 3 and two heroes, seats 0 and
// 1 get figures, seat 2 its empty marker, and seats 3 and 4 nothing. emptySeats must be at least
// as long as bench, since one index serves both.
void outgame_ui_selector_party::Seat(const HeroList& heroes) {
  for (int seat = 0; seat < std::ssize(bench); ++seat) {
    const auto* hero = seat < std::ssize(heroes) ? heroes[seat] : nullptr;
    emptySeats[seat]->SetActive(!hero && seat < partyInfo.partyMaxNum);
    engine::Skeleton& figure = *bench[seat];
    const engine::Rig* rig = hero ? Outfit::Figure(*hero) : nullptr;
    // A seat whose rig is unchanged is left alone, so a refresh doesn't restart its animation;
    // only newcomers to a seat cheer.
    if (figure.GetRig() == rig) continue;

    figure.SetRig(rig);
    if (!rig) continue;
    figure.Play("Emotion_Victory_Start", false);
    figure.Queue("Idle", true);
    figure.Advance(0);
  }
}

void outgame_ui_selector_party::OnClick_Done() {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  On_Esc();
}

DESCRIBE(outgame_ui_selector_party_element, Component, instantiator, panel_enabled, panel_fulled, panel_locked,
         text_locked, button, icon_recommend, OnClick);

// The selector is looked up on first use and then kept, so a cell must already sit below one when
// it is asked.
const outgame_ui_selector_party::PartyInfo& outgame_ui_selector_party_element::Party() {
  if (!selector) selector = GetNode().GetAbove<outgame_ui_selector_party>();
  return selector->partyInfo;
}

// More than a query: it also refreshes userHero and islocked and instantiates the portrait, on
// which Initialize relies.
outgame_ui_selector_party_element::Status outgame_ui_selector_party_element::Get_Status() {
  userHero = User::userData->hero->Get_element(myData);
  instantiator.Instantiate(myData);
  islocked = !userHero->Get_isUnlocked();
  if (islocked) return Status::locked;

  const HeroList heroes = User::userData->party->Get_HeroList(Party().partyCode);
  // Comes before the test for room, so that a member of a full party counts as selected and can
  // still be taken out.
  if (std::ranges::count(heroes, myData) > 0) return Status::selected;
  return std::ssize(heroes) < Party().partyMaxNum ? Status::idle : Status::fulled;
}

void outgame_ui_selector_party_element::Initialize(const Value& value) {
  myData = value.As<data_character_element_hero>();
  // Has to come first: islocked and the instance used below are set in there.
  const Status status = Get_Status();
  if (islocked) text_locked->SetText(UserData::Task::Get_Language_Short(myData->unlockTask()));
  panel_enabled->SetActive(!islocked);
  panel_locked->SetActive(islocked);
  panel_fulled->SetActive(status == Status::fulled);
  auto& cell = *instantiator.instance()->Get<ui_heroElement>();
  cell.Set_Selected(status == Status::selected);
  cell.Set_Stranger(islocked);
  button->Set_Lock(islocked                   ? Offers::NotYet({myData->unlockTask(), myData->unlockProgress()})
                   : status == Status::fulled ? data_language::Get_element("toast", "party_isFull")
                                              : std::string());
  // Set after Set_Lock, so that this line has the last word. Only a hero who can join or leave
  // takes a tap.
  button->interactable = status == Status::idle || status == Status::selected;
  icon_recommend->SetActive(!islocked && std::ranges::count(Party().recommendedHeroes, myData) > 0);
}

void outgame_ui_selector_party_element::OnClick() {
  // Asks again instead of keeping the status from the last drawing, as the party may have changed
  // since.
  const Status status = Get_Status();
  if (status == Status::locked) return LogInfo("사용 불가능한 영웅입니다.");
  if (status == Status::fulled) return LogInfo("이미 영웅이 가득찼습니다");

  HeroList heroes = User::userData->party->Get_HeroList(Party().partyCode);
  if (status == Status::idle) {
    heroes.push_back(myData);
  } else {
    // The gap closes, so later heroes move up. Taking B out of A, B, C leaves A, C: C now sits in
    // seat 1, where Seat sees a new rig, and seat 2 empties.
    std::erase(heroes, myData);
  }
  User::userData->party->Set_HeroList(Party().partyCode, heroes);
  AppServices::Play_SFX(status == Status::idle ? "outgame/sfx_pop_pos" : "outgame/sfx_pop_neg");
}
