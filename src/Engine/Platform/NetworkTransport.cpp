#include "Engine/Platform/NetworkTransport.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstdlib>

#include "Engine/Core/Time.h"

namespace engine {
namespace {

constexpr size_t kLargestBody = 32 << 20;
constexpr long kMostRedirects = 5;
// One turn moves one buffer. A few turns a frame keep an upload quick, and the frame short.
constexpr int kTurnsPerFrame = 16;

}  // namespace

// libcurl's multi handle: it keeps connections open between requests. Transfers share it, so they may outlive the
// transport.
class NetworkTransport::Connections {
 public:
  Connections() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
  }
  ~Connections() {
    curl_multi_cleanup(multi);
    curl_global_cleanup();
  }

  // Moves all transfers on, after waiting up to `waitMillis` for one to be ready. False when none was.
  bool Turn(int waitMillis);

  CURLM* multi;
};

class NetworkTransport::Transfer : public HttpTransfer {
 public:
  Transfer(std::shared_ptr<Connections> connections, const HttpRequest& request, Pace pace);
  ~Transfer() override;

  std::optional<HttpResponse> Poll() override;

  std::optional<CURLcode> outcome;

 private:
  static size_t Receive(char* bytes, size_t, size_t count, void* transfer);
  std::optional<HttpResponse> PollInGameTime();
  int64_t MillisToHoldBack() const;
  HttpResponse TakeResponse();

  std::shared_ptr<Connections> connections;
  Pace pace;
  CURL* easy = curl_easy_init();
  curl_slist* headers = nullptr;
  int64_t sentAt = Clock::Current().MonotonicMilliseconds();
  int64_t timeoutMillis;
  std::string sent;
  std::string received;
};

bool NetworkTransport::Connections::Turn(int waitMillis) {
  int ready = 0, running = 0, queued = 0;
  curl_multi_poll(multi, nullptr, 0, waitMillis, &ready);
  curl_multi_perform(multi, &running);
  while (const CURLMsg* message = curl_multi_info_read(multi, &queued)) {
    Transfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    transfer->outcome = message->data.result;
  }
  return ready > 0;
}

NetworkTransport::Transfer::Transfer(std::shared_ptr<Connections> shared, const HttpRequest& request, Pace pace)
    : connections(std::move(shared)), pace(pace), timeoutMillis(request.timeoutSeconds * int64_t{1000}) {
  curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(easy, CURLOPT_NOPROXY, "localhost,127.0.0.1,::1");
  curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(timeoutMillis));
  curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
  // Without it, giving up on a request waits for a name look-up that hangs, and the frame with it.
  curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
  curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Receive);
  curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
  curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
  if (request.form) {
    sent = UrlEncode(*request.form);
    // A large form is sent at once, not after asking whether it is welcome.
    headers = curl_slist_append(nullptr, "Expect:");
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(easy, CURLOPT_POSTFIELDS, sent.c_str());
  } else {
    // Only a GET follows: a form holds tokens, which go to the address that was asked for and nowhere else.
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, kMostRedirects);
  }
  if (curl_multi_add_handle(connections->multi, easy) != CURLM_OK) outcome = CURLE_FAILED_INIT;
  connections->Turn(0);
}

NetworkTransport::Transfer::~Transfer() {
  curl_multi_remove_handle(connections->multi, easy);
  curl_easy_cleanup(easy);
  curl_slist_free_all(headers);
}

size_t NetworkTransport::Transfer::Receive(char* bytes, size_t, size_t count, void* transfer) {
  std::string& received = static_cast<Transfer*>(transfer)->received;
  if (received.size() + count > kLargestBody) return CURL_WRITEFUNC_ERROR;
  received.append(bytes, count);
  return count;
}

std::optional<HttpResponse> NetworkTransport::Transfer::Poll() {
  if (pace == Pace::GameTime) return PollInGameTime();

  for (int turn = 0; turn < kTurnsPerFrame && !outcome; ++turn) {
    if (!connections->Turn(0)) break;
  }
  return outcome ? std::optional(TakeResponse()) : std::nullopt;
}

std::optional<HttpResponse> NetworkTransport::Transfer::PollInGameTime() {
  while (!outcome) connections->Turn(100);

  const int64_t holdBack = MillisToHoldBack();
  const bool timesOut = timeoutMillis > 0 && holdBack > timeoutMillis;
  if (Clock::Current().MonotonicMilliseconds() - sentAt < (timesOut ? timeoutMillis : holdBack)) return std::nullopt;
  if (timesOut) outcome = CURLE_OPERATION_TIMEDOUT;
  return TakeResponse();
}

int64_t NetworkTransport::Transfer::MillisToHoldBack() const {
  curl_header* header = nullptr;
  if (curl_easy_header(easy, "X-Answer-After", 0, CURLH_HEADER, -1, &header) != CURLHE_OK) return 0;
  const double seconds = std::atof(header->value);
  return seconds > 0 ? static_cast<int64_t>(std::min(seconds, 1e9) * 1000) : 0;
}

HttpResponse NetworkTransport::Transfer::TakeResponse() {
  if (*outcome != CURLE_OK) return HttpResponse::Failed(curl_easy_strerror(*outcome));
  long code = 0;
  curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &code);
  return HttpResponse::Answered(static_cast<int>(code), std::move(received));
}

NetworkTransport::NetworkTransport(Pace pace) : pace(pace) {}
NetworkTransport::~NetworkTransport() = default;

std::unique_ptr<HttpTransfer> NetworkTransport::Start(const HttpRequest& request) {
  if (!connections) connections = std::make_shared<Connections>();
  return std::make_unique<Transfer>(connections, request, pace);
}

}  // namespace engine
