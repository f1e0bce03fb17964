/*
 * Takes a signed-in player to the map of one season, and from there through any stories into a
 * fight and back. Visit comes first: it loads the save, empties the progress of these seasons and
 * opens the map. The other helpers work on that loaded user and that running interface. Won hands
 * out the progress itself, so a test can read it or overwrite it in place.
 */
#pragma once

#include <stdexcept>
#include <string_view>

#include "Data/data.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory.h"
#include "outgame/Outgame.h"

using Season = outgame_ui_view_mainStory_Season;
using TaskType = UserData::Task::Type;

class Seasons : public Outgame {
 protected:
  // Far on, but with nothing won in these seasons.
  UserData& Visit(Season season) {
    // The cache is static, so a season chosen by an earlier test would still be remembered here.
    outgame_ui_view_mainStory::_cache_seasonSelected.reset();
    UserData& user = Play("late");
    for (const char* opening : {"main_052", "main_093", "main_105"})
      user.story->Set_Viewed(data::story().Get_element(opening));
    for (const TaskType type : {TaskType::s3Status, TaskType::s4Status, TaskType::s4ChallengeStatus,
                                TaskType::epilogueMainStatus, TaskType::epilogueSubStatus})
      for (int stage = 1; stage <= 8; ++stage) Won(type, Concat("stage_00", stage)) = 0;
    for (const char* party : {"s3", "s4", "s4Challenge", "epilogueMain", "epilogueSub"})
      user.party->Set_HeroList(party, user.party->Get_HeroList("normal"));
    outgame::ins->Swap_View(outgame::ViewType::mainStory, outgame_ui_view_mainStory::InitData{season});
    player.Do("wait 0.5");
    return user;
  }

  static int64_t& Won(TaskType type, std::string_view stage) {
    return User::userData->task->Get_element(type, stage)->progress;
  }

  template <class Window>
  Window& Open(const char* name, const Value& value) {
    ui().window->Open(name, value);
    player.Do("wait 0.4");
    return *ui().window->Shown()->Get<Window>();
  }

  fight_manager& Arrive() {
    SkipStoriesUntil("fight");
    const auto isFighting = [] { return fight_manager::ins && fight_manager::ins->IsPlaying(); };
    if (!player.StepUntil(isFighting)) throw std::runtime_error("No fight began");
    return *fight_manager::ins;
  }

  void SkipStoriesUntil(std::string_view scene) {
    const auto hasArrived = [](std::string_view name) {
      return !Main::ins()->isSceneChanging() && Main::ins()->Get_CurrentScene() == name;
    };
    // The loop also ends when StepUntil gives up before either scene has come, without an error.
    // Arrive therefore checks for the fight itself.
    while (player.StepUntil([&] { return hasArrived("story") || hasArrived(scene); }) && !hasArrived(scene)) {
      player.Do("until talkbox\ntap ui/skip\nwait 0.4\ntap warning/yes\nwait 0.5");
    }
  }
};
