#pragma once

#include <memory>
#include <optional>

#include "Data/Rows.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Notification/Refresher.h"
#include "Utilities/Vocabulary.h"

class AmbientManager;
class UserData;
class town;

namespace engine {
class Animator;
class Camera;
class RenderTarget;
class SoundSource;
}  // namespace engine

// Carries the town's camera: the input pans this node and zooms by moving the camera below it. It also makes the
// blurred still that stands in for the town behind the views that cover it.
class town_background_element_cam : public Component {
 public:
  static void Describe(Class<town_background_element_cam>& c);

  void SetActive(bool active);
  // Keeps the last still while the camera is off.
  void RenderTexture_blur();

  void Created() override { FitToWindow(); }
  void Frame() override;

  Ref<engine::Camera> cam;
  Vec3 pos_zoom_max{}, pos_zoom_min{};
  // Every still is a new one, also the one that follows a change of the window's size.
  std::shared_ptr<engine::RenderTarget> blur_texture2d;
  Refresher OnStillChanged;

 private:
  void FitToWindow();
  void RenderStill();

  Vec2 fittedTo{};
};

// The hour of the town's day, which runs on the player's clock, and the light and the sounds that go with it.
class town_background_element_ambient : public Component {
 public:
  static constexpr double kSecondsPerHour = 84, kFirstHour = 3;
  static constexpr int kFrameOrder = FrameStep::kTownView;

  static void Describe(Class<town_background_element_ambient>& c);

  // Where the player's clock stands: the hours since the midnight before the first day.
  static double HoursOf(const UserData& user);

  void Initialize(town& townRoot);
  // Any hour; it is wrapped into the day.
  void SetTime(double time);
  // As shown, from 0 to 24.
  float hour() const { return shownHour; }
  // Where the sky will have caught up: after time away it hurries through the hours.
  float settledHour() const;

  void Created() override;
  void Frame() override;
  void LateFrame() override;

  Ref<AmbientManager> ambientManager;
  Ref<engine::Animator> animator;
  std::optional<double> currentTime;  // hours, not wrapped
  bool debug = false;
  float debugTargetTime = 0;
  Ref<engine::SoundSource> audio_morning, audio_night, audio_dawn;
  float volume_morning = 0, volume_night = 0, volume_dawn = 0;

 private:
  std::optional<double> TargetTime() const;

  Ref<town> root;
  float shownHour = 12;
};

// On the root of every background template.
class town_background_element : public Component {
 public:
  static void Describe(Class<town_background_element>& c);

  void Initialize(town& root) { ambient->Initialize(root); }

  Ref<town_background_element_cam> cam;
  Ref<town_background_element_ambient> ambient;
};

// Shows one background at a time. The camera comes and goes with it, so nobody keeps that past OnBackgroundChanged.
class town_background : public Component {
 public:
  static void Describe(Class<town_background>& c);

  void Initialize(town& townRoot);
  void Set_Background(const data_townBackground_element* targetBackground);
  // Also stores it.
  void ChangeBackGround(const data_townBackground_element* targetBackground);
  void OnTownStateChanged();

  Refresher OnBackgroundChanged;
  const data_townBackground_element* currentBackground = nullptr;
  Ref<town_background_element> element;

 private:
  Ref<town> root;
};
