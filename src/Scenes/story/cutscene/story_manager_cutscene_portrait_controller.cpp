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

using Portrait = story_manager_cutscene_portrait_prefab;
using Sides = story_manager_cutscene_portrait_controller;

REGISTER_CLASS(story_manager_cutscene_portrait_prefab);
void Portrait::Describe(Class<Portrait>& c) {
  c.Base<Component>();
  c.Field("character_img", &Portrait::character_img);
}

void Portrait::SetLit(bool lit) { character_img->color = lit ? engine::kWhite : kDimmed; }

REGISTER_CLASS(story_manager_cutscene_portrait_controller);
void Sides::Describe(Class<Sides>& c) {
  c.Base<Component>();
  c.Field("left", &Sides::left);
  c.Field("right", &Sides::right);
  c.Field("holder", &Sides::holder);
  c.Field("showPortraitLeftBegin", &Sides::showPortraitLeftBegin);
  c.Field("showPortraitRightBegin", &Sides::showPortraitRightBegin);
  c.Field("lerpFactor", &Sides::lerpFactor);
}

const Template* Sides::LoadPortraitPrefab(std::string_view characterCode) {
  return Template::Load(Concat("prefabs/scenes/story/cutscene/portrait/", characterCode));
}

Portrait* Sides::LoadPortrait(std::string_view characterCode) {
  if (const auto known = portraits.find(characterCode); known != portraits.end()) return known->second;
  const Template* prefab = LoadPortraitPrefab(characterCode);
  if (!prefab) return nullptr;
  Portrait* portrait = prefab->Instantiate(*holder, Template::Start::Asleep).Get<Portrait>();
  portraits.emplace(characterCode, portrait);
  return portrait;
}

Portrait* Sides::PortraitAt(KervoPivot pivot) const {
  const auto found = slots.find(pivot);
  return found == slots.end() ? nullptr : found->second.Get();
}

Vec3 Sides::OffstageOf(KervoPivot pivot) const {
  if (pivot == KervoPivot::Left) return showPortraitLeftBegin;
  return pivot == KervoPivot::Right ? showPortraitRightBegin : Vec3(0);
}

Routine Sides::ShowPortrait(std::string characterCode, KervoPivot attatchAt) {
  Portrait* portrait = LoadPortrait(characterCode);
  if (!portrait) co_return;
  if (Portrait* before = PortraitAt(attatchAt)) PutAway(*before);
  PutAway(*portrait);  // It may stand on the other side.
  slots[attatchAt] = portrait;

  Node& node = portrait->GetNode();
  if (attatchAt == KervoPivot::Left || attatchAt == KervoPivot::Right) {
    node.SetParent(attatchAt == KervoPivot::Left ? *left : *right);
    node.SetLocalPosition(OffstageOf(attatchAt));
  }
  if (auto* figure = node.Get<story_figure>()) figure->Turn(attatchAt == KervoPivot::Right);
  node.SetActive(true);
  portrait->slide = StartRoutine(Slide(portrait, Vec3(0)));
  co_await portrait->slide;
}

Routine Sides::HidePortrait(KervoPivot pivot) {
  Portrait* portrait = PortraitAt(pivot);
  if (!portrait) co_return;
  portrait->slide.Stop();
  portrait->slide = StartRoutine(SlideAway(portrait, OffstageOf(pivot)));
  co_await portrait->slide;
}

void Sides::PutAway(Portrait& portrait) {
  portrait.slide.Stop();
  portrait.GetNode().SetActive(false);
  portrait.GetNode().SetParent(*holder);
  std::erase_if(slots, [&portrait](const auto& slot) { return slot.second == &portrait; });
}

Routine Sides::Slide(Ref<Portrait> portrait, Vec3 target) {
  Node& node = portrait->GetNode();
  while (glm::distance(node.LocalPosition(), target) > kNearEnough) {
    node.SetLocalPosition(engine::Lerp(node.LocalPosition(), target, Time::Delta() * lerpFactor));
    co_await NextFrame();
  }
  node.SetLocalPosition(target);
}

Routine Sides::SlideAway(Ref<Portrait> portrait, Vec3 target) {
  co_await Slide(portrait, target);
  PutAway(*portrait);
}

void Sides::MarkTalker(KervoPivot pivot) {
  UnMarkAllTalkers();
  if (Portrait* talker = PortraitAt(pivot)) talker->SetLit(true);
}

void Sides::MarkTalker(std::string_view characterCode) {
  UnMarkAllTalkers();
  SetLit(characterCode, true);
}

void Sides::UnMarkAllTalkers() {
  for (const auto& [code, portrait] : portraits) portrait->SetLit(false);
}

void Sides::SetLit(std::string_view characterCode, bool lit) {
  if (const auto known = portraits.find(characterCode); known != portraits.end()) known->second->SetLit(lit);
}
