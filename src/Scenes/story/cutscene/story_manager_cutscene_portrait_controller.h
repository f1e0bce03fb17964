#pragma once

#include <map>
#include <string>
#include <string_view>

#include "Engine/Core/NameMap.h"
#include "Utilities/Math/KervoPivot.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Renderer;
}

// A character at the side of a cutscene: lit while it speaks, else dimmed.
class story_manager_cutscene_portrait_prefab : public Component {
 public:
  static void Describe(Class<story_manager_cutscene_portrait_prefab>& c);
  void SetLit(bool lit);

  Ref<engine::Renderer> character_img;
  RoutineHandle slide;  // in or out; only one pulls at it
};

// Slides a cutscene's portraits in from the left and right edges, one to a side. Each is made once and then kept.
class story_manager_cutscene_portrait_controller : public Component {
 public:
  using Portrait = story_manager_cutscene_portrait_prefab;

  static void Describe(Class<story_manager_cutscene_portrait_controller>& c);
  static const Template* LoadPortraitPrefab(std::string_view characterCode);

  // None when there is no such template.
  Portrait* LoadPortrait(std::string_view characterCode);
  // Both end when the portrait has arrived, or when a later slide takes it over.
  Routine ShowPortrait(std::string characterCode, KervoPivot attatchAt);
  Routine HidePortrait(KervoPivot pivot);
  Portrait* PortraitAt(KervoPivot pivot) const;

  void MarkTalker(KervoPivot pivot);
  void MarkTalker(std::string_view characterCode);
  void UnMarkTalker(std::string_view characterCode) { SetLit(characterCode, false); }
  void UnMarkAllTalkers();

  void Disabled() override { StopAllRoutines(); }

  Ref<Node> left, right, holder;
  Vec3 showPortraitLeftBegin{-800, 0, 0}, showPortraitRightBegin{800, 0, 0};
  float lerpFactor = 15;

 private:
  Vec3 OffstageOf(KervoPivot pivot) const;
  void PutAway(Portrait& portrait);
  Routine Slide(Ref<Portrait> portrait, Vec3 target);
  Routine SlideAway(Ref<Portrait> portrait, Vec3 target);
  void SetLit(std::string_view characterCode, bool lit);

  engine::NameMap<Ref<Portrait>> portraits;
  std::map<KervoPivot, Ref<Portrait>> slots;
};
