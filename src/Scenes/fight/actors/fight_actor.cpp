/*
 * Holds what the actors of a fight share: their components, their setup for a use, the course of a
 * frame, and the way to levels, damage, skin and bones. Created looks the components up, and
 * Initialize puts the state back to its start and wires them to the actor. OnUpdate then drives
 * skin, control and skill, and ends in the one hook that suits the state of the fight. Optional
 * components hear those hooks too, so an override has to call its base to keep them informed. A
 * control is required, while skill, colliders, physics and skin may be missing.
 */
#include "Scenes/fight/actors/fight_actor.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

DESCRIBE(fight_actor, KervoPrefabElement, team, spawnPointFixed, SpawnAt, FixedType);

fight_actor::InitializeData::InitializeData(fight_actor* spawner, const IPrefabSkinDataElement* skin, bool isRespawn)
    : spawner(spawner), skin(skin), isRespawn(isRespawn) {}

fight_actor::fight_actor() = default;
fight_actor::~fight_actor() = default;

void fight_actor::Created() {
  const Node& node = GetNode();
  control = node.Get<fight_actorcomp_control>();
  skill = node.Get<fight_actorcomp_skill>();
  colliderholder = node.Get<fight_actorcomp_colliderholder>();
  physics = node.Get<fight_actorComp_physics>();
  // Leaves before OnAwake, so an actor without a control does not collect its optional components
  // either.
  if (!control) return LogError(node.Name(), " is an actor without a control");
  control->OnAwake();
  OnAwake();
}

void fight_actor::OnAwake() {
  // Collected first, as the call below reaches only what is in the list. The same list serves all
  // later hooks.
  for (auto* component : GetNode().GetAll<fight_actorcomp_optional>()) optionalComponents.emplace_back(component);
  TellOptionalComponents(&fight_actorcomp_optional::OnAwake);
}

void fight_actor::Initialize(const Value& value) {
  KervoPrefabElement::Initialize(value);
  // Taken off before it is added, so an actor set up twice without being disabled in between still
  // hears the verdict once.
  fight_manager::ins->onFightFinished.Remove(this, &fight_actor::OnFightFinished);
  fight_manager::ins->onFightFinished.Add(this, &fight_actor::OnFightFinished);

  isRespawned = false;
  UseInitializeData(value);
  // Coefficients and variables are emptied before InitializeStat, so that nothing of an earlier
  // use gets into the new stats.
  statinfo_coeffs.Reset();
  actor_variables.Reset();
  stat = InitializeStat();
  isDead = false;

  for (const auto& component : optionalComponents) component->Initialize(this);
  if (colliderholder) colliderholder->Initialize();
  if (skill) {
    skill->Initialize(this);
    // Both endings are needed: a cancelled skill must let go of its aimed bones just as a finished
    // one does.
    skill->A_OnSkillFinished.AddOnce(this, &fight_actor::ReleaseAimedBones);
    skill->A_OnSkillCancelled.AddOnce(this, &fight_actor::ReleaseAimedBones);
  }
  if (physics) physics->Initialize();
  // Comes last, so the control finds stats, colliders, skills and physics already set up.
  control->Initialize(this);
}

void fight_actor::UseInitializeData(const Value& init_value) {
  std::optional<KervoSkinManager::SkinInitData> skinData;
  if (auto given = init_value.AsShared<const InitializeData>()) {
    init_data = std::move(given);
    isRespawned = init_data->isRespawn;
    // Filled even if the given skin is null. The skin manager can thus tell "no data" from "data
    // without a skin".
    skinData.emplace(init_data->skin);
  }
  if (skinManager()) skinManager()->Initialize(skinData, fight_manager::ins->prefabVarietyPooler);
}

void fight_actor::OnEnabled(bool initialized) {
  // A node can be switched on before it has been set up; the components hear nothing of that.
  if (!initialized) return;
  if (control) control->OnEnabled();
  TellOptionalComponents(&fight_actorcomp_optional::OnEnabled);
}

void fight_actor::OnDisabled(bool initialized) {
  if (!initialized) return;
  if (control) control->OnDisabled();
  if (physics) physics->OnDisabled();
  TellOptionalComponents(&fight_actorcomp_optional::OnDisabled);
  // The manager may be gone before its actors when the fight is torn down. Otherwise the actor
  // must come off the list, or the verdict would still be sent to it after its use.
  if (fight_manager::ins) fight_manager::ins->onFightFinished.Remove(this, &fight_actor::OnFightFinished);
}

// An earlier listener may have ended this use.
void fight_actor::OnFightFinished(bool playerWin) {
  if (control && initialized) control->OnFightFinished(playerWin);
}

void fight_actor::OnUpdate() {
  if (!fight_manager::ins) return LogError("Character controller activated when fight_manager is null!!");
  UpdateSkin();
  // Asked again after each step, because the control or a skill may end this use, for instance by
  // switching the node off. Going on would update an actor that has already been given back.
  if (IsInUse()) UpdateControl();
  if (IsInUse()) UpdateSkill();
  if (!IsInUse()) return;

  // Runs exactly one hook in a frame, so what a subclass counts in Update_Playing stands still in
  // a pause and after the verdict. There is no default, which lets a compiler warn about a state
  // that has been added but not handled.
  switch (fight_manager::ins->fightState) {
    using enum fight_manager::state;
    case before_start: return Update_Before_Start();
    case playing: return Update_Playing();
    case fight_success:
    case fight_fail: return Update_FightDone();
    case player_pause:
    case player_restart: return Update_Paused();
  }
}

void fight_actor::UpdateSkin() {
  if (auto* skin = skinManager()) skin->OnUpdate(fight_manager::ins->fight_deltaTime());
}

void fight_actor::UpdateControl() { control->OnUpdate(fight_manager::ins->fight_deltaTime()); }

void fight_actor::UpdateSkill() {
  if (skill) skill->ManualUpdate(fight_manager::ins->fight_deltaTime());
}

void fight_actor::OnStart() { TellOptionalComponents(&fight_actorcomp_optional::OnStart); }
void fight_actor::Update_Before_Start() { TellOptionalComponents(&fight_actorcomp_optional::Update_Before_Start); }
void fight_actor::Update_Playing() { TellOptionalComponents(&fight_actorcomp_optional::Update_Playing); }
void fight_actor::Update_FightDone() { TellOptionalComponents(&fight_actorcomp_optional::Update_FightDone); }
void fight_actor::Update_Paused() { TellOptionalComponents(&fight_actorcomp_optional::Update_Paused); }

void fight_actor::TellOptionalComponents(void (fight_actorcomp_optional::*hook)()) {
  // The hook is a pointer to a member, called on each component in the order in which it was
  // found. Entries that no longer point to a component are passed over.
  for (fight_actorcomp_optional* component : optionalComponents) {
    if (component) (component->*hook)();
  }
}

bool fight_actor::IsInvalid() const { return isDead || control->Is(status::Sleep); }

ControlType fight_actor::controlType() const { return control->controlType(); }

// Without level info these four warn and fall back to level 1, except for the weapon, which falls
// back to 0.
int fight_actor::rank() const { return LevelOr(&fight_statinfo_lv::Rank, "rank", 1); }
int fight_actor::hpLv() const { return LevelOr(&fight_statinfo_lv::HPLv, "hpLv", 1); }
int fight_actor::damageLv() const { return LevelOr(&fight_statinfo_lv::DamageLv, "damageLv", 1); }
int fight_actor::weaponLv() const { return LevelOr(&fight_statinfo_lv::WeaponLv, "weaponLv", 0); }

int fight_actor::LevelOr(int (fight_statinfo_lv::*level)() const, std::string_view name, int fallback) const {
  if (const fight_statinfo_lv* levels = statinfo_lv()) return (levels->*level)();
  LogWarning("Statinfo_lv is null, but accessing ", name, "!");
  return fallback;
}

float fight_actor::CalculateRawDamage(float damageEffectiveness, bool isDefaultAttack) const {
  using enum CoeffName;
  const float damage = stat->AttackPower() * damageEffectiveness;
  // The two kinds of coefficient have different neutral values. This one is the factor itself and
  // changes nothing at 1; those of the default attack are added to 1 and change nothing at 0.
  if (!isDefaultAttack) return damage * GetStatCoeff(SkillEffectivenessBuff);
  // The buffs multiply each other and are not summed. Attack power 100 with an effectiveness of
  // 1.5 and buffs of 0.2, 0.1 and 0 gives 150 * 1.2 * 1.1 = 198.
  return damage * (1 + GetStatCoeff(DefaultAttackDamageBuff)) *
         (1 + GetStatCoeff(S3Collection_02_002_defaultAttackDamageBuff)) *
         (1 + GetStatCoeff(S4Collection_02_001_defaultAttackDamageBuff));
}

void fight_actor::SetDirection(float next_direction) {
  if (FixedType) return;
  // Must come before the skin turns, because direction_x reads the skin and would already give the
  // new side. The product is negative only for a real turn: the same side, or a direction of 0,
  // leaves the colliders as they are.
  if (colliderholder && direction_x() * next_direction < 0) colliderholder->OnDirectionChanged(next_direction);
  if (skinManager()) skinManager()->SetDirection(next_direction);
}

KervoSkinManager_Fight* fight_actor::skinManager() const {
  // Looked up at the first call and kept. An actor without one searches its node again at each
  // call.
  if (!_skinManager) _skinManager = GetNode().Get<KervoSkinManager_Fight>();
  return _skinManager;
}

// Without a skin manager the actor counts as facing 1, so products with its direction still work.
float fight_actor::direction_x() const { return skinManager() ? skinManager()->direction_x() : 1; }
Node* fight_actor::skinObj() const { return skinManager() ? skinManager()->skinObj.Get() : nullptr; }

KervoSkinManager_Effect_Fight* fight_actor::effectManager() const {
  return skinManager() ? &skinManager()->effectManager_Fight() : nullptr;
}

KervoAnimationHelper* fight_actor::animation_helper() const {
  return skinManager() ? skinManager()->animation_helper() : nullptr;
}

SortingLayerComponent* fight_actor::sortingLayerComponent() const {
  return skinManager() ? skinManager()->sortingLayerComponent.Get() : nullptr;
}

Node* fight_actor::GetSlot(SlotType slotType) const {
  // Falls back to the actor's own node only when there is no skin manager. A slot that the manager
  // does not find is the caller's to check.
  return skinManager() ? skinManager()->GetSlot(slotType) : &GetNode();
}

Node* fight_actor::GetBoneObject(std::string_view BoneName) const {
  return skinManager() ? skinManager()->GetSlotObject(BoneName) : &GetNode();
}

float fight_actor::HurtWidth() const {
  const CollisionInfo* hurt = colliderholder ? colliderholder->hurtCollision() : nullptr;
  // Without a hurt shape the actor has no width, so distances are measured from its middle.
  return hurt ? hurt->Width() : 0;
}

// Needs a skin object, with no fallback as in the getters above. The depth is dropped, as bones
// live in a plane.
Vec2 fight_actor::WorldPosToBonePos(Vec3 worldPos) const { return Vec2(skinManager()->skinObj->ToLocal(worldPos)); }

Vec3 fight_actor::BonePosToWorldPos(const engine::Bone& bone) const {
  // The way back puts the bone at depth 0 of the skin, so a point that was off that plane does not
  // return to its old depth.
  return skinManager()->skinObj->ToWorld({bone.Position(), 0});
}

void fight_actor::SetBoneWorldPos(engine::Bone& bone, Vec3 worldPos) const {
  bone.SetPosition(WorldPosToBonePos(worldPos));
}

// One skill object often aims for the next, so none of them can know when to let go.
void fight_actor::ReleaseAimedBones(const fight_skill* ended) {
  // Only skills of the timeline type let go here. The end of another skill leaves the bones as
  // they are, even if it was the one that aimed them.
  if (!ended || !ended->skill_data->isTimelineType || !animation_helper()) return;
  const SkeletonAnimationHelper* helper = animation_helper()->skeletonHelper();
  engine::Skeleton* skeleton = helper ? helper->skeletonAnimation.Get() : nullptr;
  if (!skeleton || !skeleton->GetRig()) return;
  for (const engine::RigConstraint& constraint : skeleton->GetRig()->constraints) {
    // The rig only lists the constraints; the live ones belong to this skeleton and are found by
    // name. Each is released, whether or not the ended skill had aimed it.
    skeleton->FindConstraint(constraint.name)->target->Release();
  }
}

const std::string& IActiveSkillCaster::ActiveSkillCasterName() const { return data_character()->name; }

fight_skill* IActiveSkillCaster::GetActiveSkill(std::string_view activeSkillName) const {
  // The caster is an interface beside the actor, so it reaches the skills through self(). These
  // calls need an actor with a skill component.
  return self()->skill->GetSkill(activeSkillName);
}

bool IActiveSkillCaster::IsCooltimeDone(std::string_view activeSkillName) const {
  // Cooldowns are kept by skill name in the actor's own handler, so this and the time left below
  // must be asked with the same name.
  return self()->skill->cooltimeHandler.Check_Cooltime_Done(activeSkillName);
}

float IActiveSkillCaster::GetCooltimeLeft(std::string_view activeSkillName) const {
  return self()->skill->cooltimeHandler.Get_Cooltime_Left(activeSkillName);
}
