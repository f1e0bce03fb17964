/*
 * Common base of popups that present something: Initialize fills the hidden stage through Fill,
 * shows it, fits the list and plays the sound. Derived popups can use AtHome and InviteFriends to
 * put cheering heroes beside their content.
 */
#include "Scenes/outgame/popup/outgame_ui_popup_show.h"

#include <algorithm>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
#include "Utilities/AppServices.h"

void outgame_ui_popup_show::Describe(Class<outgame_ui_popup_show>& c) {
  c.Base<outgame_ui_popup_element>();
  MEMBERS(stage, sound, OPTIONAL(list), friends);
  c.Validate(&outgame_ui_popup_show::Problem);
}

std::string outgame_ui_popup_show::Problem() const { return engine::SoundClip::ProblemOfEffect(sound); }

void outgame_ui_popup_show::Initialize(const Value& value) {
  stage->SetActive(false);
  Fill(value);
  stage->SetActive(true);
  if (list) FitList();
  if (!sound.empty()) AppServices::Play_SFX(sound);
}

void outgame_ui_popup_show::PointerClick(const engine::PointerEvent&) {
  // The tick sounds only when the tap will really close the popup; On_Esc makes the same check
  // itself.
  if (MayClose()) AppServices::Play_SFX("outgame/tick");
  On_Esc();
}

void outgame_ui_popup_show::FitList() {
  // The cells need their final size before the window is measured by it. The second layout applies
  // the new window size before scrolling to the top.
  engine::RectTransform::LayOutNow();
  engine::RectTransform& window = list->GetRectTransform();
  const engine::RectTransform& cells = *list->content;
  window.SetSize(cells.GetNode().IsActiveSelf() ? glm::min(cells.Size(), window.maxSize) : Vec2(0));
  window.ContentChanged();
  engine::RectTransform::LayOutNow();
  list->ScrollToTop();
}

HeroList outgame_ui_popup_show::AtHome() {
  HeroList heroes = User::userData->party->Get_HeroList("normal");
  // Empty party places are removed first, as InviteFriends dereferences each hero it places. Party
  // members come before the other unlocked heroes, and nobody appears twice.
  std::erase(heroes, nullptr);
  for (const auto* hero : User::userData->hero->Get_unlockedHeroList()) {
    if (std::ranges::count(heroes, hero->myData) == 0) heroes.push_back(hero->myData);
  }
  return heroes;
}

void outgame_ui_popup_show::InviteFriends(const HeroList& heroes) {
  for (size_t place = 0; place < friends.size(); ++place) {
    engine::Skeleton& figure = *friends[place];
    // Figures without a hero are hidden, and heroes beyond the last figure are ignored.
    figure.GetNode().SetActive(place < heroes.size());
    if (place >= heroes.size()) continue;
    figure.SetRig(Outfit::Figure(*heroes[place]));
    figure.Play("Emotion_Victory_Loop", true);
    figure.Advance(0.17f * static_cast<float>(place));  // so that they do not hop in step
  }
}
