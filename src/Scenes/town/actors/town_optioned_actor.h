#pragma once

#include "Scenes/town/actors/town_actor_prefab.h"
#include "Scenes/town/actors/town_prefab_options.h"

class IPrefabSkinDataElement;

// What heroes and guests share: the player may send them somewhere, let them pose, and let them go again. Where they
// were left is stored, and taken up again whenever they are shown.
class town_optioned_actor : public town_actor_prefab, public IOptionedTownActor {
 public:
  enum Option { kMove, kPose, kRelease };

  static void Describe(Class<town_optioned_actor>& c);

  void Initialize(town& townRoot, const Value& initData) override;
  bool LoadActorState() override;
  void GotoUserClickPos(float targetPos, bool stayAfterReachTargetPos) override;

  town_actor_prefab& GetActorSelf() override { return *this; }
  void ShowOptions() override { options->ShowOptions(); }
  void HideOptions() override { options->HideOptions(); }
  void SetOptionItemIsVisible(int optionIndex, bool isVisible) override;
  void SetOptionInteractible(int optionIndex, bool isInteractible) override;

  void OnOptionsShow();
  void OnOptionsHide();
  void OnClickOption(int optionIndex);

  // For staged films.
  void Video_ForceWalk(float from, float to);
  void Video_ForceIdle();
  void Video_ResetState();

  void Enabled() override;

  Ref<town_prefab_options> options;

 protected:
  // For the first time, and afterwards. Without a row it wears the skin of its template.
  void Dress(const IPrefabSkinDataElement* skin);
  void Redress(const IPrefabSkinDataElement* skin);

 private:
  void AddDepth(float amount);
  bool HasOptions() const;
  void StopInteractions();
  void AskWhereToGo();
  void Pose();
  void Release();
};
