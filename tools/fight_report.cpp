// Plays every floor style that is built, undrawn, and says what went wrong and what was never seen.
//   fight_report [--legible] [--seed N] [--jobs N] [STYLE…]
// With styles it plays only those, and names only their monsters' skills. --legible measures instead how well each
// floor can be read and answered with a thumb, by a party that the seed chooses.
//   fight_report --answers [--seed N] [--jobs N] [STYLE…]
// How much it pays to do what the bosses ask by their signs.
//   fight_report --signs [--seed N] [--jobs N] [STYLE…]
// Which signs lied, also with their casters slowed, stunned or at a wall.
#include <algorithm>
#include <cstdio>
#include <random>
#include <thread>

#include "Data/Characters/Character.h"
#include "Data/Skills/SkillTable.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "DevTools/FightTests/BossQuestions.h"
#include "DevTools/FightTests/SignReport.h"
#include "DevTools/FightTests/TrialRuns.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/RegisteredClasses.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Scenes/Seams.h"
#include "Utilities/Text/Strings.h"

namespace {

using engine::Concat;
using engine::Template;
using Kind = FightTrial::Kind;
using Runs = std::vector<TrialRun>;  // Those in a row with the same title share a line.
using Styles = std::vector<const data_floorstyle_element*>;

constexpr size_t kPartySize = 4;

struct Options {
  std::string seed = "1";
  size_t jobs = std::max(std::thread::hardware_concurrency(), 1u);
  bool legible = false;
  Styles styles;
  bool answers = false, signs = false;
};

Options ReadOptions(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view word = arguments[i];
    const bool numberFollows = i + 1 < count && Extensions_String::IsDigit(arguments[i + 1]);
    if (word == "--seed" && numberFollows) {
      options.seed = arguments[++i];
    } else if (word == "--jobs" && numberFollows) {
      options.jobs = std::max(std::atoi(arguments[++i]), 1);
    } else if (word == "--legible") {
      options.legible = true;
    } else if (word == "--answers") {
      options.answers = true;
    } else if (word == "--signs") {
      options.signs = true;
    } else if (const auto* style = data::floorstyle().Find(word)) {
      options.styles.push_back(style);
    } else {
      std::printf(
          "\"%s\" is no floor style\n"
          "usage: fight_report [--legible|--answers|--signs] [--seed N] [--jobs N] [STYLE...]\n",
          arguments[i]);
      std::exit(2);
    }
  }
  return options;
}

template <class Row>
std::vector<std::string> BuiltCharacters() {
  std::vector<std::string> names;
  for (const Row* row : data::character().Get_listOfType<Row>()) {
    if (Template::Exists(row->prefabPath())) names.push_back(row->name);
  }
  return names;
}

std::string PartyFrom(const std::vector<std::string>& heroes, size_t first) {
  const auto end = heroes.begin() + std::min(first + kPartySize, heroes.size());
  return "heroes=" + Extensions_String::Join({heroes.begin() + first, end}, ",");
}

// In its waves, and brought in by its own rules.
std::set<std::string> MonstersOf(const data_floorstyle_element& floor) {
  std::set<std::string> monsters;
  for (const std::string& id : floor.GetCharactersInWave()) monsters.insert(id);
  for (const std::string& id : floor.GetCharactersToPreload()) {
    if (id.starts_with("monster_")) monsters.insert(id);
  }
  return monsters;
}

// A floor also gets a lasting fight when it has a monster that no floor before it had.
void PlanFloors(const Styles& floors, Runs& runs) {
  const std::string party = PartyFrom(BuiltCharacters<data_character_element_hero>(), 0);
  std::set<std::string> met;
  for (const data_floorstyle_element* floor : floors) {
    const std::string setup = Concat(floor->name, " ", party);
    runs.push_back({floor->name, {Kind::Strong, setup + " strength=4"}});
    runs.push_back({floor->name, {Kind::Weak, setup + " strength=0.05"}});
    const size_t metBefore = met.size();
    met.merge(MonstersOf(*floor));
    if (met.size() > metBefore) runs.push_back({floor->name, {Kind::Lasting, setup + " strength=1"}});
  }
}

// Dollop helps once in a fight, so each of her ways has a fight of its own.
struct CreamWords {
  const char *title, *stats;
};
constexpr CreamWords kCreams[] = {
    {"cream_protect",
     "collection_epilogue_02_000.cream.enabled,collection_epilogue_02_000.cream.buffDuration:6,"
     "collection_epilogue_02_000.cream.totalShieldEffectiveness:0.5"},
    {"cream_targetattack",
     "collection_epilogue_02_001.cream.enabled,collection_epilogue_02_001.cream.damageDuration:6,"
     "collection_epilogue_02_001.cream.totalDamageEffectiveness:6,"
     "collection_epilogue_02_001.cream.weakenDebuffAmount:-0.1"},
    {"cream_rangeattack",
     "collection_epilogue_02_002.cream.enabled,collection_epilogue_02_002.cream.stunDuration:2,"
     "collection_epilogue_02_002.cream.totalDamageEffectiveness:6"}};

// Everybody of the player's side and every world effect, at a rank at which they know all their skills.
void PlanCasters(const Styles& floors, Runs& runs) {
  // A boss lasts long enough for any cooldown, and brings minions.
  const auto withBoss = std::find_if(floors.begin(), floors.end(), [](auto* floor) { return floor->isBoss; });
  const data_floorstyle_element& floor = withBoss == floors.end() ? *floors.front() : **withBoss;
  const auto addAs = [&](std::string title, std::string_view words) {
    runs.push_back({std::move(title), {Kind::Lasting, Concat(floor.name, " rank=60 against=60 strength=1 ", words)}});
  };
  const auto add = [&](const std::string& words) { addAs(words, words); };
  const auto heroes = BuiltCharacters<data_character_element_hero>();
  for (size_t first = 0; first < heroes.size(); first += kPartySize) add(PartyFrom(heroes, first));
  for (const std::string& spirit : BuiltCharacters<data_character_element_spirit>()) add("spirit=" + spirit);
  for (const CreamWords& cream : kCreams) addAs(cream.title, Concat("stats=", cream.stats));
  for (const std::string& effect : BuiltCharacters<data_character_element_worldeffect>()) add("effects=" + effect);
}

// Answers the number of errors.
size_t PrintRuns(const Runs& runs) {
  constexpr const char* kKindNames[] = {"strong", "weak", "open", "lasting"};
  size_t errors = 0;
  for (auto first = runs.begin(); first != runs.end();) {
    const auto end = std::find_if(first, runs.end(), [&](const TrialRun& run) { return run.title != first->title; });
    double processorSeconds = 0;
    std::printf("%-24s", first->title.c_str());
    for (auto run = first; run != end; ++run) {
      const FightTrial::Result& result = run->result;
      std::printf("  %s", kKindNames[static_cast<int>(run->trial.kind)]);
      if (run->trial.kind != Kind::Lasting) std::printf(result.won ? " won " : " lost");
      std::printf(" %3.0f s", result.seconds);
      if (run->trial.kind != Kind::Lasting) {
        std::printf(", party %3.0f %%, monsters %3.0f %%", result.heroHealth * 100,
                    std::abs(result.monsterHealth) * 100);
      }
      std::printf(";");
      processorSeconds += run->processorSeconds;
    }
    std::printf("  processor %.2f s\n", processorSeconds);
    for (; first != end; ++first) {
      for (const std::string& error : first->result.errors) {
        std::printf("  error: %s  [%s]\n", error.c_str(), first->trial.setup.c_str());
        ++errors;
      }
    }
  }
  return errors;
}

std::vector<std::string> SkillsNeverCast(const Runs& runs, const Styles& onlyOf) {
  std::set<std::string> cast, monsters;
  for (const TrialRun& run : runs) cast.insert(run.result.skillsCast.begin(), run.result.skillsCast.end());
  for (const data_floorstyle_element* floor : onlyOf) {
    monsters.merge(MonstersOf(*floor));
  }
  std::vector<std::string> names;
  for (const data_skilltable_element* table : data::skilltable().list()) {
    const bool counts = !table->skills.empty() && (onlyOf.empty() || monsters.contains(table->characterID));
    if (counts && !cast.contains(table->name)) names.push_back(table->name);
  }
  return names;
}

// A base counts as used through its subclasses. Loading the templates here also spares each process that work.
std::vector<std::string> ClassesUnused() {
  std::vector<const Template*> templates{Template::Load("prefabs/scenes/fight")};
  const auto add = [&](const std::vector<const Template*>& more) {
    templates.insert(templates.end(), more.begin(), more.end());
  };
  for (const char* folder : {"prefabs/scenes/fight", "prefabs/effect"}) add(Template::LoadFolder(folder));
  for (const data_skilltable_element* skill : data::skilltable().list()) add(skill->ObjectsInRow());

  std::set<const engine::ClassInfo*> held;
  for (const Template* prefab : templates) {
    for (const engine::Component* component :
         prefab->Root().GetAllBelow<engine::Component>(engine::Inactive::Include)) {
      for (auto* info = engine::ClassInfo::Of(*component); info; info = info->base) held.insert(info);
    }
  }
  std::vector<std::string> names;
  for (const engine::ClassInfo* info : engine::RegisteredClasses()) {
    const bool isOfTheFight = (info->name.starts_with("fight_") || info->name.starts_with("Fight")) &&
                              !info->name.starts_with("fight_testmode_");  // made by that mode
    if (isOfTheFight && info->isComponent && info->make && !held.contains(info)) names.push_back(info->name);
  }
  return names;
}

// Two parties for each floor, at the strength at which players meet it. Each is left alone, and does what the signs
// ask.
void PlanLegible(const Styles& floors, const std::string& seed, Runs& runs) {
  std::vector<std::string> heroes = BuiltCharacters<data_character_element_hero>();
  std::mt19937 chance(std::stoul(seed));
  for (const data_floorstyle_element* floor : floors) {
    for (int i = 0; i < 2; ++i) {
      std::shuffle(heroes.begin(), heroes.end(), chance);
      const std::string setup = Concat(floor->name, " ", PartyFrom(heroes, 0), " strength=1.2");
      for (const Kind kind : {Kind::Open, Kind::Heedful}) {
        runs.push_back({floor->name, {.kind = kind, .setup = setup, .measuresLegibility = true}});
      }
    }
  }
}

void PrintLegibility(const Runs& runs) {
  using L = Legibility;
  struct Floor {
    L leftAlone, sent;
    void Add(const Floor& other) { leftAlone.Add(other.leftAlone), sent.Add(other.sent); }
  };
  const auto print = [](const char* name, const Floor& floor) {
    L seen = floor.leftAlone;
    seen.Add(floor.sent);
    std::printf(
        "%-26s %5.1f %% hidden, %5.1f %% when sent  %5.1f %% found  %5.1f %% walk   ground missed %5.1f %%, in flight "
        "%5.1f %%  numbers at once %4.1f, amiss %5.1f %%\n",
        name, floor.leftAlone.Percent(L::kHidden, L::kLooks), floor.sent.Percent(L::kHidden, L::kLooks),
        seen.Percent(L::kFound, L::kTaps), seen.Percent(L::kWalks, L::kTaps),
        seen.Percent(L::kGroundMissed, L::kGroundTaps), seen.Percent(L::kFlightsMissed, L::kFlights),
        seen.Percent(L::kNumbers, L::kGroundTaps) / 100, seen.Percent(L::kNumbersAmiss, L::kNumbers));
  };
  Floor all;
  for (size_t i = 0; i < runs.size();) {
    Floor floor;
    const std::string& title = runs[i].title;
    for (; i < runs.size() && runs[i].title == title; ++i) {
      (runs[i].trial.kind == Kind::Heedful ? floor.sent : floor.leftAlone).Add(runs[i].result.legibility);
    }
    all.Add(floor);
    print(title.c_str(), floor);
  }
  print("all floors", all);
}

void PrintNames(std::string_view title, const std::vector<std::string>& names) {
  constexpr size_t kLineWidth = 120;
  if (names.empty()) return;
  std::string line(title);
  for (const std::string& name : names) {
    if (line.size() + name.size() >= kLineWidth) std::puts(std::exchange(line, " ").c_str());
    line += " " + name;
  }
  std::puts(line.c_str());
}

}  // namespace

int main(int count, char** arguments) {
  FillSeams();
  // A temporary home is made here, by the process that outlives all others and so can clear it away.
  engine::files::MakeFolder(engine::Device::Home());
  size_t errors = 0;
  engine::SetLogSink([&errors](engine::LogLevel level, std::string_view line) {
    if (level != engine::LogLevel::Error) return;
    std::puts(Concat("error: ", line).c_str());
    ++errors;
  });
  data::Load();
  const Options options = ReadOptions(count, arguments);
  if (options.answers) {
    PrintBossAnswers(options.jobs, std::stoi(options.seed), options.styles);
    return errors == 0 ? 0 : 1;
  }
  Styles floors = options.styles.empty() ? data::floorstyle().list() : options.styles;
  const size_t skipped =
      std::erase_if(floors, [](auto* floor) { return !Template::Exists(floor->prefab_background_path); });
  if (options.signs) {
    const auto heroes = BuiltCharacters<data_character_element_hero>();
    const size_t lies = PrintSignLies(options.jobs, std::stoi(options.seed), floors, heroes);
    return errors + lies == 0 ? 0 : 1;
  }
  const std::vector<std::string> unused = ClassesUnused();

  Runs runs;
  if (options.legible) {
    PlanLegible(floors, options.seed, runs);
  } else {
    PlanFloors(floors, runs);
  }
  if (!options.legible && options.styles.empty() && !floors.empty()) PlanCasters(floors, runs);
  for (TrialRun& run : runs) run.trial.setup += " seed=" + options.seed;
  TrialRun::PlayAll(runs, options.jobs);
  if (options.legible) return PrintLegibility(runs), 0;

  errors += PrintRuns(runs);
  const std::vector<std::string> neverCast = SkillsNeverCast(runs, options.styles);
  PrintNames("never cast:", neverCast);
  PrintNames("in no template:", unused);
  std::printf("%zu floors, %zu skipped, %zu errors, %zu skills never cast, %zu classes unused\n", floors.size(),
              skipped, errors, neverCast.size(), unused.size());
  return errors == 0 ? 0 : 1;
}
