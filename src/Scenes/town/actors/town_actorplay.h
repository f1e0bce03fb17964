#pragma once

#include "Utilities/Vocabulary.h"

class IOptionedTownActor;
class town;
class town_actor_prefab;

// Sees to it that one actor at a time shows its options, and lets the camera follow that one.
class town_actorplay : public Component {
 public:
  static void Describe(Class<town_actorplay>& c);

  void Initialize(town& townRoot);
  void OnActorOptionsShow(IOptionedTownActor* actor);
  void OnActorOptionsHide();
  void HideCurrentShowingActorOptions();
  // Enters the mode in which the player picks a place for the actor, and opens its view.
  void OnActorRequestedMoveMode(town_actor_prefab& actor);

  Ref<IOptionedTownActor> lastSelectedActor;

 private:
  Ref<town> root;
};
