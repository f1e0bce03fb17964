/*
 * Shows the town's background together with its camera, its light and its sounds. town_background
 * swaps the element when another background is chosen or the stored state changes, and initializes
 * the new one before telling its listeners. The ambient part turns the player's clock into an hour
 * each frame, sets light and sound weights from it, and lets the volumes follow in LateFrame. The
 * camera part fits its view to the window and renders the blurred still.
 */
#include "Scenes/town/town_background.h"

#include <algorithm>
#include <cmath>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Data/Economy/TownBackground.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Scenery/Daylight.h"
#include "Engine/Sound/SoundSource.h"
#include "Engine/Ui/RectTransform.h"
#include "Presentation/Display/AmbientManager.h"
#include "Scenes/town/town.h"
#include "User/Town/Town.h"
#include "Utilities/Screen/ScreenManager.h"

namespace {

// Wraps by whole days, also below zero: 51 gives 51 - 48 = 3, and -1 gives -1 + 24 = 23. Rounding
// to float can still yield exactly 24.
float HourOf(double time) { return std::clamp(static_cast<float>(time - std::floor(time / 24) * 24), 0.f, 24.f); }

}  // namespace

DESCRIBE(town_background_element_cam, Component, cam, pos_zoom_max, pos_zoom_min);

void town_background_element_cam::SetActive(bool active) { cam->SetEnabled(active); }

void town_background_element_cam::RenderTexture_blur() {
  if (cam->IsEnabled()) RenderStill();
}

void town_background_element_cam::RenderStill() {
  engine::Camera* const cameras[] = {cam};
  blur_texture2d = engine::BlurredStill(cameras);
  OnStillChanged.Invoke();
}

void town_background_element_cam::Frame() {
  if (fittedTo == ScreenManager::NativeSize()) return;
  FitToWindow();
  // The old still has the old window's size. RenderStill is called directly because
  // RenderTexture_blur would skip a camera that is switched off.
  if (blur_texture2d) RenderStill();
}

// As in the interface, the whole design is seen without zoom, and the view grows where the window has room to spare.
void town_background_element_cam::FitToWindow() {
  fittedTo = ScreenManager::NativeSize();
  const Vec2 design = engine::kDesignSize / 100.f;
  // The design must fit both ways. For a design of 10 by 20, an aspect of 0.4 needs a height of 10
  // / 0.4 = 25, while an aspect of 1 keeps 20 and shows more at the sides.
  const float height = std::max(design.y, design.x / cam->Aspect());
  // The vertical angle that covers this height at the unzoomed distance, so pos_zoom_min.z has to
  // be negative.
  cam->fieldOfView = 2 * std::atan2(height / 2, -pos_zoom_min.z) * engine::kRadToDeg;
}

REGISTER_CLASS(town_background_element_ambient);

void town_background_element_ambient::Describe(Class<town_background_element_ambient>& c) {
  c.Base<Component>();
  MEMBERS(ambientManager, animator, debug, debugTargetTime, audio_morning, audio_night, audio_dawn);
}

void town_background_element_ambient::Created() {
  // The sounds start silent, and LateFrame fades them in.
  audio_morning->volume = audio_night->volume = audio_dawn->volume = 0;
}

// A still may be taken before the first frame, and must show the right hour.
void town_background_element_ambient::Initialize(town& townRoot) {
  root = &townRoot;
  Frame();
  animator->Advance(0);
  ambientManager->Apply();
}

void town_background_element_ambient::SetTime(double time) {
  shownHour = HourOf(time);
  animator->SetNumber("Time", shownHour);

  const auto daylight = engine::Daylight::At(shownHour);
  const engine::Paint& figures = daylight.ToneOf(engine::Grade::actors);
  ambientManager->Light = daylight.ToneOf(engine::Grade::near).tint;
  ambientManager->cLight = figures.tint;
  ambientManager->RimColor = figures.light;
  volume_morning = daylight.morningSound;
  volume_night = daylight.nightSound;
  volume_dawn = daylight.dawnSound;
}

double town_background_element_ambient::HoursOf(const UserData& user) {
  // Without a start time the played time is 0, which gives kFirstHour. The clock is in
  // milliseconds: 84000 of them make one hour, so the result is 4.
  const double played = static_cast<double>(user.time_calculated - user.time_started.value_or(user.time_calculated));
  return played / 1000 / kSecondsPerHour + kFirstHour;
}

// No value means that the sky stays as it is. A live town needs its user data even for the debug
// time, which otherwise takes precedence over the player's clock.
std::optional<double> town_background_element_ambient::TargetTime() const {
  const bool isLive = root && root->playMode == town::PlayMode::idle;
  if (isLive && !root->userData) return std::nullopt;
  if (debug) return std::fmod(debugTargetTime, 24);
  if (!isLive) return std::nullopt;

  return HoursOf(*root->userData);
}

float town_background_element_ambient::settledHour() const {
  const std::optional<double> target = TargetTime();
  return target ? HourOf(*target) : shownHour;
}

// Time away is caught up in a few seconds of sky, of which no more than one day is shown.
void town_background_element_ambient::Frame() {
  const std::optional<double> target = TargetTime();
  if (!target) return;
  // The first call, or a target that lies behind, jumps straight there. Otherwise whole days are
  // skipped, which leaves the shown hour unchanged, and the rest closes gradually: from 10 to 60
  // it first moves to 58, then with a delta of 0.1 to 58.2.
  if (!currentTime || *currentTime > *target) {
    currentTime = target;
  } else {
    *currentTime += std::floor((*target - *currentTime) / 24) * 24;
    *currentTime += (*target - *currentTime) * engine::Clamp01(Time::Delta());
  }
  SetTime(*currentTime);
}

void town_background_element_ambient::LateFrame() {
  if (!Main::ins()) return;
  const float loudness = Main::ins()->Sound->ambient->volume;
  const auto follow = [&](engine::SoundSource& source, float weight) {
    // Each frame covers a share of the remaining gap, so a change of hour or of the ambient volume
    // is heard as a fade.
    source.volume = engine::Lerp(source.volume, loudness * weight, 10 * Time::Delta());
  };
  follow(*audio_morning, volume_morning);
  follow(*audio_night, volume_night);
  follow(*audio_dawn, volume_dawn);
}

DESCRIBE(town_background_element, Component, cam, ambient);

DESCRIBE(town_background, Component);

void town_background::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_background::OnTownStateChanged);
  OnTownStateChanged();
}

void town_background::Set_Background(const data_townBackground_element* targetBackground) {
  if (targetBackground == currentBackground) return;
  const Template* prefab = targetBackground->prefab();
  // Without a template the present background stays, since nothing has been destroyed yet.
  if (!prefab) return;
  // Has to be read before the element goes: a camera that is off means that a view covers the town
  // and shows its still.
  const bool isCovered = element && !element->cam->cam->IsEnabled();
  if (element) element->GetNode().Destroy();

  currentBackground = targetBackground;
  element = prefab->Instantiate(GetNode()).Get<town_background_element>();
  element->Initialize(*root);
  OnBackgroundChanged.Invoke();
  if (!isCovered) return;
  // The still comes first, because RenderTexture_blur does nothing once the camera is off.
  element->cam->RenderTexture_blur();
  element->cam->SetActive(false);
}

void town_background::ChangeBackGround(const data_townBackground_element* targetBackground) {
  Set_Background(targetBackground);
  root->userData->town->Set_Background(targetBackground);
}

// When the stored background is the one already shown, Set_Background returns at once and the
// element is kept.
void town_background::OnTownStateChanged() { Set_Background(root->userData->town->Get_CurrentBackground()); }
