// Holds the skins against their animations, whose events name sounds and effects as plain texts.
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Template.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Animation/AnimationHelperBase.h"
#include "Presentation/Skins/SkinParts.h"

namespace {

using Triggers = AnimationHelperBase;

// Whether the skin has what the event asks of it; true for events that ask nothing.
bool Answers(const Template& skin, const engine::SkeletonEvent& event) {
  // Either part may be absent; the skin then lacks all that an event could ask of that part.
  const auto* effects = skin.Get<skin_prefab_effect>();
  const auto* sounds = skin.Get<skin_prefab_sfx>();
  const bool spawned = effects && effects->GetFxSpawnData(event.text);
  const bool predefined = effects && effects->GetPredefinedFx(event.text);
  if (event.name == Triggers::Trigger_PlayEffect) return spawned;
  if (event.name == Triggers::Trigger_PlayPredefinedEffect) return predefined;
  // Stopping accepts either kind, because StopEffect looks among the predefined effects as well as
  // the spawned ones.
  if (event.name == Triggers::Trigger_StopEffect || event.name == Triggers::Trigger_StopPredefinedEffect)
    return spawned || predefined;
  // Asks for the clip itself, so an id that is listed but yields no clip counts as lacking too.
  if (event.name == Triggers::Trigger_PlaySkinSFX) return sounds && sounds->GetSFX(event.text);
  return true;
}

void CheckEvents(const Template& skin, const engine::Body& body) {
  for (const engine::SkeletonAnimation& animation : body.animations) {
    for (const engine::SkeletonEvent& event : animation.events) {
      // This trigger names a file and not an id of the skin, so Answers lets it pass and it is
      // checked here: "bite" must exist as "sound/sfx/bite". The message therefore points at the
      // body and not at the skin.
      if (event.name == Triggers::Trigger_PlaySFX && !engine::SoundClip::Find("sound/sfx/" + event.text)) {
        LogError("assets/cast/bodies/", body.name, ".json: ", animation.name, ": no sound \"", event.text, "\"");
      }
      if (!Answers(skin, event)) {
        LogError(skin.Path(), ": lacks the \"", event.text, "\" of ", event.name, " in ", animation.name);
      }
    }
  }
}

void CheckLooks(const Template& skin, const engine::Rig& rig) {
  const auto* loop = skin.Get<skin_prefab_emissionloop>();
  if (loop && !rig.FindAnimation(loop->emissionLoopAnim)) {
    LogError(skin.Path(), ": no animation \"", loop->emissionLoopAnim, "\"");
  }
  const auto* effects = skin.Get<skin_prefab_effect>();
  const auto* slots = skin.Get<skin_prefab_slots>();
  // Returns only after the emission loop has been checked, which a skin may have without any
  // effects.
  if (!effects) return;
  for (const FxSpawnData& spawn : effects->effectSpawnDatas) {
    const std::string& slot = spawn.targetSlotName;
    // The pivots are excepted because GetSlotObject searches bones and slot objects by name, but
    // not the pivot members. An empty name asks for no slot.
    const bool isPivot = slot == "Pivot_Body" || slot == "Pivot_Head" || slot == "Pivot_Feet";
    if (!slot.empty() && !isPivot && !(slots && slots->GetSlotObject(slot))) {
      LogError(skin.Path(), ": no slot \"", slot, "\" for ", spawn.FxID);
    }
    // Only an effect that borrows a picture names a givenSlot, and then the rig must have a
    // picture in it.
    if (spawn.givenSlot.empty() || rig.PictureOf(spawn.givenSlot)) continue;
    LogError(skin.Path(), ": the slot \"", spawn.givenSlot, "\" has no picture to give to ", spawn.FxID);
  }
}

void CheckMeals(const Template& skin, const engine::Rig& rig) {
  const auto* meta = skin.Get<skin_prefab_animationmeta>();
  const auto* slots = skin.Get<skin_prefab_slots>();
  if (!meta) return;
  for (const auto& eat : meta->eatAnimationMetas) {
    // A meal needs both its animation and the place that holds the food. A skin with meals but no
    // slots part fails for each of them.
    if (rig.FindAnimation(eat.eatAnimationName) && slots && slots->GetSlotObject(eat.foodAttatchBone)) continue;
    LogError(skin.Path(), ": cannot eat with \"", eat.eatAnimationName, "\" at \"", eat.foodAttatchBone, "\"");
  }
}

// The ids that fights ask of a skin in code, where no animation's event shows them.
void CheckEffectsOfFights() {
  // The first text is the start of a path below "prefabs/skins/", so "cream/" covers a whole
  // folder. A row that fits no skin reports nothing. An effect newly played from code needs a row
  // here to be checked.
  constexpr struct {
    std::string_view skin, id;
    bool isPredefined = false;
  } kAsked[] = {
      {"cream/", "fx_appear"},
      {"cream/", "fx_halo"},
      {"cream/", "fx_disappear"},
      {"enemy/monster_002_boss/", "fx_boss_rage_smoke"},
      {"enemy/monster_s3_boss006/", "fx_fireAura"},
      {"object/object_maze_larder", "hit", true},
  };
  for (const Template* skin : Template::LoadFolder("prefabs/skins")) {
    const auto* effects = skin->Get<skin_prefab_effect>();
    for (const auto& [start, id, isPredefined] : kAsked) {
      if (!skin->Path().starts_with(Concat("prefabs/skins/", start))) continue;
      // The double negation makes both branches bool; the two lookups return unrelated pointer
      // types, which the conditional could not join. A skin without an effects part falls through
      // to the error.
      if (effects && (isPredefined ? !!effects->GetPredefinedFx(id) : !!effects->GetFxSpawnData(id))) continue;
      LogError(skin->Path(), ": lacks the effect \"", id, "\", which fights play");
    }
  }
}

const engine::AssetCheck checkSkins("skins", [] {
  // Runs apart from the loop below, which skips skins without a skeleton or rig; the effects that
  // fights ask for are checked on those as well.
  CheckEffectsOfFights();
  for (const Template* skin : Template::LoadFolder("prefabs/skins")) {
    const auto* skeleton = skin->Get<engine::Skeleton>();
    if (!skeleton || !skeleton->GetRig()) continue;
    CheckEvents(*skin, *skeleton->GetRig()->body);
    CheckLooks(*skin, *skeleton->GetRig());
    CheckMeals(*skin, *skeleton->GetRig());
  }
});

}  // namespace
