/*
 * Gives the user tests a player with a settable clock, repeatable random keys and tables that can
 * be changed for one test. Loading builds the user and settles its time at once; the helpers then
 * pass time or count progress, and Holdings turns the result into text that can be compared.
 */
#include "PlayerTest.h"

#include "Data/Loading/TableLoader.h"
#include "Engine/Describe/Json.h"

namespace {

bool IsBlank(const engine::Json& value) {
  if (value.IsObject()) return value.Members().empty();
  if (value.IsArray()) return value.Items().empty();
  return value.IsNull() || value.AsBool() == false || value.AsNumber() == 0;
}

// Works from the inside out, so an object left with no members is dropped too: {"b": 1, "a": {"c":
// 0}} becomes {"b": 1}. Arrays stay whole, zeros included, and sorting makes the order of members
// irrelevant.
engine::Json WithoutBlanks(const engine::Json& json) {
  if (!json.IsObject()) return json;
  engine::Json::Object members;
  for (const auto& [name, value] : json.Members()) {
    if (engine::Json kept = WithoutBlanks(value); !IsBlank(kept)) members.push_back({name, std::move(kept)});
  }
  std::ranges::sort(members, {}, &engine::Json::Member::name);
  return members;
}

}  // namespace

PlayerTest::PlayerTest() {
  AppServices::Hooks().language = [] { return std::string_view("en"); };
  // The hooks read the fixture when called, so a later change of now or event counts at once.
  UserServices::Get().serverNow = [this] { return now; };
  UserServices::Get().runningEvent = [this] { return event ? &*event : nullptr; };
  Load("");
}

PlayerTest::~PlayerTest() {
  for (; !undo.empty(); undo.pop_back()) undo.back()();
  GachaTable::ResetPredefinedTables();
}

void PlayerTest::Load(std::string_view document) {
  auto loaded = UserData::FromJson(document);
  if (!loaded.data) throw std::runtime_error(loaded.detail);
  user = std::move(loaded.data);
  // Keys from the document are kept and missing ones become 7, before Initialize, so that draws
  // repeat from run to run.
  for (auto* stream : user->random->SingleStreams()) stream->_lastKey = stream->_lastKey.value_or(7);
  user->Initialize();
  user->random->InitializeCollectionBox("000000000007");
  Away(0);
}

void PlayerTest::Away(double seconds) {
  now = now.AddSeconds(seconds);
  ASSERT_EQ(Extension_UserData_CalculateTime::CalculateTime(*user, now),
            Extension_UserData_CalculateTime::ErrorType::success);
}

// Starts from freshly read tables, so changes from two calls do not add up. The user is replaced
// as well, and whatever the test had done to it before is lost.
void PlayerTest::UseTables(const std::function<void(data::Tables&)>& change) {
  auto tables = data::ReadTables();
  change(*tables);
  data::Install(std::move(tables));
  undo.push_back(data::Load);
  GachaTable::ResetPredefinedTables();
  Load("");
}

void PlayerTest::Count(std::string_view fullCode, int progress) {
  const auto code = UserData::Task::Get_typeCode_ByFullCode(fullCode).value();
  user->task->Add_Progress(code.type, code.name, progress);
}

// Reaches the unlock by counting the full progress its task asks for; the content must have a row.
void PlayerTest::Unlock(std::string_view content) {
  const auto* row = data::unlockInfo().Get_element(content);
  Count(row->unlockTask, row->unlockProgress);
}

std::string PlayerTest::Holdings() const {
  // Entries at 1 are not blank, so they are all created first; otherwise one merely looked at
  // would make two equal players differ.
  user->hero->All();  // these two begin at 1
  user->goldLv->All();
  return WithoutBlanks(*engine::Json::Parse(user->ToJson())).ToString();
}
