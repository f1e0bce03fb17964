/*
 * While it lives, the fake takes the place of the HTTP backend: Start records a request, answers
 * it by rule if one fits, and otherwise leaves it open for the test to settle with Answer. The
 * answer travels through a mailbox owned by the transfer, of which the fake keeps only a weak
 * reference, so a transfer that was dropped counts as closed. requests and mailboxes grow together
 * and share their index. Addresses are compared with the end of the URL.
 */
#include "support/FakeHttp.h"

#include <algorithm>

using engine::HttpRequest;
using engine::HttpResponse;

namespace {

struct FakeTransfer : engine::HttpTransfer {
  // Empty as long as the request is open. The answer is copied out, so polling again gives it
  // again.
  std::optional<HttpResponse> Poll() override { return *mailbox; }

  std::shared_ptr<std::optional<HttpResponse>> mailbox = std::make_shared<std::optional<HttpResponse>>();
};

}  // namespace

// Replace hands back the backend that was active before, and the destructor reinstates it. Fakes
// that overlap must therefore end in reverse order.
FakeHttp::FakeHttp() : replaced(Replace(this)) {}
FakeHttp::~FakeHttp() { Replace(replaced); }

void FakeHttp::Always(std::string address, Responder responder) {
  // Rules are searched from the front, so a later rule for the same address overrides an earlier
  // one. One-time rules are appended instead and are used in the order they were given.
  always.insert(always.begin(), {std::move(address), std::move(responder)});
}

void FakeHttp::Always(std::string address, std::string body) {
  Always(std::move(address), [body](const HttpRequest&) { return HttpResponse::Answered(200, body); });
}

void FakeHttp::Once(std::string address, HttpResponse response) {
  once.push_back({std::move(address), [response](const HttpRequest&) { return response; }});
}

void FakeHttp::Once(std::string address, std::string body) {
  Once(std::move(address), HttpResponse::Answered(200, std::move(body)));
}

bool FakeHttp::Answer(std::string_view address, HttpResponse response) {
  for (size_t i = 0; i < requests.size(); ++i) {
    const std::shared_ptr<Mailbox> mailbox = mailboxes[i].lock();
    // Passes over transfers that are gone or already answered, so the oldest open request gets the
    // response. False means that none was waiting.
    if (!mailbox || *mailbox || !requests[i].url.ends_with(address)) continue;
    *mailbox = std::move(response);
    return true;
  }
  return false;
}

bool FakeHttp::Answer(std::string_view address, std::string body) {
  return Answer(address, HttpResponse::Answered(200, std::move(body)));
}

int FakeHttp::Count(std::string_view address) const {
  return std::count_if(requests.begin(), requests.end(), [&](const auto& sent) { return sent.url.ends_with(address); });
}

int FakeHttp::OpenCount() const {
  return std::count_if(mailboxes.begin(), mailboxes.end(), [](const auto& mailbox) { return !mailbox.expired(); });
}

std::string FakeHttp::LastField(std::string_view address, std::string_view name) const {
  for (auto sent = requests.rbegin(); sent != requests.rend(); ++sent) {
    // Requests without a form are skipped, and the newest one that has a form decides. A missing
    // field gives the same empty text as no request at all.
    if (!sent->url.ends_with(address) || !sent->form) continue;
    const auto field = std::find_if(sent->form->begin(), sent->form->end(), [&](auto& f) { return f.first == name; });
    return field != sent->form->end() ? field->second : "";
  }
  return "";
}

std::unique_ptr<engine::HttpTransfer> FakeHttp::Start(const HttpRequest& request) {
  auto transfer = std::make_unique<FakeTransfer>();
  // The request is recorded before its rule runs, so a responder that asks for Count already finds
  // it included.
  requests.push_back(request);
  mailboxes.push_back(transfer->mailbox);
  *transfer->mailbox = AnswerByRule(request);
  return transfer;
}

FakeHttp::Mailbox FakeHttp::AnswerByRule(const HttpRequest& request) {
  const auto fits = [&](const Rule& rule) { return request.url.ends_with(rule.address); };
  if (const auto rule = std::find_if(once.begin(), once.end(), fits); rule != once.end()) {
    // One-time rules go before the lasting ones and are used up. The response is taken first,
    // because erasing invalidates the rule.
    const HttpResponse response = rule->responder(request);
    once.erase(rule);
    return response;
  }
  const auto rule = std::find_if(always.begin(), always.end(), fits);
  return rule != always.end() ? Mailbox(rule->responder(request)) : std::nullopt;
}
