#pragma once

#include "App/Server/APIServer.h"
#include "Utilities/Text/Version.h"
#include "Utilities/Time/DateTime.h"

// What the server last said of itself, and its clock: the time of that answer plus the monotonic time since, so that
// setting the device's clock earns nothing. Main owns the one instance.
class Main_serverStatus : public engine::Object {
 public:
  using EventTableElement = ::EventTableElement;

  // The newest that lives: Main's.
  static inline engine::Ref<Main_serverStatus> ins;
  // Its estimate, for all who only want the time.
  static DateTime Now() { return ins ? ins->currentTime_estimated() : DateTime::MinValue; }

  Main_serverStatus() { ins = this; }

  // DateTime::MinValue before the first answer. It goes back only when an answer is more than two minutes behind it.
  DateTime currentTime_estimated() const;

  // Also fetches the event table, whose failure is no failure of the whole.
  void Get_ServerStatus(std::function<void(APIServer::ServerStatusType)> onSuccess, APIServer::OnFail onFail);

  std::optional<DateTime> serverTime;
  Version serverVersion;
  APIServer::ServerStatusType serverStatus = APIServer::ServerStatusType::NORMAL;
  std::vector<EventTableElement> cachedEventTableList;  // the events that the tables know, by start

 private:
  bool TakeAnswer(const engine::Json& result);
  void TakeEvents(std::vector<EventTableElement> table);

  int64_t systemUpTime_serverChecked = 0;
  mutable int64_t systemUpTime_estimated = 0;
};
