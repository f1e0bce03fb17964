/*
 * Decides whether a tap means a monster or a place, and keeps the resulting orders. A tap or drag
 * first drops the old orders and releases the old target; then the heroes are either set upon a
 * monster or each given a place in heroesToMove. Entries leave that list when a hero arrives, dies
 * or is set upon a monster. A target and places can exist together, and then the places come
 * first.
 */
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <limits>

#include "Engine/Animation/Skeleton.h"
#include "Presentation/Effects/EffectLoader.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/CrowdStagger.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/core/markers/fight_marker_moveTargetHandler.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/warnings/RedGround.h"
#include "Scenes/fight/skills/warnings/Signs.h"

namespace {

// Kept on the hero itself, so SentAt can be answered without the holder and still holds after the
// order is gone.
const ActorVar<float> kSentAt{"SentAt"};

fight_marker_moveTargetHandler& OrderMarkers() { return *fight_manager::ins->input->MoveTargetHandler; }

// Not one who sleeps behind those that fight.
bool CanBeTapped(const fight_actor_animate& someone) {
  // Somebody who is no monster has no canTap to ask. The collider checks also protect PictureOf,
  // which reads the bounds without testing for null.
  const auto* monster = dynamic_cast<const fight_actor_animate_character_monster*>(&someone);
  return !fight_actor::IsInvalid(&someone) && (!monster || monster->canTap) && someone.colliderholder &&
         someone.colliderholder->moveCollision();
}

// The body, where it is drawn.
Rect PictureOf(const fight_actor_animate& monster) {
  Rect body = monster.colliderholder->moveCollision()->Bounds();
  const Vec2 aside = CrowdStagger::PlaceOf(monster);
  body.x += aside.x;
  body.y += aside.y;
  return body;
}

constexpr float kThumb = 1.2f;  // nine millimetres on a phone

// A tap close to somebody means somebody, also at the top of a hop or on the health bar; below the line on which all
// stand it means the ground. Whoever is large needs no room beside them to be hit.
Rect Around(const Rect& picture, float least) {
  constexpr float kAbove = 0.9f;
  // With the ground at 0, a figure 1 wide and 2 high standing on it, and a least width of 1.8, the
  // area is 1.8 wide and reaches from 0 to 2.9. A figure only 0.5 high is treated as 1.2 high, so
  // its area ends at 2.1.
  const float bottom = std::max(picture.y, fight_manager::ins->ground_y());
  const float top = picture.y + std::max(picture.height, kThumb) + kAbove;
  return Rect::Around(Vec2(picture.Center().x, (bottom + top) / 2), Vec2(std::max(picture.width, least), top - bottom));
}

bool IsDrawnAt(const fight_actor& someone, Vec2 tap) {
  const Vec3 point{tap, someone.Position().z};
  return std::ranges::any_of(someone.GetNode().GetAllBelow<engine::Skeleton>(),
                             [&](engine::Skeleton* figure) { return figure->IsDrawnAt(point); });
}

// Many a thing of the guests' has a face, but nobody can strike it: a lid says so.
void AnswerForThings(Vec2 tap) {
  // The effect is looked up once, on the first call, and kept. At most one lid is shown for a tap,
  // on the first thing that matches.
  static const Template* const kLid = EffectLoader::GetEffectPrefab("public/lid");
  for (const auto* thing : fight_manager::ins->GetNode().GetAllBelow<fight_actor_inanimate_character_object>()) {
    if (thing->team != fight_actor::Team::Monster || fight_actor::IsInvalid(thing) || !IsDrawnAt(*thing, tap)) continue;
    Fx(kLid, {tap, thing->Position().z});
    return;
  }
}

// Whoever flees taps the ground beside somebody, or before their feet. Then only a tap that meets a figure means it; at
// other times a thumb may miss by a little. Before whoever fills the stage there is no other ground to walk on.
bool Means(Vec2 tap, const fight_actor_animate& monster, bool isWayOut) {
  // Take a figure 1 wide and a tap 0.7 beside its middle at chest height. Normally the area
  // reaches 0.9 to each side and the tap hits; on a way out it reaches 0.6, so the tap means the
  // ground.
  constexpr float kReach = 1.8f, kLarge = 2, kStage = 5, kFeet = 0.25f, kKnees = 1;
  const Rect picture = PictureOf(monster);
  const bool isLarge = picture.width >= kLarge, isOnBar = tap.y > picture.YMax();
  const bool isAtFeet = tap.y < fight_manager::ins->ground_y() + (isLarge ? kKnees : kFeet);
  // Whoever is at least 5 wide is also large, so for them a tap less than 1 above the ground line
  // means the ground, way out or not.
  if (isAtFeet && (isWayOut || picture.width >= kStage)) return false;
  if (!isWayOut) return Around(picture, kReach).Contains(tap);
  // On a way out the box is enough for a small figure. A large one has much empty space in its
  // box, so the tap must also touch the drawing or lie above the body, where the bar is.
  return Around(picture, kThumb).Contains(tap) && (!isLarge || isOnBar || IsDrawnAt(monster, tap));
}

}  // namespace

// Of those under the finger, the one whose middle is nearest. A sign over somebody is a part of them.
fight_actor_animate* fight_input_heroActionInfoHolder::MonsterAt(Vec2 tap) {
  constexpr float kSignReach = 0.8f;
  fight_actor_animate* nearest = nullptr;
  float least = std::numeric_limits<float>::max();
  // Figures and signs compete by the same distance. The comparison is strict, so of two equally
  // near the first one found stays.
  const auto consider = [&](fight_actor_animate& monster, Vec2 middle) {
    const float distance = glm::distance(middle, tap);
    if (distance < least) nearest = &monster, least = distance;
  };
  const bool isWayOut = RedGround::IsWayOut(tap.x);
  for (fight_actor_animate* each : fight_manager::ins->actors->GetAllMonstersAlive()) {
    if (CanBeTapped(*each) && Means(tap, *each, isWayOut)) consider(*each, PictureOf(*each).Center());
  }
  // Signs are tried even if Means turned their wearer down, so a tap within 0.8 of a sign's middle
  // can still pick somebody whose body was missed. A sign above nobody, or above someone who is no
  // monster, fails the cast and is passed over.
  for (const Signs::Sign& sign : Signs::Get().Latest()) {
    auto* wearer = dynamic_cast<fight_actor_animate_character_monster*>(sign.above.Get());
    if (!wearer || !sign.IsStanding() || !CanBeTapped(*wearer)) continue;
    if (const Vec2 middle = sign.Middle(); glm::distance(middle, tap) < kSignReach) consider(*wearer, middle);
  }
  return nearest;
}

void fight_input_heroActionInfoHolder::OnTapped(Vec2 tapped_world_pos) {
  tappedWorldPos = tapped_world_pos;
  heroesToMove.clear();
  WrapupTappedCharacter();
  if (fight_actor_animate* character = MonsterAt(tapped_world_pos)) {
    OnTappedCharacter(*character);
    // This must follow OnTappedCharacter, which removes each hero's order and would wipe out the
    // ways given here.
    if (RedGround::IsWayOut(tapped_world_pos.x)) LeadPastRedGround(tapped_world_pos);
    return;
  }
  OnTappedPosition(tapped_world_pos);
  AnswerForThings(tapped_world_pos);
}

void fight_input_heroActionInfoHolder::OnTappedCharacter(fight_actor_animate& character) {
  // Falls back to the tapped place, which OnTapped stored before it looked for a monster.
  if (!dynamic_cast<fight_actor_animate_character_monster*>(&character) || fight_actor::IsInvalid(&character)) {
    return OnTappedPosition(tappedWorldPos);
  }
  OrderMarkers().HideAll();
  _tappedTarget = &character;
  fight_utils::Mark_TappedTarget_Character(&character);
  character.OnTapped();
  for (fight_actor_animate* hero : fight_manager::ins->actors->GetMainHeroes()) {
    hero->control->SetOpponentManually(&character, /*cancelDefaultSkill=*/true, /*refreshIfTargetDead=*/true);
    StopHeroFromMovingToTappedPos(hero);
  }
}

// In a crowd somebody stands on every free spot. Tapped there, they are a way out and a target at once.
void fight_input_heroActionInfoHolder::LeadPastRedGround(Vec2 pos) {
  const Vec2 place = fight_manager::ins->ClampWorldPosToPlayArea({pos, 0});
  for (fight_actor_animate* hero : fight_manager::ins->actors->GetMainHeroesAlive()) {
    // Order is used and not Send, because Send would give up the opponent that was just set by
    // hand. The hero walks first and keeps its target.
    if (RedGround::IsOnWay(*hero, place.x)) Order(*hero, place);
  }
}

void fight_input_heroActionInfoHolder::OnTappedPosition(Vec2 pos) {
  const Vec2 place = fight_manager::ins->ClampWorldPosToPlayArea({pos, 0});
  for (fight_actor_animate* hero : fight_manager::ins->actors->GetMainHeroesAlive()) Send(*hero, place);
}

void fight_input_heroActionInfoHolder::OnDragEnd(Vec2 drag_begin_pos, Vec2 drag_end_pos) {
  heroesToMove.clear();
  WrapupTappedCharacter();
  for (const auto& [hero, place] : GetHeroTargetPosDict({drag_begin_pos, 0}, {drag_end_pos, 0})) Send(*hero, place);
}

auto fight_input_heroActionInfoHolder::GetHeroTargetPosDict(Vec3 from, Vec3 to) -> const std::vector<HeroPlace<Vec3>>& {
  targetDictCache.clear();
  const Actors party = fight_manager::ins->actors->GetMainHeroesAlive();
  // One hero goes to the middle of the line. This case also keeps the division by party size minus
  // one away from zero; an empty party skips the loop and gives an empty list.
  if (party.size() == 1) {
    targetDictCache.push_back({party.front(), (from + to) / 2.f});
    return targetDictCache;
  }
  for (size_t i = 0; i < party.size(); ++i) {
    // Three heroes on a drag from x 0 to 6 have a gap of 3 and stand at 6, 3 and 0. Dragged the
    // other way the gap is negative and the first hero is still where the finger lifted. All take
    // the height of the drag's end.
    const float gap = (to.x - from.x) / static_cast<float>(party.size() - 1);
    targetDictCache.push_back({party[i], {to.x - gap * static_cast<float>(i), to.y, 0}});
  }
  return targetDictCache;
}

void fight_input_heroActionInfoHolder::Send(fight_actor_animate& hero, Vec2 place) {
  // A new place ends the choice of opponent made by an earlier tap.
  hero.control->SetOpponentAutomatically();
  Order(hero, place);
}

void fight_input_heroActionInfoHolder::Order(fight_actor_animate& hero, Vec2 place) {
  // Removing the old entry first keeps the rule of one order for each hero, on which OrderOf
  // relies when it returns the first match.
  std::erase_if(heroesToMove, [&](const auto& order) { return order.hero.Get() == &hero; });
  heroesToMove.push_back({&hero, {RedGround::Beside(hero, place.x), place.y}});
  hero.actor_variables.Set(kSentAt, fight_manager::ins->time->fightTimeSinceFightStart);
}

float fight_input_heroActionInfoHolder::SentAt(const fight_actor& hero) { return hero.actor_variables.Get(kSentAt); }

void fight_input_heroActionInfoHolder::StopHeroFromMovingToTappedPos(const fight_actor* hero) {
  std::erase_if(heroesToMove, [hero](const auto& order) { return order.hero.Get() == hero; });
  OrderMarkers().HideCharacter(hero);
  // The mark at the tapped place is shared, so it stays until the last hero has no order left.
  if (heroesToMove.empty()) OrderMarkers().HideTapped();
}

auto fight_input_heroActionInfoHolder::OrderOf(const fight_actor* hero) const -> const HeroPlace<Vec2>* {
  // The result points into heroesToMove and must not be kept across a change to that list.
  for (const auto& order : heroesToMove) {
    if (order.hero.Get() == hero) return &order;
  }
  return nullptr;
}

Vec2 fight_input_heroActionInfoHolder::GetTargetGotoPos(const fight_actor* hero) const {
  const auto* order = OrderOf(hero);
  return order ? order->place : Vec2(hero->Position());
}

bool fight_input_heroActionInfoHolder::shouldHeroMoveToDestination(const fight_actor* hero) const {
  const auto* order = OrderOf(hero);
  // A stunned or frozen hero keeps its order and goes on walking once it is free.
  return order && !order->hero->isStunned && !order->hero->isFreezed();
}

void fight_input_heroActionInfoHolder::OnMonsterDied(const fight_actor* monster) {
  // Drops the reference alone; the release calls belong to WrapupTappedCharacter.
  if (_tappedTarget.Get() == monster) _tappedTarget = nullptr;
}

void fight_input_heroActionInfoHolder::WrapupTappedCharacter(const fight_actor* target) {
  if (_tappedTarget.Get() == target) WrapupTappedCharacter();
}

void fight_input_heroActionInfoHolder::WrapupTappedCharacter() {
  // The member is emptied before the monster is told, so a call that comes back here from
  // OnReleaseTapped finds nothing to release.
  fight_actor_animate* target = std::exchange(_tappedTarget, nullptr);
  if (!target) return;
  target->OnReleaseTapped();
  fight_utils::UnMark_TappedTarget_Character(target);
}

fight_actor_animate* fight_input_heroActionInfoHolder::tappedTarget() const {
  // The reference itself is kept, so a target that becomes valid again counts again.
  return fight_actor::IsInvalid(_tappedTarget.Get()) ? nullptr : _tappedTarget.Get();
}

auto fight_input_heroActionInfoHolder::currentMode() const -> Mode {
  // After LeadPastRedGround there are both orders and a target. The mode is then MoveToPosition
  // until the last order is gone, and MonsterTapped from then on.
  if (!heroesToMove.empty()) return Mode::MoveToPosition;
  return tappedTarget() ? Mode::MonsterTapped : Mode::None;
}
