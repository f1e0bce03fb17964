#pragma once

#include <functional>
#include <optional>
#include <string>

#include "Engine/Describe/Json.h"
#include "Engine/Tree/Routine.h"

// The transport under APIServer: one HTTP exchange as a routine that ends in exactly one of its two callbacks.
namespace APIServer_Helper {

inline constexpr float kTimeOutSeconds = 20;

using OnReceiveString = std::function<void(const std::string& strdata)>;
using OnReceiveJson = std::function<void(const engine::Json* reply)>;  // none when the body is no JSON object
using OnWWWError = std::function<void(bool isTimeout)>;

std::string hostName();

// Counts whole seconds, so a limit of 20 is passed at 21.0.
bool IsTimeout(int64_t sendTimestamp, float timeOutSeconds);

engine::Routine Send(std::string apiname, std::string dataString, std::optional<std::string> authString,
                     OnReceiveString onReceive, OnWWWError onWWWError, float timeOutSeconds = kTimeOutSeconds);
// A null `authJson` sends no "auth_data".
engine::Routine SendWithAuth(engine::Json authJson, std::string apiname, engine::Json data, OnReceiveJson onReceive,
                             OnWWWError onWWWError);
engine::Routine Get(std::string url, OnReceiveString onReceive, OnWWWError onWWWError,
                    float timeOutSeconds = kTimeOutSeconds);

}  // namespace APIServer_Helper
