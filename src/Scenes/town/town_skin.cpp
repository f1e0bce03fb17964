/*
 * Makes the looks of the town's pieces from templates and keeps them in step with the town.
 * MakeAny copies a template and calls Initialize, which ties the copy to the town, applies the
 * background's rules and takes the hour. From then on LateFrame passes on the hour and moves the
 * glow. The town must already have a current background, since its name is read at once.
 */
#include "Scenes/town/town_skin.h"

#include <stdexcept>

#include "Data/Economy/Skin.h"
#include "Data/Economy/TownBackground.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Input/HitTest.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Scenes/town/town.h"
#include "User/Town/GridPosWidth.h"

using engine::Ease;
using engine::Tween;

namespace {

constexpr Color kValidBright{0, 0.3f, 0.3f, 1}, kValidDim{0, 0.1f, 0.1f, 1};
constexpr Color kInvalidBright{0.4f, 0, 0, 1}, kInvalidDim{0.2f, 0, 0, 1};

}  // namespace

void town_skin::ZCorrectionInfo::Describe(Class<ZCorrectionInfo>& c) { MEMBERS(correctionAmount, backgroundName); }

void town_skin::OnOffInfo::Describe(Class<OnOffInfo>& c) { MEMBERS(targetObjects, backgroundName, onOffIfCondition); }

DESCRIBE(town_skin, Component, zCorrectionInfos, onOffInfos, emitRenderers);

town_skin& town_skin::MakeAny(const Template* prefab, Node& parent, town& root) {
  if (!prefab || !prefab->Get<town_skin>()) throw std::invalid_argument("the row's template is no town skin");
  town_skin& skin = *prefab->Instantiate(parent, Template::Start::Asleep).Get<town_skin>();
  skin.GetNode().SetActive(true);
  skin.Initialize(root);
  return skin;
}

void town_skin::Created() {
  // Inactive children count too: a background rule or a variation may show them later, and they
  // need the hour by then.
  for (auto* scenery : GetNode().GetAllBelow<engine::SceneryRenderer>(Inactive::Include))
    sceneries.emplace_back(scenery);
}

void town_skin::Initialize(town& townRoot) {
  root = &townRoot;
  GetNode().SetLocalPosition({});
  if (!zCorrectionInfos.empty() || !onOffInfos.empty())
    root->background->OnBackgroundChanged.action.AddOnce(this, &town_skin::OnBackgroundChanged);
  // The listener hears only of changes to come, so the present background is applied by hand.
  OnBackgroundChanged();
  TakeHour();
}

void town_skin::OnBackgroundChanged() {
  const std::string& name = root->background->currentBackground->name;
  if (!zCorrectionInfos.empty()) DoFurnitureZCorrection(name);
  DoFurnitureOnOff(name);
}

void town_skin::DoFurnitureZCorrection(std::string_view currentBGName) {
  GetNode().SetLocalPosition({0, 0, GetZCorrectionAmount(currentBGName)});
}

float town_skin::GetZCorrectionAmount(std::string_view currentBGName) const {
  for (const ZCorrectionInfo& info : zCorrectionInfos) {
    if (info.backgroundName == currentBGName) return info.correctionAmount;
  }
  // A background without an entry gets 0, so moving on from a corrected one takes the correction
  // back. Where a name is listed twice, the first entry counts.
  return 0;
}

void town_skin::DoFurnitureOnOff(std::string_view currentBGName) {
  using enum OnOffInfo::OnOffIf;
  for (const OnOffInfo& info : onOffInfos) {
    // The four conditions come down to two. With OffIfEquals and the named background showing,
    // false == true switches the target off; with another one, false == false switches it on.
    const bool onWhenEqual = info.onOffIfCondition == OnIfEquals || info.onOffIfCondition == OffIfNotEquals;
    for (Node* target : info.targetObjects) {
      if (target) target->SetActive(onWhenEqual == (info.backgroundName == currentBGName));
    }
  }
}

void town_skin::Set_TouchCollider(bool enabled) {
  if (auto* touchCollider = GetNode().Get<engine::TouchBox>()) touchCollider->SetEnabled(enabled);
}

void town_skin::Popup() {
  Node& node = GetNode();
  Tween::StopAll(node);
  // Only the height is changed, as z may hold the background's correction. The piece grows for 0.3
  // seconds, begins to drop after 0.2 and lies still after 0.9.
  node.SetLocalPosition({node.LocalPosition().x, 1, node.LocalPosition().z});
  node.SetLocalScale(Vec3(0));
  Tween::Scale(node, 1, 0.3f).SetEase(Ease::Linear);
  Tween::MoveLocalY(node, 0, 0.7f).SetDelay(0.2f).SetEase(Ease::OutBounce);
}

void town_skin::Set_emitMode(EmitMode mode) {
  if (mode == emitMode) return;
  emitMode = mode;
  // With both colours black the old glow ends at once, and Pulse, finding no way left to go, picks
  // the new mode's bright colour next.
  currentEmitColor = targetEmitColor = engine::kBlack;
  Set_EmitColor(currentEmitColor);
}

void town_skin::Set_EmitColor(Color color) {
  for (engine::Renderer* renderer : emitRenderers) {
    if (renderer) renderer->light = color;
  }
}

void town_skin::LateFrame() {
  TakeHour();
  Pulse();
}

void town_skin::TakeHour() {
  const town_background_element_ambient* ambient = root ? root->ambient() : nullptr;
  if (!ambient) return;
  for (engine::SceneryRenderer* scenery : sceneries) {
    if (scenery) scenery->hour = ambient->hour();
  }
}

void town_skin::Pulse() {
  if (currentEmitColor != targetEmitColor) {
    currentEmitColor = engine::Lerp(currentEmitColor, targetEmitColor, 5 * Time::Delta());
    const Color rest = targetEmitColor - currentEmitColor;
    // The lerp only nears its target, so a remainder of 0.01 in brightness counts as arrival. The
    // valid colours lie about 0.14 apart, so the glow turns when a fourteenth is left; the invalid
    // ones, 0.06 apart, turn at about a sixth.
    if (std::abs(0.299f * rest.r + 0.587f * rest.g + 0.114f * rest.b) <= 0.01f) currentEmitColor = targetEmitColor;
    return Set_EmitColor(currentEmitColor);
  }
  if (emitMode == EmitMode::selected_pos) targetEmitColor = targetEmitColor == kValidBright ? kValidDim : kValidBright;
  if (emitMode == EmitMode::selected_neg)
    targetEmitColor = targetEmitColor == kInvalidBright ? kInvalidDim : kInvalidBright;
}

void town_skin_furniture::Variation::Describe(Class<Variation>& c) { MEMBERS(childObject); }

DESCRIBE(town_skin_furniture, town_skin, variations, showGizmos, width);

int town_skin_furniture::GridWidthOf(const data_skin_element_furniture& skin) {
  const Template* prefab = skin.prefab();
  const town_skin_furniture* look = prefab ? prefab->Get<town_skin_furniture>() : nullptr;
  if (!look) throw std::invalid_argument(skin.name + " has no furniture template");
  return look->gridWidth();
}

int town_skin_furniture::gridWidth() const { return GridPosWidth::Get_GridWidth_FromActualWidth(actualWidth()); }

void town_skin_furniture::Set_Variation(int index) {
  if (index < 0 || index >= std::ssize(variations)) return;
  // All are switched off before the chosen one is switched on, since a child may be listed in
  // several variations. In a single pass, a child shared by 0 and 1 would be hidden again by 1
  // after 0 was chosen.
  for (const Variation& variation : variations) {
    for (Node* child : variation.childObject) {
      child ? child->SetActive(false) : LogError(GetNode().Name(), ": variation object reference is lost");
    }
  }
  for (Node* child : variations[index].childObject) {
    if (child) child->SetActive(true);
  }
}

DESCRIBE(town_skin_furniture_front, town_skin_furniture);

DESCRIBE(town_skin_furniture_back, town_skin_furniture);
