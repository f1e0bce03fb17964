/*
 * Follows the music by its own playing time, not by counting frames, so the ticks can't drift away
 * from it. The fight's events start, pause and resume the source; each playing frame works out the
 * current beat and compares it with the last.
 */
#include "Scenes/fight/actors/s3/Rhythm.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Sound/SoundSource.h"
#include "Scenes/fight/actors/OncePerFight.h"

using RhythmManager = fight_actor_inanimate_s3_rythmmanager;

DESCRIBE(fight_actor_inanimate_s3_rythmmanager, fight_actor_inanimate_character_object, bgmSource, bpm, tick);

RhythmManager* RhythmManager::Get_Instance() { return OncePerFight(RythmManagerKey, "object_s3_rythmmanager"); }

void RhythmManager::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  lastBeatSegmentIndex = 0;
  bgmSource->volume = 1;

  fight_manager& fight = *fight_manager::ins;
  fight.globalVar->Set(RythmManagerKey, this);
  // Drops what an earlier Initialize subscribed, so that no event is answered twice.
  listening.Clear();
  listening.Add(fight.onFightBegin, this, &RhythmManager::OnFightBegin);
  listening.Add(fight.onFightPaused, this, &RhythmManager::OnFightPause);
  listening.Add(fight.onFightResume, this, &RhythmManager::OnFightResume);
}

void RhythmManager::OnDisabled(bool initialized) {
  fight_actor_inanimate_character_object::OnDisabled(initialized);
  listening.Clear();
}

void RhythmManager::OnFightBegin() { bgmSource->Play(); }
void RhythmManager::OnFightPause() { bgmSource->Pause(); }
void RhythmManager::OnFightResume() { bgmSource->Resume(); }

void RhythmManager::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  if (!bgmSource->IsPlaying() || bpm <= 0) return;
  // At 120 bpm a beat lasts 0.5 seconds, so 1.6 seconds into the music it is beat 3. Beat 0 makes
  // no tick, and a frame that skips several beats makes one.
  const int beat = static_cast<int>(bgmSource->Time() / timePerBeat());
  if (beat > lastBeatSegmentIndex) {
    bgmSource->PlayOneShot(tick);
    LogInfo("Ticked, beat segmant: ", beat);
  }
  // Stored even when it is smaller, so that ticking goes on if the music starts over.
  lastBeatSegmentIndex = beat;
}

// It makes way for the tune of victory or defeat.
void RhythmManager::Update_FightDone() {
  fight_actor_inanimate_character_object::Update_FightDone();
  if (!bgmSource->IsPlaying()) return;
  // From full volume the fade takes one second.
  bgmSource->volume -= Time::Delta();
  if (bgmSource->volume <= 0) bgmSource->Stop();
}
