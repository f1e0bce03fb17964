#include "Scenes/outgame/popup/outgame_ui_popup_show.h"

#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Ui/ScrollView.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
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

void outgame_ui_popup_show::FitList() {
  engine::RectTransform::LayOutNow();
  engine::RectTransform& window = list->GetRectTransform();
  const engine::RectTransform& cells = *list->content;
  window.SetSize(cells.GetNode().IsActiveSelf() ? glm::min(cells.Size(), window.maxSize) : Vec2(0));
  window.ContentChanged();
  engine::RectTransform::LayOutNow();
  list->ScrollToTop();
}

void outgame_ui_popup_show::InviteFriends(const data_character_element_hero* except) {
  auto heroes = User::userData->hero->Get_unlockedHeroList();
  std::erase_if(heroes, [except](const auto* hero) { return hero->myData == except; });

  for (size_t place = 0; place < friends.size(); ++place) {
    engine::Skeleton& figure = *friends[place];
    figure.GetNode().SetActive(place < heroes.size());
    if (place >= heroes.size()) continue;
    figure.SetRig(engine::Rig::Load(heroes[place]->myData->name));
    figure.Play("Emotion_Victory_Loop", true);
    figure.Advance(0.17f * static_cast<float>(place));  // so that they do not hop in step
  }
}
