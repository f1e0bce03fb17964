/*
 * Runs street scenes, filed by interaction id together with their script's run id and both actors.
 * A scene ends when its script finishes, when StopInteraction is called, or when StopWhere finds
 * that it should not go on. All these ways lead through Release, which removes the entry and frees
 * the actors. The script commands look up their actors by name through Actor, which throws for an
 * unknown one. Initialize must have set the town before a scene starts.
 */
#include "Scenes/town/actors/TownInteractionScriptRunnerBehaviour.h"

#include <stdexcept>

#include "Engine/Describe/Describe.h"
#include "Scenes/town/actors/town_actor_props.h"
#include "Scenes/town/actors/town_actor_statemachine.h"
#include "Scenes/town/town.h"

using SceneRunner = TownInteractionScriptRunnerBehaviour;

void SceneRunner::Describe(Class<SceneRunner>& c) {
  c.Base<KervoScriptRunnerBehaviour>();
  MEMBERS(PrepareInteraction, play_animation_once, play_animation, add_animation, wait, play_emoticon, stop_emoticon,
          DebugTalker, DebugTalkee);
  // Scripts use one name for both forms: these take an extra argument, the speed of an animation
  // or the time an emoticon stays.
  c.Method("play_animation", &SceneRunner::play_animation_at);
  c.Method("play_emoticon", &SceneRunner::play_emoticon_for);
}

void SceneRunner::Initialize(town& townRoot) {
  root = &townRoot;
  runningInteractionsDict.clear();
}

void SceneRunner::StartInteractionScript(const std::optional<InteractionRuntime>& interactionRuntime,
                                         OnFinished onInteractionFinished) {
  if (!interactionRuntime) return LogError("InteractionRuntime null, something wrong!");
  const auto& [id, talker, talkee, script] = *interactionRuntime;
  // This is called long after the function has returned, so it owns copies of the id and the
  // callback. Release goes first, so the callback finds the entry gone and can start another scene
  // under the same id.
  const auto finish = [this, id = id, callback = std::move(onInteractionFinished)](const std::string& guid) {
    Release(id);
    if (callback) callback(guid);
  };
  // A script takes its first step in the next frame, so even one that never waits finds its entry.
  try {
    Run run{StartScript(script, finish, {{"talker", talker}, {"talkee", talkee}}), root->FindActor(talker),
            root->FindActor(talkee)};
    runningInteractionsDict[id] = std::move(run);
  } catch (...) {
    // Nothing is filed when a start fails, so there is nothing to release, and the callback is not
    // called.
    engine::LogException(Concat("street scene ", id));
  }
}

void SceneRunner::StopInteraction(std::string_view interactionID) {
  const Run* run = runningInteractionsDict.Find(interactionID);
  if (!run) return;
  // The script is stopped while the entry still exists, because Release destroys the run that
  // holds its guid.
  StopScript(run->guid);
  Release(interactionID);
}

// One who was hidden meanwhile may have taken up a stored pose again, and keeps it.
void SceneRunner::Release(std::string_view interactionID) {
  // The entry must exist. It is copied because the actors are needed after the removal. StopWhere
  // passes the map's own key as the id, so interactionID must not be read once Remove has run.
  const Run run = *runningInteractionsDict.Find(interactionID);
  runningInteractionsDict.Remove(interactionID);
  for (town_actor_prefab* actor : {run.talker.Get(), run.talkee.Get()}) {
    if (actor && (actor->isInteracting() || actor->canInteract())) actor->interactionHelper.OnInteractionFinished();
  }
}

void SceneRunner::Frame() {
  // One missing or inactive actor is enough to end the scene, which frees the partner from waiting
  // for someone who is gone.
  StopWhere([](const town_actor_prefab* actor) { return !actor || !actor->GetNode().IsActive(); });
}

void SceneRunner::Disabled() {
  // Scenes are stopped before the base class reacts, so the actors are released while the entries
  // are still there.
  StopWhere([](const town_actor_prefab*) { return true; });
  KervoScriptRunnerBehaviour::Disabled();
}

town_actor_prefab& SceneRunner::Actor(std::string_view actor_id) const {
  town_actor_prefab* actor = root->FindActor(actor_id);
  if (!actor) throw std::runtime_error(Concat("nobody in the town is called ", actor_id));
  return *actor;
}

Routine SceneRunner::PrepareInteraction(std::string talker, std::string talkee) {
  const Ref<town_actor_prefab> first = &Actor(talker), second = &Actor(talkee);
  const float centre = (first->currentPos() + second->currentPos()) / 2;
  // Each keeps to the side they are on, so they do not cross. Actors at 2 and 4 have their centre
  // at 3 and go to 2.25 and 3.75. If both stand on the same spot, the first goes to the higher
  // side.
  const float side = first->currentPos() < centre ? -INTERACTION_OFFSET : INTERACTION_OFFSET;
  first->interactionHelper.SetPrepareInteraction(centre + side);
  second->interactionHelper.SetPrepareInteraction(centre - side);

  // The wait ends when neither is walking to the meeting point any more, for whatever reason. Only
  // then do they turn to each other.
  const auto isOnTheWay = [](const town_actor_prefab& actor) {
    return actor.statemachine->state() == town_actor_state::GotoInteractionPoint;
  };
  while (isOnTheWay(*first) || isOnTheWay(*second)) co_await NextFrame();
  first->LookAt(centre);
  second->LookAt(centre);
}

void SceneRunner::play_animation_once(const std::string& actor_id, const std::string& anim_name) {
  play_animation(actor_id, anim_name, false);
  // Queued behind the single run, so the actor goes back to idling instead of staying in the last
  // pose.
  add_animation(actor_id, "Idle", true);
}

void SceneRunner::play_animation(const std::string& actor_id, const std::string& anim_name, bool loop) {
  play_animation_at(actor_id, anim_name, loop, 1);
}

void SceneRunner::play_animation_at(const std::string& actor_id, const std::string& anim_name, bool loop,
                                    float anim_speed) {
  town_actor_prefab& actor = Actor(actor_id);
  // The listener is in place before the animation starts, so even an early cue reaches it.
  actor.animation().AddPerformNextSkillEventAction(this, &SceneRunner::StrikeNobody);
  actor.PlayAnimation(anim_name, {.loop = loop, .speed = anim_speed});
}

void SceneRunner::add_animation(const std::string& actor_id, const std::string& anim_name, bool loop) {
  Actor(actor_id).AddAnimation(anim_name, {.loop = loop});
}

Routine SceneRunner::wait(float wait_time) { co_await Seconds(wait_time); }

void SceneRunner::play_emoticon(const std::string& actor_id, const std::string& emoticon_id) {
  Actor(actor_id).emoticon->Play_Emoticon(emoticon_id);
}

// Started without `yield` it outlives its scene, and perhaps its actor.
Routine SceneRunner::play_emoticon_for(std::string actor_id, std::string emoticon_id, float time) {
  // The routine goes on after its caller has moved on, so it takes its strings by value and holds
  // the balloon by a Ref that can be checked after the wait.
  const Ref<town_actor_emoticon> balloon = Actor(actor_id).emoticon;
  balloon->Play_Emoticon(emoticon_id);
  co_await Seconds(time);
  if (balloon) balloon->Stop_Emoticon(false);
}

void SceneRunner::stop_emoticon(const std::string& actor_id) { Actor(actor_id).emoticon->Stop_Emoticon(false); }
