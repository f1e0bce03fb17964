/*
 * Lets the player choose the spirit of one party and shows its name, story, skills and figure. A
 * tapped element reports to the window, which stores the choice and calls OnChanged; that reads
 * the choice back from the user's party and redraws all elements and the details. Nothing here
 * listens to the party, so a change made elsewhere shows only at the next Initialize or tap.
 */
#include "Scenes/outgame/party/outgame_ui_selector_partySpirit.h"

#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/data.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "User/Account/User.h"
#include "User/Belongings/Party.h"
#include "Utilities/AppServices.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/ui_button.h"

DESCRIBE(outgame_ui_selector_partySpirit, Component, button_done, elements, obj_noSelectedSpirit, obj_hasSelectedSpirit,
         text_name, text_story, text_active, text_active_coolTime, text_passive, figure, tutorial_left, tutorial_right,
         tutorial_earthSpirit, OnClick_Done);

void outgame_ui_selector_partySpirit::Initialize(const Value& value) {
  const auto* given = value.As<PartyInfo>();
  if (!given) {
    LogError("The spirit selector needs a PartyInfo");
    return On_Esc();
  }
  partyInfo = *given;
  OnChanged();
}

void outgame_ui_selector_partySpirit::OnChanged() {
  const auto* selected = User::userData->party->Get_Spirit(partyInfo.partyCode);
  // Every element is refreshed, not just the tapped one, since the mark must also leave the spirit
  // chosen before. This has to precede the early return, or the marks would stay when no spirit is
  // chosen.
  for (const auto& element : elements) element->Refresh(selected);
  obj_noSelectedSpirit->SetActive(!selected);
  obj_hasSelectedSpirit->SetActive(selected != nullptr);
  // The rig is loaded by the spirit's name, so the two must match. Without a spirit the old figure
  // is cleared, while the texts keep their last words.
  figure->SetRig(selected ? engine::Rig::Load(selected->name) : nullptr);
  if (!selected) return;

  text_name->SetText(selected->ToString_name());
  text_story->SetText(selected->ToString_story());
  text_passive->SetText(selected->Get_skillInfo_Passive());
  text_active->SetText(selected->Get_skillInfo_Active());
  // Fractions are cut off, not rounded: 7.8 seconds are shown as 7.
  text_active_coolTime->SetText(Extension_TimeSpan::ToString_ShortLanguage(
      TimeSpan::FromSeconds(std::floor(selected->Get_skillInfo_Active_Cooltime()))));
  figure->Play("Happy", false);
  figure->Queue("Idle", true);
  figure->Advance(0);
}

void outgame_ui_selector_partySpirit::OnClick_Element(const data_character_element_spirit* targetSpirit) {
  AppServices::Play_SFX("outgame/sfx_paper_pos");
  // OnChanged must follow, and asks the party for the result instead of assuming that the tapped
  // spirit is now the chosen one.
  User::userData->party->Set_Spirit(partyInfo.partyCode, targetSpirit);
  OnChanged();
}

void outgame_ui_selector_partySpirit::OnClick_Done() {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  On_Esc();
}

DESCRIBE(outgame_ui_selector_partySpirit_element, Component, spiritCode, img_icon, obj_selected, button, OnClick);

void outgame_ui_selector_partySpirit_element::Created() {
  // Looked up once, from the code set on the node. An unknown code leaves the spirit null and the
  // icon without a sprite.
  spirit = data::character().Get_element<data_character_element_spirit>(spiritCode);
  img_icon->SetSprite(spirit ? spirit->icon() : nullptr);
}

void outgame_ui_selector_partySpirit_element::Refresh(const data_character_element_spirit* selectedSprit) {
  button->Set_Lock(Offers::NotYet(spiritCode));
  // Read after Set_Lock, so the colour follows the lock just set. A closed spirit shows as a faint
  // black shape, at a fifth of full opacity.
  img_icon->SetColor(button->interactable ? engine::kWhite : Color(0, 0, 0, 0.2f));
  // The first test matters when nothing is chosen: an element without a spirit would otherwise
  // equal the null choice and be marked.
  obj_selected->SetActive(spirit && spirit == selectedSprit);
}

void outgame_ui_selector_partySpirit_element::OnClick() {
  GetNode().GetAbove<outgame_ui_selector_partySpirit>()->OnClick_Element(spirit);
}
