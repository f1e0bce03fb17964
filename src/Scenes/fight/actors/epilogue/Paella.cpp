/*
 * Prepares the cast of one boss fight: the boss, her clappers, her footlights and the audience.
 * Each Initialize runs the base's and adds what is particular to that actor, such as an immunity,
 * a borrowed skin or a hop to a landing place. A clapper counts down a delay before its skill's
 * condition lets it cast. The audience is a single object of the fight, found through a fight
 * variable, that plays one animation on all its figures together.
 */
#include "Scenes/fight/actors/epilogue/Paella.h"

#include "Data/Stages/FloorStyle.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Field.h"

using Audiences = fight_actor_inanimate_epilogue_paellaAudiences;
using Clapper = fight_actor_animate_character_monster_epilogue_paellaFigure;
using Footlight = fight_actor_animate_character_monster_epilogue_paellaFireOrb;
using Saffron = fight_actor_animate_character_monster_epilogue_paella;

DESCRIBE(fight_actorcomp_optional_epilogue_paellaAnimationController, BlendTracks);

DESCRIBE(fight_actor_animate_character_monster_epilogue_paella, fight_actor_animate_character_monster_boss,
         animationController);

void Saffron::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun});
}

Vec3 Saffron::GetWeaponTipPos() const { return SlotPosition(this, SlotType::Slot_Body); }

DESCRIBE(fight_actor_animate_character_monster_epilogue_paellaFigure, fight_actor_animate_character_monster,
         awakeDelayField);

// Holds this skill back until Update_Playing has set awakeDone. A caster that is not a clapper
// never meets the condition.
CAST_CONDITION(OfAnybody([](fight_actor& caster) {
                 const auto* clapper = dynamic_cast<Clapper*>(&caster);
                 return clapper && clapper->awakeDone;
               }),
               "monster_epilogue_paellaFigure_default_000");

void Clapper::Initialize(const Value& value) {
  const auto data = value.AsShared<const InitData>();
  // Has to come before the base Initialize, so that the base already finds the borrowed skin.
  // Without data or a prefab, the skin manager keeps the one it has.
  if (data && data->skinPrefab) skinManager()->skinPrefab = data->skinPrefab;
  fight_actor_animate_character_monster::Initialize(value);
  MakeImmune(Immunity::Permanent, {StatusEffectType::Taunt});
  awakeDone = false;
  awakeTimer = 0;
}

void Clapper::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  if (awakeDone) return;
  awakeTimer += Step();
  // With a delay of 1 and steps of 0.4, the third update reaches 1.2 and ends the wait. A delay of
  // 0 still takes one update. Once done, it stays so until the next Initialize.
  awakeDone = awakeTimer >= awakeDelayField.GetValue(this);
}

DESCRIBE(fight_actor_animate_character_monster_epilogue_paellaFireOrb, fight_actor_animate_character_monster, timer,
         awakeTimeField);

void Footlight::Initialize(const Value& value) {
  constexpr float kFlight = 0.5f;
  fight_actor_animate_character_monster::Initialize(value);
  const auto data = value.AsShared<const InitData>();
  const Vec3 from = Position();
  // Without a landing place of its own, it comes down within 1 of where it stands: from x = 3,
  // somewhere between 2 and 4.
  const float landingX = data ? data->landTargetX : from.x + engine::Random::Range(-1.0f, 1.0f);
  // The cast is unchecked, so its prefab must carry the newton physics.
  static_cast<fight_actorComp_physics_newton&>(*physics).MoveParabolasUntilGrounded(from, Ground(landingX), kFlight,
                                                                                    false);
}

DESCRIBE(fight_actor_inanimate_epilogue_paellaAudiences, fight_actor_inanimate_impl, animations);

Audiences* Audiences::Get_Instance() { return OncePerFight(PaellaAudiencesKey, "object_epilogue_paellaAudiences"); }

void Audiences::Initialize(const Value& value) {
  fight_actor_inanimate_impl::Initialize(value);
  for (const auto& figure : animations) {
    // Comes first, since the helper is asked for its animations right after.
    figure->FindAndInitialize();
    // The guests of old among them have been fed.
    if (figure->IsAnimationExists("Face_happy")) figure->SetAnimation("Face_happy", {.track = 1, .loop = true});
  }
  // The same key that Get_Instance looks under, so the audience can be found however it was
  // spawned.
  fight_manager::ins->globalVar->Set(PaellaAudiencesKey, this);
  PlayAnimation(initialAnimationName());
}

std::string_view Audiences::initialAnimationName() const {
  const data_floorstyle_element* floor = fight_manager::ins->fightData->floorStyle;
  // A floor without a style counts as an ordinary one.
  return floor && floor->isBoss ? "Light_Idle" : "Normal_Idle";
}

void Audiences::PlayAnimation(std::string_view anim_name) {
  for (const auto& figure : animations) figure->SetAnimation(anim_name, {.loop = true});
}

void Audiences::OnUpdate() {
  fight_actor_inanimate_impl::OnUpdate();
  // The helpers are driven from here, on the fight's step.
  for (const auto& figure : animations) figure->OnUpdate(Step());
}

// Keeps those whose bodies end at the lower edge of the picture down there, also in a window that shows more ground.
class AtLowerEdge : public Component {
 public:
  FIELDS(Component);

  void Frame() override {
    constexpr float kDesignedHeight = 9.0f / 16;
    const Rect seen = fight_manager::ins->stage->GetWorldCameraRect();
    // At 16 wide the design shows 9 of height. If 12 are seen, the surplus of 3 is split between
    // top and bottom, so they move down by 1.5. If only 8 are seen, the difference is positive and
    // min keeps them at 0.
    GetNode().SetLocalPosition({0, std::min(0.0f, seen.width * kDesignedHeight - seen.height) / 2, 0});
  }
};
REGISTER_CLASS(AtLowerEdge);
