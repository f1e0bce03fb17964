#include "Scenes/fight/skills/kit/Field.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <stdexcept>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Core/Random.h"
#include "Engine/Draw/Camera.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

float Step() { return FightContext::Step(); }

float ShareOfStep(float share) { return 1 - std::pow(1 - engine::Clamp01(share), 60 * Step()); }

bool Playing() { return fight_manager::ins->IsPlaying(); }

bool FightIsDone() { return fight_manager::ins->isFightDone(); }

Rect PlayArea() { return fight_manager::ins->play_area_rect(); }

Vec3 Ground(float x) { return {x, fight_manager::ins->ground_y(), fight_manager::ins->play_area_z()}; }

Rect Column(float x, float width) {
  const Rect area = PlayArea();
  return {x - width / 2, area.y, width, area.height};
}

Vec3 OnPlayPlane(Vec3 point) {
  const Vec3 eye = fight_manager::ins->stage->fight_camera->GetNode().WorldPosition();
  const float depth = fight_manager::ins->play_area_z();
  if (point.z == eye.z) return {point.x, point.y, depth};
  return engine::LerpUnclamped(eye, point, (depth - eye.z) / (point.z - eye.z));
}

Vec2 Direction(Vec2 vector) {
  const float length = glm::length(vector);
  return length > 1e-5f ? vector / length : Vec2(0);
}

float X(const fight_actor* actor) { return actor->Position().x; }

const CollisionInfo& HurtShape(const fight_actor* actor) {
  const CollisionInfo* shape = actor->colliderholder->hurtCollision();
  if (!shape) throw std::logic_error(actor->GetNode().Path() + " has no hurt shape");
  return *shape;
}

Vec2 HurtCenter(const fight_actor* actor) { return HurtShape(actor).Center(); }

Vec2 BodyCenter(const fight_actor* actor) {
  const CollisionInfo* body = actor->colliderholder ? actor->colliderholder->moveCollision() : nullptr;
  return body ? body->Center() : Vec2(actor->Position());
}

Vec3 BoneToWorld(const fight_actor& actor, const engine::Bone& bone) { return actor.BonePosToWorldPos(bone); }

Vec3 SlotPosition(const fight_actor* actor, SlotType slot) {
  const Node* node = actor->GetSlot(slot);
  return node ? node->WorldPosition() : actor->Position();
}

bool IsGone(const fight_actor* actor) { return fight_actor::IsInvalid(actor); }

Actors HeroesIn(Rect area, HeroLayer layers) {
  return fight_manager::ins->actorSearcher->Find_InsideRect_Heroes(area, layers);
}

Actors MonstersIn(Rect area, MonsterLayer layers) {
  return fight_manager::ins->actorSearcher->Find_InsideRect_Monsters(area, layers);
}

Actors Touching(Actors actors, const CollisionInfo& shape) {
  actors.erase_if([&](const auto* actor) { return IsGone(actor) || !shape.CheckCollision(&HurtShape(actor)); });
  return actors;
}

Actors MainHeroes() { return fight_manager::ins->actors->GetMainHeroes(); }

Actors MainHeroesAlive() { return fight_manager::ins->actors->GetMainHeroesAlive(); }

fight_actor_animate* RandomHero() {
  const Actors heroes = MainHeroesAlive();
  return heroes.empty() ? nullptr : heroes[engine::Random::Range(0, static_cast<int>(heroes.size()))];
}

void KnockBack(fight_actor_animate* actor, float signedDistance, float seconds) {
  if (!actor->physics) return;
  actor->physics->BlockMove(true, false, seconds);
  actor->physics->SetVelocityXByDistance(signedDistance, seconds, true);
}

Use<FxElement> Fx(const Template* prefab, Vec3 position, FxOptions options) {
  if (!prefab) return {};
  Node& node = fight_manager::ins->prefabVarietyPooler->Obtain(prefab, position, false);
  auto* effect = node.Get<FxElement>();
  if (auto* sizeSetter = options.width ? node.Get<FxSizeSetter>() : nullptr) sizeSetter->SetWidth(*options.width);
  // A pooled copy would still face the way it did last time.
  if (effect) effect->SetDirection(options.direction.value_or(1));

  const Use<FxElement> use = effect;
  node.SetActive(true);
  if (options.follow) FollowObject::AttatchAndFollow(node, options.follow, true, false);
  if (use && !use->isPlaying()) use->Play();
  return use;
}

void Sfx(const engine::SoundClip* clip) {
  if (clip && Main::ins()) Main::ins()->Sound->Play_SFX(clip);
}

void Shake(float force) { fight_manager::ins->ShakeCamera(force); }
