#pragma once

#include <string>
#include <string_view>

#include "Scenes/fight/ui/KervoDirector.h"

namespace engine {
class Animator;
}

// The banner that ends a fight, and its ways out. Its animator has a trigger for each result; those that end in
// "_wait" show buttons, the others are followed by the reward.
class FloorFinished : public KervoDirector {
 public:
  static constexpr std::string_view ONFIGHTDONE_FINISHED = "finished", ONFIGHTDONE_FINISHED_WAIT = "finished_wait",
                                    ONFIGHTDONE_SUCCESS = "success", ONFIGHTDONE_SUCCESS_WAIT = "success_wait",
                                    ONFIGHTDONE_FAIL = "fail", ONFIGHTDONE_FAIL_WAIT = "fail_wait";

  static void Describe(Class<FloorFinished>& c);

  // Takes the trigger's name, and forgets `onClickBackToTown`.
  void Initialize(const Value& data) override;
  void PerformShow(Action onShowStart, Action onShowFinished, Action onShowCancelled) override;
  // The banner's animation calls these two, at its end and at its start.
  void OnShowFinished();
  void PlayTune(std::string_view bgmCode);
  void SetOnClickBackToTown(Action action) { onClickBackToTown = std::move(action); }
  void OnClick_Finish();
  void OnClick_Defeat();

 private:
  Ref<engine::Animator> animator;
  std::string finishedUIToShow;
  Action onClickBackToTown;
};
