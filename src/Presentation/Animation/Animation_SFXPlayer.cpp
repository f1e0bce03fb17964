/*
 * Plays a clip by its index in the list; an index out of range, no Main or a node out of earshot
 * means silence.
 */
#include "Presentation/Animation/Animation_SFXPlayer.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Display/Earshot.h"

DESCRIBE(Animation_SFXPlayer, Component, clipList, PlaySFX);

void Animation_SFXPlayer::PlaySFX(int index) {
  if (index < 0 || index >= std::ssize(clipList) || !Main::ins() || !IsInEarshot(GetNode())) return;
  Main::ins()->Sound->Play_SFX(clipList[index]);
}
