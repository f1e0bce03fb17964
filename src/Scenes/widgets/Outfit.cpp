#include "Scenes/widgets/Outfit.h"

#include "Data/Characters/Character.h"
#include "Data/Economy/Skin.h"
#include "Data/data.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "User/Account/User.h"
#include "User/Town/Town.h"
#include "Utilities/Vocabulary.h"

namespace {

// A staged fight has no player.
const data_skin_element_hero* WornBy(const data_character_element_hero& hero) {
  return User::userData ? User::userData->town->Get_HeroSkin(&hero) : data_skin_element_hero::Get_Default(&hero);
}

}  // namespace

const engine::Rig* Outfit::Figure(const data_character_element_hero& hero) {
  return engine::Rig::Load(WornBy(hero)->name);
}

const engine::Sprite* Outfit::Face(const data_character_element_hero& hero, bool weeps) {
  const auto* worn = WornBy(hero);
  const std::string& figure = worn == data_skin_element_hero::Get_Default(&hero) ? hero.name : worn->name;
  return engine::Sprite::Load(Concat("heroSD.", figure, weeps ? ".weeping" : ""));
}

void Outfit::Present(engine::Skeleton& stand, std::string_view figure) {
  const engine::Rig* rig = engine::Rig::Load(figure);
  if (stand.GetRig() == rig) return;
  stand.SetRig(rig);
  stand.Play("Happy", false);
  stand.Queue("Idle", true);
  stand.Advance(0);
}

// On a skeleton in a template: one of the player's own heroes, who wears what the player has chosen.
class ui_ownHero : public Component {
 public:
  FIELDS(Component);

  void Created() override {
    figure = GetNode().Get<engine::Skeleton>();
    hero = dynamic_cast<const data_character_element_hero*>(data::character().Find(figure->GetRig()->name));
  }

  void Enabled() override {
    const engine::Rig* dressed = hero ? Outfit::Figure(*hero) : figure->GetRig();
    if (figure->GetRig() == dressed) return;
    const engine::TrackEntry* playing = figure->tracks.Current(0);
    const auto [animation, loop] =
        playing ? std::pair(playing->animation->name, playing->loop) : std::pair(std::string("Idle"), true);
    figure->SetRig(dressed);
    figure->Play(animation, loop);
    figure->Advance(0);
  }

 private:
  Ref<engine::Skeleton> figure;
  const data_character_element_hero* hero = nullptr;
};
REGISTER_CLASS(ui_ownHero);
