/*
 * Shows the fixed facilities of the town in the looks stored in the user data, and runs the
 * kitchen's cook and its balloon. town_facility finds its elements by node name and passes new
 * looks to them; an element builds the look as a prefab and adjusts it to the town's mode. Changes
 * in the mode or the watched user data arrive in OnChanged, where the kitchen also decides about
 * its balloon. The cook's look instead asks each frame whether food is selling.
 */
#include "Scenes/town/town_facility.h"

#include <algorithm>
#include <stdexcept>

#include "Data/Economy/Skin.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_screen.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Food.h"
#include "User/Growth/GoldLv.h"
#include "User/Stages/Stage.h"
#include "User/Town/Town.h"
#include "Utilities/Widgets/ui_button.h"

DESCRIBE(town_skin_facility, town_skin, balloonPivot);

DESCRIBE(town_skin_facility_cook, town_skin_facility, animator, animationHelper);

// The helper must be ready before Set_State, which starts an animation through it.
void town_skin_facility_cook::Initialize(town& townRoot) {
  town_skin_facility::Initialize(townRoot);
  animationHelper->FindAndInitialize();
  Set_State(State::idle);
}

void town_skin_facility_cook::Set_State(State next) {
  // The first call passes even for idle, which state already holds by default. After that an
  // unchanged state returns here, so the call from LateFrame does not restart the animation each
  // frame.
  if (std::exchange(stateInitialized, true) && next == state) return;
  state = next;
  ShowState();
}

void town_skin_facility_cook::ShowState() {
  animationHelper->SetAnimation("Idle", {.loop = true});
  // With the timer at 0, the first cooking animation comes on the next LateFrame, without a wait
  // of 10 seconds or more.
  time_randomAnimation = 0;
  if (animator) animator->SetBool("cooking", state == State::cooking);
}

// An animator forgets its flags while it is hidden, as the kitchen is behind a preview.
void town_skin_facility_cook::Enabled() {
  // Enabling can come before Initialize, when the helper has not been set up.
  if (!stateInitialized) return;
  animationHelper->OnEnabled();
  ShowState();
}

void town_skin_facility_cook::Disabled() {
  if (stateInitialized) animationHelper->OnDisabled();
}

void town_skin_facility_cook::LateFrame() {
  town_skin_facility::LateFrame();
  if (root && town_screen::Exists()) Set_State(root->userData->food->isSelling() ? State::cooking : State::idle);
  if (state != State::cooking) return;

  time_randomAnimation -= Time::Delta();
  if (time_randomAnimation > 0) return;
  // Plays once and falls back to Idle. The timer then waits 10 to 20 seconds, counted from the
  // start of this animation.
  animationHelper->SetAnimation("Cooking", {.then = "Idle"});
  time_randomAnimation = engine::Random::Range(TIME_RANDOM_ANIM_MIN, TIME_RANDOM_ANIM_MAX);
}

DESCRIBE(town_ui_facility_balloon, Component, parent);

// Null while there is no parent, no look or no pivot in the look; the callers then leave the
// balloon where it is.
const Node* town_ui_facility_balloon::balloonPivotPos() const {
  return parent && parent->prefab_skin ? parent->prefab_skin->balloonPivot.Get() : nullptr;
}

void town_ui_facility_balloon::AttatchToPivotPos() {
  if (const Node* pivot = balloonPivotPos()) GetNode().SetWorldPosition(pivot->WorldPosition());
}

// Does nothing for a balloon already shown, so repeated changes do not punch it again. It is
// placed before it is shown, or it would be seen gliding in from its old place.
void town_ui_facility_balloon::Activate() {
  if (GetNode().IsActiveSelf()) return;
  AttatchToPivotPos();
  GetNode().SetActive(true);
  engine::Tween::PunchScale(GetNode(), GetNode().LocalScale() * 0.1f, 0.5f);
}

void town_ui_facility_balloon::Deactivate() {
  if (!GetNode().IsActiveSelf()) return;
  // Ends a running punch at its final scale. Cut off halfway, the balloon would keep a wrong size,
  // and the next punch would be measured from that.
  engine::Tween::CompleteAll(GetNode());
  GetNode().SetActive(false);
}

void town_ui_facility_balloon::Frame() {
  const Node* pivot = balloonPivotPos();
  if (!pivot) return;
  const Vec3 at = GetNode().WorldPosition(), goal = pivot->WorldPosition();
  // The glide alone only comes ever nearer. Below a distance of 0.00001 the goal is taken exactly,
  // which makes the two equal and ends the updates.
  if (at != goal)
    GetNode().SetWorldPosition(glm::distance(at, goal) < 1e-5f ? goal : engine::Lerp(at, goal, 6 * Time::Delta()));
}

DESCRIBE(town_ui_facility_balloon_cook, town_ui_facility_balloon, cookReadyRoot, zzzRoot);

void town_ui_facility_balloon_cook::SetState(CookState state) {
  cookReadyRoot->SetActive(state == CookState::CookReady);
  zzzRoot->SetActive(state == CookState::ZZZ);
}

void town_facility_element::Describe(Class<town_facility_element>& c) {
  c.Base<Observer_MultiRefresher_NeedInitialize>();
  MEMBERS(OnClick);
}

// Runs again each time the element is enabled, hence AddOnce for the listener and a SetSkin that
// replaces the old look. root comes first because Set_refreshers and SetSkin read it.
void town_facility_element::Initialize(town& townRoot) {
  root = &townRoot;
  Observer_MultiRefresher_NeedInitialize::Initialize();
  root->OnModeChanged.action.AddOnce(this, &town_facility_element::OnChanged);
  SetSkin(root->userData->town->facility.Get_Skin(skinType()), false);
  OnChanged();
}

// Before the first Initialize there is no root, and enabling does nothing.
void town_facility_element::Enabled() {
  if (root) Initialize(*root);
}

void town_facility_element::SetSkin(const data_skin_element_facility* skinData, bool popup) {
  if (prefab_skin) prefab_skin->GetNode().Destroy();
  prefab_skin = &town_skin::Make<town_skin_facility>(skinData->prefab(), GetNode(), *root);
  if (popup) prefab_skin->Popup();
  skin = skinData;
}

void town_facility_element::OnChanged() {
  // A change may be told before SetSkin has made the first look.
  if (!prefab_skin) return;
  const bool isIdle = root->mode() == town::Mode::idle;
  GetNode().Get<ui_button>()->interactable = isIdle;
  prefab_skin->Set_TouchCollider(isIdle);

  const data_skin_element_facility* tried = root->currentModeSetting.targetFacility;
  // The look hides only while a different look of its own type is tried, since the facility cursor
  // shows that one in the same place.
  prefab_skin->GetNode().SetActive(!tried || tried->skinType != skinType() || tried == skin);
}

// The kitchen's span in grid cells: its actual width is turned into a grid width, then centred on
// x = 0. Furniture in the front line and the search for free room treat it as taken.
const GridPosWidth town_facility_cook::GRID_POS_WIDTH =
    GridPosWidth::Get_Grid_FromActualPos(0, GridPosWidth::Get_GridWidth_FromActualWidth(ACTUAL_WIDTH));

DESCRIBE(town_facility_cook, town_facility_element, balloon);

void town_facility_cook::Set_refreshers() {
  UserData& user = *root->userData;
  refreshers = {&user.stage->OnAnyElementChanged, &user.goldLv->OnAnyElementChanged, &user.food->OnAnyElementChanged,
                &user.currency->OnAnyElementChanged};
}

void town_facility_cook::OnClick() {
  if (root->mode() == town::Mode::idle) town_screen::Open(town_screen::Door::food);
}

// The balloon shows only in idle mode, with the town screen there and nothing on sale. Its picture
// is set before Activate, so that it does not pop up with the old one.
void town_facility_cook::OnChanged() {
  using CookState = town_ui_facility_balloon_cook::CookState;
  town_facility_element::OnChanged();

  UserData::Food& food = *root->userData->food;
  if (root->mode() != town::Mode::idle || !town_screen::Exists() || food.isSelling()) return balloon->Deactivate();
  balloon->SetState(food.Get_Status().canCook ? CookState::CookReady : CookState::ZZZ);
  balloon->Activate();
}

DESCRIBE(town_facility, Component);

void town_facility::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_facility::OnTownStateChanged);
  // The name of each child node must be a skin type and the node must hold an element; otherwise
  // Element throws and the setup stops.
  for (const auto& child : GetNode().Children()) Element(child->Name())->Initialize(townRoot);
}

town_facility_element* town_facility::Element(std::string_view skinType) const {
  const Node* child = GetNode().FindChild(skinType);
  auto* element = child ? child->Get<town_facility_element>() : nullptr;
  if (!element) throw std::out_of_range(Concat("the town has no facility \"", skinType, "\""));
  return element;
}

// Element throws for an unknown type before anything is stored.
void town_facility::ChangeSkin(const data_skin_element_facility* skin) {
  Element(skin->skinType)->SetSkin(skin, true);
  root->userData->town->facility.Set_Skin(skin);
}

// Compares addresses, so it holds only for the very row that the user data returns.
bool town_facility::isCurrentSkin(const data_skin_element_facility* skin) const {
  return root->userData->town->facility.Get_Skin(skin->skinType) == skin;
}

// Goes through the stored entries, so a type without one keeps its present look, as does one whose
// stored skin is not found.
void town_facility::OnTownStateChanged() {
  UserData::Town::Facility& stored = root->userData->town->facility;
  for (const auto& [skinType, name] : stored.dic) {
    if (const auto* skin = stored.Get_Skin(skinType)) Element(skin->skinType)->SetSkin(skin, true);
  }
}
