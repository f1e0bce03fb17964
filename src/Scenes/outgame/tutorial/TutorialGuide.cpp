/*
 * Draws a tutorial late in the frame: `LateFrame` asks `CurrentCue` what the open scene wants, and
 * `Follow` turns that into a hole in the dimming, a hand and a place for the speaker. The hole,
 * the dimming and the speaker are eased from values kept between frames, so a new scene just moves
 * the goals and the picture glides after them. `Enabled` puts those values back to their start,
 * the speaker's by emptying `place`.
 */
#include "Scenes/outgame/tutorial/TutorialGuide.h"

#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Utilities/Screen/TutorialMask.h"

namespace {

constexpr float kGuideEaseSpeed = 16, kDimAlpha = 0.7f;
constexpr float kHandSize = 96, kHandDip = 10, kDipsPerSecond = 2;
constexpr float kSpeakerGap = 16, kSpeakerSinksBy = 50;

float SharedArea(const Rect& a, const Rect& b) {
  // Rects that lie apart give negative extents; without the clamp two negatives would multiply to
  // a positive area.
  const Vec2 size = glm::max(glm::min(a.Max(), b.Max()) - glm::max(a.Min(), b.Min()), Vec2(0));
  return size.x * size.y;
}

// Of all places on a grid the one that covers the least, and of those a low one near the middle.
Vec2 BestPlace(Vec2 size, const Rect& screen, const Rect& subject, const Rect& pointing) {
  constexpr int kSteps = 12;
  const Rect clear = Rect::Around(subject.Center(), subject.Size() + 2 * kSpeakerGap);
  const Vec2 lowest = screen.Min() + size / 2.0f + Vec2(kSpeakerGap, -kSpeakerSinksBy);
  const Vec2 highest = screen.Max() - size / 2.0f - kSpeakerGap;
  Vec2 best = lowest;
  float leastCost = INFINITY;
  for (int row = 0; row <= kSteps; ++row) {
    for (int column = 0; column <= kSteps; ++column) {
      const Vec2 at = lowest + (highest - lowest) * Vec2(column, row) / static_cast<float>(kSteps);
      const Rect taken = Rect::Around(at, size);
      // Overlap counts in square units and distance in plain ones: covering 20 by 20 units costs
      // 400, as much as standing 400 units off the middle.
      const float cost = SharedArea(taken, clear) + SharedArea(taken, pointing) +
                         glm::distance(at, subject.Center()) / 2 + std::abs(at.x) + (at.y - lowest.y);
      if (cost >= leastCost) continue;
      leastCost = cost;
      best = at;
    }
  }
  return best;
}

}  // namespace

DESCRIBE(TutorialGuide, Widget, OPTIONAL(tutorial), mask, ring, speaker, speech, hand, obj_goOn, text_line);

void TutorialGuide::Say(std::string_view line) { text_line->SetText(line); }

void TutorialGuide::Enabled() {
  hole = GetRectTransform().LocalRect();
  place.reset();
  dimming = 0;
}

TutorialGuide::Cue TutorialGuide::CurrentCue() const {
  const auto* scene = tutorial->OpenedScene();
  // An empty cue has no step, and by that `LateFrame` hides mask and speaker.
  if (!scene) return {};
  return {.step = tutorial->OpenedStep(),
          .dims = !scene->letsTapsThrough,
          .points = scene->handler != nullptr,
          .waitsForTap = !scene->letsTapsThrough && tutorial->currentDelay <= 0};
}

void TutorialGuide::LateFrame() {
  const Cue cue = CurrentCue();
  if (cue.step) Follow(cue);
  // Only then, for what is switched on this late is drawn as it stands.
  for (Node* part : {&mask->GetNode(), &speaker->GetNode()}) part->SetActive(cue.step != nullptr);
}

void TutorialGuide::Follow(const Cue& cue) {
  std::optional<Rect> lit;
  if (cue.step->targetRect()) lit = cue.step->tutorialMaskCenter->BoundsIn(GetNode());
  // Independent of the frame rate: at 60 frames a second this is 1 - exp(-16/60), about 0.23, and
  // two frames of half the length close the same share of the gap.
  const float ease = 1 - std::exp(-kGuideEaseSpeed * Time::Delta());
  insistence = std::max(insistence - 2 * Time::Delta(), 0.0f);

  MoveHole(lit, cue.dims, ease);
  const bool points = lit && cue.points;
  hand->SetActive(points);
  obj_goOn->SetActive(!points && cue.waitsForTap);
  const Rect screen = GetRectTransform().LocalRect();
  // With nothing lit, the speaker avoids just the middle point if the scene dims, and the central
  // 70% of the screen if it does not.
  const Rect dialog = Rect::Around(Vec2(0), screen.Size() * (cue.dims ? 0.0f : 0.7f));
  MoveSpeaker(lit.value_or(dialog), points ? Point(*lit) : Rect{}, ease);
}

void TutorialGuide::MoveHole(const std::optional<Rect>& lit, bool dims, float ease) {
  const Rect screen = GetRectTransform().LocalRect();
  // Without a target the hole shrinks onto its own centre under dimming, and otherwise opens to
  // the whole screen.
  const Rect goal = lit.value_or(dims ? Rect::Around(hole.Center(), Vec2(0)) : screen);
  hole = Rect::FromCorners(engine::Lerp(hole.Min(), goal.Min(), ease), engine::Lerp(hole.Max(), goal.Max(), ease));
  dimming = engine::Lerp(dimming, dims ? kDimAlpha : 0.0f, ease);
  mask->color.a = dimming;
  mask->img_center->GetRectTransform().PlaceOver(hole);
  ring->GetNode().SetActive(lit.has_value());
  // Insistence falls from 1 to 0 in half a second, which makes two bulges: 10.5 units a side at
  // 0.75 and 3.5 at 0.25, with none at 1, 0.5 and 0.
  const float swell = 14 * insistence * std::abs(std::sin(insistence * 2 * engine::kPi));
  ring->PlaceOver(Rect::Around(hole.Center(), hole.Size() + 2 * swell));
}

Rect TutorialGuide::Point(const Rect& lit) {
  // The hand needs 106 free units above the lit rect; failing that it goes below, mirrored by the
  // negative y scale.
  const bool fromAbove = lit.YMax() + kHandSize + kHandDip < GetRectTransform().LocalRect().YMax();
  const float side = fromAbove ? 1 : -1;
  const Vec2 rest = lit.Center() + Vec2(0, side * (lit.height + kHandSize) / 2);
  const auto phase = static_cast<float>(std::fmod(Time::Now() * kDipsPerSecond, 1.0));
  hand->SetLocalPosition(Vec3(rest + Vec2(0, side * kHandDip * std::sin(phase * engine::kPi)), 0));
  hand->SetLocalScale(Vec3(1, side, 1) * (1 + 0.3f * insistence));
  // Built round the resting point, not the dipping hand, so that the obstacle holds still.
  return Rect::Around(rest, Vec2(kHandSize + kSpeakerGap));
}

void TutorialGuide::MoveSpeaker(const Rect& subject, const Rect& pointing, float ease) {
  const bool isFirst = !place;
  const Rect screen = GetRectTransform().LocalRect();
  // Searching the grid again is tied to subject and screen; a change of `pointing` alone keeps the
  // old place.
  if (isFirst || subject != placedFor || screen != placedIn) {
    placedFor = subject;
    placedIn = screen;
    place = BestPlace(speaker->Size(), screen, subject, pointing);
  }
  if (isFirst) speakerAt = *place - Vec2(0, 80);
  speakerAt = engine::Lerp(speakerAt, *place, ease);
  speaker->SetAnchoredPosition(speakerAt);
  speech->SetAnchoredPosition(speakerAt);
}
