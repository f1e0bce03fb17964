#include "Data/Loading/TableLoader.h"

#include <set>

#include "Data/Loading/Flaws.h"
#include "Data/Loading/ShortRows.h"
#include "Data/Loading/TableFile.h"
#include "Data/Tables.h"
#include "Engine/Assets/Resources.h"

namespace data {
namespace {

using engine::Concat;
using engine::Json;
using engine::JsonReader;

constexpr std::string_view kMainPath = "text/dataJson";
constexpr std::string_view kLanguagePath = "text/language";
constexpr std::string_view kSkillsPath = "text/all_skilltables";

std::vector<std::string> FilesIn(std::string_view folder) { return engine::Resources::List(folder, ".json"); }

std::string_view FileName(std::string_view path) { return path.substr(path.rfind('/') + 1); }

// A table or a sheet may be spread over several files: skin, skin.hero, skin.furniture.
std::string_view SubjectOf(std::string_view path) { return FileName(path).substr(0, FileName(path).find('.')); }

template <class T>
std::string FlawOf(const T& read) {
  if constexpr (requires { Flaw(read); }) return Flaw(read);
  return {};
}

template <class T>
void ReadChecked(T& value, const Json& json, JsonReader& reader) {
  engine::ReadJson(value, json, reader);
  if (const std::string flaw = reader.Ok() ? FlawOf(value) : ""; !flaw.empty()) reader.Problem(json, flaw);
}

// One copy for all rows of a file. None for a packed one.
const std::string* NameOf(const JsonReader& reader) {
  static std::set<std::string> files;
  return reader.unknown == JsonReader::Unknown::Refuse ? &*files.insert(reader.source).first : nullptr;
}

template <class Row>
decltype(auto) Whole(const Json& row) {
  if constexpr (std::is_same_v<Row, data_character_element>) {
    return WholeCharacter(row);
  } else {
    return (row);
  }
}

// `add` answers whether the row's name was still free.
template <class Row, class Add>
void ReadRows(const Json& list, JsonReader& reader, Add add) {
  if (!list.IsArray()) return reader.Problem(list, "expected a list of rows");
  const std::string* file = NameOf(reader);
  for (const Json& written : list.Items()) {
    const Json& item = Whole<Row>(written);
    const std::string& name = item["name"].Text();
    if (name.empty()) {
      reader.Problem(item, "a row needs a name");
      continue;
    }
    const JsonReader::Step step(reader, name);
    std::unique_ptr<Row> row;
    engine::ReadJson(row, item, reader);
    if (!row) continue;
    row->written = {file, item.Line()};
    if (const std::string flaw = reader.Ok() ? FlawOf(*row) : ""; !flaw.empty()) reader.Problem(item, flaw);
    if (!add(std::move(row))) reader.Problem(item, "name: another row is called so");
  }
}

template <class Table>
void ReadTable(Table& table, const Json& json, JsonReader& reader) {
  if (!json.IsObject()) return reader.Problem(json, "expected an object");
  if constexpr (requires { table.list(); }) {
    using Row = typename Table::Row;
    for (const auto& [member, value] : json.Members()) {
      if (member == "list") {
        ReadRows<Row>(value, reader, [&](std::unique_ptr<Row> row) { return table.Add(std::move(row)); });
      } else if constexpr (requires { &Table::Describe; }) {
        engine::ClassOf<Table>().ReadMember(&table, member, value, reader);
      } else if (reader.unknown == JsonReader::Unknown::Refuse) {
        reader.Problem(value, Concat("the table has no member \"", member, "\""));
      }
    }
  } else {
    engine::ReadJson(table, json, reader);
  }
}

void ReadSheet(data_language::Sheet& sheet, const Json& codes, JsonReader& reader) {
  if (!codes.IsObject()) return reader.Problem(codes, "expected texts by their codes");
  for (const auto& [code, texts] : codes.Members()) {
    const JsonReader::Step step(reader, code);
    const auto [entry, isNew] = sheet.try_emplace(code);
    if (!isNew) reader.Problem(texts, "the code is given twice");
    if (!texts.IsObject()) reader.Problem(texts, "expected a text for each language");
    for (const auto& [language, text] : texts.Members()) {
      const auto index = data_language::IndexOf(language);
      if (index && text.IsText()) {
        entry->second[*index] = text.Text();
      } else {
        reader.Problem(text, Concat(language, index ? ": expected a text" : ": no such language"));
      }
    }
  }
}

void ReadTable(data_language& language, const Json& json, JsonReader& reader) {
  for (const auto& [sheet, codes] : json["dic"].Members()) ReadSheet(language.dic[sheet], codes, reader);
}

void ReadTable(data_url&, const Json&, JsonReader&) {}

// One key of the main file.
struct MainTable {
  std::string_view key;
  void (*read)(dataJsonClass& tables, const Json& json, JsonReader& reader);
  std::string (*flaw)(const dataJsonClass& tables);
};

template <auto kMember>
constexpr MainTable Main(std::string_view key) {
  return {key,
          [](dataJsonClass& tables, const Json& json, JsonReader& reader) { ReadTable(tables.*kMember, json, reader); },
          [](const dataJsonClass& tables) { return FlawOf(tables.*kMember); }};
}

#define TABLE(key) Main<&dataJsonClass::key>(#key)
constexpr MainTable kMainTables[] = {
    TABLE(global),
    TABLE(currency),
    TABLE(bigcurrency),
    TABLE(food),
    TABLE(character),
    TABLE(stage),
    TABLE(recommendHeroInfo),
    TABLE(skin),
    TABLE(story),
    TABLE(storyIllust),
    TABLE(language),
    TABLE(statusEffect),
    TABLE(iap),
    TABLE(mainQuest),
    TABLE(subQuest),
    TABLE(repeatQuest),
    TABLE(tutorial),
    TABLE(dailyStage),
    TABLE(oneTimeStage),
    TABLE(unlockInfo),
    TABLE(eventInfoDicionary),
    TABLE(goldLv),
    TABLE(fish),
    TABLE(miningLv),
    TABLE(miningStage),
    TABLE(dailyReward),
    TABLE(weaponStage),
    TABLE(townBackground),
    TABLE(mazeData_RewardStat),
    TABLE(mazeData_RewardTable),
    TABLE(mazeData_Mission),
    TABLE(pet),
    TABLE(dailyBossS1),
    TABLE(url),
    TABLE(collection),
    TABLE(creamSkin),
    TABLE(weeklyBossWeapon),
    TABLE(weeklyBossS2),
    TABLE(weeklyBossS3V2),
    TABLE(alchemy),
    TABLE(s3),
    TABLE(s4),
    TABLE(s4Challenge),
    TABLE(epilogueMain),
    TABLE(epilogueSub),
};
#undef TABLE

// Joins the pieces of the main file, and knows when it is whole.
class MainFileReader {
 public:
  explicit MainFileReader(dataJsonClass& tables) : tables(tables) {}

  void ReadSources() {
    for (const std::string& path : FilesIn(kMainPath)) {
      ReadPlainFile(path, [&](const Json& json, JsonReader& reader) { Read(SubjectOf(path), json, reader); });
    }
    for (const std::string& path : FilesIn(kLanguagePath)) {
      data_language::Sheet& sheet = tables.language.dic[std::string(SubjectOf(path))];
      ReadPlainFile(path, [&](const Json& json, JsonReader& reader) { ReadSheet(sheet, json, reader); });
      met.emplace("language");
    }
    RequireWhole();
  }

  void ReadPacked() {
    ReadPackedFile(kMainPath, [&](const Json& json, JsonReader& reader) {
      for (const auto& [key, table] : json.Members()) {
        const JsonReader::Step step(reader, key);
        Read(key, table, reader);
      }
    });
    RequireWhole();
  }

 private:
  void Read(std::string_view key, const Json& json, JsonReader& reader) {
    for (const MainTable& table : kMainTables) {
      if (table.key != key) continue;
      met.insert(table.key);
      return table.read(tables, json, reader);
    }
    if (reader.unknown == JsonReader::Unknown::Refuse) reader.Problem(json, Concat("no table is called ", key));
  }

  void RequireWhole() const {
    for (const MainTable& table : kMainTables) {
      const std::string flaw = met.contains(table.key) ? table.flaw(tables) : "the table is missing";
      if (!flaw.empty()) throw LoadError(Concat(kMainPath, "/", table.key, ".json: ", flaw));
    }
  }

  dataJsonClass& tables;
  std::set<std::string_view> met;
};

void ReadSkills(Tables& tables, bool plain) {
  SkillRows rows;
  std::vector<std::unique_ptr<data_skilltable_element>> skills;
  std::set<std::string> names;
  const FileVisitor read = [&](const Json& json, JsonReader& reader) {
    ReadRows<data_skilltable_element>(rows.Whole(json, reader), reader,
                                      [&](std::unique_ptr<data_skilltable_element> skill) {
                                        return names.insert(skills.emplace_back(std::move(skill))->name).second;
                                      });
  };
  if (plain) {
    for (const std::string& path : FilesIn(kSkillsPath)) ReadPlainFile(path, read);
  } else {
    ReadPackedFile(kSkillsPath, read);
  }
  tables.skilltable.Set_list(std::move(skills), tables.character);
}

template <class Row>
void ReadAsset(Row& row, std::string_view path) {
  row.name = FileName(path);
  ReadPlainFile(path, [&](const Json& json, JsonReader& reader) {
    ReadChecked(row, json, reader);
    row.written = {NameOf(reader), 1};
  });
}

template <class Row>
void ReadFolder(DataContainer_SO<Row>& table) {
  for (const std::string& path : FilesIn(table.path())) {
    auto row = std::make_unique<Row>();
    ReadAsset(*row, path);
    if (!table.Add(std::move(row))) throw LoadError(path + ".json: another file of the folder is called so");
  }
}

template <class Table>
void ReadWholeOrNothing(Table& table, std::string_view path) {
  Table aside;
  ReadPlainFile(path, [&](const Json& json, JsonReader& reader) { ReadTable(aside, json, reader); });
  table = std::move(aside);
}

// The rest of the game can be played without the mazes.
void ReadMazes(Tables& tables) {
  try {
    ReadWholeOrNothing(tables.mazeDungeon, "text/maze/maze");
    ReadWholeOrNothing(tables.mazeRoomFight, "text/maze/maze_fight");
    ReadWholeOrNothing(tables.mazeRoomStory, "text/maze/maze_story");
    ReadWholeOrNothing(tables.mazeRoomReward, "text/maze/maze_reward");
    ReadWholeOrNothing(tables.mazeRoomRewardStat, "text/maze/maze_rewardstat");
    ReadWholeOrNothing(tables.mazeRoomSpiritUnlock, "text/maze/maze_spiritunlock");
  } catch (const LoadError& error) {
    engine::LogError("Maze data file not found!\n", error.what());
  }
  try {
    ReadWholeOrNothing(tables.weeklyBossS2Layout, "text/mazeweekly/mazeweekly");
  } catch (const LoadError& error) {
    engine::LogError("Maze weekly data file not found!\n", error.what());
  }
}

}  // namespace

std::unique_ptr<Tables> ReadTables(TableForm form) {
  // Not any file of the folder will do as a sign of the sources: the build writes the story table there.
  const bool plain =
      form == TableForm::PlainIfThere && engine::Resources::Exists(engine::Concat(kMainPath, "/global.json"));
  auto tables = std::make_unique<Tables>();
  plain ? MainFileReader(*tables).ReadSources() : MainFileReader(*tables).ReadPacked();
  ReadSkills(*tables, plain);
  ReadFolder(tables->floorstyle);
  ReadAsset(tables->fightLayerInfo, "data/fightLayerInfo/default");
  ReadFolder(tables->targetLayerInfo);
  ReadMazes(*tables);
  // Better refused now than when a room has been cleared and waits for its reward.
  MazeRewardRoomTable::Load();
  return tables;
}

}  // namespace data
