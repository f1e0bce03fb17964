#pragma once

#include <optional>
#include <vector>

#include "Engine/Core/Curve.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fishing/fishing.h"
#include "Utilities/Prefabs/PrefabPooler.h"

// One kind of gain in the visit's total.
class fishing_ui_totalReward_element : public Component, public IPrefabInitializable {
 public:
  struct InitData_Base {
    const data_currency_element* currency = nullptr;  // none for stamina
    int amount = 0;
  };
  static InitData_Base InitData_Stamina(int amount) { return {nullptr, amount}; }
  static InitData_Base InitData_CurNumPair(const data_currency_element* currency, int amount) {
    return {currency, amount};
  }

  static void Describe(Class<fishing_ui_totalReward_element>& c);

  void Initialize(const Value& value) override;
  fishing::TotalReward::RewardType GetRewardType() const;

  const engine::Sprite* stamina_icon = nullptr;
  Ref<engine::Image> currency_image;
  Ref<engine::Text> currency_amount_text;
  std::optional<InitData_Base> reward;
};

// What the visit has brought, at the top of the screen. It appears with the first gain.
class fishing_ui_totalReward : public Component {
 public:
  static void Describe(Class<fishing_ui_totalReward>& c);

  void Initialize(fishing& scene) { root = &scene; }
  void OnTotalRewardChanged(const fishing::TotalReward& totalReward);
  // Where the icons of that type fly to.
  Vec2 GetRewardPanelAnchoredPos(fishing::TotalReward::RewardType rewardType) const;

  PrefabPooler pooler_reward;
  Ref<fishing> root;

 private:
  std::vector<fishing_ui_totalReward_element::InitData_Base> initDatas;
  std::vector<Ref<fishing_ui_totalReward_element>> pooledElements;
};

// One icon: it bursts out, flies to its place in the total, and goes back to its pool.
class fishing_ui_currencypop_animation : public Component {
 public:
  static void Describe(Class<fishing_ui_currencypop_animation>& c);

  void Initialize(fishing& scene, fishing::TotalReward::RewardType type);
  void Enabled() override;
  void Disabled() override;

  engine::Curve disappearScaleAnim;

 private:
  Routine IconAnim();
  float Step() const { return root->time->deltaTime(); }

  Ref<fishing> root;
  Ref<engine::RectTransform> rectTransform;
  fishing::TotalReward::RewardType rewardType{};
  bool initialized = false;
  Vec3 initialScale{1};
};

class fishing_ui_currencypop_pooler : public Component {
 public:
  static void Describe(Class<fishing_ui_currencypop_pooler>& c);

  // Inactive.
  Node& Obtain();
  void DeactivateAll();

  const Template* prefab = nullptr;
  std::vector<Ref<Node>> pool;
};

// Throws an icon for each unit of a gain, from a point of the world.
class fishing_ui_currencypop : public Component {
 public:
  static void Describe(Class<fishing_ui_currencypop>& c);

  void Initialize(fishing& scene) { root = &scene; }
  void PopRewardIcon(fishing::TotalReward::ChangeInfo changeInfo, Vec3 worldPos);
  void PopStaminaIcon(int amount, Vec3 worldPos) { Pop(*staminaPooler, RewardType::Stamina, amount, worldPos); }
  void PopSkinTownIcon(int amount, Vec3 worldPos) { Pop(*skinTownPooler, RewardType::Skin_Town, amount, worldPos); }
  void PopSkinHeroIcon(int amount, Vec3 worldPos) { Pop(*skinHeroPooler, RewardType::Skin_Hero, amount, worldPos); }
  Vec2 GetStaminaIconPopupPos(Vec3 worldPos) const;
  // Where that camera shows the point, in the icons' space.
  Vec2 PlaceOf(Vec3 worldPos, const engine::Camera& camera) const;
  void OnSleepModeEnter();

  Ref<engine::RectTransform> currencyPopCanvas;
  Ref<fishing_ui_currencypop_pooler> staminaPooler, skinTownPooler, skinHeroPooler;
  Ref<fishing> root;

 private:
  using RewardType = fishing::TotalReward::RewardType;

  void Pop(fishing_ui_currencypop_pooler& pooler, RewardType type, int amount, Vec3 worldPos);
};
