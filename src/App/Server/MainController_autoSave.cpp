#include "App/Server/MainController_autoSave.h"

#include "App/Server/APIServer.h"
#include "App/Server/Main_serverStatus.h"
#include "User/Account/User.h"

namespace {

// Also when it is further off than any save is ever put: the clock has been set back since.
bool IsDue(const std::optional<DateTime>& time, DateTime now, int term) {
  return time && (*time <= now || *time > now.AddSeconds(term));
}

}  // namespace

void MainController_autoSave::UpdateAuto() {
  if (!User::initialized) return;
  const DateTime now = Main_serverStatus::Now();
  if (!nextLocalSaveTime) nextLocalSaveTime = now.AddSeconds(SAVE_TERM_LOCAL_SEC);
  SaveLocallyIfDue(now);
}

void MainController_autoSave::TrySave_LocalAndSever() {
  if (!User::initialized) return;
  const DateTime now = Main_serverStatus::Now();
  if (nextServerSaveTime && !IsDue(nextServerSaveTime, now, SAVE_TERM_SERVER_SEC)) return SaveLocallyIfDue(now);

  nextServerSaveTime = now.AddSeconds(SAVE_TERM_SERVER_SEC);
  // An upload saves on the device first; a guest's is refused before it gets that far.
  User::API_SaveUserData(AUTO_SAVE_SLOT, nullptr, [](APIServer::ErrorCode code) {
    if (code == APIServer::ErrorCode::ERROR_USERAUTH) User::SaveAll();
  });
}

void MainController_autoSave::SaveLocallyIfDue(DateTime now) {
  if (!IsDue(nextLocalSaveTime, now, SAVE_TERM_LOCAL_SEC)) return;
  User::SaveAll();
  nextLocalSaveTime = now.AddSeconds(SAVE_TERM_LOCAL_SEC);
}
