#pragma once

#include <string_view>
#include <vector>

#include "Data/Characters/RankInfo.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

namespace engine {
class SoundSource;
}

// On a press or a shaker: the belt has brought it to where it works.
inline const ActorVar<bool> activated{"activated"};
// On a rolling pin: it has rolled its way, and wasn't beaten.
inline const ActorVar<bool> IS_SUICIDED{"IS_SUICIDED"};

// Runs the belt of the midnight kitchen, once in a fight. The belt carries three mallets towards the party, one after
// the other; the nearest one that still stands is the right end of the field. What else comes is told by how far the
// belt has run, and that is read off the clip of the background.
class fight_actor_inanimate_s3_005stagecontrol : public fight_actor_inanimate_character_object {
 public:
  static constexpr float SCROLL_STOP_TOLERANCE = 0.5f, STOP_WORLDEFFECT_STAGEWIDTH = 3, STOP_WORLDEFFECT_COOLTIME = 3;

  static void Describe(Class<fight_actor_inanimate_s3_005stagecontrol>& c);
  static fight_actor_inanimate_s3_005stagecontrol* Get_Instance();
  // None, too, but never brings one in.
  static fight_actor_inanimate_s3_005stagecontrol* IfThere();

  void Initialize(const Value& value) override;

  // Metres a second.
  float scrollVelocity() const { return scrollTime > 0 ? totalArea / scrollTime : 0; }
  // The last mallet has reached the party's end.
  bool scrollStopped() const;
  float GetScrolledTime() const;
  float GetScrolledLength() const { return GetScrolledTime() * scrollVelocity(); }
  // The one that bounds the field. None before the fight.
  fight_actor* activeHammer() const;
  // 0 to 2, or -1.
  int activeHammerIndex() const;

  float scrollTime = 0, totalArea = 0;  // seconds and metres of the whole belt

 private:
  struct Hammer {
    Use<fight_actor> actor;
    int index;
  };

  // The presses and shakers, which stand along the belt from the start, and the rolling pin.
  struct TimelineRunner {
    void Prepare(fight_actor_inanimate_s3_005stagecontrol& parent);
    void Run(fight_actor_inanimate_s3_005stagecontrol& parent);

    std::vector<Use<fight_actor>> preloadedActors;
    float spawnAtPlayAreaX = 0;
    bool rollingPinCame = false;
  };

  // The big doughs. Each comes once.
  struct MonsterSpawnRunner {
    void Run(fight_actor_inanimate_s3_005stagecontrol& stageControl);
    bool Check(int dough, float scrolledTime, int activeHammerIndex) const;
    float GetHammerBrokenTime(int targetHammerIndex) const { return hammerBrokenTimes[targetHammerIndex]; }

    float hammerBrokenTimes[3] = {-1, -1, -1};
    bool done[4] = {};
  };

  void Update_Playing() override;
  void Update_Paused() override;
  void Update_FightDone() override;
  void OnFightBegin();
  void FindHammer(std::string_view id, int index);
  void RunBelt();
  bool TryChangeHammer();
  void ShrinkPlayArea() const;
  void ResetPlayArea() const;
  void HoldBackTroubles() const;
  bool IsLastHammer() const { return active + 1 == hammers.size(); }

  RankInfoField scrollTimeField, totalAreaField;
  Ref<engine::SoundSource> beltSound;

  std::vector<Hammer> hammers;  // those that are on the floor
  size_t active = 0;
  float play_area_initial_size = 0;
  TimelineRunner timelineRunner;
  MonsterSpawnRunner spawnRunner;
};
