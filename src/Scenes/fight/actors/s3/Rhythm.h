#pragma once

#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/core/FightTypes.h"

namespace engine {
struct SoundClip;
class SoundSource;
}  // namespace engine

// Plays a floor's music itself, so that it starts with the fight and stands still with it, and ticks on every beat.
class fight_actor_inanimate_s3_rythmmanager : public fight_actor_inanimate_character_object {
 public:
  static inline const FightVar<Use<fight_actor_inanimate_s3_rythmmanager>> RythmManagerKey{"s3_rythmmanager"};

  static void Describe(Class<fight_actor_inanimate_s3_rythmmanager>& c);
  // The fight's only one, made when it is first asked for.
  static fight_actor_inanimate_s3_rythmmanager* Get_Instance();

  void Initialize(const Value& value) override;
  float timePerBeat() const { return 60 / bpm; }
  void OnFightBegin();
  void OnFightPause();
  void OnFightResume();

  Ref<engine::SoundSource> bgmSource;

 protected:
  void OnDisabled(bool initialized) override;
  void Update_Playing() override;
  void Update_FightDone() override;

 private:
  float bpm = 120;
  const engine::SoundClip* tick = nullptr;

  Subscriptions listening;
  int lastBeatSegmentIndex = 0;
};
