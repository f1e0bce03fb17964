/*
 * Collects page numbers from a node tree when Keep is called, and asks for each of those pages
 * again at every Submit. Pages only add up, so several trees can be kept in turn. A picture that a
 * component receives after its tree was walked is not noticed.
 */
#include "Presentation/Display/PictureKeeper.h"

#include <algorithm>

#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Draw/Pages.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Particles/Effect.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Ui/Image.h"
#include "Presentation/Skins/KervoSkinManager.h"

DESCRIBE(PictureKeeper, engine::Renderer);

void PictureKeeper::Keep(const Node& tree) {
  tree.Visit([this](const Node& node) {
    for (const auto& component : node.Components()) KeepPicturesOf(*component);
  });
}

// Looks for pictures by the component's type, so a new kind of component that draws sprites needs
// its own branch here.
void PictureKeeper::KeepPicturesOf(const Component& component) {
  if (const auto* renderer = dynamic_cast<const engine::SpriteRenderer*>(&component)) {
    Keep(renderer->sprite);
  } else if (const auto* band = dynamic_cast<const engine::BandRenderer*>(&component)) {
    Keep(band->sprite);
  } else if (const auto* image = dynamic_cast<const engine::Image*>(&component)) {
    Keep(image->GetSprite());
  } else if (const auto* skeleton = dynamic_cast<const engine::Skeleton*>(&component); skeleton && skeleton->GetRig()) {
    // Takes the sprites of every look, not just the one being worn, so a later change of look
    // finds its pages kept.
    for (const engine::Rig::Look& look : skeleton->GetRig()->looks) {
      for (const engine::Sprite* sprite : look.sprites) Keep(sprite);
    }
  } else if (const auto* particles = dynamic_cast<const engine::ParticleSystem*>(&component);
             particles && particles->effect) {
    Keep(particles->GivenPicture());
    for (const engine::EffectLayer& layer : particles->effect->layers) {
      for (const engine::EffectLayer::Part& part : layer.parts) Keep(part.sprite);
    }
  } else if (const auto* dresser = dynamic_cast<const KervoSkinManager*>(&component)) {
    // Skins are templates outside the walked tree. Each is walked from its root in the same way,
    // which finds the skeletons and particles inside it.
    if (dresser->skinPrefab) Keep(dresser->skinPrefab->Root());
    for (const Template* skin : dresser->skinPrefabs) Keep(skin->Root());
  }
}

void PictureKeeper::Keep(const engine::Sprite* sprite) {
  if (!sprite || sprite->page == engine::kNoPage) return;
  // Ten sprites on one page leave one entry, so Submit asks for it once.
  if (std::find(pages.begin(), pages.end(), sprite->page) == pages.end()) pages.push_back(sprite->page);
}

// Asking for its place is what counts as drawing a page.
void PictureKeeper::Submit(engine::Batch& batch) {
  for (const int page : pages) engine::Pages::Get().PlaceOf(page);
}
