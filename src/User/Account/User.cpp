/*
 * Moves the account, the player data and the server cache between memory and the stored
 * preferences, and replaces or drops them. LoadAll reads all three, but only the player data
 * decides its answer. Account and player data each have a last good copy: a damaged account is
 * restored from it at once, while damaged player data is only reported through loadProblem.
 * SaveAll does nothing until initialized is set, and Forget clears that flag together with the
 * objects in memory.
 */
#include "User/Account/User.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Preferences.h"
#include "User/Account/KeptSaves.h"
#include "User/Account/ServerData.h"

using engine::Preferences;

std::unique_ptr<User::UserAuth> User::userAuth;
std::unique_ptr<UserData> User::userData;
std::unique_ptr<User::ServerData> User::serverData = std::make_unique<ServerData>();

namespace {

// Emptying a value on purpose also forgets its last good one.
void Store(std::string_view key, std::string_view text) {
  if (text.empty()) Preferences::Delete(key);
  Preferences::SetString(key, text);
}

// None for the empty text, for "null", and for a text that does not read.
template <class T>
std::unique_ptr<T> ReadStored(std::string_view key) {
  const std::string text = Preferences::GetString(key);
  std::unique_ptr<T> value;
  engine::JsonReader reader{std::string(key)};
  // Empty text and a stored "null" both give a null pointer without a log entry. Only a failed
  // read is logged, and whatever it had built by then is dropped.
  if (text.empty() || engine::ReadJsonText(value, text, reader)) return value;
  reader.LogProblems();
  return nullptr;
}

}  // namespace

void User::UserAuth::Describe(engine::Class<UserAuth>& c) {
  MEMBERS(socialType, tempToken, uid, socialUID, socialName, isBanned, isTester);
}

engine::Json User::UserAuth::GetAuthJson() const {
  return engine::Json::Object{{"tempToken", tempToken}, {"uid", uid}, {"socialType", engine::EnumName(socialType)}};
}

void User::SaveDataMeta::Describe(engine::Class<SaveDataMeta>& c) {
  c.Field("saveSlot", &SaveDataMeta::saveSlot).Required();
  c.Field("csVersion", &SaveDataMeta::csVersion).Required();
  c.Field("savedTime", &SaveDataMeta::savedTime).Required();
  MEMBERS(deviceModel, clientVersion);
}

// A version that does not read says nothing against the slot; the document itself is checked when it is loaded.
bool User::SaveDataMeta::CanLoad() const {
  // An equal version can load: a slot written by 1.2.0 opens in 1.2.0 and 1.3.0, but not in 1.1.9.
  return Version::Parse(clientVersion) <= UserServices::Get().clientVersion();
}

std::string User::savedAuth() { return Preferences::GetString(KEY_Auth); }
std::string User::savedData() { return Preferences::GetString(KEY_DATA); }
std::string User::savedServerData() { return Preferences::GetString(KEY_SERVERDATA); }
void User::Set_savedAuth(std::string_view text) { Store(KEY_Auth, text); }
void User::Set_savedData(std::string_view text) { Store(KEY_DATA, text); }
void User::Set_savedServerData(std::string_view text) { Store(KEY_SERVERDATA, text); }

bool User::LoadAll() {
  Load_Auth();
  const bool loaded = Load_Data();
  Load_ServerData();
  return loaded;
}

// A damaged account would send the player to sign in anew, and that gives up the player data on this device.
void User::Load_Auth() {
  // Empty text with a last good copy counts as damage and goes on to the restore below. After a
  // logout there is no such copy, because Store deletes it, so the method ends here.
  if (savedAuth().empty() && !Preferences::LastGood(KEY_Auth)) return;
  userAuth = ReadStored<UserAuth>(KEY_Auth);
  if (!userAuth && Preferences::RestoreLastGood(KEY_Auth)) userAuth = ReadStored<UserAuth>(KEY_Auth);
  // Marked only after a successful read, so a damaged text cannot take the place of the good copy.
  if (userAuth) Preferences::KeepAsGood(KEY_Auth);
}

UserData::Loaded User::ReadData(std::string_view text) {
  return UserData::FromJson(text, UserServices::Get().clientVersion().ToString());
}

bool User::Load_Data() {
  const std::string text = savedData();
  // Empty text normally means a new game. If a last good copy still loads, the player had a game
  // before, so this counts as a loss and not as a fresh start.
  const bool wasLost = text.empty() && HasLastGoodData();
  UserData::Loaded loaded =
      wasLost ? UserData::Loaded{nullptr, UserData::Problem::unreadable, "it is empty"} : ReadData(text);
  // A failed load leaves userData null. Save_Data skips a null userData, so the damaged text is
  // not overwritten by a later save.
  userData = std::move(loaded.data);
  loadProblem = loaded.problem;
  if (!userData) {
    engine::LogError("The player data does not load: ", loaded.detail);
    return false;
  }
  if (!text.empty()) Preferences::KeepAsGood(KEY_DATA);
  return true;
}

bool User::HasLastGoodData() {
  const auto text = Preferences::LastGood(KEY_DATA);
  return text && !text->empty() && ReadData(*text).data;
}

void User::Load_ServerData() {
  serverData = ReadStored<ServerData>(KEY_SERVERDATA);
  // An unreadable cache is replaced by a blank one, because Save_ServerData dereferences
  // serverData without a check.
  if (!serverData) serverData = std::make_unique<ServerData>();
}

void User::SaveAll() {
  if (!initialized) return;
  Save_Auth();
  Save_Data();
  Save_ServerData();
}

void User::Save_Auth() {
  if (!userAuth) return;
  Set_savedAuth(engine::WriteJson(*userAuth).ToString());
  Preferences::KeepAsGood(KEY_Auth);
}

void User::Save_Data() {
  if (!userData) return;
  const std::string text = userData->ToJson();
  Set_savedData(text);
  // The new text is stored either way, but becomes the last good copy only if it reads back.
  if (ReadData(text).data) Preferences::KeepAsGood(KEY_DATA);
}

void User::Save_ServerData() { Set_savedServerData(engine::WriteJson(*serverData).ToString()); }

// Reads the stored account and not userAuth, so it also answers before Load_Auth has run.
std::optional<std::string> User::Try_GetSavedAuth_UID() {
  const auto saved = ReadStored<UserAuth>(KEY_Auth);
  return saved ? std::optional(saved->uid) : std::nullopt;
}

bool User::Replace_Data(std::string_view text) {
  // This parse only tests the text and informs KeptSaves. Load_Data parses it again from the
  // store, which also updates loadProblem and the last good copy.
  const std::unique_ptr<UserData> data = text.empty() ? nullptr : ReadData(text).data;
  if (!data || !KeptSaves::MakeWayFor(data.get())) return false;
  Set_savedData(text);
  return Load_Data();
}

bool User::Replace_WithNewData() {
  if (!KeptSaves::MakeWayFor(nullptr)) return false;
  // Storing the empty text also forgets the last good copy. Otherwise Load_Data would take the
  // emptiness for a loss and fail.
  Set_savedData("");
  return Load_Data();
}

void User::Local_LogOut(bool withoutSocialLogout) {
  Forget(withoutSocialLogout);
  EmptyStoredTexts();
}

void User::EmptyStoredTexts() {
  for (const std::string_view key : {KEY_Auth, KEY_DATA, KEY_SERVERDATA}) Store(key, "");
}

void User::Forget(bool withoutSocialLogout) {
  if (!withoutSocialLogout) UserServices::Get().socialLogOut();
  userAuth.reset();
  userData.reset();
  serverData = std::make_unique<ServerData>();
  initialized = waitsForClock = false;
}

Extension_UserData_CalculateTime::ErrorType User::Data_Update(DateTime now) {
  using enum Extension_UserData_CalculateTime::ErrorType;
  constexpr double kPatienceMinutes = 2;
  if (!userData || !userData->initialized()) return noData;
  // A clock that was put right by this little is waited out.
  const double ahead = (userData->Get_time_calculated() - now).TotalMinutes();
  // Once the clock has caught up, the choice to wait is over, and a later setback is judged
  // afresh.
  if (ahead <= 0) waitsForClock = false;
  // 1.5 minutes ahead is waited out silently. 5 minutes ahead goes on to CalculateTime, unless
  // waitsForClock is set.
  if (ahead > 0 && (ahead < kPatienceMinutes || waitsForClock)) return success;
  KeptSaves::KeepBeforeAbsence(now);
  return Extension_UserData_CalculateTime::CalculateTime(*userData, now);
}
