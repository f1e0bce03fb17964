#include "Data/Characters/Character.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/widgets/Outfit.h"

// Whose health bar it is, for four who stand in a heap. Nothing, if that is no hero.
class HeroFace : public Component {
 public:
  FIELDS(Component, face);

  void Enabled() override {
    const auto* hero = GetNode().GetAbove<fight_actor_animate_character_hero>();
    face->GetNode().SetActive(hero && hero->data_hero());
    if (face->GetNode().IsActiveSelf()) face->sprite = Outfit::Face(*hero->data_hero());
  }

 private:
  Ref<engine::SpriteRenderer> face;
};
REGISTER_CLASS(HeroFace);
