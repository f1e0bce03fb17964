/*
 * Lets a train lose its floor from the left, driven by hits. A carriage adds up damage in OnHit()
 * and, once its count is full, tells the manager, which it finds through S3_TRAINMANAGER_KEY; it
 * doesn't burst by itself. The manager calls Explode() on that carriage and on those to its left,
 * then sets a new target width, moves the physics boundary and narrows the play area frame by
 * frame. The health bar reads the same count.
 */
#include "Scenes/fight/actors/s3/DoctorTrain.h"

#include <algorithm>
#include <cmath>

#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/HitProcessor.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/stages/s3/DoctorTrain.h"

DESCRIBE(fight_actor_animate_s3_train, fight_actor_animate_character_object, hitCountTotalField, deadColor,
         OPTIONAL(hitFxPrefab));

class fight_actor_animate_s3_train::HitProcessorTrain : public HitProcessor {
 public:
  using HitProcessor::HitProcessor;
  HitResultIntemediate CalculateHitResult(fight_skill_subaction*, const HitOption&) override { return {1, 1, false}; }
};

std::unique_ptr<fight_actor_animate::HitProcessor> fight_actor_animate_s3_train::LoadHitProcessor() {
  return std::make_unique<HitProcessorTrain>(*this);
}

void fight_actor_animate_s3_train::Initialize(const Value& value) {
  fight_actor_animate_character_object::Initialize(value);
  hitCountCurrent = 0;
  Paint(engine::kWhite);
}

// Gives back EMPTY in every case; the effect of a hit lies in the count. Without a snapshot of the
// skill the damage is 0, which still reaches the skin's glow but neither counts nor bursts
// anything.
HitResult fight_actor_animate_s3_train::OnHit(fight_skill_subaction* subaction_from, fight_actor*, const HitOption&) {
  if (isDead || !Playing()) return HitResult::EMPTY;
  const fight_skill::snapshot* taken = subaction_from->skill()->GetLastTakenSnapshot();
  const int damage = taken ? static_cast<int>(taken->skillStat().Get("trainDamage")) : 0;
  if (damage > 0 && !hitFx) hitFx = Fx(hitFxPrefab, Position());
  // Capped at the total: at 8 of 10, a hit of 5 gives 10, not 13, so the share left ends at 0.
  hitCountCurrent = std::min(hitCountCurrent + damage, hitCountTotal());

  if (skin_prefab* skin = Skin()) skin->glow.Fight_OnHit();
  auto* manager = fight_manager::ins->globalVar->Get(S3_TRAINMANAGER_KEY).Get();
  if (manager && damage > 0 && hitCountCurrent >= hitCountTotal()) manager->OnTrainCellExplode(this);
  return HitResult::EMPTY;
}

// A carriage torn along by another may have hits left, so its count is filled to empty its bar.
// The cast is asked for before Dying, so that Dying is the last status requested.
void fight_actor_animate_s3_train::Explode() {
  KillAnimatesOnTrain();
  hitCountCurrent = hitCountTotal();
  control->PlayStatus(status::Dying);
  fight_manager::ins->MarkActorDying(this, this);
  Paint(deadColor);
}

void fight_actor_animate_s3_train::KillAnimatesOnTrain() { control->PlayStatus(status::CastSkill, SkillType::Default); }

skin_prefab* fight_actor_animate_s3_train::Skin() const {
  const KervoSkinManager_Fight* skin = skinManager();
  return skin ? skin->skin_prefab() : nullptr;
}

void fight_actor_animate_s3_train::Paint(const Color& color) {
  skin_prefab* skin = Skin();
  if (!skin) return;
  for (engine::Renderer* renderer : skin->glow.renderers) {
    if (renderer) renderer->color = color;
  }
}

float fight_actor_animate_s3_train::ShareOfHitsLeft() const {
  const int total = hitCountTotal();
  // With 7 of 10 hits taken, 0.3 is left. A total of 0 gives 0 instead of a division by zero.
  return total > 0 ? static_cast<float>(total - hitCountCurrent) / static_cast<float>(total) : 0;
}

// On the edge of its roof, under the feet of those whom it carries. It pulses before the carriage bursts, so that they
// may leave it in time.
class fight_healthbar_s3_train : public fight_healthbar {
 public:
  FIELDS(fight_healthbar);

  void ManualUpdate() override {
    constexpr float kLittle = 0.3f;
    // Strictly below: of 10 hits, 3 left don't pulse yet, 2 do.
    OnWarnTargeted(health_percentage() < kLittle);
    fight_healthbar::ManualUpdate();
  }
  float health_percentage() const override {
    const auto* train = dynamic_cast<const fight_actor_animate_s3_train*>(actor);
    return train ? train->ShareOfHitsLeft() : 0;
  }
  float dot_percentage() const override { return 0; }
  float shield_percentage() const override { return 0; }
};
REGISTER_CLASS(fight_healthbar_s3_train);

DESCRIBE(fight_actor_inanimate_s3_trainmanager, fight_actor_inanimate_character_object, trainCellWidth,
         trainCellEdgeOffset, whistle);

void fight_actor_inanimate_s3_trainmanager::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  fight_manager& fight = *fight_manager::ins;
  fight.globalVar->Set(S3_TRAINMANAGER_KEY, this);
  fight.onFightBegin.AddOnce(this, &fight_actor_inanimate_s3_trainmanager::OnFightBegin);
  initialPlayAreaRect = PlayArea();
  playAreaWidthTarget = initialPlayAreaRect.width;

  // x is a carriage's middle. The first one's left edge lies trainCellEdgeOffset outside the play
  // area: with the default 4.4 and 0.8 and an area that starts at 0, the middles are at 1.4, 5.8,
  // 10.2 and 14.6.
  float x = initialPlayAreaRect.x - trainCellEdgeOffset + trainCellWidth / 2;
  char letter = 'A';
  for (TrainCellInfo& info : trainCellInfos) {
    info.trainCell = SpawnTrainCell(Concat("object_s3_train", letter++), x);
    info.isActive = info.trainCell.Get() != nullptr;
    x += trainCellWidth;
  }
}

fight_actor_animate_s3_train* fight_actor_inanimate_s3_trainmanager::SpawnTrainCell(std::string_view row, float x) {
  const data_character_element* character = data::character().Get_element(row);
  if (!character) return nullptr;
  fight_actor* cell = fight_manager::ins->actors->SpawnObject(character->prefab_character_fight(), InitializeData(this),
                                                              Ground(x), HeroLayer::Minion);
  return dynamic_cast<fight_actor_animate_s3_train*>(cell);
}

void fight_actor_inanimate_s3_trainmanager::OnFightBegin() { Sfx(whistle); }

int fight_actor_inanimate_s3_trainmanager::activeTrainCellCount() const {
  return static_cast<int>(std::ranges::count_if(trainCellInfos, &TrainCellInfo::isActive));
}

// The order counts: the new width is taken from the carriages still active, and the boundary from
// the new width.
void fight_actor_inanimate_s3_trainmanager::OnTrainCellExplode(fight_actor_animate_s3_train* train) {
  const auto found = std::ranges::find(trainCellInfos, train, [](const auto& info) { return info.trainCell.Get(); });
  if (found == trainCellInfos.end()) return LogError("Wrong train cell index!!!");
  const int index = static_cast<int>(found - trainCellInfos.begin());
  LogInfo("Exploded train cell index: ", index);
  ExplodeLeftCells(index);
  ResizePlayArea();
  ResizePhysicsBoundary();
  StopSFXIfAllTrainsExploded();
}

void fight_actor_inanimate_s3_trainmanager::ExplodeLeftCells(int explodedTrainCell) {
  for (int i = 0; i <= explodedTrainCell; ++i) {
    TrainCellInfo& info = trainCellInfos[i];
    // The flag is dropped before the call, so a carriage that has burst is passed over next time.
    // If the third goes, the first two go with it and the fourth stays.
    if (std::exchange(info.isActive, false) && info.trainCell) info.trainCell->Explode();
  }
}

// Without a carriage there is nowhere to draw back to.
void fight_actor_inanimate_s3_trainmanager::ResizePlayArea() {
  const int left = activeTrainCellCount();
  // One offset is taken off at either end: with the defaults 4 carriages give 17.6 - 1.6 = 16, and
  // 3 give 11.6.
  if (left > 0) playAreaWidthTarget = trainCellWidth * static_cast<float>(left) - 2 * trainCellEdgeOffset;
}

void fight_actor_inanimate_s3_trainmanager::ResizePhysicsBoundary() const {
  auto* stage = dynamic_cast<fight_stage_s3_016*>(fight_manager::ins->stage.Get());
  // The boundary jumps to the final left side at once, while the play area glides there in
  // Update_Playing().
  if (stage) stage->ResizePhysicsBoundaryLeft(initialPlayAreaRect.XMax() - playAreaWidthTarget);
}

void fight_actor_inanimate_s3_trainmanager::StopSFXIfAllTrainsExploded() const {
  auto* stage = dynamic_cast<fight_stage_s3_016*>(fight_manager::ins->stage.Get());
  if (stage && activeTrainCellCount() == 0) stage->StopTrainRattleSFX();
}

void fight_actor_inanimate_s3_trainmanager::Update_Playing() {
  constexpr float kNear = 0.001f, kSpeed = 5;
  fight_actor_inanimate_character_object::Update_Playing();
  Rect area = PlayArea();
  if (area.width == playAreaWidthTarget) return;
  // Easing alone would only creep closer, so the last thousandth is skipped, and the equality test
  // above can end the work.
  area.width = std::abs(area.width - playAreaWidthTarget) <= kNear
                   ? playAreaWidthTarget
                   : engine::Lerp(area.width, playAreaWidthTarget, Step() * kSpeed);
  // The right side stays where it was at the start. From an area of 0 to 16, with a target of 11.6
  // and a step of 0.02, the width becomes 15.56 and the left side 0.44.
  area.x = initialPlayAreaRect.XMax() - area.width;
  fight_manager::ins->stage->SetPlayAreaRect(area);
}
