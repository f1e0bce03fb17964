#include "Presentation/Animation/Animation_SFXPlayer.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"

REGISTER_CLASS(Animation_SFXPlayer);
void Animation_SFXPlayer::Describe(Class<Animation_SFXPlayer>& c) {
  c.Base<Component>();
  c.Field("clipList", &Animation_SFXPlayer::clipList);
  c.Method("PlaySFX", &Animation_SFXPlayer::PlaySFX);
}

void Animation_SFXPlayer::PlaySFX(int index) {
  if (index >= 0 && index < std::ssize(clipList) && Main::ins()) Main::ins()->Sound->Play_SFX(clipList[index]);
}
