#include "App/Server/Main_serverStatus.h"

#include <algorithm>

#include "App/BuildHelper_Asset.h"
#include "App/Server/KervoSystemTime.h"
#include "Data/Economy/Shop.h"
#include "Data/data.h"
#include "Utilities/Time/UnixTime.h"

DateTime Main_serverStatus::currentTime_estimated() const {
  if (!serverTime) return DateTime::MinValue;
  systemUpTime_estimated = std::max(systemUpTime_estimated, KervoSystemTime::GetElapsedRealtimeMillisThisFrame());
  return serverTime->AddMilliseconds(static_cast<double>(systemUpTime_estimated - systemUpTime_serverChecked));
}

void Main_serverStatus::Get_ServerStatus(std::function<void(APIServer::ServerStatusType)> onSuccess,
                                         APIServer::OnFail onFail) {
  const engine::Ref<Main_serverStatus> self = this;
  const auto onReply = [=](const engine::Json& reply) {
    if (!self->TakeAnswer(reply["result"])) return CallIfGiven(onFail, APIServer::ErrorCode::ERROR_NULL);
    APIServer::ins->GetEventTable(
        [=](std::vector<EventTableElement> table) {
          self->TakeEvents(std::move(table));
          CallIfGiven(onSuccess, self->serverStatus);
        },
        [=](APIServer::ErrorCode) { CallIfGiven(onSuccess, self->serverStatus); });
  };
  const BuildHelper_Asset& build = BuildHelper_Asset::Current();
  APIServer::ins->GetServerStatus(build.GetPlatformName(), build.version().ToString(), {onReply, onFail});
}

bool Main_serverStatus::TakeAnswer(const engine::Json& result) {
  const auto version = Version::Parse(result["version"].Text());
  const auto status = result["status"].AsInteger(), time = result["time"].AsInteger();
  if (!version || !status || !time || *status != static_cast<int>(*status)) return false;
  // Progress would be counted up to a time beyond the calendar, and no later clock would ever reach it.
  const DateTime told = UnixTime::DateTimeFromUnixTimestampMillis(*time);
  if (told == DateTime::MinValue || told == DateTime::MaxValue) return false;
  serverVersion = *version;
  serverStatus = static_cast<APIServer::ServerStatusType>(*status);

  const DateTime estimate = currentTime_estimated();
  if (!serverTime || estimate > told.AddMinutes(2) || estimate < told.AddMinutes(-2)) {
    serverTime = told;
    systemUpTime_serverChecked = KervoSystemTime::GetElapsedRealtimeMillisThisFrame();
    systemUpTime_estimated = systemUpTime_serverChecked;
  }
  return true;
}

void Main_serverStatus::TakeEvents(std::vector<EventTableElement> table) {
  std::erase_if(table, [](const EventTableElement& event) { return !data::eventInfoDicionary().Contains(event.code); });
  std::stable_sort(table.begin(), table.end(),
                   [](const auto& a, const auto& b) { return a.startTimeYearly < b.startTimeYearly; });
  cachedEventTableList = std::move(table);
}
