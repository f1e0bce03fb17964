#include "Scenes/fight/core/healthbar/fight_healthbar.h"

#include "Data/Skills/SkillRecords.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"

namespace {

constexpr Color activeskillGlowColor{0, 1, 1, 1}, warnGlowColor{1, 0, 0, 1}, EMPTY{1, 1, 1, 0};
constexpr float alphaMin = 0.2f, alphaMax = 0.4f, MAX_WHITE = 0.8f;
constexpr int kHeroWeight = 10000;
constexpr float kFaceReach = 0.2f;  // beyond the bar, in metres

float PingPong(float t, float length) { return length - std::abs(std::fmod(t, 2 * length) - length); }

int WeightOf(const fight_actor& actor) {
  const SortingLayerComponent* sorting = actor.sortingLayerComponent();
  if (!sorting) return -1;
  return sorting->sortingOrder + (actor.team == fight_actor::Team::Hero ? kHeroWeight : 0);
}

}  // namespace

void fight_healthbar_util_glow::Initialize(fight_healthbar* bar) {
  *this = {};
  parent = bar;
  Set_GlowColor(EMPTY);
}

void fight_healthbar_util_glow::ManualUpdate() {
  const float step = fight_manager::ins->time->fight_unscaledDeltaTime_OnPlay() * 0.5f;
  if (currentState() != State::None) {
    timeCount += step;
    return Set_GlowColor(targetColor().WithAlpha(alphaMin + PingPong(timeCount, alphaMax - alphaMin)));
  }
  timeCount = 0;
  fight_whiteVelocity = std::max(fight_whiteVelocity - step * animationSpeed, 0.0f);
  Set_GlowColor(EMPTY.WithAlpha(fight_whiteVelocity));
}

void fight_healthbar_util_glow::Fight_OnHit() {
  if (fight_whiteVelocity < 0.1f) fight_whiteVelocity = MAX_WHITE;
}

void fight_healthbar_util_glow::OnDisabled() { Set_GlowColor(EMPTY); }

void fight_healthbar_util_glow::Set_GlowColor(const Color& color) {
  if (parent) parent->glowBar->color = color;
}

fight_healthbar_util_glow::State fight_healthbar_util_glow::currentState() const {
  return isSkillTarget ? State::ActiveSkillTarget : isWarnTarget ? State::WarnTarget : State::None;
}

Color fight_healthbar_util_glow::targetColor() const {
  return isSkillTarget ? activeskillGlowColor : isWarnTarget ? warnGlowColor : engine::kClear;
}

DESCRIBE(fight_healthbar, Component, ignoreSort, background, healthbar, OPTIONAL(healthbarLazy), shieldbar,
         OPTIONAL(dotDamageBar), OPTIONAL(invincibleBar), OPTIONAL(lid), OPTIONAL(glowBar), padding,
         healthbarCollisionBox);

void fight_healthbar::Initialize(fight_actor_animate* parent) {
  actor = parent;
  const float markerHeight = actor->GetSlot(SlotType::Slot_Marker)->WorldPosition().y - actor->Position().y;
  _targetY = initialY = fight_manager::ins->ground_y() + markerHeight;
  GetNode().SetLocalPosition({});
  if (invincibleBar) LayStrip(*invincibleBar, 0, 1);
  if (healthbarLazy) LayStrip(*healthbarLazy, 0, health_percentage());
  healthbarWeight = WeightOf(*actor);
  if (glowBar) glow.Initialize(this);
  ManualUpdate();
}

void fight_healthbar::ManualUpdate() {
  const float health = health_percentage(), shield = shield_percentage();
  setHealthbarScale(health);
  setShieldbarScale(health, shield);
  setDOTbarScale(health, dot_percentage(), shield);
  setLazyHealthbarScale(health);
  KeepSize();
  MoveToTargetY();
  if (glowBar) glow.ManualUpdate();
  for (const auto& sign : {invincibleBar, lid}) {
    if (sign) sign->SetActive(actor->isInvincible());
  }
}

void fight_healthbar::OnActiveSkillTargeted(bool isTarget) {
  if (glowBar) glow.OnActiveSkillTargeted(isTarget);
}

void fight_healthbar::OnWarnTargeted(bool isTarget) {
  if (glowBar) glow.OnWarnTargeted(isTarget);
}

void fight_healthbar::OnHit() {
  if (glowBar) glow.Fight_OnHit();
}

bool fight_healthbar::IsCarrying() const { return glow.IsWarnTarget() || (carried && carried->isPlaying()); }

void fight_healthbar::SetTargetY(float y) {
  if (y >= initialY) _targetY = y;
}

Rect fight_healthbar::healthbarTargetYRect() const {
  Rect rect = healthbarCollisionBox->Rectangle();
  rect.y = _targetY;
  return rect;
}

float fight_healthbar::ShareOf(float amount) const {
  return amount == 0 || actor->hpHandler->hp_now <= 0 ? 0 : amount / shielded_max_hp_now();
}

float fight_healthbar::health_percentage() const { return ShareOf(actor->hpHandler->hp_now); }
float fight_healthbar::dot_percentage() const { return ShareOf(actor->dotHandler->dotDamageTotal()); }
float fight_healthbar::shield_percentage() const { return ShareOf(actor->hpHandler->shield_total_amount()); }

float fight_healthbar::shielded_max_hp_now() const {
  return std::max(actor->hpHandler->hp_max(), actor->hpHandler->shielded_hp_now());
}

float fight_healthbar::max_hpbar_scale() const { return background->LocalScale().x - 2 * padding; }
float fight_healthbar::healthbar_height() const { return background->LocalScale().y - 2 * padding; }

void fight_healthbar::setHealthbarScale(float health_percentage) { LayStrip(*healthbar, 0, health_percentage); }

void fight_healthbar::setShieldbarScale(float health_percentage, float shield_percentage) {
  LayStrip(*shieldbar, health_percentage, shield_percentage);
}

void fight_healthbar::setDOTbarScale(float health_percentage, float dot_percentage, float shield_percentage) {
  const float end = health_percentage + shield_percentage, length = std::min(dot_percentage, end);
  if (dotDamageBar) LayStrip(*dotDamageBar, end - length, length);
}

// It trails a loss, and follows a gain at once.
void fight_healthbar::setLazyHealthbarScale(float health_percentage) {
  if (!healthbarLazy) return;
  const float full = max_hpbar_scale(), now = healthbarLazy->LocalScale().x, target = full * health_percentage;
  const bool trails = now - target > 0.02f;
  LayStrip(*healthbarLazy, 0, trails ? engine::Lerp(now, target, 5 * FightContext::Step()) / full : health_percentage);
}

void fight_healthbar::LayStrip(Node& strip, float from, float length) const {
  const float full = max_hpbar_scale();
  strip.SetLocalPosition(background->LocalPosition() + Vec3(padding + full * from, 0, 0));
  strip.SetLocalScale({full * length, healthbar_height(), 1});
}

// However its actor is scaled or mirrored.
void fight_healthbar::KeepSize() {
  const Vec3 above = GetNode().Parent()->WorldScale();
  if (above.x == 0 || above.y == 0) return;
  const Vec3 scale(1 / above.x, 1 / above.y, 1);
  if (scale != GetNode().LocalScale()) GetNode().SetLocalScale(scale);
}

// Whoever stands at the screen's edge keeps the whole bar, a cook with the face.
void fight_healthbar::MoveToTargetY() {
  const Vec3 at = GetNode().WorldPosition();
  float x = GetNode().Parent()->WorldPosition().x;
  const auto& updater = fight_manager::ins->healthbarUpdater;
  if (updater && std::abs(x - updater->seen.Center().x) < updater->seen.width / 2) {
    const float half = std::min(healthbarCollisionBox->Rectangle().width / 2 + kFaceReach, updater->seen.width / 2);
    x = std::clamp(x, updater->seen.x + half, updater->seen.XMax() - half);
  }
  if (at.x == x && at.y == _targetY) return;
  GetNode().SetWorldPosition(
      {x, std::abs(at.y - _targetY) <= 0.01f ? _targetY : engine::Lerp(at.y, _targetY, 0.3f), at.z});
}
