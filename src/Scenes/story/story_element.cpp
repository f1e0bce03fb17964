#include "Scenes/story/story_element.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_manager.h"
#include "Scenes/story/story_manager_talkbox.h"

DESCRIBE(story_element, Component, OPTIONAL(animator), PlaySFX, ShowTalkbox, HideTalkbox, ExecuteNextScript);

void story_element::Initialize(story& scene) { root = &scene; }
void story_element::PlaySFX(std::string_view sfx_path) { Main::ins()->Sound->Play_SFX(sfx_path); }
void story_element::ShowTalkbox() { StartRoutine(root->manager()->talkbox->ShowTalkbox()); }
void story_element::HideTalkbox() { StartRoutine(root->manager()->talkbox->HideTalkbox()); }
void story_element::ExecuteNextScript() { root->manager()->FinishTriggerWait(); }

namespace KervoStory {

DESCRIBE(story_element_dialogue, story_element, ambience);

void story_element_dialogue::Initialize(story& scene) {
  story_element::Initialize(scene);
  if (!ambience) return;
  Main::ins()->Sound->Stop_Ambient();  // a fade that still runs would take the new one along
  Main::ins()->Sound->Play_Ambient(ambience);
}

}  // namespace KervoStory
