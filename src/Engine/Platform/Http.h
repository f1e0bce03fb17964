#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

using HttpForm = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
  std::string url;
  std::optional<HttpForm> form;  // A POST of these fields, URL-encoded. Without: a GET.
  int timeoutSeconds = 20;
};

struct HttpResponse {
  enum class Result { Success, ConnectionError, HttpError };

  static HttpResponse Answered(int code, std::string body);
  static HttpResponse Failed(std::string error);

  Result result = Result::ConnectionError;  // A time-out is a connection error.
  int code = 0;                             // The status code; 0 when nobody answered.
  std::string error;                        // Empty on success.
  std::string body;
};

// One request on its way, as a transport carries it. Destroying it aborts the request.
class HttpTransfer {
 public:
  virtual ~HttpTransfer() = default;
  // Does what can be done without waiting; gives the response once there is one.
  virtual std::optional<HttpResponse> Poll() = 0;
};

// What carries requests: the network, unless a test has put its own in place.
class HttpTransport {
 public:
  virtual ~HttpTransport() = default;
  virtual std::unique_ptr<HttpTransfer> Start(const HttpRequest& request) = 0;

  // None goes back to the network. Returns the one it replaces.
  static HttpTransport* Replace(HttpTransport* transport);
};

// A request that never blocks the frame. A routine keeps it as a local, so stopping the routine aborts it:
//
//   HttpCall call = HttpCall::Get(url, 10);
//   while (!call.IsDone()) co_await NextFrame();
class HttpCall {
 public:
  static HttpCall Get(std::string url, int timeoutSeconds);
  explicit HttpCall(const HttpRequest& request);

  // Moves the request on, so ask every frame. Never true in the frame that sent it.
  bool IsDone();
  const HttpResponse& Response() const { return response; }

 private:
  std::unique_ptr<HttpTransfer> transfer;
  HttpResponse response;
  int64_t sentInFrame;
};

// "name=value&…", as a POST carries a form.
std::string UrlEncode(const HttpForm& form);

}  // namespace engine
