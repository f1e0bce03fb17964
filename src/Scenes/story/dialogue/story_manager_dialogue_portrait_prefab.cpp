#include "Scenes/story/dialogue/story_manager_dialogue_portrait_prefab.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoPlayableAnimator.h"
#include "Scenes/story/Emoticon.h"
#include "Scenes/story/story_figure.h"

namespace {

// Over a tall guest the balloon stays on the screen by standing beside the head.
constexpr float kHighestBalloon = 3.1f;
// At the ends of a long row the widest guests stand a little further in, or the screen would cut more than a hand.
constexpr float kHalfStage = 6.4f;
constexpr float kFurthestIn = 0.4f;

}  // namespace

DESCRIBE(story_manager_dialogue_portrait_prefab, Component, animator, anim_pivot, emoticon_animator, talking,
         parent_portrait);

void story_manager_dialogue_portrait_prefab::Set_Character(std::string_view code) {
  if (code == characterCode) return;
  characterCode = code;
  parent_portrait->DestroyChildren();
  const Template* picture = Template::Load(Concat(kCharacterFolder, code));
  if (!picture) return;
  character = picture->Instantiate(*parent_portrait).Get<story_manager_dialogue_portrait_prefab_character>();
  character->Set_Talking(talking->IsActiveSelf());
}

void story_manager_dialogue_portrait_prefab::Set_Talking(bool isTalking) {
  talking->SetActive(isTalking);
  if (character) character->Set_Talking(isTalking);
}

void story_manager_dialogue_portrait_prefab::Play_Emoticon(std::string_view emoticon_id) {
  if (character) {  // Only now: a figure that was exchanged out of sight is not measured before it shows.
    Node& balloon = emoticon_animator->GetNode();
    balloon.SetLocalPosition({balloon.LocalPosition().x, std::min(character->HeadTop().y, kHighestBalloon), 0});
    character->Set_Feeling(emoticon_id);
  }
  OpenEmoticon(*emoticon_animator, emoticon_id);
}

void story_manager_dialogue_portrait_prefab::Stop_Emoticon() {
  CloseEmoticon(*emoticon_animator);
  if (character) character->Set_Feeling("");
}

void story_manager_dialogue_portrait_prefab::LateFrame() {
  if (!character) return;
  StandOnStage();
  const bool looks = looksAt && looksAt->IsActive() && !character->HoldsSomething();
  character->Turn(GetNode().WorldPosition().x > (looks ? looksAt->WorldPosition().x : 0.01f));
}

void story_manager_dialogue_portrait_prefab::StandOnStage() {
  const float x = GetNode().WorldPosition().x;
  const float wanted = std::clamp(std::abs(x) + character->Back() - kHalfStage, 0.f, kFurthestIn) * (x > 0 ? -1 : 1);
  if (wanted == inward) return;
  for (const auto& part : anim_pivot->Children()) {
    part->SetLocalPosition(part->LocalPosition() + Vec3(wanted - inward, 0, 0));
  }
  inward = wanted;
}

void story_manager_dialogue_portrait_prefab::Disabled() {
  anim_pivot->SetLocalPosition(Vec3(0));
  anim_pivot->SetLocalScale(Vec3(1));
}
