/*
 * Finds the rig or sprite that shows a hero as dressed now, and sets it on skeletons and images.
 * Figure loads by the name of the worn skin, default or not, whereas Face and Portrait go through
 * OutfitOf and fall back to the hero's own picture when it gives null. The component at the end
 * learns from its template which hero it stands for, then asks the same functions for what to
 * show.
 */
#include "Scenes/widgets/Outfit.h"

#include "Data/Characters/Character.h"
#include "Data/Economy/Skin.h"
#include "Data/data.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Town/Town.h"
#include "Utilities/Vocabulary.h"

namespace {

// A staged fight has no player.
const data_skin_element_hero* WornBy(const data_character_element_hero& hero) {
  return User::userData ? User::userData->town->Get_HeroSkin(&hero) : data_skin_element_hero::Get_Default(&hero);
}

// None for who wears what they came in.
const data_skin_element_hero* OutfitOf(const data_character_element_hero& hero) {
  const auto* worn = WornBy(hero);
  return worn == data_skin_element_hero::Get_Default(&hero) ? nullptr : worn;
}

}  // namespace

const engine::Rig* Outfit::Figure(const data_character_element_hero& hero) {
  return engine::Rig::Load(WornBy(hero)->name);
}

const engine::Sprite* Outfit::Face(const data_character_element_hero& hero, bool weeps) {
  const auto* outfit = OutfitOf(hero);
  // In the default skin the hero's own name is used, so a weeping hero "a" loads
  // "heroSD.a.weeping"; in an outfit "b" it is "heroSD.b.weeping".
  return engine::Sprite::Load(Concat("heroSD.", outfit ? outfit->name : hero.name, weeps ? ".weeping" : ""));
}

const engine::Sprite* Outfit::Portrait(const data_character_element_hero& hero) {
  const auto* outfit = OutfitOf(hero);
  return outfit ? engine::Sprite::Load(Concat("outfit.", outfit->name)) : hero.icon();
}

void Outfit::Present(engine::Skeleton& stand, std::string_view figure) {
  const engine::Rig* rig = engine::Rig::Load(figure);
  // A figure that already stands there keeps its running animation instead of greeting again.
  if (stand.GetRig() == rig) return;
  stand.SetRig(rig);
  stand.Play("Happy", false);
  // Happy plays once and Idle then loops, so the figure does not stop after its greeting.
  stand.Queue("Idle", true);
  stand.Advance(0);
}

bool Outfit::IsOfStranger(const data_skin_element& skin) {
  // A skin that is not a hero's, or whose character is no hero, gives false before the player's
  // data is touched. For a hero's skin that data must be loaded.
  const auto* outfit = dynamic_cast<const data_skin_element_hero*>(&skin);
  const auto* hero = outfit ? dynamic_cast<const data_character_element_hero*>(outfit->character()) : nullptr;
  return hero && !User::userData->hero->Get_element(hero)->Get_isUnlocked();
}

void Outfit::Shade(engine::Image& picture, bool isOfStranger) {
  // White undoes the shade, so a picture that is used again for a known hero does not stay dark.
  picture.SetColor(isOfStranger ? Color(0, 0, 0, 0.25f) : engine::kWhite);
}

// On a skeleton or a portrait in a template: one of the player's own heroes, who wears what the player has chosen.
class ui_ownHero : public Component {
 public:
  FIELDS(Component);

  void Created() override {
    figure = GetNode().Get<engine::Skeleton>();
    face = GetNode().Get<engine::Image>();
    // The skeleton goes first; the image is only asked where there is none. One of the two must
    // already carry the rig or sprite that names the hero.
    const std::string_view shown = figure ? figure->GetRig()->name : face->GetSprite()->name;
    // Takes what follows the first slash: "x/a" gives "a". Without a slash, npos + 1 wraps to 0
    // and the whole name is used. It is read once here because Enabled may put on a rig or sprite
    // that bears the outfit's name instead.
    hero = dynamic_cast<const data_character_element_hero*>(data::character().Find(shown.substr(shown.find('/') + 1)));
  }

  void Enabled() override {
    // A name that is no hero's leaves the template's picture as it is.
    if (!hero) return;
    figure ? DressFigure() : face->SetSprite(Outfit::Portrait(*hero));
  }

 private:
  void DressFigure() {
    const engine::Rig* dressed = Outfit::Figure(*hero);
    if (figure->GetRig() == dressed) return;
    const engine::TrackEntry* playing = figure->tracks.Current(0);
    // Name and loop are copied before the rig changes, so that the new rig goes on with the same
    // animation. If nothing was playing, it loops Idle.
    const auto [animation, loop] =
        playing ? std::pair(playing->animation->name, playing->loop) : std::pair(std::string("Idle"), true);
    figure->SetRig(dressed);
    figure->Play(animation, loop);
    figure->Advance(0);
  }

  Ref<engine::Skeleton> figure;
  Ref<engine::Image> face;
  const data_character_element_hero* hero = nullptr;
};
REGISTER_CLASS(ui_ownHero);
