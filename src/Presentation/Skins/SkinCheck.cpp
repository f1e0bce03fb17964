// Holds the skins against their animations, whose events name sounds and effects as plain texts.
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Template.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Animation/AnimationHelperBase.h"
#include "Presentation/Skins/SkinParts.h"

namespace {

void CheckEvents(const Template& skin, const engine::Body& body) {
  const auto* effects = skin.Get<skin_prefab_effect>();
  for (const engine::SkeletonAnimation& animation : body.animations) {
    for (const auto& [time, name, text] : animation.events) {
      if (name == AnimationHelperBase::Trigger_PlaySFX && !engine::SoundClip::Find("sound/sfx/" + text)) {
        LogError("assets/cast/bodies/", body.name, ".json: ", animation.name, ": no sound \"", text, "\"");
      }
      if (name == AnimationHelperBase::Trigger_PlayEffect && !(effects && effects->GetFxSpawnData(text))) {
        LogError(skin.Path(), ": lacks the effect \"", text, "\" that ", animation.name, " plays");
      }
    }
  }
}

void CheckMeals(const Template& skin, const engine::Rig& rig) {
  const auto* meta = skin.Get<skin_prefab_animationmeta>();
  const auto* slots = skin.Get<skin_prefab_slots>();
  if (!meta) return;
  for (const auto& eat : meta->eatAnimationMetas) {
    if (rig.FindAnimation(eat.eatAnimationName) && slots && slots->GetSlotObject(eat.foodAttatchBone)) continue;
    LogError(skin.Path(), ": cannot eat with \"", eat.eatAnimationName, "\" at \"", eat.foodAttatchBone, "\"");
  }
}

const engine::AssetCheck check("skins", [] {
  for (const Template* skin : Template::LoadFolder("prefabs/skins")) {
    const auto* skeleton = skin->Get<engine::Skeleton>();
    if (!skeleton || !skeleton->GetRig()) continue;
    CheckEvents(*skin, *skeleton->GetRig()->body);
    CheckMeals(*skin, *skeleton->GetRig());
  }
});

}  // namespace
