/*
 * Slides portraits to and from the two sides of a cutscene. A portrait is instantiated once for
 * its code, kept in `portraits`, and parked inactive under `holder` when it is put away; `slots`
 * says which one stands at which pivot. Showing and hiding both run a slide whose handle lives on
 * the portrait, and the old slide is stopped before a new one starts. Lighting goes through
 * `portraits`, so parked ones are dimmed as well.
 */
#include "Scenes/story/cutscene/story_manager_cutscene_portrait_controller.h"

#include <glm/geometric.hpp>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Scenes/story/story_figure.h"

namespace {

constexpr Color kDimmed{0.5f, 0.5f, 0.5f, 1};
constexpr float kNearEnough = 0.5f;

}  // namespace

DESCRIBE(story_manager_cutscene_portrait_prefab, Component, character_img);

void story_manager_cutscene_portrait_prefab::SetLit(bool lit) { character_img->color = lit ? engine::kWhite : kDimmed; }

DESCRIBE(story_manager_cutscene_portrait_controller, Component, left, right, holder, showPortraitLeftBegin,
         showPortraitRightBegin, lerpFactor);

const Template* story_manager_cutscene_portrait_controller::LoadPortraitPrefab(std::string_view characterCode) {
  return Template::Load(Concat("prefabs/scenes/story/cutscene/portrait/", characterCode));
}

// A code without a template is not remembered, so the next call looks for it again. A new portrait
// stays asleep under `holder` until ShowPortrait activates it.
story_manager_cutscene_portrait_prefab* story_manager_cutscene_portrait_controller::LoadPortrait(
    std::string_view characterCode) {
  if (const auto known = portraits.find(characterCode); known != portraits.end()) return known->second;
  const Template* prefab = LoadPortraitPrefab(characterCode);
  if (!prefab) return nullptr;
  story_manager_cutscene_portrait_prefab* portrait =
      prefab->Instantiate(*holder, Template::Start::Asleep).Get<story_manager_cutscene_portrait_prefab>();
  portraits.emplace(characterCode, portrait);
  return portrait;
}

story_manager_cutscene_portrait_prefab* story_manager_cutscene_portrait_controller::PortraitAt(KervoPivot pivot) const {
  const auto found = slots.find(pivot);
  return found == slots.end() ? nullptr : found->second.Get();
}

Vec3 story_manager_cutscene_portrait_controller::OffstageOf(KervoPivot pivot) const {
  if (pivot == KervoPivot::Left) return showPortraitLeftBegin;
  return pivot == KervoPivot::Right ? showPortraitRightBegin : Vec3(0);
}

Routine story_manager_cutscene_portrait_controller::ShowPortrait(std::string characterCode, KervoPivot attatchAt) {
  story_manager_cutscene_portrait_prefab* portrait = LoadPortrait(characterCode);
  if (!portrait) co_return;
  // The side is cleared at once, without a slide, even when the former portrait is still on its
  // way out.
  if (story_manager_cutscene_portrait_prefab* before = PortraitAt(attatchAt)) PutAway(*before);
  PutAway(*portrait);  // It may stand on the other side.
  slots[attatchAt] = portrait;

  Node& node = portrait->GetNode();
  // For any other pivot the portrait stays under `holder` and slides to zero from the local
  // position it already has.
  if (attatchAt == KervoPivot::Left || attatchAt == KervoPivot::Right) {
    node.SetParent(attatchAt == KervoPivot::Left ? *left : *right);
    node.SetLocalPosition(OffstageOf(attatchAt));
  }
  if (auto* figure = node.Get<story_figure>()) figure->Turn(attatchAt == KervoPivot::Right);
  node.SetActive(true);
  portrait->slide = StartRoutine(Slide(portrait, Vec3(0)));
  co_await portrait->slide;
}

// The slot stays taken until the slide out is over, so PortraitAt still answers a portrait that is
// leaving.
Routine story_manager_cutscene_portrait_controller::HidePortrait(KervoPivot pivot) {
  story_manager_cutscene_portrait_prefab* portrait = PortraitAt(pivot);
  if (!portrait) co_return;
  // Without this stop, a slide still coming in would pull against the one going out.
  portrait->slide.Stop();
  portrait->slide = StartRoutine(SlideAway(portrait, OffstageOf(pivot)));
  co_await portrait->slide;
}

void story_manager_cutscene_portrait_controller::PutAway(story_manager_cutscene_portrait_prefab& portrait) {
  portrait.slide.Stop();
  portrait.GetNode().SetActive(false);
  portrait.GetNode().SetParent(*holder);
  std::erase_if(slots, [&portrait](const auto& slot) { return slot.second == &portrait; });
}

Routine story_manager_cutscene_portrait_controller::Slide(Ref<story_manager_cutscene_portrait_prefab> portrait,
                                                          Vec3 target) {
  Node& node = portrait->GetNode();
  // Each frame covers a share of what is left, so the target would only be approached; the last
  // half unit is jumped. At 60 frames a second and a factor of 15 the share is 0.25: from -800 to
  // -600, then to -450.
  while (glm::distance(node.LocalPosition(), target) > kNearEnough) {
    node.SetLocalPosition(engine::Lerp(node.LocalPosition(), target, Time::Delta() * lerpFactor));
    co_await NextFrame();
  }
  node.SetLocalPosition(target);
}

Routine story_manager_cutscene_portrait_controller::SlideAway(Ref<story_manager_cutscene_portrait_prefab> portrait,
                                                              Vec3 target) {
  co_await Slide(portrait, target);
  // This comes last because it stops the handle under which this very routine runs.
  PutAway(*portrait);
}

void story_manager_cutscene_portrait_controller::MarkTalker(KervoPivot pivot) {
  UnMarkAllTalkers();
  if (story_manager_cutscene_portrait_prefab* talker = PortraitAt(pivot)) talker->SetLit(true);
}

// An unknown code loads nothing and leaves everybody dimmed.
void story_manager_cutscene_portrait_controller::MarkTalker(std::string_view characterCode) {
  UnMarkAllTalkers();
  SetLit(characterCode, true);
}

void story_manager_cutscene_portrait_controller::UnMarkAllTalkers() {
  for (const auto& [code, portrait] : portraits) portrait->SetLit(false);
}

void story_manager_cutscene_portrait_controller::SetLit(std::string_view characterCode, bool lit) {
  if (const auto known = portraits.find(characterCode); known != portraits.end()) known->second->SetLit(lit);
}
