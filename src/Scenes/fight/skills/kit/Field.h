#pragma once

#include <optional>

#include "Scenes/fight/core/FightTypes.h"

namespace engine {
class Bone;
struct SoundClip;
}  // namespace engine

class CollisionInfo;
class FxElement;
enum class SlotType;

// The fight as an attack sees it: the floor, who stands where, and what is seen and heard. Each of these is short for
// an operation of the fight's managers, and needs a fight. Lists are copies, since a hit may kill.

// This frame's seconds of fight time; 0 in a pause.
float Step();
// What compounds from frame to frame is given as its share of a sixtieth of a second. Answers that of this frame, which
// is less in slow motion and none in a pause.
float ShareOfStep(float share);
bool Playing();
// Won or lost.
bool FightIsDone();

Rect PlayArea();
// On the ground line, at the play area's depth.
Vec3 Ground(float x);
// From the ground to the top of the play area.
Rect Column(float x, float width);
// Where the line from the camera through that point meets the plane in which the fight takes place.
Vec3 OnPlayPlane(Vec3 point);
// 1 or -1; 0 counts as right.
constexpr float Side(float dx) { return dx < 0 ? -1 : 1; }
// Of length 1, or zero for what is too short to have a direction.
Vec2 Direction(Vec2 vector);

float X(const fight_actor* actor);
const CollisionInfo& HurtShape(const fight_actor* actor);
Vec2 HurtCenter(const fight_actor* actor);
// Of the shape that it moves with; without one, where it stands.
Vec2 BodyCenter(const fight_actor* actor);
Vec3 BoneToWorld(const fight_actor& actor, const engine::Bone& bone);
// Where that slot of its skin is; without one, where it stands.
Vec3 SlotPosition(const fight_actor* actor, SlotType slot);
// Missing, dead or asleep.
bool IsGone(const fight_actor* actor);

// The valid ones whose hurt shape reaches into it.
Actors HeroesIn(Rect area, HeroLayer layers = HeroLayer::Main);
Actors MonstersIn(Rect area, MonsterLayer layers = MonsterLayer::All_Except_Sleep);
Actors Touching(Actors actors, const CollisionInfo& shape);
Actors MainHeroes();
Actors MainHeroesAlive();
// One of the main heroes that live; none when all are down.
fight_actor_animate* RandomHero();

// It cannot walk meanwhile.
void KnockBack(fight_actor_animate* actor, float signedDistance, float seconds = 0.5f);

struct FxOptions {
  std::optional<float> width;      // of the area that it shows
  std::optional<float> direction;  // 1 or -1
  Node* follow = nullptr;          // it keeps its distance to that
};

// Taken from the fight's pool and played. Without a template or a clip these do nothing.
Use<FxElement> Fx(const Template* prefab, Vec3 position, FxOptions options = {});
void Sfx(const engine::SoundClip* clip);
void Shake(float force);
