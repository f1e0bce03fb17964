#include "Engine/Platform/Http.h"

#include "Engine/Core/Time.h"
#include "Engine/Platform/NetworkTransport.h"

namespace engine {
namespace {

HttpTransport* replacement = nullptr;

HttpTransport& CurrentTransport() {
  if (replacement) return *replacement;
  static NetworkTransport network;
  return network;
}

void AppendEncoded(std::string& out, std::string_view text) {
  for (const unsigned char c : text) {
    const bool plain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-' ||
                       c == '_' || c == '.' || c == '~';
    if (plain) {
      out += c;
    } else {
      out += {'%', "0123456789ABCDEF"[c >> 4], "0123456789ABCDEF"[c & 15]};
    }
  }
}

}  // namespace

HttpResponse HttpResponse::Answered(int code, std::string body) {
  if (code >= 200 && code < 300) return {Result::Success, code, "", std::move(body)};
  return {Result::HttpError, code, "HTTP " + std::to_string(code), std::move(body)};
}

HttpResponse HttpResponse::Failed(std::string error) { return {Result::ConnectionError, 0, std::move(error), ""}; }

HttpTransport* HttpTransport::Replace(HttpTransport* transport) { return std::exchange(replacement, transport); }

HttpCall HttpCall::Get(std::string url, int timeoutSeconds) {
  return HttpCall({std::move(url), std::nullopt, timeoutSeconds});
}

HttpCall::HttpCall(const HttpRequest& request)
    : transfer(CurrentTransport().Start(request)), sentInFrame(Time::FrameNumber()) {}

bool HttpCall::IsDone() {
  if (!transfer) return true;
  if (Time::FrameNumber() == sentInFrame) return false;

  std::optional<HttpResponse> arrived = transfer->Poll();
  if (!arrived) return false;
  response = std::move(*arrived);
  transfer.reset();
  return true;
}

std::string UrlEncode(const HttpForm& form) {
  std::string encoded;
  for (const auto& [name, value] : form) {
    if (!encoded.empty()) encoded += '&';
    AppendEncoded(encoded, name);
    encoded += '=';
    AppendEncoded(encoded, value);
  }
  return encoded;
}

}  // namespace engine
