// The save slots. The server keeps a save as the Base64 of gzip that it was sent as, and never unpacks it.
#include "Call.h"

using engine::Json;

namespace {

constexpr int kLastSlot = 9;
// 2 << 20 is 2,097,152 characters of Base64, not bytes of the unpacked save.
constexpr size_t kMaxSaveCharacters = 2 << 20;
constexpr std::string_view kGzipInBase64 = "H4sI";

}  // namespace

Json SaveUserData(Call& call) {
  const std::string& save = call.Text("data", kMaxSaveCharacters);
  // Just the first four characters are looked at. Damage further on is stored as it came.
  if (!save.starts_with(kGzipInBase64)) throw Info::PostDataWrong;
  // A save to a used slot replaces the earlier one, as uid and saveSlot are the key. The reply has
  // the columns that LoadUserDataMetas gives, without the data.
  return call.database.Row(
      "INSERT OR REPLACE INTO saves VALUES (?, ?, ?, ?, ?, ?, ?) "
      "RETURNING saveSlot, csVersion, savedTime, deviceModel, clientVersion",
      {call.uid, call.Integer("saveSlot", 0, kLastSlot), call.Integer("csVersion"), call.now,
       call.Text("deviceModel", 256), call.data["clientVersion"].IsNull() ? "" : call.Text("clientVersion", 64), save});
}

Json LoadUserData(Call& call) {
  // A slot outside 0 to 9 isn't refused as such; it has no row and ends as DataNotFound.
  const Json slot =
      call.database.Row("SELECT data FROM saves WHERE uid = ? AND saveSlot = ?", {call.uid, call.Integer("saveSlot")});
  if (slot.IsNull()) throw Info::DataNotFound;
  return slot["data"];
}

Json LoadUserDataMetas(Call& call) {
  // A player without saves gets an empty list, not a refusal.
  return call.database.Rows(
      "SELECT saveSlot, csVersion, savedTime, deviceModel, clientVersion FROM saves WHERE uid = ? ORDER BY saveSlot",
      {call.uid});
}
