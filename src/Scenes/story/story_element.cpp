#include "Scenes/story/story_element.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_manager.h"
#include "Scenes/story/story_manager_talkbox.h"

REGISTER_CLASS(story_element);
void story_element::Describe(Class<story_element>& c) {
  c.Base<Component>();
  c.Field("animator", &story_element::animator);
  c.Method("ShowTalkbox", &story_element::ShowTalkbox);
  c.Method("HideTalkbox", &story_element::HideTalkbox);
  c.Method("ExecuteNextScript", &story_element::ExecuteNextScript);
}

void story_element::Initialize(story& scene) { root = &scene; }
void story_element::ShowTalkbox() { StartRoutine(root->manager()->talkbox->ShowTalkbox()); }
void story_element::HideTalkbox() { StartRoutine(root->manager()->talkbox->HideTalkbox()); }
void story_element::ExecuteNextScript() { root->manager()->FinishTriggerWait(); }

namespace KervoStory {

REGISTER_CLASS(story_element_dialogue);
void story_element_dialogue::Describe(Class<story_element_dialogue>& c) { c.Base<story_element>(); }

}  // namespace KervoStory
