#pragma once

#include "Scenes/fight/actors/BlendTracks.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

// Doña Saffron gives a show: matchboxes full of footlights, clappers whom she carries in, and a finale before an
// audience.

class fight_actorcomp_optional_timer;

class fight_actorcomp_optional_epilogue_paellaAnimationController : public BlendTracks {
 public:
  enum BlendTrackId { Blend_Main, Blend_Gun };

  static void Describe(Class<fight_actorcomp_optional_epilogue_paellaAnimationController>& c);

  void OnEnabled() override { PlaySleep(); }

  void PlaySleep() override { Play({{.track = Blend_Main, .animation = "Sleep", .loop = true}}); }
  void PlayAwake() override { Play({{.track = Blend_Main, .animation = "Awake", .then = "Idle_Fight"}}); }
  void PlayIdle() { Play({{.track = Blend_Main, .animation = "Idle_Fight", .loop = true}}); }
  void PlayStunned() { Play({{.track = Blend_Main, .animation = "Stunned", .loop = true}}); }
  void PlayRun(float runAnimSpeed) {
    SetAnimation("Run_Fight", {.track = Blend_Main, .loop = true, .speed = runAnimSpeed});
  }
  void PlayDying() override { Play({{.track = Blend_Main, .animation = "Dying", .then = "Dead"}}); }
};

class fight_actor_animate_character_monster_epilogue_paella : public fight_actor_animate_character_monster_boss {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_epilogue_paella>& c);

  void Initialize(const Value& value) override;
  Vec3 GetWeaponTipPos() const;

  Ref<fight_actorcomp_optional_epilogue_paellaAnimationController> animationController;
};

// A clapper. It looks like the one that she held, and needs a moment before it begins to clap.
class fight_actor_animate_character_monster_epilogue_paellaFigure : public fight_actor_animate_character_monster {
 public:
  struct InitData : InitializeData {
    InitData(const Template* skinPrefab, fight_actor* spawner) : InitializeData(spawner), skinPrefab(skinPrefab) {}

    const Template* skinPrefab;
  };

  static void Describe(Class<fight_actor_animate_character_monster_epilogue_paellaFigure>& c);

  void Initialize(const Value& value) override;

  bool awakeDone = false;

 private:
  void Update_Playing() override;

  RankInfoField awakeDelayField;

  float awakeTimer = 0;
};

// A footlight. It hops out of its matchbox, and then rolls at the party until it touches somebody or burns down.
class fight_actor_animate_character_monster_epilogue_paellaFireOrb : public fight_actor_animate_character_monster {
 public:
  struct InitData : InitializeData {
    InitData(float landTargetX, fight_actor* spawner) : InitializeData(spawner), landTargetX(landTargetX) {}

    float landTargetX;
  };

  static void Describe(Class<fight_actor_animate_character_monster_epilogue_paellaFireOrb>& c);

  void Initialize(const Value& value) override;

  float awakeTime() const { return awakeTimeField.GetValue(this); }

  Ref<fight_actorcomp_optional_timer> timer;  // how long it burns

 private:
  RankInfoField awakeTimeField;
};

// All who have come to see her, as one object of the fight.
class fight_actor_inanimate_epilogue_paellaAudiences : public fight_actor_inanimate_impl {
 public:
  static inline const FightVar<Use<fight_actor_inanimate_epilogue_paellaAudiences>> PaellaAudiencesKey{
      "PaellaAudiences"};

  static void Describe(Class<fight_actor_inanimate_epilogue_paellaAudiences>& c);
  static fight_actor_inanimate_epilogue_paellaAudiences* Get_Instance();

  void Initialize(const Value& value) override;
  // Before a boss the lights are on from the start.
  std::string_view initialAnimationName() const;
  // Over and over.
  void PlayAnimation(std::string_view anim_name);

 private:
  void OnUpdate() override;

  std::vector<Ref<KervoAnimationHelper>> animations;
};
