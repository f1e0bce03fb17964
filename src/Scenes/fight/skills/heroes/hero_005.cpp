// Fizz's spark, which stuns and may jump on.
#include "Presentation/Effects/FxElementLightening.h"
#include "Presentation/Skins/SkinParts.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Collections/Extensions.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

const GlobalStat additionalTargetCounts{"collection_s1_01_002.hero_005.additionalTargetCounts"};
const GlobalStat additionalStunRange{"collection_s1_01_002.hero_005.additionalStunRange"};
const GlobalStat attackDamageEffectiveness{"collection_s1_01_002.hero_005.damageEffectiveness"};

// Active, and still to be played.
FxElementLightening& LighteningBetween(const Template* prefab, Vec3 from, Vec3 to) {
  auto& bolt = *fight_manager::ins->prefabVarietyPooler->Obtain(prefab, from, false).Get<FxElementLightening>();
  bolt.SetEndPoint(to);
  bolt.GetNode().SetActive(true);
  return bolt;
}

}  // namespace

// Only the picture of a bolt, from where it is spawned to the target.
class fight_actorcomp_control_skill_hero_005_active_fxplayer : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, fxPrefab, targetSlot);

 private:
  Routine Play() override {
    const auto* target = target_actor_first();
    if (!target) co_return;
    LighteningBetween(fxPrefab, Position(), SlotPosition(target, targetSlot))
        .Play(caster()->sortingLayerComponent(), true);
  }

  const Template* fxPrefab = nullptr;
  SlotType targetSlot = SlotType::Slot_Body;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_005_active_fxplayer);

// Stuns its target, and with an heirloom some more, one after another. Each is slow for a while when it comes round.
class fight_actorcomp_control_skill_hero_005_active_stunAndSlowTargets : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, fxPrefab, durationField, slow_durationField, slow_attackSpeedRateField,
         additionalStunDelayTime);

 private:
  // Lives in the frame of Play, and the stun listeners hold a reference to it, so Play has to
  // outlast the stuns it counts.
  struct Chain {
    Vec3 lastStunnedPosition;
    Once reached;
    std::vector<std::pair<Use<fight_actor_animate>, int>> actorEffIdDict;  // the stuns that still last
  };

  // Stuns the first target at once, then waits, picks and stuns until the count or the monsters
  // run out. It stays on after the last jump because the slows are still to be handed out by
  // OnStatusEffectFinished.
  Routine Play() override {
    Chain chain{Position()};
    if (auto* first = target_actor_first()) ApplyChainStun(chain, first);
    for (;;) {
      co_await Delay(additionalStunDelayTime);
      auto* next = FindNextTarget(chain);
      if (!next) LogWarning("Target is invalid!");
      // The first target counts as reached too, hence the greater-than: with 2 additional targets
      // the loop goes on at 1 and 2 reached and stops at 3.
      if (!next || static_cast<int>(chain.reached.Count()) > static_cast<int>(additionalTargetCounts.Get())) break;
      ApplyChainStun(chain, next);
    }
    // An entry goes when its stun finishes; a monster that is gone no longer holds up the wait
    // even if its entry remains. With no entries the wait is over at once.
    co_await Until(
        [&] { return std::ranges::all_of(chain.actorEffIdDict, [](const auto& stun) { return IsGone(stun.first); }); });
    LogInfo("Deactivating stun chain obj!");
  }

  static fight_actor_animate* FindNextTarget(const Chain& chain) {
    // Measured from the last monster stunned, not from the caster, so the chain can wander beyond
    // the range of its start.
    Actors near = fight_manager::ins->actorSearcher->Find_InsideRangeByXDistance_Monsters(
        chain.lastStunnedPosition, additionalStunRange.Get(), MonsterLayer::All_Except_Sleep);
    near.erase_if([&](const auto* monster) { return chain.reached.Contains(monster); });
    return near.empty() ? nullptr : Extensions_IEnumerable::SelectRandom(near);
  }

  void ApplyChainStun(Chain& chain, fight_actor_animate* target) {
    // Marked before the stun is tried, so a monster that refuses it still uses up a place and is
    // not picked again.
    chain.reached(target);
    const Vec3 body = SlotPosition(target, SlotType::Slot_Body);
    // Hands the old position to the bolt as its start and stores the new one as the start of the
    // next.
    LighteningBetween(fxPrefab, std::exchange(chain.lastStunnedPosition, body), body).Play();

    const int id =
        Give(target, StatusEffectDataFactory::CreateRuntime(
                         StatusEffectType::Stun, StatusEffectAccumulateType::OverwriteIfLonger, Stat(durationField)));
    // A refused stun gets no entry: it has no end to report, and Play would wait for it until the
    // monster was gone.
    if (id != StatusEffectHandler::kRefused) {
      chain.actorEffIdDict.emplace_back(target, id);
      Listen(target->onStatusEffectFinished, [this, &chain](fight_actor_animate* monster, int effId) {
        OnStatusEffectFinished(chain, monster, effId);
      });
    }
    if (const float effectiveness = attackDamageEffectiveness.Get(); effectiveness > 0)
      Hit(target, {.damage = caster()->CalculateRawDamage(effectiveness, false), .critical = false});
  }

  void OnStatusEffectFinished(Chain& chain, fight_actor_animate* monster, int effId) {
    // The id matters, since another stun on the same monster may end first and must not bring on
    // the slow.
    const auto isIt = [&](const auto& stun) { return stun.first.Get() == monster && stun.second == effId; };
    // The entry is erased even for a monster that is gone; only the slow is withheld then.
    if (std::erase_if(chain.actorEffIdDict, isIt) == 0 || IsGone(monster)) return;
    const auto slow = StatusEffectDataFactory::CreateSlowRuntime(
        StatusEffectAccumulateType::Duplicate, Stat(slow_durationField), 0, Stat(slow_attackSpeedRateField));
    monster->AddStatusEffect(caster(), monster, slow.effType, slow, true);
  }

  const Template* fxPrefab = nullptr;
  SkillStatField durationField, slow_durationField, slow_attackSpeedRateField;
  float additionalStunDelayTime = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_005_active_stunAndSlowTargets);
