/*
 * Sets up an actor of the town, puts it back where the player left it, and passes orders on to its
 * skin and its state machine. Initialize sets the town first, then the skin, then the machine, and
 * restores the stored state last, because that needs all three. From then on LateFrame runs the
 * machine, which calls back for animations, direction and position. Pose names are matched against
 * the worn skin's animations before the machine gets them.
 */
#include "Scenes/town/actors/town_actor_prefab.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Presentation/Skins/SkinParts.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/town/actors/town_actor_props.h"
#include "Scenes/town/actors/town_actor_statemachine_hero.h"
#include "Scenes/town/town.h"
#include "User/Town/Town.h"

using PoseMeta = town_actor_prefab::PoseMeta;

PoseMeta::PoseMeta(bool isLoop, std::string_view poseName) : isLoop(isLoop), animation(poseName) {
  if (!isLoop) return;
  // A looping pose "Sit" uses "Sit_Start", "Sit_Loop" and "Sit_End"; for a single animation these
  // three stay empty, so test isLoop before using them.
  animationBegin = animation + "_Start";
  animationLoop = animation + "_Loop";
  animationEnd = animation + "_End";
}

// The exact name first, or "Pose_A" would be taken for a loop wherever a "Pose_Angry" stands before it.
PoseMeta town_actor_prefab_poseresolver::SelectPose(std::string_view poseName) const {
  const std::vector<std::string> names = parent.animation().GetAnimationList();
  if (std::ranges::find(names, poseName) != names.end()) return {false, poseName};
  // No entry has exactly this name, so one that merely contains it marks a loop: "Sit" matches
  // "Sit_Start". The three suffixed names are not checked one by one.
  if (std::ranges::any_of(names, [&](const std::string& name) { return name.find(poseName) != std::string::npos; }))
    return {true, poseName};
  throw std::runtime_error(Concat("Pose ", poseName, " not found in animation list!!"));
}

PoseMeta town_actor_prefab_poseresolver::SelectPoseRandom() const {
  if (!CanPlayPose())
    throw std::runtime_error("This Actor cannot play pose! Null posemeta component, or empty pose datas.");
  return SelectPose(parent.animationMeta()->SelectRandomPoseAnimation()->poseName);
}

bool town_actor_prefab_poseresolver::CanPlayPose() const {
  const skin_prefab_animationmeta* meta = parent.animationMeta();
  return meta && !meta->poseAnimationMetas.empty();
}

void town_actor_prefab::InteractionHelper::SetPrepareInteraction(float targetPos) {
  if (auto* machine = parent.heroMachine()) machine->OnPrepareInteraction(targetPos);
}

void town_actor_prefab::InteractionHelper::OnInteractionFinished() {
  if (auto* machine = parent.heroMachine()) machine->OnInteractionFinished();
}

bool town_actor_prefab::InteractionHelper::IsInteracting() const {
  const auto* machine = parent.heroMachine();
  return machine && machine->IsInteracting();
}

void town_actor_prefab::Describe(Class<town_actor_prefab>& c) {
  c.Base<Component>();
  MEMBERS(skinManager, OPTIONAL(emoticon), statemachine);
}

town_actor_prefab& town_actor_prefab::MakeAny(const Template& prefab, Node& line, town& root, const Value& initData) {
  Node& node = prefab.Instantiate(line, Template::Start::Asleep);
  node.SetActive(true);
  town_actor_prefab& actor = *node.Get<town_actor_prefab>();
  actor.Initialize(root, initData);
  return actor;
}

void town_actor_prefab::Initialize(town& townRoot, const Value&) {
  root = &townRoot;
  InitializeSkin();
  // The hero's machine reads user data through root as it starts, so root has to be set by now.
  if (statemachine) statemachine->Initialize(*this);
  initialized = true;
  // Entries whose actor is gone have become null and are cleared before the new one joins.
  std::erase_if(root->everybody, [](const auto& actor) { return !actor; });
  root->everybody.emplace_back(this);
  if (!LoadActorState()) LookAt(engine::Random::Range(0, 2) == 0 ? 1 : -1);
}

bool town_actor_prefab::LoadActorState() {
  using Element = UserData::Town::ActorState::Element;
  const Element& stored = *root->userData->town->actorState.Get_Element(actorID());
  // A stored position that is NaN or infinite counts as nothing stored and never reaches the node.
  if (stored.state == Element::State::None || !std::isfinite(stored.pos)) return false;

  const Vec3 at = GetNode().WorldPosition();
  GetNode().SetWorldPosition({stored.pos, at.y, at.z});
  skinManager->SetDirection(static_cast<float>(stored.dir));
  // The actor already stands on the target, so a hero's machine finds at its next update that it
  // has arrived and goes on to StayAtUserClickPos.
  if (stored.state == Element::State::StayAtPos) statemachine->GotoUserClickPos(stored.pos, true);
  if (stored.state != Element::State::Posing) return true;
  try {
    // SelectPose throws if the worn skin lacks the stored pose, and machines that cannot pose
    // throw too. Both are logged and give false, though place and direction are already restored
    // by then.
    statemachine->ActorDoPose(poseResolver.SelectPose(stored.poseName));
    return true;
  } catch (const std::exception& error) {
    LogError("Error loading pose: ", stored.poseName, " from actor ", actorID());
    LogError(error.what());
    return false;
  }
}

bool town_actor_prefab::canInteract() const {
  using namespace town_actor_state;
  // The state's name is qualified because a bare GotoUserClickPos would find the method of this
  // class first.
  return !isInteracting() &&
         !statemachine->IsIn({town_actor_state::GotoUserClickPos, StayAtUserClickPos, Posing, PosingToIdle});
}

void town_actor_prefab::GotoUserClickPos(float targetPos, bool stayAfterReachTargetPos) {
  statemachine->GotoUserClickPos(targetPos, stayAfterReachTargetPos);
}

void town_actor_prefab::LookAt(float lookPos) {
  if (lookPos != currentPos()) skinManager->SetDirection(lookPos < currentPos() ? -1 : 1);
}

bool town_actor_prefab::IsAnybodyAt(float x, float room, const town_actor_prefab* partner) const {
  return std::ranges::any_of(root->everybody, [&](const town_actor_prefab* other) {
    if (!other || other == this || other == partner || !other->GetNode().IsActiveSelf()) return false;
    // RestingPos counts a walker at its goal, not where it is now. The bound is exclusive: with x
    // 5 and room 2, an actor resting at 6.9 is in the way, one at 7 is not.
    return other->statemachine && std::abs(other->statemachine->RestingPos() - x) < room;
  });
}

int town_actor_prefab::facing() const { return static_cast<int>(skinManager->direction_x()); }

void town_actor_prefab::PlayAnimation(std::string_view anim_id, const AnimationPlay& how) {
  animation().SetAnimation(anim_id, how);
}

KervoAnimationHelper& town_actor_prefab::animation() const { return *skinManager->animation_helper(); }

const skin_prefab_animationmeta* town_actor_prefab::animationMeta() const {
  const skin_prefab* skin = skinManager->skin_prefab();
  return skin ? skin->animationmeta.Get() : nullptr;
}

void town_actor_prefab::PlayIdle() { statemachine->PlayIdle(); }

PoseMeta town_actor_prefab::PlayPoseRandom() {
  const PoseMeta pose = poseResolver.SelectPoseRandom();
  statemachine->ActorDoPose(pose);
  LogInfo("Picked poseMeta loop: ", pose.isLoop, ", pose: ", pose.isLoop ? pose.animationLoop : pose.animation);
  return pose;
}

town_actor_statemachine_hero* town_actor_prefab::heroMachine() const {
  return dynamic_cast<town_actor_statemachine_hero*>(statemachine.Get());
}

void town_actor_prefab::Enabled() {
  if (statemachine) statemachine->OnEnabled();
}

void town_actor_prefab::LateFrame() {
  // Before Initialize has run, the machine has no parent yet, and its update would use it.
  if (initialized && statemachine) statemachine->OnLateUpdate();
}

void town_actor_prefab::Disabled() {
  if (statemachine) statemachine->OnDisabled();
  if (emoticon) emoticon->OnDisabled();
}
