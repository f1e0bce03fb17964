#pragma once

#include <optional>
#include <string>

#include "Utilities/Script/KervoScriptRunnerBehaviour.h"
#include "Utilities/Vocabulary.h"

class town;
class town_actor_prefab;

// Plays street scenes: scripts in which two actors meet, make faces and part. However a scene ends, both are free
// again. Which one is played, and when, is up to `town_interaction`.
class TownInteractionScriptRunnerBehaviour : public KervoScriptRunnerBehaviour {
 public:
  static constexpr float INTERACTION_OFFSET = 0.75f;  // half the gap between the two

  struct InteractionRuntime {
    std::string interactionID, talker, talkee, interactionScript;
  };

  static void Describe(Class<TownInteractionScriptRunnerBehaviour>& c);

  virtual void Initialize(town& townRoot);
  // The callback gets the run's id, unless the scene is stopped.
  void StartInteractionScript(const std::optional<InteractionRuntime>& interactionRuntime,
                              OnFinished onInteractionFinished = {});
  bool IsInteractionRunning(std::string_view interactionID) const {
    return runningInteractionsDict.Contains(interactionID);
  }
  void StopInteraction(std::string_view interactionID);

  void Frame() override;
  void Disabled() override;

 protected:
  struct Run {
    std::string guid;
    Ref<town_actor_prefab> talker, talkee;
  };

  // Every scene with an actor of whom this holds; it is also asked about one that is gone.
  void StopWhere(auto isMeant) {
    for (auto entry = runningInteractionsDict.begin(); entry != runningInteractionsDict.end();) {
      const auto& [id, run] = *entry++;
      if (isMeant(run.talker.Get()) || isMeant(run.talkee.Get())) StopInteraction(id);
    }
  }

  Ref<town> root;

 private:
  void Release(std::string_view interactionID);
  // Throws for one who is not in the town, which ends the script.
  town_actor_prefab& Actor(std::string_view actor_id) const;

  // What a script can say.
  Routine PrepareInteraction(std::string talker, std::string talkee);
  void play_animation_once(const std::string& actor_id, const std::string& anim_name);
  void play_animation(const std::string& actor_id, const std::string& anim_name, bool loop);
  void play_animation_at(const std::string& actor_id, const std::string& anim_name, bool loop, float anim_speed);
  void add_animation(const std::string& actor_id, const std::string& anim_name, bool loop);
  Routine wait(float wait_time);
  void play_emoticon(const std::string& actor_id, const std::string& emoticon_id);
  Routine play_emoticon_for(std::string actor_id, std::string emoticon_id, float time);
  void stop_emoticon(const std::string& actor_id);
  // Hears the cue for a blow: some show off how they fight.
  void StrikeNobody() {}
  void DebugTalker(const std::string& talker) { LogInfo(talker); }
  void DebugTalkee(const std::string& talkee) { LogInfo(talkee); }

  OrderedMap<std::string, Run> runningInteractionsDict;
};
