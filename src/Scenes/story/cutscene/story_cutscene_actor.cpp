/*
 * Carries out the cues that reach one actor of a cutscene. A cue's text is cut at its slashes into
 * actor, name and speed, while the status passed beside it decides what is done with them. Actors
 * with the animation facade set it up on first use or when they start, whichever comes sooner, and
 * this needs the scene that Initialize hands over. Turning an actor also adjusts its emoticon
 * pivot, so that the balloon is not reversed.
 */
#include "Scenes/story/cutscene/story_cutscene_actor.h"

#include <charconv>

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Presentation/Skins/KervoSkinManager_Effect.h"
#include "Scenes/story/Emoticon.h"
#include "Scenes/story/story.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

// Takes the text up to the next slash and moves `rest` past it. "pottle/Walk" gives "pottle" and
// leaves "Walk". Without a slash the whole text is the part, and the min keeps the removal within
// it: for "Walk" it removes 4 characters, not 5. An empty text gives an empty part.
std::string_view TakePart(std::string_view& rest) {
  const std::string_view part = rest.substr(0, rest.find('/'));
  rest.remove_prefix(std::min(rest.size(), part.size() + 1));
  return part;
}

Vec3 TurnOf(float direction) { return {0, direction == 1 ? 0 : 180, 0}; }

}  // namespace

// Members are initialised in the order of their declaration, so `actor` must stay declared before
// `name`, or the two would swap. What remains is the speed; if it is missing or not a number,
// from_chars leaves the default of 1.
ActorCue::ActorCue(std::string_view raw_param) : actor(TakePart(raw_param)), name(TakePart(raw_param)) {
  std::from_chars(raw_param.data(), raw_param.data() + raw_param.size(), speed);
}

void story_cutscene_actor::Describe(Class<story_cutscene_actor>& c) {
  c.Base<Component>();
  MEMBERS(emoticon_pivot, emoticon_animator, actor_id);
}

void story_cutscene_actor::Created() {
  // Kept before the first mirroring, since each later placement is worked out from this position
  // and not from the current one.
  if (emoticon_pivot) emoticon_pivot_initial_localpos = emoticon_pivot->LocalPosition();
  RefreshEmoticonPivot(direction_x());
}

void story_cutscene_actor::Initialize(story& scene) { root = &scene; }

// The facing is not stored but read from the node, so a rotation set elsewhere counts too. The
// tolerance absorbs rounding in an unturned node.
float story_cutscene_actor::direction_x() const { return std::abs(GetNode().LocalRotation().y) < 1e-5f ? 1 : -1; }

void story_cutscene_actor::SetDirection(float next_direction) {
  // The product is positive when the actor already faces that way, and 0 for a direction of 0;
  // both leave it alone. Facing 1 and asked for -1 gives -1, and it turns.
  if (direction_x() * next_direction >= 0) return;
  GetNode().SetLocalEuler(TurnOf(next_direction));
  RefreshEmoticonPivot(next_direction);
}

void story_cutscene_actor::RefreshEmoticonPivot(float direction) {
  if (!emoticon_pivot) return;
  // Under a node turned by 180 degrees, a second half turn cancels the first and keeps the balloon
  // readable. Negating x likewise keeps it on its side: an offset of 2 becomes -2, which the
  // turned parent shows as 2 again.
  emoticon_pivot->SetLocalPosition(emoticon_pivot_initial_localpos * Vec3(direction == 1 ? 1 : -1, 1, 1));
  emoticon_pivot->SetLocalEuler(TurnOf(direction));
}

void story_cutscene_actor::Play_Emoticon(std::string_view emoticon_id) {
  if (emoticon_animator) OpenEmoticon(*emoticon_animator, emoticon_id);
}

void story_cutscene_actor::Stop_Emoticon() {
  if (emoticon_animator) CloseEmoticon(*emoticon_animator);
}

DESCRIBE(story_cutscene_actor_gameobj, story_cutscene_actor);

// Both at once and in this order: initialising the facade later would drop the skin's listeners.
void story_cutscene_actor_gameobj::Prepare() {
  // Started and both accessors come through here, so a cue that arrives before Started finds the
  // facade ready, and the later calls do nothing.
  if (_animHelper) return;
  _animHelper = GetNode().Get<KervoAnimationHelper>();
  _skinManager = GetNode().Get<KervoSkinManager>();
  _animHelper->FindAndInitialize();
  _skinManager->Initialize(KervoSkinManager::SkinInitData(), root->prefabVarietyPooler);
  _animHelper->AddPerformNextSkillEventAction(this, &story_cutscene_actor_gameobj::PullPunch);
}

KervoAnimationHelper& story_cutscene_actor_gameobj::animationHelper() {
  Prepare();
  return *_animHelper;
}

KervoSkinManager& story_cutscene_actor_gameobj::skinManager() {
  Prepare();
  return *_skinManager;
}

void story_cutscene_actor_gameobj::PlayAction(std::string_view status, std::string_view parameter) {
  const ActorCue cue(parameter);
  const bool loop = status.ends_with("Loop");
  if (status == "PlayAnimationOnce" || status == "PlayAnimationLoop") {
    if (!cue.name.empty()) animationHelper().SetAnimation(cue.name, {.loop = loop, .speed = cue.speed});
  } else if (status == "AddAnimationOnce" || status == "AddAnimationLoop") {
    if (!cue.name.empty()) animationHelper().AddAnimation(cue.name, {.loop = loop});
  } else if (status == "PlayEffect") {
    if (!cue.name.empty()) skinManager().effectManager().PlayEffect(std::string(cue.name));
  } else {
    // Reached for an unknown status only. A known one whose cue lacks a name is passed over
    // without a log line.
    LogWarning("Action ", status, " with param ", parameter, " NOT found!!!");
  }
}

void story_cutscene_actor_gameobj::WearFace(std::string_view animation) {
  constexpr int kFace = 1;
  // The face has a track to itself, so clearing it uncovers the body's animation without
  // restarting that.
  if (animation.empty()) return animationHelper().ClearTrack(kFace);
  animationHelper().SetAnimation(animation, {.track = kFace, .loop = true});
}

DESCRIBE(story_cutscene_actor_skelanim, story_cutscene_actor_gameobj);

void story_cutscene_actor_skelanim::PlayAction(std::string_view status, std::string_view parameter) {
  // Only this status is handled here. The base class does not know it and would log it as not
  // found.
  if (status != "StopEffect") return story_cutscene_actor_gameobj::PlayAction(status, parameter);
  const ActorCue cue(parameter);
  if (!cue.name.empty()) skinManager().effectManager().StopEffect(std::string(cue.name));
}

DESCRIBE(story_cutscene_actor_player, story_cutscene_actor, playerSkelanim, wagon);

void story_cutscene_actor_player::PlayAction(std::string_view action, std::string_view) {
  // The action alone counts, and it comes as the status: the cue "pottle/Cook" sent through
  // PlayStatus arrives as "Cook". Other actions are ignored, so that cook and wagon do not fall
  // out of step.
  if (action != "Cook" && action != "Idle") return;
  playerSkelanim->SetAnimation(action == "Cook" ? "Cooking" : "Idle", {.loop = true});
  wagon->SetBool("cooking", action == "Cook");
}
