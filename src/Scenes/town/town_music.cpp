#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_screen.h"

// Changes between the tune of the day and that of the night as the town's hours pass. Whoever comes back from a fight
// hears the tune go on.
class town_music : public Component {
 public:
  FIELDS(Component, root, day, night, dayHours);

  void Frame() override {
    constexpr float kFadePerSecond = 0.4f;
    Main* main = Main::ins();
    if (!main || main->isSceneChanging() || !town_screen::Exists() || !root->ambient()) return;

    const float hour = root->ambient()->settledHour();
    const std::string* due = hour >= dayHours.x && hour < dayHours.y ? &day : &night;
    if (due == playing) return;
    playing ? main->Sound->FadeOut_BGM_AndPlay(*due, kFadePerSecond) : main->Sound->Resume_BGM(*due);
    playing = due;
  }

 private:
  Ref<town> root;
  std::string day, night;
  Vec2 dayHours{};
  const std::string* playing = nullptr;
};

REGISTER_CLASS(town_music);
