#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Data/Skills/SkillRecords.h"
#include "Utilities/Vocabulary.h"

class FxElement;
class FxFlipper;
class IPrefabSkinDataElement;
class KervoAnimationHelper;
class KervoSkinManager_Effect;
class PrefabVarietyPooler;
class SortingLayerComponent;
class skin_prefab;

// Dresses an actor: it owns the skin object, turns it, sorts it, names its slots and wires the events of its
// animations to its effects and sounds. It stands beside the KervoAnimationHelper, which it initialises and advances.
class KervoSkinManager : public Component {
 public:
  enum class SkinType { SkinFromData, SkinPredefined, None, SkinFromPrefab, SkinFromRandomPrefab };
  enum class PrepareSkinAt { Awake, Initialize };
  enum class UpdateMode { Manual, Auto };

  struct SkinInitData {
    explicit SkinInitData(const IPrefabSkinDataElement* skinData = nullptr) : skin(skinData) {}

    const IPrefabSkinDataElement* skin;
  };

  static void Describe(Class<KervoSkinManager>& c);
  KervoSkinManager();
  ~KervoSkinManager() override;

  // Once for every use of the object; the facade's listeners are gone afterwards. Effects come from `pooler`.
  virtual void Initialize(const std::optional<SkinInitData>& initData, PrefabVarietyPooler* pooler);
  virtual void OnUpdate(float deltaTime);

  // Exactly 1 faces right, a negative number left.
  virtual void SetDirection(float next_direction);
  float direction_x() const;

  virtual void SetSortingLayer();
  virtual float GetZPosBySortingLayer() const;

  // The manager's own node for a skin that describes no slots.
  virtual Node* GetSlot(SlotType slotType) const;
  Node* GetSlotObject(std::string_view BoneName) const;

  KervoSkinManager_Effect& effectManager();
  KervoAnimationHelper* animation_helper();
  // None when the skin object has no description.
  ::skin_prefab* skin_prefab() const { return description; }
  const std::optional<SkinInitData>& init_data() const { return lastInitData; }

  // The steps of Initialize.
  void CacheComponentsOnAwake();
  void PrepareSkin();
  virtual void UseInitData(const std::optional<SkinInitData>& init_value);
  void DestroySkinChild();
  Node* LoadSkinFromData(const IPrefabSkinDataElement* skinData);
  void ChangeSkinObject(Node* newSkinObj);
  Component* GetAnimationComponent() const;
  void InitializeAnimationHelper();
  void PlayFxElementIfSkinIsFX();

  void Event_PlayEffect(const std::string& fx_id);
  void Event_PlayPredefinedEffect(const std::string& fx_id);
  void Event_StopEffect(const std::string& fx_id);
  void Event_PlaySkinSFX(const std::string& sfx_id);

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void LateFrame() override;
  void Disabled() override;

  UpdateMode updateMode = UpdateMode::Manual;
  SkinType skinType = SkinType::SkinFromData;
  PrepareSkinAt prepareSkinAt = PrepareSkinAt::Awake;
  bool ignore_flip = false;
  Ref<Node> flip_pivot, skin_parent, skinObj;
  const Template* skinPrefab = nullptr;
  std::vector<const Template*> skinPrefabs;
  Ref<Node> marker_pivot;
  Ref<SortingLayerComponent> sortingLayerComponent;

 protected:
  virtual std::unique_ptr<KervoSkinManager_Effect> CreateEffectManager();

 private:
  Node* MakeSkinObject(const Template* prefab);
  void ListenToAnimations();

  std::unique_ptr<KervoSkinManager_Effect> effects;
  Ref<::skin_prefab> description;
  Ref<KervoAnimationHelper> facade;
  std::optional<SkinInitData> lastInitData;
  Ref<FxFlipper> skinFxFlipper;
  Ref<FxElement> skinFX;
};
