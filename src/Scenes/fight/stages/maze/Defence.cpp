// The maze's guarded rooms: the larder, the little folk who hide behind it, and the panel that shows its health.

#include <vector>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/DefendedObject.h"
#include "Scenes/fight/control/StageObjectControl.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/Gauges.h"

namespace {

// A status that the elves' control handles itself: its PlayStatus catches it before the base class
// sees it.
constexpr Status kIdleFreak{"Idle_Freak"};

}  // namespace

// Turns hits into panic and lets it fade. The actor only keeps the time and asks its control for a
// status; the control decides what the elves play.
class fight_actor_animate_character_object_elfshield : public DefendedObject {
 public:
  FIELDS(DefendedObject, freakCooldown);

  void Initialize(const Value& value) override {
    DefendedObject::Initialize(value);
    freakCooldownTimer = KervoTimer(freakCooldown);
  }

  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override {
    const HitResult result = DefendedObject::OnHit(subaction_from, damageCauser, hitOption);
    // A shot that was still in the air must not cut their cheering short.
    if (!fight_manager::ins->IsPlaying()) return result;
    control->PlayStatus(kIdleFreak);
    // Each hit starts the cooldown afresh. With 3 seconds, hits at 0 and 2 seconds keep the elves
    // frightened until about 5.
    freakCooldownTimer.Restart();
    effectManager()->PlayPredefinedEffect("hit");
    return result;
  }

 private:
  void Update_Playing() override {
    DefendedObject::Update_Playing();
    // Asks for the idle in each frame in which the timer is finished, not just once. Only a new
    // hit restarts it.
    if (freakCooldownTimer.Finished()) control->PlayStatus(status::Idle_Fight);
    freakCooldownTimer.Count(fight_manager::ins->fight_deltaTime());
  }

  float freakCooldown = 3;
  KervoTimer freakCooldownTimer;
};
REGISTER_CLASS(fight_actor_animate_character_object_elfshield);

class fight_actorcomp_control_animate_object_elfshield : public StageObjectControl {
 public:
  FIELDS(StageObjectControl, elves);

  void Initialize(fight_actor* actor) override {
    StageObjectControl::Initialize(actor);
    // Other matches neither loop, so the first LoopElves is sure to start one, even if this
    // control is initialized again.
    mood = Mood::Other;
    PlayStatus(status::Idle_Fight);
  }

  // They are outside its skin, and must stop with a pause like everybody else.
  void OnUpdate(float deltaTime) override {
    StageObjectControl::OnUpdate(deltaTime);
    for (engine::Skeleton* elf : elves) elf->Advance(deltaTime);
  }

  // The panic changes the elves alone and leaves the control's own status as it was. Going back to
  // calm therefore need not enter Idle_Fight again.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action != kIdleFreak) return StageObjectControl::PlayStatus(action, actionParams);
    LoopElves(Mood::Freak);
    return true;
  }

  bool PlayIdle() override {
    LoopElves(Mood::Calm);
    // Entering is skipped if the status is already Idle_Fight, so repeated requests do not restart
    // it.
    return Is(status::Idle_Fight) || Enter({status::Idle_Fight});
  }

  bool PlayResultSuccess() override {
    PlayElves("Victory", "Victory_Loop");
    return Enter({status::Result_Success});
  }

  bool PlayResultFail() override {
    PlayElves("Dying", "Dead");
    // The failing animation depends on whether any main hero is still alive: variant A if so,
    // variant B if none is.
    const bool heroesLive = fight_manager::ins->actors->GetMainHeroesAliveCount() > 0;
    return Enter({status::Result_Fail, kLoop, {}, heroesLive ? "Result_FailA" : "Result_FailB"});
  }

 private:
  enum class Mood { Calm, Freak, Other };

  // Each begins somewhere else in its loop, so that they do not move in step.
  void LoopElves(Mood next) {
    // Stores the new mood and compares the old one in a single step. Without this early return,
    // each repeated request would restart the loops and throw the elves to new random times.
    if (std::exchange(mood, next) == next) return;
    const engine::Random::ForLooks looks;
    for (engine::Skeleton* elf : elves) {
      const char* freak = engine::Random::Range(0, 2) == 0 ? "Idle_Fight_Freak1" : "Idle_Fight_Freak2";
      // Each elf draws its own panic variant. One that yields no entry is left without an offset.
      if (auto* entry = elf->Play(next == Mood::Calm ? "Idle_Fight" : freak, true)) {
        entry->time = engine::Random::Range(0.0f, 2.0f);
      }
    }
  }

  void PlayElves(std::string_view once, std::string_view loop) {
    // Forgets the loop that was playing, so that a later Calm or Freak is not mistaken for one
    // that still runs.
    mood = Mood::Other;
    for (engine::Skeleton* elf : elves) {
      elf->Play(once, false);
      elf->Queue(loop, true);
    }
  }

  std::vector<Ref<engine::Skeleton>> elves;
  Mood mood = Mood::Other;
};
REGISTER_CLASS(fight_actorcomp_control_animate_object_elfshield);

class fight_stage_mazedefence : public fight_stage_floor {
 public:
  FIELDS(fight_stage_floor);
};
REGISTER_CLASS(fight_stage_mazedefence);

class fight_stage_ui_mazedefence : public fight_stage_panel {
 public:
  FIELDS(fight_stage_panel, fillHP);

  void Initialize(fight_stage* parent) override { fillHP->SetFillAmount(1); }

  void ManualUpdate(float deltaTime) override {
    // Until then the statistics know of no larder.
    if (fight_manager::ins->fightState == fight_manager::state::before_start) return;
    gauge::Ease(*fillHP, gauge::DefenceHealthLeft(), deltaTime);
  }

 private:
  Ref<engine::Image> fillHP;
};
REGISTER_CLASS(fight_stage_ui_mazedefence);
