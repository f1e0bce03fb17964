#include "Scenes/town/actors/town_actor_props.h"

#include <cmath>

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/actors/town_actor_prefab.h"

REGISTER_CLASS(town_actor_emoticon);

void town_actor_emoticon::Describe(Class<town_actor_emoticon>& c) {
  c.Base<Component>();
  c.Field("emoticon_animator", &town_actor_emoticon::emoticon_animator);
}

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

REGISTER_CLASS(town_actor_movemarker);

void town_actor_movemarker::Describe(Class<town_actor_movemarker>& c) {
  c.Base<Component>();
  c.Field("sprite_icon", &town_actor_movemarker::sprite_icon);
  c.Field("sprite_dash", &town_actor_movemarker::sprite_dash);
  c.Field("height", &town_actor_movemarker::height);
}

const engine::Sprite* town_actor_movemarker::NULL_ICON() { return engine::Sprite::Load("heroSD.null"); }

void town_actor_movemarker::SetIcon(const engine::Sprite* icon) { sprite_icon->sprite = icon ? icon : NULL_ICON(); }

void town_actor_movemarker::LateFrame() {
  animTime += Time::Delta();
  const auto bob = static_cast<float>(0.1 - std::abs(std::fmod(animTime * 0.5, 0.2) - 0.1));
  sprite_icon->GetNode().SetLocalPosition({0, height - bob, 0});
  sprite_dash->size.y = height * 2;
}

REGISTER_CLASS(town_actor_object_food);

void town_actor_object_food::Describe(Class<town_actor_object_food>& c) {
  c.Base<Component>();
  c.Field("foodType", &town_actor_object_food::foodType);
  c.Field("scaleAnimDuration", &town_actor_object_food::scaleAnimDuration);
  c.Field("appearCurve", &town_actor_object_food::appearCurve);
  c.Field("disappearCurve", &town_actor_object_food::disappearCurve);
  c.Field("sortingLayerComponent", &town_actor_object_food::sortingLayerComponent);
}

void town_actor_object_food::Appear(const town_actor_prefab& parent) {
  sortingLayerComponent->Refresh(parent.skinManager->sortingLayerComponent);
  StartRoutine(ScaleAnim(&appearCurve, Vec3(0), initialScale));
}

void town_actor_object_food::Disappear() {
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
  GetNode().SetLocalScale(to);
}
