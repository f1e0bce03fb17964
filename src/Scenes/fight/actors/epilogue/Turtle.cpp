/*
 * Runs a fight on a floor that burns. Small turtles lay fire along their way, the fire area keeps
 * it as ranges and fits a flame effect to each, and the giant turtle is fought against the clock
 * of his control script. The small turtles reach the area through Get_Instance, and it registers
 * itself under the same key in Initialize. Ranges are the truth and effects only follow them, once
 * in each playing update.
 */
#include "Scenes/fight/actors/epilogue/Turtle.h"

#include <algorithm>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/control/epilogue/Turtle.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

using FireArea = fight_actor_inanimate_epilogue_giantTurtleFireArea;
using GiantTurtle = fight_actor_animate_character_monster_epilogue_giantTurtle;
using SmallTurtle = fight_actor_animate_character_monster_epilogue_smallTurtle;

DESCRIBE(fight_actor_inanimate_epilogue_giantTurtleFireArea, fight_actor_inanimate_character_object,
         damageAreaFxPrefab);

FireArea* FireArea::Get_Instance() {
  return OncePerFight(Epilogue_GiantTurtleFireArea, "object_epilogue_giantTurtleFireArea");
}

void FireArea::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  const Rect area = PlayArea();
  // Built anew for each use, as its bounds come from the play area. The old flames go with the old
  // ranges.
  rangeManager.emplace(area.x, area.XMax(), Ground(0).y, area.height);
  areaFxs.clear();
  fight_manager::ins->globalVar->Set(Epilogue_GiantTurtleFireArea, this);
  skill->CastSkill(skill->GetSkill("object_epilogue_giantTurtleFireArea_default_000"), nullptr, true);
}

void FireArea::OnFightFinished(bool playerWin) {
  fight_actor_inanimate_character_object::OnFightFinished(playerWin);
  // After a defeat the flames stay on show. After a win they do not come back, although the ranges
  // remain, because only Update_Playing draws them.
  if (playerWin) areaFxs.clear();
}

void FireArea::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  rangeManager->DebugRenderRange(Ground(0).z);
  const std::vector<Rect>& ranges = GetRects();
  // Flames belong to ranges by index, not by identity. When three ranges become two, the last
  // entry is dropped and the others move to fit whatever range now has their index.
  areaFxs.resize(ranges.size());
  for (size_t i = 0; i < ranges.size(); ++i) {
    // Only a changed range touches its effect. A new entry still has its default Rect, which
    // differs from a real range and so gets shown.
    if (areaFxs[i].shown != ranges[i]) ShowRange(areaFxs[i], ranges[i]);
  }
}

void FireArea::ShowRange(Flames& flames, const Rect& range) const {
  // Noted even if no effect comes of it, so a failed one is tried again only when the range
  // changes.
  flames.shown = range;
  const Vec3 middle = Ground(range.Center().x);
  if (flames.effect) {
    flames.effect.MoveTo(middle);
    if (flames.size) flames.size->SetWidth(range.width);
  } else if (const Use<FxElement> effect = Fx(damageAreaFxPrefab, middle, {.width = range.width})) {
    flames.effect = effect;
    // May be none; then the effect still moves with its range but keeps the width it was made
    // with.
    flames.size = effect->GetNode().Get<FxSizeSetter>();
  }
}

DESCRIBE(fight_actor_animate_character_monster_epilogue_giantTurtle, fight_actor_animate_character_monster_boss);

void GiantTurtle::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  inputCleared = false;
  canTap = true;
  // Goes to the skin directly, because the actor's own SetDirection does nothing for an actor with
  // FixedType. Right of the centre he looks left, and the other way round.
  skinManager()->SetDirection(Side(PlayArea().Center().x - X(this)));  // the only time that he turns
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun});
}

void GiantTurtle::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster_boss::OnEnabled(initialized);
  if (initialized) TargetBone = AimedBone(*this, LookTargetBone);
}

float GiantTurtle::timelineTime() const {
  const auto* script = dynamic_cast<const fight_actorcomp_control_animate_epilogue_giantTurtle*>(control.Get());
  // Under another control the clock stands at 0, so a limit above 0 is not reached.
  return script ? script->GetCurrentTimelineTime() : 0;
}

float GiantTurtle::timeLimit() const {
  return fight_actorcomp_control_animate_epilogue_giantTurtle::GetEnrageTimeLimit();
}

bool GiantTurtle::IsInvalid() const {
  return timeLimitReached() || fight_actor_animate_character_monster_boss::IsInvalid();
}

void GiantTurtle::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  // With the target gone the bone is left where it last aimed.
  if (const fight_actor_animate* target = control->GetCurrentGotoTarget(); !IsGone(target)) TargetBone.Follow(target);
  // The limit stays reached from then on, so the flag is what makes the lines below run once.
  if (inputCleared || !timeLimitReached()) return;
  inputCleared = true;
  canTap = false;
  if (const auto& orders = fight_manager::ins->input->heroActionInfoHolder) orders->WrapupTappedCharacter(this);
}

DESCRIBE(fight_actor_animate_character_monster_epilogue_smallTurtle, fight_actor_animate_character_monster,
         OPTIONAL(fireFxPrefab), OPTIONAL(steamFxPrefab));

void SmallTurtle::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  // Must be cleared before SetOnFire, which returns at once for a turtle that is already burning.
  // One used again would otherwise get no new invincibility.
  isOnFire = false;
  SetOnFire();
  // Without this the first strip of fire would reach back to where the turtle stood in an earlier
  // use.
  positionXBefore = X(this);
  // It sets out towards the centre: 1 from the left half, -1 from the right half or from the exact
  // middle.
  const float direction = positionXBefore < PlayArea().Center().x ? 1 : -1;
  actor_variables.Set(Key_MoveDirection, direction);
  SetDirection(direction);
}

void SmallTurtle::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster::OnEnabled(initialized);
  // The flame starts here and not in SetOnFire; OnDisabled stops it, so that it does not outlast
  // this use.
  if (isOnFire) fireFx = Fx(fireFxPrefab, Position(), {.follow = &GetNode()});
}

void SmallTurtle::OnDisabled(bool initialized) {
  fight_actor_animate_character_monster::OnDisabled(initialized);
  fireFx.Stop();
}

void SmallTurtle::OnActorDying(fight_actor* death_instigator) {
  fight_actor_animate_character_monster::OnActorDying(death_instigator);
  SetOffFire();
}

void SmallTurtle::SetOnFire() {
  constexpr StatusEffectType kUntouchable = StatusEffectType::Invincible;
  if (isOnFire) return;
  isOnFire = true;
  // The id is kept because SetOffFire removes this one effect by it, and leaves other sources of
  // the same status alone.
  invincibleId =
      AddStatusEffect(this, this, kUntouchable, {kUntouchable, StatusEffectAccumulateType::Overwrite, 1000000}, false);
}

void SmallTurtle::SetOffFire() {
  // A turtle that was put out before it dies comes through here twice; the second time must not
  // steam.
  if (!isOnFire) return;
  isOnFire = false;
  RemoveStatusEffect(invincibleId, false);
  fireFx.Stop();
  Fx(steamFxPrefab, Position(), {.follow = &GetNode()});
}

void SmallTurtle::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  if (isOnFire && !isStunned && !IsGone(this)) LayFire();
}

// From where it stood in the last frame to where it stands now, whichever way it goes.
void SmallTurtle::LayFire() {
  // The exchange hands out the old place while storing the new one. The braces matter: the list
  // form of minmax returns values, where the two-argument form would return references to
  // temporaries.
  const auto [from, to] = std::minmax({std::exchange(positionXBefore, X(this)), X(this)});
  const float width = colliderholder->moveCollision()->Width();
  // Adds half the body's width on either side. A step from 2 to 2.5 with a width of 1 burns from
  // 1.5 to 3, and a turtle that stands still burns its own width.
  FireArea::Get_Instance()->AddRect(Column((from + to) / 2, to - from + width));
}
