/*
 * Draws the small things around an actor: the emoticon balloon, the marker of a destination and
 * the dish of a meal. The balloon is driven by animator triggers, the marker moves its icon late
 * in each frame, and the dish scales in and out through routines.
 */
#include "Scenes/town/actors/town_actor_props.h"

#include <cmath>

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/actors/town_actor_prefab.h"

DESCRIBE(town_actor_emoticon, Component, emoticon_animator);

void town_actor_emoticon::Play_Emoticon(std::string_view emoticon_id) {
  emoticon_animator->GetNode().SetActive(true);
  emoticon_animator->SetTrigger(emoticon_id);
}

void town_actor_emoticon::Stop_Emoticon(bool immediate) {
  if (!emoticon_animator) return;
  engine::Animator& animator = *emoticon_animator;
  if (immediate) return animator.GetNode().SetActive(false);
  if (animator.StateName(animator.LayerNumber("balloon")) == "enabled") animator.SetTrigger("off");
}

DESCRIBE(town_actor_movemarker, Component, sprite_icon, sprite_dash, height);

const engine::Sprite* town_actor_movemarker::NULL_ICON() { return engine::Sprite::Load("heroSD.null"); }

void town_actor_movemarker::SetIcon(const engine::Sprite* icon) { sprite_icon->sprite = icon ? icon : NULL_ICON(); }

void town_actor_movemarker::LateFrame() {
  animTime += Time::Delta();
  // A triangle wave between 0 and 0.1 that repeats every 0.4 seconds: at 0 s the icon is at full
  // height, at 0.2 s it is 0.1 lower, at 0.4 s it is back.
  const auto bob = static_cast<float>(0.1 - std::abs(std::fmod(animTime * 0.5, 0.2) - 0.1));
  sprite_icon->GetNode().SetLocalPosition({0, height - bob, 0});
  sprite_dash->size.y = height * 2;
}

DESCRIBE(town_actor_object_food, Component, foodType, scaleAnimDuration, appearCurve, disappearCurve,
         sortingLayerComponent);

void town_actor_object_food::Appear(const town_actor_prefab& parent) {
  sortingLayerComponent->Refresh(parent.skinManager->sortingLayerComponent);
  StartRoutine(ScaleAnim(&appearCurve, Vec3(0), initialScale));
}

void town_actor_object_food::Disappear() {
  // Otherwise a growth still under way would go on setting the scale against the shrinking.
  StopAllRoutines();
  StartRoutine(ShrinkAway());
}

Routine town_actor_object_food::ShrinkAway() {
  co_await ScaleAnim(&disappearCurve, initialScale, Vec3(0));
  GetNode().SetActive(false);
}

Routine town_actor_object_food::ScaleAnim(const engine::Curve* curve, Vec3 from, Vec3 to) {
  for (float t = 0; t <= scaleAnimDuration; t += Time::Delta()) {
    GetNode().SetLocalScale(engine::LerpUnclamped(from, to, curve->Evaluate(t / scaleAnimDuration)));
    co_await NextFrame();
  }
  // The loop's last step usually falls short of the full time, so the exact end scale is set here.
  GetNode().SetLocalScale(to);
}
