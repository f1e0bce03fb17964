/*
 * Plays a fight's opening banner as one coroutine. PerformShow resets the band and the name,
 * reports the start and hands over to Show, which awaits one Glide after another. The glides step
 * by FightContext::Step, so they keep the fight's time rather than the screen's. The node goes on
 * before anything else and off as the last step, after the finish callback has run.
 */
#include "Engine/Core/Curve.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/ui/KervoDirector.h"
#include "Utilities/Text/Format.h"

void KervoDirector::Describe(Class<KervoDirector>& c) { c.Base<Component>(); }
REGISTER_CLASS(KervoDirector);

// Opens a fight, on its clock: a band grows, the stage's name runs in, stays and runs out again, and the band closes.
class FloorIntro : public KervoDirector {
 public:
  FIELDS(KervoDirector, line, floorname_text, anim_curve, line_expand_time, text_show_time, text_stay_time,
         text_hide_time, line_height_from, text_position_x_to);

  void PerformShow(Action onShowStart, Action onFinished, Action onCancelled) override {
    GetNode().SetActive(true);
    init();
    if (onShowStart) onShowStart();
    // A second call during a show replaces the running routine, so that two of them do not pull at
    // the same band. The first caller's finish callback is then overwritten uncalled.
    showing.Stop();
    onShowFinished = std::move(onFinished);
    showing = StartRoutine(Show());
  }

 private:
  using Setter = void (FloorIntro::*)(float);

  void init() {
    const auto& kind = fight_manager::ins->fightData->subOptions;
    floorname_text->SetText(kind ? Format("{0} <size=30>{1}</size>", kind->stageName(), kind->stageInfo()) : "");
    // The start depends on the text just set, so it is measured after SetText: a name 300 wide
    // starts with its left edge at -600.
    text_position_x_from = -2 * floorname_text->PreferredWidth();
    // Only the first show finds the line at its designed height.
    if (line_height_to == 0) line_height_to = line->GetRectTransform().Size().y;
    SetLineHeight(0);
    SetNameX(text_position_x_from);
  }

  Routine Show() {
    co_await Glide(&FloorIntro::SetLineHeight, 0, line_height_to, line_expand_time);
    co_await Glide(&FloorIntro::SetNameX, text_position_x_from, text_position_x_to, text_show_time);
    co_await WaitForSeconds_Fight(text_stay_time);
    co_await Glide(&FloorIntro::SetNameX, text_position_x_to, text_position_x_from, text_hide_time);
    co_await Glide(&FloorIntro::SetLineHeight, line_height_to, 0, line_expand_time);
    SetLineHeight(line_height_from);
    // The copy keeps the callable alive while it runs, even if it leads to onShowFinished being
    // assigned anew.
    if (const Action finished = onShowFinished) finished();
    GetNode().SetActive(false);
  }

  // The curve may overshoot, as the lerp is unclamped. The exact end is set after the loop,
  // because the steps seldom land on it: 0.5 seconds in steps of 0.2 read the curve at 0, 0.4 and
  // 0.8. Zero seconds skip the loop and its division, and go straight to the end.
  Routine Glide(Setter set, float from, float to, float seconds) {
    for (float t = 0; t <= seconds && seconds > 0; t += FightContext::Step()) {
      (this->*set)(engine::LerpUnclamped(from, to, anim_curve.Evaluate(t / seconds)));
      co_await NextFrame();
    }
    (this->*set)(to);
  }

  void SetLineHeight(float height) {
    engine::RectTransform& rect = line->GetRectTransform();
    rect.SetSize({rect.Size().x, height});
  }

  // Of its left edge.
  void SetNameX(float x) {
    engine::RectTransform& rect = floorname_text->GetRectTransform();
    // Moves the text by what its left edge still lacks, so the pivot does not matter: from an edge
    // at -600 to an x of 20 it shifts by 620.
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2(x - rect.OffsetMin().x, 0));
  }

  Ref<engine::Image> line;
  Ref<engine::Text> floorname_text;
  engine::Curve anim_curve;
  float line_expand_time = 0.5f, text_show_time = 1, text_stay_time = 1, text_hide_time = 0.5f;
  float line_height_from = 0, line_height_to = 0;
  float text_position_x_from = 0, text_position_x_to = 20;
  RoutineHandle showing;
};
REGISTER_CLASS(FloorIntro);
