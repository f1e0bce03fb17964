#include "Scenes/story/story_held_thing.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/story/story_closeup.h"
#include "Scenes/story/story_figure.h"
#include "Scenes/story/story_manager.h"

DESCRIBE(story_held_thing, Component, by, away);

void story_held_thing::TakeIt() {
  holder = story_closeup::FindOnStage(GetNode().GetAbove<story_manager>()->GetNode(), by);
  if (!holder) return;
  holder->Play("Hold", true, story_figure::kHands);
  holder->Advance(0);
}

void story_held_thing::LateFrame() {
  if (!holder) TakeIt();
  const engine::Bone* hand = holder ? holder->FindBone("hand_far") : nullptr;
  if (!hand) return;
  const Node& body = holder->GetNode();
  const Vec3 at = body.ToWorld({hand->Position(), 0});
  GetNode().SetWorldPosition(at + Vec3(at.x < body.WorldPosition().x ? -away : away, 0, 0));
}

void story_held_thing::Disabled() {
  if (holder) holder->tracks.Clear(story_figure::kHands);
  holder = nullptr;
}
