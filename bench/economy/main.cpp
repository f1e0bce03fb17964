#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "Engine/Platform/Files.h"
#include "Scenes/Seams.h"
#include "SimulatedPlayer.h"
#include "User/AllParts.h"
#include "Utilities/Text/BigNumToString.h"

// simulated_player [DAYS]          the milestones of three players, on the main road and playing everything
// simulated_player --saves FOLDER  the saves that tests and plays start from

namespace {

using Plays = SimulatedPlayer::Plays;

const Habit kRelaxed{"relaxed", {{8, 6}, {13, 6}, {21, 8}}, 3, 1.0f, 9};
const Habit kKeen{"keen", {{7, 12}, {10, 12}, {13, 12}, {16, 10}, {19, 15}, {22, 12}}, 30, 0.9f, 4};
const Habit kNeverPays{"never pays", {{8, 8}, {13, 8}, {18, 8}, {22, 10}}, 0, 1.0f, 4};

constexpr int kMarks[] = {1, 2, 3, 5, 7, 10, 14, 21, 30, 45, 60, 90, 120, 180, 270, 365};

// The moment at which a scripted play begins unless it says otherwise.
const DateTime kPlaysBegin(2026, 1, 5, 8);

std::string SoundSave(const UserData& user) {
  std::string text = user.ToJson();
  const auto loaded = UserData::FromJson(text);
  if (!loaded.data) throw std::runtime_error(loaded.detail);
  if (loaded.data->ToJson() != text) throw std::runtime_error("a loaded save is written differently");
  return text;
}

int PercentOfSkins(UserData& user) {
  int owned = 0, all = 0;
  for (const auto* skin : user.skin->All()) {
    owned += skin->lv;
    if (skin->playable()) all += skin->playable()->maxLv;
  }
  return 100 * owned / all;
}

void PrintMilestones(const Habit& habit, Plays plays, int days) {
  std::printf("\n== %s, %s\n day  next fight       level  strength    gold/h  draws  skins\n", habit.name.c_str(),
              plays == Plays::MainRoad ? "main road" : "everything");
  SimulatedPlayer player(habit, plays, kPlaysBegin, 1);
  UserData& user = player.user();
  int lastMark = 0;
  for (int day = 1; day <= days; ++day) {
    player.LiveOneDay();
    if (std::ranges::find(kMarks, day) == std::end(kMarks)) continue;

    SoundSave(user);
    const double goldAnHour = std::exchange(player.goldFromSales, 0) / 24 / (day - std::exchange(lastMark, day));
    std::printf("%4d  %-16s %5d  %8s  %8s  %5d  %3d %%\n", day, player.NextFight().c_str(),
                user.goldLv->Get_element("damage")->lv,
                UserData::CombatPower::Get_CombatPower_ToString(player.Strength()).c_str(),
                BigNumToString::ToString_BigNum(goldAnHour).c_str(),
                user.task->Get_element("custom.gacha_total")->progressInt(), PercentOfSkins(user));
  }
  if (player.seasonOneDay > 0) std::printf("season 1 ends on day %d\n", player.seasonOneDay);
  std::printf("longest wall: %.1f days\n", player.longestWall);
}

void WriteSaves(const std::string& folder) {
  const auto write = [&](std::string_view name, const SimulatedPlayer& player) {
    const std::string path = engine::Concat(folder, "/", name, ".json");
    if (!engine::files::Replace(path, SoundSave(player.user()))) throw std::runtime_error("cannot write " + path);
  };
  {
    SimulatedPlayer player(kRelaxed, Plays::Everything, kPlaysBegin.AddMinutes(-3), 1);
    write("fresh", player);
    player.WinFirstFloor();
    write("first_floor", player);
  }
  // These left the evening before.
  for (const auto& [name, days] : {std::pair{"day3", 3}, {"day30", 30}, {"late", 365}}) {
    SimulatedPlayer player(kRelaxed, Plays::Everything, kPlaysBegin.AddDays(-days), 1);
    for (int day = 0; day < days; ++day) player.LiveOneDay();
    write(name, player);
  }
}

}  // namespace

int main(int count, char** arguments) try {
  FillSeams();
  // A rule that complains has been asked for something that it should have refused itself.
  engine::SetLogSink([](engine::LogLevel level, std::string_view line) {
    if (level == engine::LogLevel::Error) throw std::runtime_error(std::string(line));
  });

  if (count == 3 && arguments[1] == std::string_view("--saves")) {
    WriteSaves(arguments[2]);
    return 0;
  }
  const int days = count > 1 ? std::atoi(arguments[1]) : 90;
  for (const Plays plays : {Plays::MainRoad, Plays::Everything}) {
    for (const Habit& habit : {kRelaxed, kKeen, kNeverPays}) PrintMilestones(habit, plays, days);
  }
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "simulated_player: %s\n", error.what());
  return 1;
}
