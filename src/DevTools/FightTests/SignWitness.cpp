#include "DevTools/FightTests/SignWitness.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <random>

#include "Data/Skills/Skill.h"
#include "Data/Skills/StatusEffectRuntime.h"
#include "DevTools/FightTests/SignReader.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/FightEvents.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/warnings/Signs.h"

namespace {

constexpr float kNever = -1;
// A sign may be so much too early or late, and a blow reach so far beyond it, before anybody is misled.
constexpr float kSeconds = 0.3f, kMetres = 0.25f;
// Red ground that shows for less asks nothing, and its blow is light; for what matters a thumb needs that long.
constexpr float kGlimpse = 0.65f, kToAnswer = 1;
constexpr float kAfter = 2;         // so long a blow may come after its sign, and still belong to it
constexpr float kBesideRed = 0.3f;  // between a picket and the red ground
constexpr float kLeastSeen = 1;     // of red ground that lies mostly beyond a wall
constexpr float kLongestRun = 1;    // of a caster that is its own missile
constexpr float kFellAfter = 0.5f;
constexpr float kSlow = -0.3f, kStunSeconds = 2;
constexpr float kSecondsAtWall = 9;

struct Watched {
  bool IsOver() const { return over != kNever; }
  bool IsRed() const { return sign.asks == Question::Leave; }
  bool Reaches(const Rect& body, float room = 0) const {
    return body.x < ground.XMax() + room && body.XMax() > ground.x - room;
  }
  float Beyond(const Rect& body) const { return std::max(body.x - ground.XMax(), ground.x - body.XMax()); }

  Signs::Sign sign;
  std::string blow;
  // To be compared only: they may be gone.
  const fight_actor *caster, *announcer;
  const fight_skill* skill = nullptr;
  const fight_skill_action* action = nullptr;
  Use<fight_actor_animate> followed;  // of the party
  float seconds = 0;                  // for which red ground was to be shown
  Rect ground{};                      // red, or close to the place that an arrow shows, or all of the field
  float over = kNever;                // when it went
  float calledOff = kNever;           // when its caster was stunned or gone, or its cast cancelled
  float held = kNever;                // when its caster was last held by the feet, or shoved: it can't charge
  float struck = kNever;              // when its blow first reached somebody whom it warned
  float stillStruck = kNever;         // when it last reached ground that nothing else warned of
  float ontoRed = 0;                  // for how long it has pointed there
  float unanswerable = 0;             // for how long it has hung over who can't answer
  float manned = 0;                   // for how long somebody had waited there when it went
  float stunAt = kNever;
  bool isWarnedElsewhere = false;  // other red ground lay there when it struck
  bool isNoted = false;
  bool isHandedOn = false;  // to other red ground at the same place
  bool clings = false;      // red ground, to somebody of the party
  bool hasFallen = false;   // over whom it hung, or whom it followed
  Actors left, back;        // who was sent out of this red ground, and has walked back
};

class SignWitness final : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kObservers;

  SignWitness(SignTrial trial, SignFindings& findings) : trial(trial), findings(findings) {}

  void LateFrame() override {
    const fight_manager* fight = fight_manager::ins;
    if (!fight || !fight->IsPlaying()) return watched.clear();
    fight->eventHandler->heroStruck.AddOnce(this, &SignWitness::OnStruck);
    now = fight->time->fightTimeSinceFightStart;
    FindNew();
    for (Watched& each : watched) Watch(each, fight->fight_deltaTime());
    std::erase_if(watched, [this](Watched& each) {
      if (!each.IsOver() || now < each.over + kAfter) return false;
      Judge(each);
      return true;
    });
    if (trial == SignTrial::Heeded) return player.Step(*fight);
    Trouble(*fight);
    PlacePickets(*fight);
  }

 private:
  enum class Match { None, SameCast, SameSkill };

  void Lie(Watched& by, std::string how, float amount) {
    if (!std::exchange(by.isNoted, true)) findings.lies.push_back({by.blow, std::move(how), amount, by.sign.since});
  }

  static Rect GroundOf(const Signs::Sign& sign) {
    const Rect field = fight_manager::ins->play_area_rect();
    const float x = sign.node->WorldPosition().x;
    if (const auto* red = sign.node->Get<fight_actor_inanimate_warnarea>()) {
      const float width = red->warnArea().width;
      return {x - width / 2, field.y, width, field.height};
    }
    constexpr float kThumb = 0.6f;
    return sign.asks == Question::GoThere ? Rect(x - kThumb, field.y, 2 * kThumb, field.height) : field;
  }

  static bool IsShown(const Signs::Sign& sign) {
    if (!sign.IsStanding()) return false;
    if (const auto* red = sign.node->Get<fight_actor_inanimate_warnarea>()) return !red->isOver;
    if (const auto* effect = sign.node->Get<FxElement>()) return effect->isPlaying();
    const auto* picture = sign.node->Get<engine::ParticleSystem>();
    return !picture || picture->IsEmitting();
  }

  void FindNew() {
    for (const Signs::Sign& sign : Signs::Get().Latest()) {
      const auto isIt = [&](const Watched& each) {
        return each.sign.node.Get() == sign.node.Get() && each.sign.since == sign.since;
      };
      if (!IsShown(sign) || std::ranges::any_of(watched, isIt)) continue;
      watched.push_back(
          {.sign = sign, .blow = std::string(sign.blow), .caster = sign.caster, .announcer = sign.announcer});
      if (const auto from = sign.from.lock()) {
        watched.back().skill = from->skill();
        watched.back().action = from->parent_action;
      }
      ++findings.seen;
      if (trial == SignTrial::Stunned && chance() % 2 == 0)
        watched.back().stunAt = now + std::uniform_real_distribution(0.2f, 1.4f)(chance);
    }
  }

  static void HandOn(Watched& each, const std::vector<Watched>& all) {
    const float x = each.ground.Center().x;
    each.isHandedOn = std::ranges::any_of(all, [&](const Watched& other) {
      return !other.IsOver() && other.IsRed() && other.ground.x < x && x < other.ground.XMax();
    });
  }

  void Watch(Watched& each, float step) {
    fight_actor* caster = each.sign.caster;
    const auto* living = dynamic_cast<const fight_actor_animate*>(caster);
    if (!fight_actor::IsAlive(caster) || (living && living->isStunned)) CallOff(each);
    if (living && living->physics && living->physics->moveSelfBlocked() && !each.IsOver()) each.held = now;
    if (each.sign.above && each.sign.above->isDead) each.hasFallen = true;
    if (each.followed && IsFresh(each)) each.hasFallen = each.followed->isDead;
    const Rect ground = each.ground;
    if (IsShown(each.sign)) each.ground = GroundOf(each.sign);
    if (trial == SignTrial::Heeded && each.IsRed()) NoteWhoReturns(each, ground);
    if (each.IsOver()) return;
    if (caster && caster->skill) caster->skill->A_OnSkillCancelled.AddOnce(this, &SignWitness::OnCancelled);
    if (!IsShown(each.sign)) {
      each.over = now;
      if (now < each.sign.since + each.seconds - kSeconds) CallOff(each);
      HandOn(each, watched);
      if (each.clings && !each.hasFallen && each.calledOff == kNever) Lie(each, "can't be left", 0);
      return;
    }
    auto* followed = FollowedBy(each.sign);
    if (followed) each.followed = followed;
    each.clings = followed && each.IsRed();
    if (const auto* red = each.sign.node->Get<fight_actor_inanimate_warnarea>()) each.seconds = red->destroy_after();
    const Rect field = fight_manager::ins->play_area_rect();
    const float from = std::max(each.ground.x, field.x), to = std::min(each.ground.XMax(), field.XMax());
    const bool hasPicket = to - from > kLeastSeen &&
                           std::ranges::any_of(fight_manager::ins->actors->GetMainHeroesAlive(), [&](const auto* hero) {
                             return from < hero->Position().x && hero->Position().x < to;
                           });
    each.manned = hasPicket ? each.manned + step : 0;
    if (each.sign.asks == Question::GoThere) {
      const bool isRed = std::ranges::any_of(watched, [&](const Watched& other) {
        return !other.IsOver() && other.IsRed() && other.ground.width > 0 && other.Reaches(each.ground, -kMetres);
      });
      each.ontoRed = isRed ? each.ontoRed + step : 0;
      if (each.ontoRed > kSeconds) Lie(each, "points at red ground", each.ontoRed);
    }
    each.unanswerable = CanAnswer(each.sign) ? 0 : each.unanswerable + step;
    if (each.unanswerable > kSeconds) Lie(each, "is over somebody who can't answer", each.unanswerable);
  }

  static const fight_input_heroActionInfoHolder& Orders() { return *fight_manager::ins->input->heroActionInfoHolder; }

  // A shove or a new order may lead back there, and red ground may follow somebody: only who walks up to a monster does
  // so by themselves.
  static void NoteWhoReturns(Watched& each, Rect groundBefore) {
    const auto walksThere = [](const fight_actor_animate& hero) {
      return hero.control->Is(status::GotoOpponent) && !hero.physics->moveSelfBlocked() && !Orders().tappedTarget();
    };
    const bool hasMoved = groundBefore.x != each.ground.x;
    for (auto* hero : fight_manager::ins->actors->GetMainHeroesAlive()) {
      const bool isThere = each.Reaches(hero->colliderholder->hurtCollision()->Bounds());
      const bool hadLeft = Contains(each.left, hero);
      if (hasMoved || isThere || Orders().shouldHeroMoveToDestination(hero)) {
        each.left.erase_if([&](const fight_actor* other) { return other == hero; });
        if (!hasMoved && hadLeft && isThere && walksThere(*hero)) each.back.push_back(hero);
      } else if (!hadLeft && Orders().SentAt(*hero) > each.sign.since) {
        each.left.push_back(hero);
      }
    }
  }
  static bool Contains(const Actors& actors, const fight_actor* who) {
    return std::ranges::find(actors, who) != actors.end();
  }

  void CallOff(Watched& each) const {
    if (each.calledOff == kNever) each.calledOff = now;
  }

  void OnCancelled(fight_skill* skill) {
    for (Watched& each : watched) {
      if (each.caster == skill->caster.Get() && Signs::BlowOf(*skill) == each.blow) CallOff(each);
    }
  }

  static bool CanAnswer(const Signs::Sign& sign) {
    if (sign.asks == Question::Leave || sign.asks == Question::GoThere) return true;
    const fight_actor* above = sign.above;
    if (!above || !Signs::CanAnswer(sign.asks, above)) return false;
    const auto* monster = dynamic_cast<const fight_actor_animate_character_monster*>(above);
    return sign.asks != Question::Break || (monster && monster->canTap);
  }

  // What follows a hero must find that one where it left them.
  static fight_actor_animate* FollowedBy(const Signs::Sign& sign) {
    const auto* follower = sign.node ? sign.node->Get<FollowObject>() : nullptr;
    Node* followed = follower ? follower->object_to_follow() : nullptr;
    auto* figure = followed ? followed->GetAbove<fight_actor_animate>() : nullptr;
    return figure && figure->GetTeam() == fight_actor::Team::Hero ? figure : nullptr;
  }

  // What is only a small part of a cast isn't what its sign announces.
  static bool IsMain(const fight_skill_subaction& from) {
    const auto rate = [](const auto& action) { return action->skillaction_data->damage_effectiveness_rate; };
    const auto& actions = from.skill()->skillactions;
    return from.parent_action->skillaction_data->damage_effectiveness_rate >=
           rate(*std::ranges::max_element(actions, {}, rate)) / 2;
  }

  static Match MatchOf(const Watched& each, const fight_skill_subaction& from, const fight_actor* causer) {
    if (each.skill == from.skill()) {
      // Of several things that one action has let loose, each announces itself.
      const bool isOther = each.action == from.parent_action && causer != each.announcer;
      return !IsMain(from) ? Match::None : isOther ? Match::SameCast : Match::SameSkill;
    }
    const fight_actor* caster = from.caster();
    if (caster != each.caster) {
      // A minion's attacks are its own.
      const bool isMinion = dynamic_cast<const fight_actor_animate*>(caster) != nullptr;
      return caster && !isMinion && caster->spawner() == each.caster ? Match::SameCast : Match::None;
    }
    const std::string_view blow = Signs::BlowOf(*from.skill());
    if (!each.skill && blow.starts_with(each.blow)) return Match::SameSkill;
    return blow == each.blow ? Match::SameCast : Match::None;
  }

  // Of several grounds that one thing reddens in turn, whoever stands across two is struck for the first.
  bool WasWarnedInTime(const Rect& body, const fight_actor* by) const {
    return std::ranges::any_of(watched, [&](const Watched& each) {
      return each.IsRed() && each.announcer == by && IsFresh(each) && each.Reaches(body, kMetres) &&
             now - each.sign.since >= kToAnswer;
    });
  }

  void OnStruck(fight_actor_animate& hero, fight_skill_subaction& from, const fight_actor* causer) {
    const Rect body = hero.colliderholder->hurtCollision()->Bounds();
    if (trial == SignTrial::Heeded) {
      if (Orders().shouldHeroMoveToDestination(&hero) || Orders().tappedTarget()) return;
      for (Watched& each : watched) {
        const bool isIts = IsFresh(each) && each.Reaches(body) && MatchOf(each, from, causer) != Match::None;
        if (isIts && Contains(each.back, &hero)) Lie(each, "is walked into by who had left it", 0);
      }
      return;
    }
    const bool isRed = std::ranges::any_of(
        watched, [&](const Watched& each) { return each.IsRed() && IsFresh(each) && each.Reaches(body, kMetres); });
    Watched* nearest = nullptr;
    for (Watched& each : watched) {
      const Match match = MatchOf(each, from, causer);
      if (match == Match::None) continue;
      if (each.sign.asks == Question::GoThere) {
        const float x = hero.Position().x;
        if (match == Match::SameSkill && IsFresh(each) && each.ground.x < x && x < each.ground.XMax())
          Lie(each, "leads into the blow", 0);
      } else if (each.Reaches(body, kMetres)) {
        if (each.struck == kNever) each.struck = now, each.isWarnedElsewhere = isRed;
        // What puts up its red ground itself tells exactly how long one could see it.
        const float shown = now - each.sign.since;
        if (each.IsRed() && causer && causer == each.announcer && shown > kGlimpse && shown < kToAnswer &&
            !WasWarnedInTime(body, causer))
          Lie(each, "comes too late", shown);
        if (each.skill == from.skill() && !isRed) each.stillStruck = now;
      } else if (match == Match::SameSkill && IsFresh(each) && !(each.followed && each.followed->isDead)) {
        if (!nearest || each.Beyond(body) < nearest->Beyond(body)) nearest = &each;
      }
    }
    if (nearest && !isRed) Lie(*nearest, "is struck beside", nearest->Beyond(body));
  }

  bool IsFresh(const Watched& each) const { return !each.IsOver() || now < each.over + kSeconds; }

  void Judge(Watched& each) {
    if (trial == SignTrial::Heeded || each.sign.asks == Question::GoThere || each.hasFallen) return;
    // Whoever comes later tells nothing about it.
    if (each.manned < kSeconds) return;
    if (each.struck != kNever) {
      if (each.struck > each.over + kSeconds && !each.isWarnedElsewhere)
        Lie(each, "goes before the blow", each.struck - each.over);
      if (each.IsRed() && each.stillStruck > each.over + kSeconds)
        Lie(each, "goes before the blow is over", each.stillStruck - each.over);
    } else if (each.isHandedOn || each.sign.asks == Question::Break || each.held > each.over - kLongestRun) {
      return;
    } else if (each.calledOff == kNever || each.calledOff > each.over + kSeconds) {
      Lie(each, "announces nothing", each.over - each.sign.since);
    } else if (each.over > each.calledOff + kSeconds) {
      Lie(each, "stays though the blow is called off", each.over - each.calledOff);
    }
  }

  void Trouble(const fight_manager& fight) {
    if (trial == SignTrial::Slowed) {
      for (fight_actor_animate* monster : fight.actors->GetMonstersAliveOfLayer(MonsterLayer::All_Except_Sleep)) {
        if (monster->GetStatCoeff(CoeffName::AttackSpeedDebuff) > kSlow / 2)
          monster->AddStatCoeff(CoeffName::AttackSpeedDebuff, kSlow);
      }
    }
    for (Watched& each : watched) {
      if (trial == SignTrial::Felled && !each.IsOver() && now > each.sign.since + kFellAfter) Fell(fight, each);
      if (each.stunAt == kNever || now < each.stunAt) continue;
      each.stunAt = kNever;
      auto* caster = dynamic_cast<fight_actor_animate*>(each.sign.caster.Get());
      if (!fight_actor::IsAlive(caster)) continue;
      constexpr auto kStun = StatusEffectType::Stun;
      caster->AddStatusEffect(nullptr, nullptr, kStun, {kStun, {}, kStunSeconds}, false);
      if (each.sign.asks == Question::Stun && !caster->isStunned) Lie(each, "is over somebody who can't be stunned", 0);
    }
  }

  // Somebody over whom a shield or an arrow hangs.
  static void Fell(const fight_manager& fight, const Watched& each) {
    auto* hero = dynamic_cast<fight_actor_animate_character_hero*>(each.sign.above.Get());
    if (hero && !hero->isDead && fight.actors->GetMainHeroesAlive().size() > 2) hero->Suicide();
  }

  // One into the middle of each ground, and one close to either side.
  void PlacePickets(const fight_manager& fight) {
    Actors pickets = fight.actors->GetMainHeroesAlive();
    pickets.erase_if([this](const fight_actor* hero) {
      return std::ranges::any_of(watched, [&](const Watched& each) { return IsFresh(each) && each.followed == hero; });
    });
    if (pickets.empty()) return;
    const Rect field = fight.play_area_rect();
    const float half = pickets[0]->colliderholder->hurtCollision()->Bounds().width / 2;
    size_t next = 0;
    const auto place = [&](float x) {
      if (next >= pickets.size() || x < field.x || x > field.XMax()) return;
      fight_actor_animate* hero = pickets[next++];
      const Vec3 at = hero->Position();
      hero->GetNode().SetWorldPosition({conduct::ReachableX(*hero, x), at.y, at.z});
    };
    const auto isRed = [&](float x) {
      const Rect body{x - half, field.y, 2 * half, 1};
      return std::ranges::any_of(
          watched, [&](const Watched& each) { return each.IsRed() && IsFresh(each) && each.Reaches(body, kMetres); });
    };
    for (const Watched& each : watched) {
      if (!IsFresh(each) || (!each.IsRed() && each.sign.asks != Question::GoThere)) continue;
      const float from = std::max(each.ground.x, field.x), to = std::min(each.ground.XMax(), field.XMax());
      place((from + to) / 2);
      if (!each.IsRed()) continue;
      for (const float x : {each.ground.x - half - kBesideRed, each.ground.XMax() + half + kBesideRed}) {
        if (!isRed(x)) place(x);
      }
    }
    const bool isLeft = static_cast<int>(now / kSecondsAtWall) % 2 == 0;
    while (trial == SignTrial::AtWalls && next < pickets.size()) place(isLeft ? field.x + half : field.XMax() - half);
  }

  const SignTrial trial;
  SignReader player{true};
  std::mt19937 chance;
  SignFindings& findings;
  std::vector<Watched> watched;
  float now = 0;
};

}  // namespace

void WatchSigns(Node& host, SignTrial trial, SignFindings& findings) { host.Add<SignWitness>(trial, findings); }
