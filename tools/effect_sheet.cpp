// Draws eight moments of each effect named, as the game plays it, to look at while working on them.
//   effect_sheet OUT.png public/hit_Melee hero/008/hero_008_active_000=5 ...     "=5" asks for that width
#include <cstdio>
#include <cstdlib>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Draw/RenderTarget.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Tree/World.h"
#include "Presentation/Effects/EffectLoader.h"
#include "Presentation/Effects/FxChargeArea.h"
#include "Presentation/Effects/FxElementLightening.h"
#include "Presentation/Effects/FxElementRope.h"
#include "Presentation/Effects/FxLineElement.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Scenes/Seams.h"

using namespace engine;

namespace {

constexpr int kMoments = 8;
constexpr PixelSize kCell{200, 164};
constexpr float kStep = 1.0f / 120, kLoopSeconds = 1.2f;

Vec3 SlotOf(Skeleton& figure, std::string_view slot) {
  const Bone* bone = figure.FindBone(slot == "head" ? "Pivot_Head" : slot == "feet" ? "Pivot_Feet" : "Pivot_Body");
  return {bone->Position(), 0};
}

// Gives each kind of effect what its spawner would, and says whether it reaches to a target.
bool Aim(Node& effect, Node& target, float width) {
  if (auto* setter = effect.Get<FxSizeSetter>(); setter && width > 0) setter->SetWidth(width);
  if (auto* line = effect.Get<FxLineElement>()) {
    line->UpdateLineEnd(target.WorldPosition());
  } else if (auto* rope = effect.Get<FxElementRope>()) {
    rope->Play(effect, target);
  } else if (auto* trap = effect.Get<FxElementTrapRope>()) {
    trap->Play(effect, target, 0.5f, 0.5f);
  } else if (auto* bolt = effect.Get<FxElementLightening>()) {
    bolt->SetEndPoint(target.WorldPosition());
    bolt->Play();
  } else if (auto* triangle = effect.Get<FxChargeTriangle>()) {
    effect.SetLocalPosition({0, 0, 0});
    triangle->startPos = {2, 3, 0};
    triangle->size = std::max(width, 2.0f);
    triangle->Initialize_GroundFx();
  } else {
    return false;
  }
  return true;
}

void DrawRow(RenderTarget& sheet, int row, const Template& prefab, float width) {
  World::Reset();
  auto& figure = World::Root().AddChild("figure").Add<Skeleton>();
  figure.SetRig(Rig::Load("hero_000"));
  figure.Play("Idle_Fight", true);
  figure.Advance(0);
  figure.sortingLayer = SortingLayer::Named("Actor");

  Node& effect = prefab.Instantiate(World::Root());
  auto* element = effect.Get<FxElement>();
  auto* system = effect.GetBelow<ParticleSystem>();
  const bool covers = width > 0 || (system && system->Width() > 0);
  const std::string slot = system && !system->effect->slot.empty() ? system->effect->slot : covers ? "feet" : "body";
  effect.SetLocalPosition(SlotOf(figure, slot));
  if (element) element->SetFigure(&figure.GetNode());
  if (system) system->given = Sprite::Load("ui/icon_gold");
  Node& target = World::Root().AddChild("target");
  target.SetLocalPosition({2.2f, 1, 0});
  const bool reaches = Aim(effect, target, width);

  auto* camera = &World::Root().AddChild("camera").Add<Camera>();
  camera->orthographicSize = std::max({reaches ? 2.1f : 1.35f, width / 2, system ? system->ShapeScale().x / 2 : 0});
  camera->background = {0.87f, 0.91f, 0.81f, 1};
  camera->GetNode().SetLocalPosition({0, camera->orthographicSize * 0.65f, -10});

  const bool loops = system ? system->IsLooping() : !effect.Get<FxElementLightening>();
  const double end = loops ? kLoopSeconds + 0.2 : system ? EndTime(system->effect->layers, kForever, 1) * 0.85 : 0.35;
  if (loops && element) element->StopAfter(kLoopSeconds);
  const float rows = static_cast<float>(sheet.Size().height / kCell.height);
  for (int i = 0; i < kMoments; ++i) {
    while (Time::Now() < 0.02 + end * std::pow(i / (kMoments - 1.0), 1.25)) World::Step(kStep);
    camera->viewport = {static_cast<float>(i) / kMoments, 1 - (row + 1) / rows, 0.99f / kMoments, 0.99f / rows};
    DrawCameras({&camera, 1}, sheet);
  }
}

}  // namespace

int main(int count, char** arguments) {
  FillSeams();
  if (count < 3) return std::fputs("effect_sheet OUT.png EFFECT[=WIDTH]...\n", stderr), 2;
  RenderTarget sheet({kCell.width * kMoments, kCell.height * (count - 2)});
  for (int row = 0; row < count - 2; ++row) {
    const std::string word = arguments[row + 2];
    const size_t cut = word.find('=');
    const Template* prefab = EffectLoader::GetEffectPrefab(word.substr(0, cut));
    if (!prefab) return 1;
    DrawRow(sheet, row, *prefab, cut == word.npos ? 0 : std::strtof(&word[cut + 1], nullptr));
  }
  return sheet.Read().SavePng(arguments[1]) ? 0 : 1;
}
