/*
 * Moves a mark along a bar from wave to wave and fills the bar up to it. Initialize sets one dot
 * per wave and puts the mark on the first. While in Wait, Frame compares the referee's count with
 * waveIndexBefore and begins a move once it has grown; while in Move, it steps the animator until
 * the mark arrives. A fight without such a bar leaves waveMarkers empty, which keeps Frame idle.
 */
#include "Scenes/fight/ui/fight_ui_wave.h"

#include "Data/Characters/Character.h"
#include "Data/Stages/FloorStyle.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/widgets/Outfit.h"

// One wave's dot on the bar.
class fight_ui_wave_marker : public Component {
 public:
  FIELDS(Component, waveReachedEffectAnim, reached);

  void Light() { reached->SetActive(true); }
  void PlayWaveReachedEffect() { waveReachedEffectAnim->Play(); }

 private:
  Ref<engine::ClipPlayer> waveReachedEffectAnim;
  Ref<Node> reached;
};
REGISTER_CLASS(fight_ui_wave_marker);

namespace {

bool ComesInWaves(const FightData& fight) {
  const data_floorstyle_element* floor = fight.floorStyle;
  if (!floor || floor->hideWaveUI || floor->isBoss || fight.useDebugMonster()) return false;
  const FloorType type = floor->floorType;
  return type == FloorType::Normal || type == FloorType::MazeDefence || type == FloorType::ShipDefence;
}

}  // namespace

DESCRIBE(fight_ui_wave, Component, waveUIRoot, waveBG, currentWave, waveFill, leaderFace, waveMarkerPrefab,
         waveMarkerMoveTime, currentWaveMoveCurve);

void fight_ui_wave::Initialize() {
  const FightData& fight = *fight_manager::ins->fightData;
  waveMarkers.clear();
  waveUIRoot->GetNode().SetActive(ComesInWaves(fight));
  if (!ComesInWaves(fight)) return;

  // Must be read before the mark is first placed, since PlaceOfMark gives this height back with
  // every place.
  currentWaveInitialPosY = currentWave->GetRectTransform().AnchoredPosition().y;
  for (int i = 0; i < fight_manager::ins->referee->totalWaves; ++i) {
    Node& marker = waveMarkerPrefab->Instantiate(waveBG->GetNode());
    engine::RectTransform::Of(marker).SetAnchoredPosition({PlaceOfMark(i).x, 0});
    waveMarkers.emplace_back(marker.Get<fight_ui_wave_marker>());
  }
  if (!fight.heroes().empty()) leaderFace->SetSprite(Outfit::Face(*fight.heroes().front().hero));
  currentWave->GetRectTransform().SetAnchoredPosition(PlaceOfMark(0));
  waveMarkerAnimator = {.waveMoveAnimCurve = &currentWaveMoveCurve, .waveImage = currentWave, .moveTimer = {}};
  waveIndexBefore = 0;
  state = State::Wait;
  FillUpToMark();
}

// A single wave stands in the middle.
Vec2 fight_ui_wave::PlaceOfMark(int waveIndex) const {
  // The dots spread from edge to edge around the middle: 4 waves on a width of 300 leave gaps of
  // 100 and stand at -150, -50, 50 and 150.
  const int gaps = fight_manager::ins->referee->totalWaves - 1;
  const float width = waveBG->GetRectTransform().Size().x;
  const float x = gaps > 0 ? width / static_cast<float>(gaps) * static_cast<float>(waveIndex) - width / 2 : 0;
  return {x, currentWaveInitialPosY};
}

void fight_ui_wave::Frame() {
  if (waveMarkers.empty()) return;
  if (fight_manager::ins->isFightDone()) waveUIRoot->GetNode().SetActive(false);  // the banner needs the room
  if (state == State::Move) {
    const bool moves = waveMarkerAnimator.Step(FightContext::Step());
    // Fills before the arrival is handled, so the dot is lit by the time its effect plays.
    FillUpToMark();
    if (!moves) OnWaveMarkerMoveFinished(waveMarkerAnimator.waveIndexTo);
    return;
  }
  const int last = static_cast<int>(waveMarkers.size()) - 1;
  // The referee counts from 1 and the dots from 0. The clamp holds a count of 0 on the first dot
  // and one beyond the end on the last.
  const int target = std::clamp(fight_manager::ins->referee->currentWaveCount - 1, 0, last);
  // A count that jumps by several waves makes one long move. The dots between light up as the mark
  // passes, but only the last one plays its effect.
  if (waveIndexBefore < target) BeginMove(target);
}

void fight_ui_wave::BeginMove(int waveIndex) {
  state = State::Move;
  // The new index is stored at the start of the move. A wave that comes during it is noticed in
  // Wait, after the arrival.
  waveMarkerAnimator.from = PlaceOfMark(std::exchange(waveIndexBefore, waveIndex));
  waveMarkerAnimator.to = PlaceOfMark(waveIndex);
  waveMarkerAnimator.waveIndexTo = waveIndex;
  waveMarkerAnimator.moveTimer.Initialize(waveMarkerMoveTime);
}

bool fight_ui_wave::WaveMarkerAnimator::Step(float deltaTime) {
  engine::RectTransform& mark = waveImage->GetRectTransform();
  if (moveTimer.Finished()) {
    // Sets the exact end, whatever the curve gives for its last point.
    mark.SetAnchoredPosition(to);
    return false;
  }
  mark.SetAnchoredPosition(engine::Lerp(from, to, waveMoveAnimCurve->Evaluate(moveTimer.count_percentage())));
  moveTimer.Count(deltaTime);
  return true;
}

void fight_ui_wave::OnWaveMarkerMoveFinished(int index) {
  state = State::Wait;
  if (index < static_cast<int>(waveMarkers.size())) waveMarkers[index]->PlayWaveReachedEffect();
}

void fight_ui_wave::FillUpToMark() {
  const float x = currentWave->GetRectTransform().AnchoredPosition().x;
  // x runs from minus half the width to plus half: at a width of 300, an x of -50 fills a third.
  waveFill->SetFillAmount(0.5f + x / waveBG->GetRectTransform().Size().x);
  // Places grow with the index, so the loop can stop at the first dot ahead of the mark. One unit
  // of slack lights a dot that rounding left barely ahead.
  for (size_t i = 0; i < waveMarkers.size() && PlaceOfMark(static_cast<int>(i)).x <= x + 1; ++i)
    waveMarkers[i]->Light();
}
