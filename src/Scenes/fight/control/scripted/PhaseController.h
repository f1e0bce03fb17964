#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Scenes/fight/control/scripted/Timeline.h"
#include "Scenes/fight/core/FightTypes.h"
#include "Utilities/Time/KervoTimer.h"

// Takes a boss through numbered phases, each with a schedule of its own. What falls due waits in line until the boss's
// control lets it play, and a phase is over only once its schedule has run out and nobody waits any more. Which phase
// comes next is the control's business; entering the same one again loops it.
//   phases.IsPhaseDone() ? phases.EnterPhase(next) : phases.Update(step);
//   if (mayAct && phases.HasPhaseAction()) phases.PlayActiveElements();
class PhaseController {
 public:
  class Phase;

  struct TimelineQueueElement {
    // How an action is carried out. It serves again each time that its phase starts.
    class Processor {
     public:
      enum class State { Ready, Playing, Success, Failed };

      virtual ~Processor() = default;

      void Enter();
      // Whether it is over, one way or the other.
      bool DoUpdate();
      void ResetState() { _state = State::Ready; }
      State state() const { return _state; }

     protected:
      virtual void OnEnter() {}
      virtual State OnUpdate() = 0;
      virtual void OnExit(State state) {}

     private:
      State _state = State::Ready;
    };

    bool Is(Processor::State state) const { return processor->state() == state; }

    std::string actionName;
    std::unique_ptr<Processor> processor;
  };
  using Processor = TimelineQueueElement::Processor;
  using Elements = std::vector<TimelineQueueElement*>;

  // Asks the boss's control for the cast once. Whether or not it comes off, the action is done.
  class CastSkillOnceProcessor;

  explicit PhaseController(fight_actor* actor) : actor(actor) {}

  // Each key once.
  void RegisterPhase(int phaseKey, std::unique_ptr<Phase> phase);
  // Whoever still waits is forgotten.
  void EnterPhase(int phase);
  void Update(float deltaTime);
  // Plays all that wait, each on its own, and answers how many there were. Those that are not done stay in line.
  int PlayActiveElements();
  // Whether it is done.
  bool PlayTimelineAction(TimelineQueueElement& queueElem);
  // What the current phase has played since then is due again. Refused, with a warning, unless it is playing.
  bool Rewind(float rewindAmount);

  bool IsPhaseDone() const;
  bool HasPhaseAction() const { return !timelineQueue.empty(); }
  // Throws until a phase has been entered.
  Phase& currentPhase() const { return *phaseDictionary.at(currentPhaseId); }

  const Ref<fight_actor> actor;
  int currentPhaseId = 0;

 private:
  void ClearSuccessedElements();

  Elements timelineQueue;
  std::map<int, std::unique_ptr<Phase>> phaseDictionary;
};

class PhaseController::Phase {
 public:
  enum class Status { Enter, Playing, Exit, Done };

  struct Options {
    float enterTime = 0, exitTime = 0;
    std::function<void()> onPhaseEnter{}, onPhaseExit{};
    std::function<bool()> phaseExitCondition{};  // asked once the schedule has run out
  };

  // Phase::Builder(phases).Add(3, "boss_auto_000", …).SetLength(47).Commit()
  class Builder {
   public:
    explicit Builder(PhaseController& phaseController);
    Builder(PhaseController& phaseController, Options options);

    Builder& Add(float time, std::string_view skill, std::unique_ptr<Processor> processor);
    // With a CastSkillOnceProcessor.
    Builder& Add(float time, std::string_view skill);
    Builder& SetLength(float length);
    std::unique_ptr<Phase> Commit();

   private:
    std::unique_ptr<Phase> phase;
  };

  void StartPhase();
  // Lines up what has fallen due.
  void UpdatePhase(float deltaTime, Elements& queue);
  bool Rewind(float rewindAmount);

  bool TimelineDone() const { return phaseTimelineTime >= timeline.length; }

  Status status = Status::Enter;
  float phaseTimelineTime = 0;

 private:
  Phase(PhaseController& phaseController, Options options);

  void UpdatePlaying(float deltaTime, Elements& queue);
  void StepTimeline(float deltaTime, Elements& queue);
  void QueueToGlobalSkill(const TimelineQueueElement& due) const;

  PhaseController& phaseController;
  const Options options;
  KervoTimer enterTimer, exitTimer;
  Timeline timeline;
  std::optional<TimelinePlayer> timelinePlayer;
  std::vector<TimelineQueueElement> queueElements;  // one for each of the timeline's, in its order
};

class PhaseController::CastSkillOnceProcessor : public Processor {
 public:
  CastSkillOnceProcessor(PhaseController& controller, std::string_view actionName)
      : _controller(controller), _actionName(actionName) {}

 private:
  State OnUpdate() override;

  PhaseController& _controller;
  const std::string _actionName;
};

// Tries until the cast comes off, and is done only when that skill has finished. So its phase lasts as long.
class PhaseFinaleSkillProcessor : public PhaseController::Processor {
 public:
  PhaseFinaleSkillProcessor(fight_actor_animate* paella, std::string_view actionName)
      : _paella(paella), _actionName(actionName) {}

 private:
  void OnEnter() override;
  State OnUpdate() override;
  void OnExit(State state) override { listening.Clear(); }

  const Ref<fight_actor_animate> _paella;
  const std::string _actionName;
  engine::Subscriptions listening;
  bool _skillFinished = false;
};
