/*
 * Runs the pirates' ship as animated scenery and shows how much the party's own ship can still
 * take. The stage sets up the skin and the looping animations in Begin, updates the skin each
 * frame, and plays a shot when the firing code asks for one. The panel is independent of that: it
 * finds the defended ship when the fight begins and turns its hit count into a gauge. Both listen
 * for the end of the fight, the stage to celebrate a win and the panel to show the ship's loss.
 */
#include "Scenes/fight/stages/epilogue/ShipDefence.h"

#include <array>

#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Ui/Image.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/epilogue/ShipDefence.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/stages/Gauges.h"

using PirateWaters = fight_stage_epiloguesub_shipdefence;

DESCRIBE(fight_stage_epiloguesub_shipdefence, fight_stage_floor, pirateShipAnimator, shotSfx);

// Must run before the first ManualUpdate, which uses skinManager without a test.
void PirateWaters::Begin() {
  Node& ship = pirateShipAnimator->GetNode();
  skinManager = ship.Get<KervoSkinManager_Fight>();
  skinManager->Initialize(std::nullopt, fight_manager::ins->prefabVarietyPooler);
  ship.SetLocalPosition({});
  pirateShipAnimator->SetAnimation("Idle", {.loop = true});
  // Waving has a track of its own beside the idle. The shots name no track, just like the idle, so
  // they replace the idle and leave the waving alone.
  pirateShipAnimator->SetAnimation("Wave", {.track = 1, .loop = true});
  fight_manager::ins->onFightFinished.Add(this, &PirateWaters::OnFightFinished);
}

// The guest is the ship: all who were shot from it are fed.
void PirateWaters::OnFightFinished(bool isWon) {
  if (isWon) pirateShipAnimator->SetAnimation("Fed", {.track = 2, .loop = true});
}

void PirateWaters::ManualUpdate(float deltaTime) {
  fight_stage_floor::ManualUpdate(deltaTime);
  skinManager->OnUpdate(deltaTime);
}

void PirateWaters::PlayRandomFireAnimation() {
  static constexpr std::array<std::string_view, 3> fireAnims{"Fire_01", "Fire_02", "Fire_03"};
  const engine::Random::ForLooks looks;
  // The upper bound has to be exclusive, giving 0 to 2 for three names. The ship returns to Idle
  // after the shot, as the shot itself does not loop.
  pirateShipAnimator->SetAnimation(fireAnims[engine::Random::Range(0, static_cast<int>(fireAnims.size()))],
                                   {.then = "Idle"});
  Sfx(shotSfx);
}

// How many more blasts the party's ship can take.
class fight_stage_ui_epiloguesub_shipdefence : public fight_stage_panel {
 public:
  FIELDS(fight_stage_panel, fillHP, OPTIONAL(fightFailFx));

  void Initialize(fight_stage* parent) override {
    fillHP->SetFillAmount(1);
    fight_manager& fight = *fight_manager::ins;
    // Removing before adding keeps a second Initialize from subscribing twice, which would run
    // each handler twice.
    fight.onFightBegin.Remove(this, &fight_stage_ui_epiloguesub_shipdefence::OnFightBegin);
    fight.onFightBegin.Add(this, &fight_stage_ui_epiloguesub_shipdefence::OnFightBegin);
    fight.onFightFinished.Remove(this, &fight_stage_ui_epiloguesub_shipdefence::OnFightFinished);
    fight.onFightFinished.Add(this, &fight_stage_ui_epiloguesub_shipdefence::OnFightFinished);
  }

  void ManualUpdate(float deltaTime) override {
    if (!ship) return;
    const auto hits = static_cast<float>(ship->hitCountCurrent), total = static_cast<float>(ship->hitCountTotal());
    // 2 hits of 5 leave 0.6. A total of 0 shows an empty bar instead of dividing by zero.
    gauge::Ease(*fillHP, total > 0 ? 1 - hits / total : 0, deltaTime);
  }

 private:
  void OnFightBegin() { ship = fight_actor_animate_character_object_ship::Get_Instance(); }

  void OnFightFinished(bool isSuccess) {
    // A fight can be lost while the ship still has health, and then it must not be shown wrecked.
    // The effect is optional, so its absence is accepted too.
    if (isSuccess || !fightFailFx || gauge::DefenceHealthLeft() > 0) return;
    fightFailFx->GetNode().SetActive(true);
    fightFailFx->Play();
  }

  Ref<engine::Image> fillHP;
  Ref<FxElement> fightFailFx;  // lies where the ship does
  Use<fight_actor_animate_character_object_ship> ship;
};
REGISTER_CLASS(fight_stage_ui_epiloguesub_shipdefence);
