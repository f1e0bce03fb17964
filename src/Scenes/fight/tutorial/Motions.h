#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
}
class TutorialMask;

// How a lesson's pieces come in. The fades run from nothing to the colour that their subject has, in the fight's
// unscaled time: they go on while a lesson holds the fight, and stand still in a pause.
namespace KervoFightTutorialAnimTool {

Routine FadeTutorialMaskColor(TutorialMask* tutorialMask, float lerpTime);
Routine FadeImageColor(engine::Image* img, float lerpFactor);
// Answers `tweenTime`, for the caller to wait.
float PopupAnim(Node& obj, float tweenTime);

}  // namespace KervoFightTutorialAnimTool

// Activates it and pops it up; answers how long that takes.
float ShowWithPop(Node& obj);
