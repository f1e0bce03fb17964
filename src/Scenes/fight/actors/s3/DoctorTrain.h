#pragma once

#include <array>

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

// The Dessert Train. The party fights on its carriages, and loses the floor under its feet with each that bursts.

class FxElement;
class fight_actor_inanimate_s3_trainmanager;

// On a floor without a train there is none.
inline const FightVar<Use<fight_actor_inanimate_s3_trainmanager>> S3_TRAINMANAGER_KEY{"s3_trainmanager"};

// A carriage. It counts hits instead of losing health, and only those of skills that have the number "trainDamage".
class fight_actor_animate_s3_train : public fight_actor_animate_character_object {
 public:
  static void Describe(Class<fight_actor_animate_s3_train>& c);

  void Initialize(const Value& value) override;
  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override;
  // Only its manager says so, since no carriage goes without those behind it.
  void Explode();

  int hitCountTotal() const { return static_cast<int>(hitCountTotalField.GetValue(this)); }
  float ShareOfHitsLeft() const;

  int hitCountCurrent = 0;

 protected:
  std::unique_ptr<HitProcessor> LoadHitProcessor() override;

 private:
  class HitProcessorTrain;

  void KillAnimatesOnTrain();
  skin_prefab* Skin() const;
  void Paint(const Color& color);

  RankInfoField hitCountTotalField;
  Color deadColor = engine::kWhite;
  const Template* hitFxPrefab = nullptr;

  Use<FxElement> hitFx;  // one blast may strike it several times
};

// Couples the carriages, from A on the left to the engine on the right. Where one bursts, all to its left do, and the
// play area draws back to those that are left.
class fight_actor_inanimate_s3_trainmanager : public fight_actor_inanimate_character_object {
 public:
  static constexpr int TRAIN_CELL_COUNT = 4;

  struct TrainCellInfo {
    Use<fight_actor_animate_s3_train> trainCell;
    bool isActive = true;
  };

  static void Describe(Class<fight_actor_inanimate_s3_trainmanager>& c);

  void Initialize(const Value& value) override;
  void OnTrainCellExplode(fight_actor_animate_s3_train* train);
  int activeTrainCellCount() const;

  std::array<TrainCellInfo, TRAIN_CELL_COUNT> trainCellInfos;

 private:
  void Update_Playing() override;
  void OnFightBegin();

  // None, and an error, without that row.
  fight_actor_animate_s3_train* SpawnTrainCell(std::string_view row, float x);
  void ExplodeLeftCells(int explodedTrainCell);
  void ResizePlayArea();
  void ResizePhysicsBoundary() const;
  void StopSFXIfAllTrainsExploded() const;

  float trainCellWidth = 4.4f, trainCellEdgeOffset = 0.8f;
  const engine::SoundClip* whistle = nullptr;

  Rect initialPlayAreaRect{};
  float playAreaWidthTarget = 0;
};
