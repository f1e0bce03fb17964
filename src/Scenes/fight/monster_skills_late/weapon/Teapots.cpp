// The Aunts take turns under their lids, until one of them is broken.

#include <utility>

#include "Data/Skills/StatusEffectRuntime.h"
#include "Presentation/Effects/EffectLoader.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/trees/BehaviorTree.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Each teapot runs its own clock, blockTimeCount, and turns isBlocking over whenever BlockTerm is
// full. The cast conditions below choose skills by that flag, and the animation control calls back
// through OnPlayBlockBegin. The two teapots meet only at death, when the dying one makes the other
// give up its lid.
class fight_actor_animate_character_monster_weapon_teapot : public fight_actor_animate_character_monster_boss,
                                                            public ITeapotActor {
 public:
  FIELDS(fight_actor_animate_character_monster_boss, BlockTerm, BlockOffset, OPTIONAL(guardFxPrefab));

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    isBlocking = shouldPlayBlockBegin = false;
    blockInvincibleStatusEffect = -1;
    // The offset sets the two apart. With a term of 6, an offset of 6 brings the lid down at the
    // first update that counts, and an offset of 0 brings it down 6 seconds later, just as the
    // first one lifts its own.
    blockTimeCount = BlockOffset;
    canBlock = true;
    MakeImmune(Immunity::Permanent, {StatusEffectType::Taunt});
  }

  void OnActorDying(fight_actor* death_instigator) override {
    fight_actor_animate_character_monster_boss::OnActorDying(death_instigator);
    StopGuardFx();
    // The survivor stays open for the rest of its life, since only Initialize sets canBlock again.
    if (auto* other = GetOtherTeapot(); !IsGone(other)) other->CancelBlock();
  }

  // A blow on the lid still counts as one.
  bool IsHitEffective(float damage, float raw_damage) const override {
    // Damage 0 out of a raw 30 counts as a hit; 0 out of a raw 0 does not.
    return damage > 0 || (damage == 0 && raw_damage > 0);
  }

  // Called by the animation control as it enters Block_Begin: the request is taken as served, and
  // a skill still playing is cut short.
  void OnPlayBlockBegin() {
    shouldPlayBlockBegin = false;
    BreakOffSkill();
  }

 private:
  using Teapot = fight_actor_animate_character_monster_weapon_teapot;

  void Update_Playing() override {
    fight_actor_animate_character_monster_boss::Update_Playing();
    // The clock stands still while the teapot wakes or sleeps, so that time is not taken off its
    // term.
    if (IsGone(this) || !canBlock || control->Is(status::Awake) || control->Is(status::Sleep)) return;
    if (blockTimeCount >= BlockTerm) {
      // The term is subtracted instead of starting from 0, so the overshoot is kept: 6.02 becomes
      // 0.02. Otherwise the two teapots would slowly drift out of turn.
      blockTimeCount -= BlockTerm;
      isBlocking = !isBlocking;
      isBlocking ? OnBlockBegin() : OnBlockFinish();
    }
    // Compares the count before and after this step, so the sign shows once, in the step that
    // crosses the mark. With a term of 6 the mark is 4.6. A teapot that starts at or past it gets
    // no sign before its first lid.
    const float before = std::exchange(blockTimeCount, blockTimeCount + Step()), noticed = BlockTerm - kNotice;
    if (!isBlocking && before < noticed && blockTimeCount >= noticed) ShowThatTheLidComes();
  }

  // In time for a party to set out for the other one.
  void ShowThatTheLidComes() const {
    const Rect body = colliderholder->hurtCollision()->Bounds();
    Fx(EffectLoader::GetEffectPrefab("public/lid_comes"), {body.Center().x, body.YMax(), Position().z},
       {.follow = &GetNode()});
  }

  void OnBlockBegin() {
    constexpr float kUntilLifted = 1000000;
    // A stun still in force is ended here, so that it does not run on into the block.
    if (Has(StatusEffectType::Stun)) RemoveStatusEffect(StatusEffectType::Stun, true, false);
    // A request that stands until OnPlayBlockBegin or CancelBlock clears it.
    shouldPlayBlockBegin = true;
    const auto lid = StatusEffectDataFactory::CreateRuntime(StatusEffectType::Invincible,
                                                            StatusEffectAccumulateType::Overwrite, kUntilLifted);
    // The id is kept because the effect has no useful end of its own: OnBlockFinish takes it off
    // by this id.
    blockInvincibleStatusEffect = AddStatusEffect(this, this, StatusEffectType::Invincible, lid, true);
    guardFx = Fx(guardFxPrefab, {HurtCenter(this), Position().z}, {.direction = direction_x(), .follow = &GetNode()});
    // isBlocking has been turned over before this call, so the cast conditions now admit the
    // skills for a closed lid.
    skill->PickNewSkill(SkillType::Default);
  }

  void OnBlockFinish() {
    RemoveStatusEffect(blockInvincibleStatusEffect, false);
    StopGuardFx();
    skill->PickNewSkill(SkillType::Default);
  }

  void CancelBlock() {
    // Set even when the lid is up, since this is what stops the clock in Update_Playing for good.
    canBlock = false;
    if (!isBlocking) return;
    isBlocking = shouldPlayBlockBegin = false;
    blockTimeCount = 0;
    // The blocking skill is broken off before OnBlockFinish picks the next one, and isBlocking is
    // already false by then, so the pick falls on the open skills.
    BreakOffSkill();
    OnBlockFinish();
  }

  void BreakOffSkill() {
    if (skill->isSkillAnimationPlaying()) skill->CancelSkill(false, true);
  }

  // The handle is emptied as it is stopped, so a later call, such as the one at death, does not
  // stop the same effect twice.
  void StopGuardFx() { Held(std::exchange(guardFx, {})).Stop(); }

  // Gives the first living teapot that is not this one, or null when this is the last.
  Teapot* GetOtherTeapot() const {
    for (auto* monster : fight_manager::ins->actors->GetAllMonstersAlive()) {
      if (auto* teapot = dynamic_cast<Teapot*>(monster); teapot && teapot != this) return teapot;
    }
    return nullptr;
  }

  static constexpr float kNotice = 1.4f;  // seconds

  float BlockTerm = 6, BlockOffset = 6;
  const Template* guardFxPrefab = nullptr;

  int blockInvincibleStatusEffect = -1;
  float blockTimeCount = 0;
  bool canBlock = true;
  Use<FxElement> guardFx;
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_teapot);

using AuntTeapot = fight_actor_animate_character_monster_weapon_teapot;

// This condition and the next are opposites, so of each teapot's two skills exactly one is open at
// a time.
CAST_CONDITION(OfCaster<AuntTeapot>([](auto& aunt) { return !aunt.isBlocking; }), "monster_weapon_teapotA_default_000",
               "monster_weapon_teapotB_default_000");
CAST_CONDITION(OfCaster<AuntTeapot>([](auto& aunt) { return aunt.isBlocking; }), "monster_weapon_teapotA_default_001",
               "monster_weapon_teapotB_default_001");

class fight_actorcomp_control_animte_monster_weapon_teapot : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT);

  // Handles the two lid states and leaves the rest to the base class. Block_Begin plays once and
  // OnAnimationComplete then moves on to Block.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action != kBlockBegin && action != kBlock)
      return fight_actorcomp_control_animate_BT::PlayStatus(action, actionParams);
    // Asking again for the state already shown must not restart it, nor break off a skill a second
    // time.
    if (Is(action)) return true;
    if (action == kBlock) return Enter({kBlock});
    // First, since the end of a skill sends the figure back to its idle.
    dynamic_cast<AuntTeapot&>(*actor).OnPlayBlockBegin();
    return Enter({kBlockBegin, kOnce});
  }

 private:
  static constexpr Status kBlockBegin{"Block_Begin"}, kBlock{"Block"};

  void OnAnimationComplete(const std::string& anim_name) override {
    fight_actorcomp_control_animate_BT::OnAnimationComplete(anim_name);
    // The status is tested too, because the base call above may have moved the figure on, and
    // Block must not be forced on it then.
    if (Is(kBlockBegin) && anim_name == kBlockBegin.name) PlayStatus(kBlock);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animte_monster_weapon_teapot);
