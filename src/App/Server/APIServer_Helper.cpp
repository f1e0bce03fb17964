/*
 * Turns a request into a coroutine that waits frame by frame for the reply and then reports
 * through one of two callbacks. Send builds a form under the configured host and Get takes a full
 * url; both hand over to Exchange, which does the waiting and sorts the outcomes. SendWithAuth
 * sits on top of Send and puts a JSON parser between the raw body and the caller's handler.
 */
#include "App/Server/APIServer_Helper.h"

#include "App/BuildHelper_Asset.h"
#include "App/Server/KervoSystemTime.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Http.h"

using engine::Json;
using engine::LogError;
using engine::Routine;

namespace APIServer_Helper {
namespace {

Routine Exchange(engine::HttpRequest request, OnReceiveString onReceive, OnWWWError onWWWError) {
  const int64_t sendTimestamp = KervoSystemTime::GetElapsedRealtimeMillisThisFrame();
  engine::HttpCall call(request);
  while (!call.IsDone()) co_await engine::NextFrame();

  const engine::HttpResponse& response = call.Response();
  // Judged before the result, so a reply that took 21 whole seconds against a limit of 20 is
  // reported as a timeout and its body is dropped.
  const bool isTimeout = IsTimeout(sendTimestamp, static_cast<float>(request.timeoutSeconds));
  const bool succeeded = response.result == engine::HttpResponse::Result::Success;
  if (isTimeout) {
    LogError("Timeout!");
  } else if (succeeded && !response.body.empty()) {
    // Returning here keeps the error callback at the end from running as well.
    co_return onReceive(response.body);
  } else if (succeeded) {
    LogError("Received Empty Data...");
  } else if (request.form) {
    LogError("WebAPI Send Err(name:", request.url, ",err(", response.code, "):", response.error, ")");
  } else {
    LogError("WebAPI Get Err(name:", request.url, ",err:", response.error, ")");
  }
  onWWWError(isTimeout);
}

}  // namespace

std::string hostName() { return BuildHelper_Asset::Current().GetServerHost(); }

bool IsTimeout(int64_t sendTimestamp, float timeOutSeconds) {
  const int64_t seconds = (KervoSystemTime::GetElapsedRealtimeMillisThisFrame() - sendTimestamp) / 1000;
  return static_cast<float>(seconds) > timeOutSeconds;
}

Routine Send(std::string apiname, std::string dataString, std::optional<std::string> authString,
             OnReceiveString onReceive, OnWWWError onWWWError, float timeOutSeconds) {
  engine::HttpForm form{{"data", std::move(dataString)}};
  if (authString) form.emplace_back("auth_data", std::move(*authString));
  return Exchange({hostName() + apiname, std::move(form), static_cast<int>(timeOutSeconds)}, onReceive, onWWWError);
}

Routine SendWithAuth(Json authJson, std::string apiname, Json data, OnReceiveJson onReceive, OnWWWError onWWWError) {
  const auto parse = [onReceive](const std::string& text) {
    const auto reply = Json::Parse(text);
    const bool isObject = reply && reply->IsObject();
    if (!isObject) LogError("PARSE FAIL!!: ");  // never the text, which may hold a token
    // The pointer refers to a local, so a handler must copy what it wants to keep. A body that is
    // no object still arrives here, as null, and not in onWWWError.
    onReceive(isObject ? &*reply : nullptr);
  };
  const auto authString = authJson.IsNull() ? std::nullopt : std::optional(authJson.ToString());
  return Send(std::move(apiname), data.ToString(), authString, parse, onWWWError);
}

Routine Get(std::string url, OnReceiveString onReceive, OnWWWError onWWWError, float timeOutSeconds) {
  return Exchange({std::move(url), std::nullopt, static_cast<int>(timeOutSeconds)}, onReceive, onWWWError);
}

}  // namespace APIServer_Helper
