#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Utilities/Vocabulary.h"

class FxElement;
class KervoSkinManager;
class PrefabVarietyPooler;
class skin_prefab_effect;
struct FxSpawnData;

// Plays the effects of a skin by their id, at most one element for each. The elements belong to their pool or to the
// skin object; one that has gone back to its pool is forgotten, so a later user's is never stopped by mistake.
class KervoSkinManager_Effect {
 public:
  explicit KervoSkinManager_Effect(KervoSkinManager& parent) : parent(parent) {}
  virtual ~KervoSkinManager_Effect() = default;

  // Forgets the spawned effects without stopping them.
  virtual void Initialize(PrefabVarietyPooler* pooler);
  virtual float ground_y() const { return 0; }

  // All give none for an id that the skin does not know. Playing what plays already restarts it.
  FxElement* PlayEffect(std::string_view fx_id);
  FxElement* PlayPredefinedEffect(std::string_view fx_id);
  FxElement* ObtainPredefinedEffect(std::string_view fx_id) const;
  // A predefined effect of that id wins.
  FxElement* StopEffect(std::string_view fx_id);

  // Forgets those that play no more.
  virtual void LateUpdate();
  // Stops those that end with the actor; the others play on by themselves.
  virtual void StopAndClearAllEffects();

  // Without a pool: a warning and a fresh copy.
  FxElement* ObtainFxElem(const Template* prefab, bool activate) { return Obtain(fxPooler, prefab, activate); }
  Node& GetFxTargetTransform(std::string_view slotName) const;

 protected:
  // Sizes an effect that PlayEffect has taken; outside a fight it stays as it is drawn.
  virtual void Fit(FxElement& element) const {}
  FxElement* Obtain(PrefabVarietyPooler* pooler, const Template* prefab, bool activate);
  FxElement* ActivateAndPlay(FxElement& element) const;

  KervoSkinManager& parent;
  Ref<PrefabVarietyPooler> fxPooler;

 private:
  struct Spawned {
    std::string id;
    Use<FxElement> element;
    bool stopsWithActor;
  };

  const skin_prefab_effect* SkinEffects() const;
  FxElement* Predefined(std::string_view fx_id) const;
  FxElement* TakeSpawned(std::string_view fx_id);
  void Place(FxElement& element, const FxSpawnData& spawn) const;
  void LendPicture(FxElement& element, std::string_view slot) const;

  std::vector<Spawned> createdEffectsPlaying;
};
