/*
 * Shows what the visit has gained, as rows in the total and as icons that fly from a point of the
 * world to the row of their type. A change of the total rebuilds the rows, and an icon looks its
 * row up when its burst is over, so a row made meanwhile is still found. Start and target are both
 * turned into the space of currencyPopCanvas, the world seen through bgCam and the rows through
 * uiCam. Icons are pooled: an inactive one is free, activating it starts the flight, and the
 * flight ends by deactivating it.
 */
#include "Scenes/fishing/fishing_ui_rewards.h"

#include "Data/Economy/Currency.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Sprite.h"
#include "Scenes/fishing/fishing_ui.h"

DESCRIBE(fishing_ui_totalReward_element, Component, stamina_icon, currency_image, currency_amount_text);

void fishing_ui_totalReward_element::Initialize(const Value& value) {
  const auto* gain = value.As<InitData_Base>();
  // A value of another type empties the row, so GetRewardType answers Unknown and no flying icon
  // takes it for its target.
  if (!gain) return reward.reset();
  reward = *gain;
  currency_image->SetSprite(gain->currency ? gain->currency->icon() : stamina_icon);
  currency_amount_text->SetText(Concat(gain->amount));
}

fishing::TotalReward::RewardType fishing_ui_totalReward_element::GetRewardType() const {
  using enum fishing::TotalReward::RewardType;
  if (!reward) return Unknown;
  return reward->currency ? fishing::TotalReward::TypeOf(*reward->currency) : Stamina;
}

DESCRIBE(fishing_ui_totalReward, Component, pooler_reward);

void fishing_ui_totalReward::OnTotalRewardChanged(const fishing::TotalReward& totalReward) {
  using Row = fishing_ui_totalReward_element;
  initDatas.clear();
  if (totalReward.stamina > 0) initDatas.push_back(Row::InitData_Stamina(totalReward.stamina));
  for (const auto& [currency, amount] : totalReward.currency)
    initDatas.push_back(Row::InitData_CurNumPair(currency, amount));

  // Stamina 0 and one currency still give one row and show the panel; with no row at all it hides.
  GetNode().SetActive(!initDatas.empty());
  pooledElements.clear();
  for (const Node* row : pooler_reward.ClearAndPool(initDatas)) pooledElements.emplace_back(row->Get<Row>());
}

Vec2 fishing_ui_totalReward::GetRewardPanelAnchoredPos(fishing::TotalReward::RewardType rewardType) const {
  // The first row of the type wins. Without one the icon flies to the origin of the canvas.
  for (const auto& row : pooledElements) {
    if (row->GetRewardType() == rewardType)
      return root->ui->currencyPop->PlaceOf(row->GetNode().WorldPosition(), *root->uiCam);
  }
  return Vec2(0);
}

DESCRIBE(fishing_ui_currencypop_animation, Component, disappearScaleAnim);

void fishing_ui_currencypop_animation::Initialize(fishing& scene, fishing::TotalReward::RewardType type) {
  // The scale is read just once, since a used icon comes back with whatever scale its last flight
  // left; later calls set it back to this one.
  if (!rectTransform) {
    rectTransform = &engine::RectTransform::Of(GetNode());
    initialScale = GetNode().LocalScale();
  }
  root = &scene;
  rewardType = type;
  initialized = true;
  GetNode().SetLocalScale(initialScale);
}

void fishing_ui_currencypop_animation::Enabled() {
  if (initialized) StartRoutine(IconAnim());
}

void fishing_ui_currencypop_animation::Disabled() {
  // Each flight needs its own Initialize, so an icon that is merely shown again does not fly a
  // second time.
  initialized = false;
  StopAllRoutines();
  engine::Tween::StopAll(GetNode());
}

Routine fishing_ui_currencypop_animation::IconAnim() {
  constexpr float kBurstSpeed = 120, kBurstSeconds = 0.5f, kDrag = 0.98f;
  constexpr float kHomingSpeed = 8, kArrivedWithin = 10, kVanishSeconds = 0.3f;
  engine::RectTransform& icon = *rectTransform;

  engine::Tween::PunchScale(GetNode(), GetNode().LocalScale() * 1.05f, 0.3f, 2, 1);
  const Vec2 aim = engine::Random::InsideUnitCircle();
  // A vector of almost no length can't be normalized; such an icon stays in place during the
  // burst.
  Vec2 velocity = glm::length(aim) > 1e-5f ? glm::normalize(aim) * kBurstSpeed : Vec2(0);
  for (float elapsed = 0; elapsed < kBurstSeconds; elapsed += Step()) {
    icon.SetAnchoredPosition(icon.AnchoredPosition() + velocity * Step());
    // The drag counts frames, not seconds: ten frames bring 120 down to about 98. Frames in which
    // the scene's time stands still must not brake.
    if (Step() > 0) velocity *= kDrag;
    co_await NextFrame();
  }

  const Vec2 target = root->ui->totalReward->GetRewardPanelAnchoredPos(rewardType);
  while (glm::distance(icon.AnchoredPosition(), target) > kArrivedWithin) {
    // Each frame covers a share of the way that is left, 0.16 at a step of 0.02 seconds. The icon
    // slows as it nears, so coming within 10 units counts as arrival.
    icon.SetAnchoredPosition(engine::Lerp(icon.AnchoredPosition(), target, Step() * kHomingSpeed));
    co_await NextFrame();
  }

  for (float elapsed = 0; elapsed < kVanishSeconds; elapsed += Step()) {
    GetNode().SetLocalScale(initialScale * disappearScaleAnim.Evaluate(elapsed / kVanishSeconds));
    co_await NextFrame();
  }
  GetNode().SetActive(false);
}

DESCRIBE(fishing_ui_currencypop_pooler, Component, prefab);

Node& fishing_ui_currencypop_pooler::Obtain() {
  // The pool grows when no icon is free. The caller must activate the icon before asking again, or
  // it gets the same one.
  for (Node* icon : pool) {
    if (!icon->IsActiveSelf()) return *icon;
  }
  return *pool.emplace_back(&prefab->Instantiate(GetNode(), Template::Start::Asleep));
}

void fishing_ui_currencypop_pooler::DeactivateAll() {
  for (Node* icon : pool) icon->SetActive(false);
}

DESCRIBE(fishing_ui_currencypop, Component, currencyPopCanvas, staminaPooler, skinTownPooler, skinHeroPooler);

void fishing_ui_currencypop::PopRewardIcon(fishing::TotalReward::ChangeInfo changeInfo, Vec3 worldPos) {
  switch (changeInfo.rewardType) {
    case RewardType::Stamina: return PopStaminaIcon(changeInfo.amount, worldPos);
    case RewardType::Skin_Town: return PopSkinTownIcon(changeInfo.amount, worldPos);
    case RewardType::Skin_Hero: return PopSkinHeroIcon(changeInfo.amount, worldPos);
    case RewardType::Unknown: return;
  }
}

void fishing_ui_currencypop::Pop(fishing_ui_currencypop_pooler& pooler, RewardType type, int amount, Vec3 worldPos) {
  // During sleep they could neither fly nor return, and would pile up night after night.
  if (!GetNode().IsActive()) return;
  for (int i = 0; i < amount; ++i) {
    Node& icon = pooler.Obtain();
    engine::RectTransform::Of(icon).SetAnchoredPosition(GetStaminaIconPopupPos(worldPos));
    // This comes before the activation, because Enabled starts the flight only for an initialized
    // icon.
    icon.Get<fishing_ui_currencypop_animation>()->Initialize(*root, type);
    icon.SetActive(true);
  }
}

Vec2 fishing_ui_currencypop::GetStaminaIconPopupPos(Vec3 worldPos) const { return PlaceOf(worldPos, *root->bgCam); }

Vec2 fishing_ui_currencypop::PlaceOf(Vec3 worldPos, const engine::Camera& camera) const {
  return currencyPopCanvas->ScreenToLocal(Vec2(camera.WorldToScreen(worldPos)), root->uiCam).value_or(Vec2(0));
}

void fishing_ui_currencypop::OnSleepModeEnter() {
  // An icon hidden just through its parents still counts as taken in Obtain, which asks for the
  // icon's own state; this frees them.
  for (const auto& pooler : {staminaPooler, skinTownPooler, skinHeroPooler}) pooler->DeactivateAll();
}
