#include "Data/Characters/Character.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/healthbar/Alarm.h"
#include "Scenes/widgets/Outfit.h"

// Whose health bar it is, for four who stand in a heap. Who is nearly down weeps, and what they have lost beats red.
// Nothing, if that is no hero.
class HeroFace : public Component {
 public:
  FIELDS(Component, face, weeping, rim, alarm);

  void Created() override { calmRim = rim->color; }
  void Enabled() override {
    hero = GetNode().GetAbove<fight_actor_animate_character_hero>();
    if (hero && !hero->data_hero()) hero = nullptr;
    face->GetNode().SetActive(hero);
    if (hero) face->sprite = Outfit::Face(*hero->data_hero());
    // A picture of its own, so that its page is loaded with the scene.
    if (hero) weeping->sprite = Outfit::Face(*hero->data_hero(), true);
    Show(false);
  }

  void Frame() override {
    if (!hero || !hero->hpHandler) return;
    const bool isNearlyDown = hero->hpHandler->IsNearlyDown();
    if (isNearlyDown != weeps) Show(isNearlyDown);
    if (!weeps) return;
    const float beat = Alarm::Beat();
    alarm->color = rim->color = Alarm::ColorAt(beat);
    face->GetNode().SetLocalScale(Vec3(1 + Alarm::kSwell * beat));
  }

 private:
  void Show(bool isNearlyDown) {
    weeps = isNearlyDown;
    for (engine::SpriteRenderer* sign : {weeping.Get(), alarm.Get()}) sign->GetNode().SetActive(weeps);
    rim->color = calmRim;
    face->GetNode().SetLocalScale(Vec3(1));
  }

  Ref<engine::SpriteRenderer> face, weeping, rim, alarm;
  Ref<fight_actor_animate_character_hero> hero;
  Color calmRim;
  bool weeps = false;
};
REGISTER_CLASS(HeroFace);
