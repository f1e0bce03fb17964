/*
 * Runs a boss's phases by moving actions from a schedule into a queue and from there into casts.
 * Update lets the current phase append what has fallen due, and PlayActiveElements drives the
 * processor of each waiting element until it reports Success, which removes it. The queue holds
 * bare pointers into the phase's own queueElements, so those must not move once the phase runs. A
 * phase goes from Enter through Playing and Exit to Done, and what still waits in the queue holds
 * it back.
 */
#include "Scenes/fight/control/scripted/PhaseController.h"

#include <algorithm>
#include <stdexcept>

#include "Data/Skills/SkillTable.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"
#include "Scenes/fight/skills/fight_skill.h"

using State = PhaseController::Processor::State;
using Phase = PhaseController::Phase;

namespace {

// Null, after an error in the log, if the actor has no such skill. Both processors then count
// their action as done, so a wrong name cannot block a phase.
fight_skill* SkillNamed(const fight_actor& actor, std::string_view name) {
  fight_skill* skill = actor.skill->GetSkill(name);
  if (!skill) LogError("Skill not found!: ", name);
  return skill;
}

// Another timeline skill that still plays makes way for it.
void CastForPhase(const fight_actor& actor, fight_skill* skill) {
  const data_skill_element& level = *skill->skill_data;
  const fight_skill* running = actor.skill->currentTimelineSkill();
  // Only timeline skills compete with each other. The same skill already running is left to play.
  if ((level.isTimelineType || level.isTimelineWithoutAnimation) && running && running != skill) {
    LogWarning("Timeline Action ", skill->skillName(), " is timeline skill, and was playing ", running->skillName(),
               ". Cancelling it!");
    actor.skill->CancelSkill(false, true);
  }
  // The result goes only to the log. A processor that needs the cast to come off has to find out
  // for itself.
  const bool castSuccess = actor.control->PlayStatus(status::CastSkill, skill);
  LogInfo("Playing ", skill->skillName(), ", castSuccess: ", castSuccess);
}

}  // namespace

void PhaseController::RegisterPhase(int phaseKey, std::unique_ptr<Phase> phase) {
  if (!phaseDictionary.emplace(phaseKey, std::move(phase)).second) {
    throw std::invalid_argument(Concat("Phase ", phaseKey, " is registered already"));
  }
}

// The queue is emptied first, or elements of the old phase would be played in the new one. A
// number that was not registered throws.
void PhaseController::EnterPhase(int phase) {
  timelineQueue.clear();
  if (phase == currentPhaseId) LogWarning("Entering same phase(Loop)");
  currentPhaseId = phase;
  currentPhase().StartPhase();
}

void PhaseController::Update(float deltaTime) {
  // An element may fall due in the same update that ends the schedule. The exit time does not run
  // until it has left the queue.
  if (currentPhase().status == Phase::Status::Exit && HasPhaseAction()) return;
  currentPhase().UpdatePhase(deltaTime, timelineQueue);
}

// Done is not enough: without an exit time a phase can reach it in the update that queued its last
// element.
bool PhaseController::IsPhaseDone() const { return !HasPhaseAction() && currentPhase().status == Phase::Status::Done; }

bool PhaseController::Rewind(float rewindAmount) { return currentPhase().Rewind(rewindAmount); }

// The answer counts those tried, not those finished: with two in line of which one succeeds it is
// 2, and one stays.
int PhaseController::PlayActiveElements() {
  ClearSuccessedElements();
  if (timelineQueue.empty()) return 0;
  const Elements active = timelineQueue;  // a cast may end the phase
  for (TimelineQueueElement* element : active) {
    if (element->Is(State::Success)) {  // after a rewind it may stand in line twice
      LogWarning("Finished elem (", element->actionName, ") not removed from queue!!");
    } else {
      PlayTimelineAction(*element);
    }
  }
  ClearSuccessedElements();
  return static_cast<int>(active.size());
}

bool PhaseController::PlayTimelineAction(TimelineQueueElement& queueElem) {
  // A failed action is entered afresh and so tried again; one that is Playing just carries on.
  if (queueElem.Is(State::Ready) || queueElem.Is(State::Failed)) queueElem.processor->Enter();
  return queueElem.processor->DoUpdate();
}

void PhaseController::ClearSuccessedElements() {
  std::erase_if(timelineQueue, [](const TimelineQueueElement* element) { return element->Is(State::Success); });
}

void PhaseController::Processor::Enter() {
  _state = State::Ready;
  OnEnter();
}

// OnExit runs once, in the update that reaches an end. Later calls return true without doing
// anything, until Enter or ResetState.
bool PhaseController::Processor::DoUpdate() {
  const auto isOver = [this] { return _state == State::Success || _state == State::Failed; };
  if (isOver()) return true;
  _state = OnUpdate();
  if (isOver()) OnExit(_state);
  return isOver();
}

// The timers read this->options because the parameter of that name has been moved from. This
// relies on options being declared before them.
Phase::Phase(PhaseController& phaseController, Options options)
    : phaseController(phaseController),
      options(std::move(options)),
      enterTimer(this->options.enterTime),
      exitTimer(this->options.exitTime) {}

Phase::Builder::Builder(PhaseController& phaseController) : Builder(phaseController, {}) {}

// Uses new because the constructor of Phase is private, and make_unique could not reach it.
Phase::Builder::Builder(PhaseController& phaseController, Options options)
    : phase(new Phase(phaseController, std::move(options))) {}

// Both lists grow together: StepTimeline uses an element's index in the one to find it in the
// other.
Phase::Builder& Phase::Builder::Add(float time, std::string_view skill, std::unique_ptr<Processor> processor) {
  phase->timeline.elements.push_back({TimelineActionType::CastSkill, std::string(skill), time});
  phase->queueElements.push_back({std::string(skill), std::move(processor)});
  return *this;
}

Phase::Builder& Phase::Builder::Add(float time, std::string_view skill) {
  return Add(time, skill, std::make_unique<CastSkillOnceProcessor>(phase->phaseController, skill));
}

Phase::Builder& Phase::Builder::SetLength(float length) {
  phase->timeline.length = length;
  return *this;
}

std::unique_ptr<Phase> Phase::Builder::Commit() {
  // Made last, from the timeline with all its elements and its length. The builder is empty
  // afterwards.
  phase->timelinePlayer.emplace(phase->timeline);
  return std::move(phase);
}

void Phase::StartPhase() {
  phaseTimelineTime = 0;
  timelinePlayer->Reset();
  status = Status::Enter;
  enterTimer.Restart();
  exitTimer.Restart();
  if (options.onPhaseEnter) options.onPhaseEnter();
  // Back to Ready, so that a phase entered again carries out its actions again.
  for (const TimelineQueueElement& element : queueElements) element.processor->ResetState();
  if (options.enterTime <= 0) status = Status::Playing;
}

void Phase::UpdatePhase(float deltaTime, Elements& queue) {
  // Looks before it counts, so the status changes in the update after the one that used up the
  // time.
  const auto wait = [&](KervoTimer& timer, Status next) {
    timer.Finished() ? (void)(status = next) : timer.Count(deltaTime);
  };
  if (status == Status::Enter) {
    wait(enterTimer, Status::Playing);
  } else if (status == Status::Playing) {
    UpdatePlaying(deltaTime, queue);
  } else if (status == Status::Exit) {
    wait(exitTimer, Status::Done);
  }
}

void Phase::UpdatePlaying(float deltaTime, Elements& queue) {
  // Taken before the step: what was already waiting keeps the phase in Playing, even when the
  // schedule has run out.
  const bool nobodyWaited = queue.empty();
  StepTimeline(deltaTime, queue);
  if (!TimelineDone() || !nobodyWaited) return;
  // Asked again in every update until it agrees.
  if (options.phaseExitCondition && !options.phaseExitCondition()) return;
  status = Status::Exit;
  if (options.onPhaseExit) options.onPhaseExit();
  if (options.exitTime <= 0) status = Status::Done;
}

void Phase::StepTimeline(float deltaTime, Elements& queue) {
  phaseTimelineTime += deltaTime;
  for (const TimelineActionElement& due : timelinePlayer->GetElementsToPlay(phaseTimelineTime)) {
    TimelineQueueElement& element = queueElements[timelinePlayer->IndexOfElement(&due)];
    // An element that comes up again while in another state is not queued there a second time.
    if (element.Is(State::Ready)) QueueToGlobalSkill(element);
    queue.push_back(&element);
  }
}

void Phase::QueueToGlobalSkill(const TimelineQueueElement& due) const {
  fight_skill* skill = phaseController.actor->skill->GetSkill(due.actionName);
  if (skill && skill->skill_data->checkGlobalCooltime) fight_manager::ins->globalSkillCooltime->QueueSkill(skill, true);
}

bool Phase::Rewind(float rewindAmount) {
  if (status != Status::Playing) {
    LogWarning("Cannot rewind phase status Not playing...");
    return false;
  }
  // Needs the time from before the rewind, so it comes ahead of the change below. Rewinding by 10
  // at 4 seconds stops at 0.
  timelinePlayer->Rewind(phaseTimelineTime, rewindAmount);
  phaseTimelineTime = std::clamp(phaseTimelineTime - rewindAmount, 0.0f, timeline.length);
  return true;
}

State PhaseController::CastSkillOnceProcessor::OnUpdate() {
  const fight_actor& actor = *_controller.actor;
  if (fight_skill* skill = SkillNamed(actor, _actionName)) CastForPhase(actor, skill);
  return State::Success;
}

void PhaseFinaleSkillProcessor::OnEnter() {
  _skillFinished = false;
  // A phase can be left before OnExit has run, so an old subscription may still be there.
  listening.Clear();
  listening.Add(_paella->skill->A_OnSkillFinished, this, [this](fight_skill* skill) {
    const data_skill_element* root = skill->root_skill;
    // The name is compared with the parent of the finished skill's root. Once true it stays so,
    // whatever finishes later.
    _skillFinished |= root && root->parent && root->parent->name == _actionName;
  });
}

State PhaseFinaleSkillProcessor::OnUpdate() {
  if (_skillFinished) return State::Success;
  fight_skill* skill = SkillNamed(*_paella, _actionName);
  if (!skill) return State::Success;  // it would hold its phase up for ever
  // Asked for in each update until the skill is the one running, so a refused cast is simply tried
  // again.
  if (_paella->skill->currentTimelineSkill() != skill) CastForPhase(*_paella, skill);
  return _skillFinished ? State::Success : State::Playing;
}
