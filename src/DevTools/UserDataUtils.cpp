/*
 * Carries player data between the live User::userData, text files in one folder and a server.
 * Exports meet in the overload that takes a name and a text, imports in LoadFromRawText, which
 * tries the text out before it touches the live data. A download is stored as a file and then
 * imported like any other, so the same path serves when only an earlier file is there. One handle,
 * shared by all hosts, keeps downloads from overlapping.
 */
#include "DevTools/UserDataUtils.h"

#include <vector>

#include "App/Main.h"
#include "App/SceneTransfer.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Http.h"
#include "User/Account/User.h"
#include "Utilities/Time/DateTime.h"

namespace files = engine::files;

namespace {

constexpr int kDownloadSeconds = 20;

RoutineHandle download;

bool IsPlainFileName(std::string_view name) {
  // The length 3 is spelled out because the set holds a null character, at which a plain C string
  // would end. "home.txt" passes; "a/b" and ".." do not, so a name joined to targetDir stays
  // directly in that folder.
  const bool plain = !name.empty() && name != "." && name != ".." &&
                     name.find_first_of(std::string_view("/\\\0", 3)) == std::string_view::npos;
  if (!plain) LogError("\"", name, "\" is not a plain file name");
  return plain;
}

bool ImportFolderExists() {
  if (files::Exists(UserDataUtils::targetDir())) return true;
  LogError("/Brimvale/UserData Directory Not Exists!");
  return false;
}

std::optional<std::string> ReadPlayerFile(const std::string& path) {
  std::optional<std::string> text = files::Read(path);
  if (!text) LogError(path, " File Not Exists!");
  return text;
}

std::unique_ptr<UserData> ReadPlayer(std::string_view text) {
  // An empty text is turned away before the parser, so that the log gives the reason. A null
  // result stands for failure.
  UserData::Loaded loaded = text.empty() ? UserData::Loaded{.detail = "it is empty"} : User::ReadData(text);
  if (!loaded.data) LogError("This is no player data: ", loaded.detail);
  return std::move(loaded.data);
}

// Everything is taken by value: the routine outlives the call that started it, and references
// would dangle after the first co_await.
Routine DownloadAndImport(std::string address, std::string fileName, std::function<void()> OnLoadSuccess,
                          std::function<void()> OnLoadFailed, bool refreshToOutgame) {
  engine::HttpCall call = engine::HttpCall::Get(std::move(address), kDownloadSeconds);
  while (!call.IsDone()) co_await NextFrame();
  // Cleared before the callbacks run, so that one of them can start the next download without
  // being told that one is running.
  download = {};
  if (call.Response().result == engine::HttpResponse::Result::Success) {
    LogInfo("Bucket Load Success!");
    // Keeps a copy of the live data under a name of its own before the import below replaces it.
    UserDataUtils::ExportUserDataToFile();
    UserDataUtils::ExportUserDataToFile(fileName, call.Response().body);
  } else {
    LogError(call.Response().error);
    LogWarning("Bucket Load Failed! Trying cached file load...");
  }
  // The import decides, not the download: a failed download with a readable earlier file ends in
  // OnLoadSuccess. Both choices are parameters of one type, so the reference binds without a copy.
  const auto& then = UserDataUtils::ImportSavedUserData(fileName, refreshToOutgame) ? OnLoadSuccess : OnLoadFailed;
  if (then) then();
}

}  // namespace

std::string UserDataUtils::targetDir() { return engine::Device::Home() + "/UserData/"; }

bool UserDataUtils::ExportUserDataToFile(std::string_view fileName, std::string_view userDataText) {
  const std::string path = Concat(targetDir(), fileName);
  // The name is tested first, so a rejected one never gets as far as writing.
  if (!IsPlainFileName(fileName) || !files::Replace(path, userDataText)) return false;
  LogInfo("User Data Written At : ", path);
  return true;
}

bool UserDataUtils::ExportUserDataToFile(std::string_view fileName) {
  if (User::userData) return ExportUserDataToFile(fileName, User::userData->ToJson());
  LogWarning("UserData NULL!");
  return false;
}

bool UserDataUtils::ExportUserDataToFile() {
  // Named by the millisecond; two exports within the same one share a file, and the later replaces
  // the earlier.
  return ExportUserDataToFile(Concat("userdata-", DateTime::Now().Ticks / TimeSpan::TicksPerMillisecond, ".txt"));
}

std::unique_ptr<UserData> UserDataUtils::LoadSavedUserData(std::string_view fileName, bool addTxt) {
  if (!IsPlainFileName(fileName)) return nullptr;
  if (!files::Exists(targetDir())) {
    LogError(targetDir(), " Directory Not Exists!");
    return nullptr;
  }
  // With addTxt, "home" reads "home.txt"; without it, the name has to bring its own ending.
  const auto text = ReadPlayerFile(Concat(targetDir(), fileName, addTxt ? ".txt" : ""));
  return text ? ReadPlayer(*text) : nullptr;
}

bool UserDataUtils::ImportSavedUserData(std::string_view fileName, bool refreshToOutgame) {
  return IsPlainFileName(fileName) && ImportFolderExists() &&
         ImportSavedUserDataByPath(Concat(targetDir(), fileName), refreshToOutgame);
}

bool UserDataUtils::ImportSavedUserData(bool refreshToOutgame) {
  if (!ImportFolderExists()) return false;
  const std::vector<std::string> names = files::List(targetDir());
  if (!names.empty()) return ImportSavedUserData(names.front(), refreshToOutgame);
  LogError("/Brimvale/UserData/ Directory has no files!");
  return false;
}

bool UserDataUtils::ImportSavedUserDataByPath(const std::string& filePath, bool refreshToOutgame) {
  const auto text = ReadPlayerFile(filePath);
  if (!text || !LoadFromRawText(*text)) return false;
  // Changes the scene only after the data has been replaced, so the new scene starts on the
  // imported player.
  if (refreshToOutgame) Main::ins()->ChangeScene("outgame", outgame_InitState::isFirstShow);
  return true;
}

void UserDataUtils::ImportSavedUserDataFromServer(Component& host, std::string storage_url, std::string fileName,
                                                  std::function<void()> OnLoadSuccess,
                                                  std::function<void()> OnLoadFailed, bool refreshToOutgame) {
  // Neither callback is called for a request that is turned down here.
  if (download.IsRunning()) return LogWarning("File is already loading!!");
  // A bad name calls OnLoadFailed at once, before this method returns.
  if (!IsPlainFileName(fileName)) return OnLoadFailed ? OnLoadFailed() : void();
  // The address is simply joined, so storage_url has to end with its own separator.
  download = host.StartRoutine(DownloadAndImport(storage_url + fileName, fileName, std::move(OnLoadSuccess),
                                                 std::move(OnLoadFailed), refreshToOutgame));
}

bool UserDataUtils::LoadFromRawText(std::string_view userDataText) {
  // A trial whose result is thrown away. It has to come first, because the live data is moved out
  // below.
  if (!ReadPlayer(userDataText)) return false;
  // The scene that is showing still points into the data that is replaced.
  static std::vector<std::unique_ptr<UserData>> retired;
  // Read before the move, which leaves User::userData null.
  const bool wasLive = User::userData && User::userData->initialized();
  // Each import adds one entry, and none is released while the program runs.
  retired.push_back(std::move(User::userData));
  if (!User::Replace_Data(userDataText)) return false;
  // New data is initialised only if the old was: through Main when the game is up, otherwise
  // directly.
  if (wasLive) User::initialized&& Main::ins() ? Main::ins()->PreparePlay() : User::userData->Initialize();
  return true;
}

void UserDataUtils::ShowSaveDataFolder() {
  if (files::MakeFolder(targetDir())) engine::Device::OpenFolder(targetDir());
}
