/*
 * Gives a skin in a fight the effects of a prefab mapper, on top of those that the skin names
 * itself. An element comes inactive from a pool, is scaled to its wearer and put in place, and
 * only then is activated, so nothing shows at the wrong spot or size. Shield, DOT and status
 * effects are listed by id so that they can be stopped later; heal and attack effects are not
 * listed and run out by themselves. The effect manager reads scale, sorting and slots from the
 * skin manager that creates it, and both fall back to plain defaults while there is no current
 * fight.
 */
#include "Presentation/Skins/KervoSkinManager_Fight.h"

#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/FightContext.h"
#include "Presentation/Skins/SkinParts.h"
#include "Presentation/Skins/skin_prefab.h"

using FightEffects = KervoSkinManager_Effect_Fight;

namespace {

// Stands in for a skin without a mapper. The effect manager keeps a reference to its mapper, so
// this must live as long as the program and not be a temporary.
const EffectPrefabMapper kNoEffects;
// A wearer up to 1.2 wide leaves the scale alone; one of 1.8 asks for at least 1.8 / 1.2 = 1.5.
// Widths on the head are cut at 3.6, so width alone never asks for more than 3 there.
constexpr float kWidestUnscaledWearer = 1.2f, kWidestHead = 3.6f;

// What an effect flashes and stands around: the skin, without the shadow and the health bar beside it.
Node& FigureOf(const KervoSkinManager& skin) {
  return skin.sortingLayerComponent ? skin.sortingLayerComponent->GetNode() : skin.GetNode();
}

// Effects are drawn for an unscaled figure of the usual build. One that is worn also reaches round a wide wearer.
void ScaleWithSkin(FxElement& element, const KervoSkinManager& skin, float wearerWidth = 0) {
  // The absolute value keeps a skin that is mirrored in y from turning the effect over.
  float scale = skin.skin_parent ? std::abs(skin.skin_parent->WorldScale().y) : 1;
  scale = std::max(scale, wearerWidth / kWidestUnscaledWearer);
  Node& node = element.GetNode();
  // Starts from the scale of the template, not from the node's present one: elements are reused,
  // and their scales would otherwise multiply from one wearer to the next.
  node.SetLocalScale(node.Source()->Root().LocalScale() * Vec3(scale, scale, 1));
}

// Puts the element on the wearer's layer, the given number of orders above it, or below it if
// negative. The mode must be Fixed, as layer and order are set by hand here. Without sorting on
// either side nothing changes.
void SortBeside(FxElement& element, const SortingLayerComponent* wearer, int orders) {
  SortingLayerComponent* sorting = element.sortingLayerComponent();
  if (!sorting || !wearer) return;
  sorting->sortingLayerAllocMode = SortingLayerComponent::SortingLayerAllocMode::Fixed;
  sorting->sortingLayer = wearer->sortingLayer;
  sorting->sortingOrder = wearer->sortingOrder + orders;
}

}  // namespace

DESCRIBE(KervoSkinManager_Fight, KervoSkinManager, effectPrefabMapperData, hitFlash, reddensAsTarget);

// Final, because effectManager_Fight casts to FightEffects without a check. The mapper is bound
// here: a pointer assigned to effectPrefabMapperData later does not reach a manager that exists
// already.
std::unique_ptr<KervoSkinManager_Effect> KervoSkinManager_Fight::CreateEffectManager() {
  return std::make_unique<FightEffects>(*this, effectPrefabMapperData);
}

FightEffects& KervoSkinManager_Fight::effectManager_Fight() { return static_cast<FightEffects&>(effectManager()); }

// In any other update mode nothing advances here, and OnUpdate has to be called from elsewhere.
void KervoSkinManager_Fight::Frame() {
  if (updateMode == UpdateMode::Auto) OnUpdate(FightContext::Step());
}

float KervoSkinManager_Fight::GetZPosBySortingLayer() const {
  if (!sortingLayerComponent || !FightContext::Current()) return KervoSkinManager::GetZPosBySortingLayer();
  return FightContext::Current()->play_area_z() + sortingLayerComponent->sortingOffset();
}

// Predefined effects stop in both cases; spawned ones only if their own flag for the case is set.
// One with just stopIfActorDead plays on through a stun.
void KervoSkinManager_Fight::StopSkinEffects(bool dead) {
  if (!skin_prefab() || !skin_prefab()->skin_effects) return;
  const skin_prefab_effect& skinEffects = *skin_prefab()->skin_effects;
  for (const FxIDPair& pair : skinEffects.predefined_effects) {
    if (pair.fxElement) pair.fxElement->Stop();
  }
  for (const FxSpawnData& spawn : skinEffects.effectSpawnDatas) {
    if (dead ? spawn.stopIfActorDead : spawn.stopIfActorStunned) effectManager().StopEffect(spawn.FxID);
  }
}

FightEffects::KervoSkinManager_Effect_Fight(KervoSkinManager_Fight& parent, const EffectPrefabMapper* mapper)
    : KervoSkinManager_Effect(parent), effectPrefabMapperData(mapper ? *mapper : kNoEffects) {}

// The cast holds because the constructor takes nothing but a KervoSkinManager_Fight. The result is
// null for a skin whose node carries no actor, so callers check it.
ISkinnedActor* FightEffects::parent_actor() const { return static_cast<KervoSkinManager_Fight&>(parent).actor(); }

float FightEffects::WearerWidth() const { return parent_actor() ? parent_actor()->HurtWidth() : 0; }

// Passes no wearer width: the skin's own effects follow its scale only, while the mapper's worn
// ones are also widened.
void FightEffects::Fit(FxElement& element) const { ScaleWithSkin(element, parent); }

float FightEffects::ground_y() const { return FightContext::Current() ? FightContext::Current()->ground_y() : 0; }

void FightEffects::StopAndClearAllEffects() {
  KervoSkinManager_Effect::StopAndClearAllEffects();
  // Unlike the skin's own effects, these stop without exception. The loop ends because the id is
  // taken from the last entry, so each StopListed finds a match and removes one.
  for (Listed* list : {&shieldEffectsPlaying, &dotEffectsPlaying, &statusEffectsPlaying}) {
    while (!list->empty()) StopListed(*list, list->back().effect_id);
  }
}

// Stops all of that id, and forgets the last of them.
void FightEffects::StopListed(Listed& list, int id) {
  auto last = list.end();
  for (auto entry = list.begin(); entry != list.end(); ++entry) {
    if (entry->effect_id != id) continue;
    // An entry is empty when its prefab gave no element or the element is gone; it is still
    // matched by id and can be removed.
    if (entry->effect_instance) entry->effect_instance->Stop();
    last = entry;
  }
  // Erased only after the loop, since erasing inside it would invalidate the iterators.
  if (last != list.end()) list.erase(last);
}

FxElement* FightEffects::ObtainFromFight(const Template* prefab) {
  FightContext* fight = FightContext::Current();
  return Obtain(fight ? fight->effectPooler() : fxPooler.Get(), prefab, false);
}

// It plays by its own start setting.
FxElement* FightEffects::AttachToBody(const Template* prefab) {
  FxElement* element = ObtainFromFight(prefab);
  if (!element) return nullptr;
  // Scaling and attaching come before SetActive, so that an effect which starts on activation
  // starts at its final size and place.
  ScaleWithSkin(*element, parent, WearerWidth());
  FollowObject::AttatchAndFollow(element->GetNode(), &GetFxTargetTransform("Pivot_Body"), false, false);
  element->GetNode().SetActive(true);
  element->SetFigure(&FigureOf(parent));
  return element;
}

void FightEffects::PlayHealEffect() { AttachToBody(effectPrefabMapperData.HealEffectPrefab); }

void FightEffects::PlayShieldEffect(int shieldID) {
  // The entry is added even if AttachToBody gives null; StopListed copes with that.
  shieldEffectsPlaying.push_back({shieldID, AttachToBody(effectPrefabMapperData.ShieldEffectPrefab)});
}

void FightEffects::PlayDOTEffect(int dotID) {
  dotEffectsPlaying.push_back({dotID, AttachToBody(effectPrefabMapperData.DotEffectPrefab)});
}

const EffectPrefabMapper::AttackPropertyPrefabPair* FightEffects::GetAttackPropertyInfo(AttackPropertyType type) const {
  return effectPrefabMapperData.getAttackPropertyPair(type);
}

FxElement* FightEffects::PlayAttackTypeEffect(const Node* instigator, AttackPropertyType attackType) {
  // None never reaches the mapper. ObtainAttackEffectFx leaves the element active but does not
  // call Play, so other callers of it have to do so themselves.
  FxElement* element = attackType == AttackPropertyType::None ? nullptr : ObtainAttackEffectFx(attackType, instigator);
  if (element) element->Play();
  return element;
}

FxElement* FightEffects::ObtainAttackEffectFx(AttackPropertyType attackPropertyType, const Node* instigator) {
  const auto* pair = GetAttackPropertyInfo(attackPropertyType);
  FxElement* element = pair ? ObtainFromFight(pair->EffectPrefab) : nullptr;
  if (!element) return nullptr;
  FollowParentActorSortingLayer(*element);
  ScaleWithSkin(*element, parent);
  Node& node = element->GetNode();
  node.SetWorldPosition(AttackEffectFXPlayAt(instigator));
  // Without follow the burst stays where the blow landed, even if the skin moves on.
  if (pair->follow) FollowObject::AttatchAndFollow(node, &parent.GetNode(), true, false);
  node.SetActive(true);
  element->SetFigure(&FigureOf(parent), static_cast<KervoSkinManager_Fight&>(parent).hitFlash);
  return element;
}

// Takes x and y from the body pivot but z from the skin's node, so the effect keeps the skin's
// depth. If the striker is more than 1 away in x, the point shifts towards him by up to a third of
// the hurt width: with a width of 1.5 and a striker 6 to the left, by 0 to 0.5 to the left.
Vec3 FightEffects::AttackEffectFXPlayAt(const Node* instigator) const {
  const Vec3 own = parent.GetNode().WorldPosition();
  Vec3 at{Vec2(GetFxTargetTransform("Pivot_Body").WorldPosition()), own.z};
  const float away = instigator ? instigator->WorldPosition().x - own.x : 0;
  const ISkinnedActor* actor = std::abs(away) > 1 ? parent_actor() : nullptr;
  const engine::Random::ForLooks looks;
  if (actor) at.x += std::copysign(engine::Random::Range(0.0f, actor->HurtWidth() / 3), away);
  return at;
}

void FightEffects::FollowParentActorSortingLayer(FxElement& element) const {
  const SortingLayerComponent* own = parent.sortingLayerComponent.Get();
  // With a wearer at order 10 the effect gets 9 on the "Party" layer and 11 on others.
  SortBeside(element, own, own && own->sortingLayer == "Party" ? -1 : 1);
}

FxElement* FightEffects::PlayStatusEffect(const EffectPrefabMapper::StatusEffectPrefabPair& statusEffectData) {
  const int id = static_cast<int>(statusEffectData.statusEffectType);
  // Must come before the loop, which calls Stop on its match without checking that the element is
  // still there.
  std::erase_if(statusEffectsPlaying, [](const EffectIDInstancePair& entry) { return !entry.effect_instance; });
  for (const auto& [playingId, playing] : statusEffectsPlaying) {
    if (playingId != id) continue;
    playing->Stop();
    // A restarted effect keeps the scale and the slot of its first start; only its sorting is set
    // anew.
    return PlayInFront(*playing);
  }

  FxElement* element = ObtainFromFight(statusEffectData.EffectPrefab);
  if (!element) return nullptr;
  SortBeside(*element, parent.sortingLayerComponent.Get(), 1);
  const bool isOnHead = statusEffectData.attatchAt == SlotType::Slot_Head;
  // On the head the width is capped: a wearer 4.8 wide counts as 3.6 and gives 3 instead of 4.
  ScaleWithSkin(*element, parent, isOnHead ? std::min(WearerWidth(), kWidestHead) : WearerWidth());
  if (Node* slot = parent.GetSlot(statusEffectData.attatchAt)) {
    element->GetNode().SetWorldPosition(slot->WorldPosition());
    if (statusEffectData.followSlot) FollowObject::AttatchAndFollow(element->GetNode(), slot, false, false);
  }
  statusEffectsPlaying.push_back({id, element});
  return PlayInFront(*element);
}

// Following the actor's sorting makes the two equal, and then the order of their pools would say which one is hidden.
FxElement* FightEffects::PlayInFront(FxElement& element) const {
  ActivateAndPlay(element);
  // Has to follow ActivateAndPlay to have the last word on the order. A restart also comes
  // straight here without passing the first SortBeside.
  SortBeside(element, parent.sortingLayerComponent.Get(), 1);
  if (element.sortingLayerComponent() && parent.sortingLayerComponent) element.sortingLayerComponent()->Refresh();
  return &element;
}

FxElement* FightEffects::Play_Effect(StatusEffectType statusEffectType) {
  const auto* pair = effectPrefabMapperData.getStatusEffectPair(statusEffectType);
  return pair ? PlayStatusEffect(*pair) : nullptr;
}

FxElement* FightEffects::Play_Effect(float direction, StatusEffectType statusEffectType) {
  FxElement* element = Play_Effect(statusEffectType);
  // Applied after playing, so it also turns an effect that was merely restarted.
  if (element) element->SetDirection(direction);
  return element;
}

FxElement* FightEffects::Play_Effect(Vec3 spawnPos, StatusEffectType statusEffectType) {
  return Play_Effect(spawnPos, 0, statusEffectType);
}

FxElement* FightEffects::Play_Effect(Vec3 spawnPos, float direction, StatusEffectType statusEffectType) {
  FxElement* element = Play_Effect(direction, statusEffectType);
  // Set last, to replace the slot position that PlayStatusEffect has given.
  if (element) element->GetNode().SetWorldPosition(spawnPos);
  return element;
}

void FightEffects::StopStatusEffectFx(StatusEffectType effectType) {
  // The id must be the same cast of the type that PlayStatusEffect lists, or nothing would match.
  StopListed(statusEffectsPlaying, static_cast<int>(effectType));
}
