/*
 * Lets animation clips drive fight logic and effects by calling methods by name. The general
 * receiver forwards a clip's call, with its text unchanged, to the trigger of the same name on the
 * animation helper it was given in Initialize. Two smaller components need no helper: their clips
 * start and stop one effect that the template assigns.
 */
#include <string>

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/EngineAnimationHelper.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxElement.h"

// Stands beside the animator of a skin that is no skeleton. Its clips call these methods, which become the same
// triggers that a skeleton's events raise.
class fight_anim_engineevents : public Component, public IAnimationEventReceiver {
 public:
  // Clips find the methods through this list, so a new event needs an entry here as well as its
  // method.
  FIELDS(Component, PerformNextSkillAction, AnimationComplete, PlayEffect, StopEffect, PlaySFX, PlaySkinSFX,
         ShakeCamera);

  void Initialize(KervoAnimationHelper* helper) override { animHelper = helper; }
  // Nothing is undone here, so the helper stays in place when the component is enabled again.
  void OnDisabled() override {}

 private:
  using Text = const std::string&;

  void PerformNextSkillAction(Text action_index) { InvokeTrigger("PerformNextSkillAction", action_index); }
  void AnimationComplete(Text anim_name) { InvokeTrigger("AnimationComplete", anim_name); }
  void PlayEffect(Text fx_name) { InvokeTrigger("PlayEffect", fx_name); }
  void StopEffect(Text fx_name) { InvokeTrigger("StopEffect", fx_name); }
  void PlaySFX(Text sfx_name) { InvokeTrigger("PlaySFX", sfx_name); }
  void PlaySkinSFX(Text sfx_name) { InvokeTrigger("PlaySkinSFX", sfx_name); }
  void ShakeCamera(Text shake_amount) { InvokeTrigger("ShakeCamera", shake_amount); }

  void InvokeTrigger(std::string_view trigName, Text trigParam) {
    // A missing helper, or one without such a trigger, makes the event a silent no-op, so a clip
    // may raise events that nobody handles.
    if (auto* trigger = animHelper ? animHelper->GetTriggerEvent(trigName) : nullptr) trigger->Invoke(trigParam);
  }

  Ref<KervoAnimationHelper> animHelper;
};
REGISTER_CLASS(fight_anim_engineevents);

class fight_anim_engineevents_caramelDefenceArtifact : public Component {
 public:
  // The template has to assign artifactFX, since both methods call straight into it.
  FIELDS(Component, artifactFX, PlayArtifactFX, StopArtifactFX);

 private:
  void PlayArtifactFX() { artifactFX->Play(); }
  void StopArtifactFX() { artifactFX->Stop(); }

  Ref<FxElement> artifactFX;
};
REGISTER_CLASS(fight_anim_engineevents_caramelDefenceArtifact);

class fight_anim_engineevents_elfshield : public Component {
 public:
  // Same contract as above: shieldFX must be assigned before a clip calls either method.
  FIELDS(Component, shieldFX, PlayShield, StopShield);

 private:
  void PlayShield() { shieldFX->Play(); }
  void StopShield() { shieldFX->Stop(); }

  Ref<FxElement> shieldFX;
};
REGISTER_CLASS(fight_anim_engineevents_elfshield);
