#include "Engine/Sound/SoundSource.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Plays a floor's music itself, so that it starts with the fight and stands still with it, and ticks on every beat.
class fight_actor_inanimate_s3_rythmmanager : public fight_actor_inanimate_character_object {
 public:
  using Manager = fight_actor_inanimate_s3_rythmmanager;

  static inline const FightVar<Use<Manager>> RythmManagerKey{"s3_rythmmanager"};

  FIELDS(fight_actor_inanimate_character_object, bgmSource, bpm, tick);

  static Manager* Get_Instance() { return OncePerFight(RythmManagerKey, "object_s3_rythmmanager"); }

  void Initialize(const Value& value) override {
    fight_actor_inanimate_character_object::Initialize(value);
    lastBeatSegmentIndex = 0;
    bgmSource->volume = 1;

    fight_manager& fight = *fight_manager::ins;
    fight.globalVar->Set(RythmManagerKey, this);
    listening.Clear();
    listening.Add(fight.onFightBegin, this, [this] { OnFightBegin(); });
    listening.Add(fight.onFightPaused, this, [this] { OnFightPause(); });
    listening.Add(fight.onFightResume, this, [this] { OnFightResume(); });
  }

  float timePerBeat() const { return 60 / bpm; }
  void OnFightBegin() { bgmSource->Play(); }
  void OnFightPause() { bgmSource->Pause(); }
  void OnFightResume() { bgmSource->Resume(); }

 protected:
  void OnDisabled(bool initialized) override {
    fight_actor_inanimate_character_object::OnDisabled(initialized);
    listening.Clear();
  }

  void Update_Playing() override {
    fight_actor_inanimate_character_object::Update_Playing();
    if (!bgmSource->IsPlaying() || bpm <= 0) return;
    const int beat = static_cast<int>(bgmSource->Time() / timePerBeat());
    if (beat > lastBeatSegmentIndex) {
      bgmSource->PlayOneShot(tick);
      LogInfo("Ticked, beat segmant: ", beat);
    }
    lastBeatSegmentIndex = beat;
  }

  // It makes way for the tune of victory or defeat.
  void Update_FightDone() override {
    fight_actor_inanimate_character_object::Update_FightDone();
    if (!bgmSource->IsPlaying()) return;
    bgmSource->volume -= engine::Time::Delta();
    if (bgmSource->volume <= 0) bgmSource->Stop();
  }

 private:
  Ref<engine::SoundSource> bgmSource;
  float bpm = 120;
  const SoundClip* tick = nullptr;

  Subscriptions listening;
  int lastBeatSegmentIndex = 0;
};
REGISTER_CLASS(fight_actor_inanimate_s3_rythmmanager);
