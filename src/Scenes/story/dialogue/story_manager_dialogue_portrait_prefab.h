#pragma once

#include <string>
#include <string_view>

#include "Utilities/Vocabulary.h"

class story_manager_dialogue_portrait_prefab_character;
namespace engine {
class Animator;
}
namespace KervoPlayables {
class KervoPlayableAnimator;
}

// One of a dialogue's four portraits: whichever character it is given, a balloon, and clips that move both. It looks at
// whoever speaks or has just come, and answers whoever spoke before; else it looks towards the middle of the row.
class story_manager_dialogue_portrait_prefab : public Component {
 public:
  static constexpr float WIDTH = 3.2f;
  static constexpr std::string_view kCharacterFolder = "prefabs/scenes/story/dialogue/portrait/character/";

  static void Describe(Class<story_manager_dialogue_portrait_prefab>& c);

  void Set_Character(std::string_view code);
  void Set_Talking(bool isTalking);
  void Play_Emoticon(std::string_view emoticon_id);
  void Stop_Emoticon();
  // Portraits stand side by side, so their order shows nowhere.
  void SetSortingOrder(int target_order) {}

  void StandOnStage();
  void LateFrame() override;
  void Disabled() override;

  Ref<KervoPlayables::KervoPlayableAnimator> animator;
  Ref<Node> anim_pivot, parent_portrait;
  Ref<engine::Animator> emoticon_animator;
  Ref<Node> talking;
  Ref<story_manager_dialogue_portrait_prefab_character> character;  // none when its template is missing
  std::string characterCode;
  float inward = 0;          // how far its parts are moved
  Ref<const Node> looksAt;   // none, or nobody there any more: the middle
  Ref<const Node> lookedAt;  // during the line before
};
