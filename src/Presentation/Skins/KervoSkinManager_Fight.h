#pragma once

#include "Presentation/Skins/EffectPrefabMapper.h"
#include "Presentation/Skins/ISkinnedActor.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Presentation/Skins/KervoSkinManager_Effect.h"

class KervoSkinManager_Fight;

// Adds the effects of the fight's mapper to those of the skin. They come from the fight's pool; without a fight, from
// the one that the skin was initialised with.
class KervoSkinManager_Effect_Fight : public KervoSkinManager_Effect {
 public:
  KervoSkinManager_Effect_Fight(KervoSkinManager_Fight& parent, const EffectPrefabMapper* mapper);

  float ground_y() const override;
  void StopAndClearAllEffects() override;

  void PlayHealEffect();
  void PlayShieldEffect(int shieldID);
  void StopShieldEffect(int shieldID) { StopListed(shieldEffectsPlaying, shieldID); }
  void PlayDOTEffect(int dotID);
  void StopDOTEffect(int dotID) { StopListed(dotEffectsPlaying, dotID); }

  // `instigator` is the node of who struck; the effect leans towards it. It may be gone.
  FxElement* PlayAttackTypeEffect(const Node* instigator, AttackPropertyType attackType);
  FxElement* ObtainAttackEffectFx(AttackPropertyType attackPropertyType, const Node* instigator);
  const EffectPrefabMapper::AttackPropertyPrefabPair* GetAttackPropertyInfo(AttackPropertyType type) const;
  Vec3 AttackEffectFXPlayAt(const Node* instigator) const;

  // One element for each status; playing it again restarts it.
  FxElement* Play_Effect(StatusEffectType statusEffectType);
  FxElement* Play_Effect(float direction, StatusEffectType statusEffectType);
  FxElement* Play_Effect(Vec3 spawnPos, StatusEffectType statusEffectType);
  FxElement* Play_Effect(Vec3 spawnPos, float direction, StatusEffectType statusEffectType);
  FxElement* PlayStatusEffect(const EffectPrefabMapper::StatusEffectPrefabPair& statusEffectData);
  void StopStatusEffectFx(StatusEffectType effectType);

  // A blow bursts before a leftover, but behind one of the party, whose face must show.
  void FollowParentActorSortingLayer(FxElement& element) const;
  ISkinnedActor* parent_actor() const;

 private:
  void Fit(FxElement& element) const override;

  struct EffectIDInstancePair {
    int effect_id;
    Use<FxElement> effect_instance;
  };
  using Listed = std::vector<EffectIDInstancePair>;

  FxElement* ObtainFromFight(const Template* prefab);  // still inactive
  FxElement* AttachToBody(const Template* prefab);
  float WearerWidth() const;
  FxElement* PlayInFront(FxElement& element) const;
  static void StopListed(Listed& list, int id);

  const EffectPrefabMapper& effectPrefabMapperData;
  Listed statusEffectsPlaying, shieldEffectsPlaying, dotEffectsPlaying;
};

// The skin of a fight actor: it runs on the fight's clock and stands at the depth of the play area.
class KervoSkinManager_Fight : public KervoSkinManager {
 public:
  static void Describe(Class<KervoSkinManager_Fight>& c);

  void StopSkinEffectsOnDead() { StopSkinEffects(true); }
  void StopSkinEffectsOnStunned() { StopSkinEffects(false); }

  ISkinnedActor* actor() const { return GetNode().Get<ISkinnedActor>(); }
  KervoSkinManager_Effect_Fight& effectManager_Fight();

  float GetZPosBySortingLayer() const override;
  void Frame() override;

  const EffectPrefabMapper* effectPrefabMapperData = nullptr;
  float hitFlash = 1;           // less for one whom everybody strikes, or its face would never show
  bool reddensAsTarget = true;  // not one that is nearly always the party's target, and would lose its own colours

 protected:
  std::unique_ptr<KervoSkinManager_Effect> CreateEffectManager() final;

 private:
  void StopSkinEffects(bool dead);
};
