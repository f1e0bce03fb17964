#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Platform/Http.h"

// Stands in for the network while it lives. An address is named by its end ("/auth/login"). A request that no rule
// answers stays open until the test answers it, and never times out by itself.
class FakeHttp : public engine::HttpTransport {
 public:
  using Responder = std::function<engine::HttpResponse(const engine::HttpRequest&)>;

  FakeHttp();
  ~FakeHttp() override;

  // Answers every such request from now on. The latest rule that fits wins; "" fits all.
  void Always(std::string address, Responder responder);
  void Always(std::string address, std::string body);
  // Answers the next such request, ahead of Always. Several are used in the order given.
  void Once(std::string address, engine::HttpResponse response);
  void Once(std::string address, std::string body);
  // Answers the oldest such request that is still open. False when there is none.
  bool Answer(std::string_view address, engine::HttpResponse response);
  bool Answer(std::string_view address, std::string body);

  // All that were sent, oldest first.
  const std::vector<engine::HttpRequest>& Requests() const { return requests; }
  int Count(std::string_view address) const;
  int OpenCount() const;
  // A form field of the latest such request; empty when there is none.
  std::string LastField(std::string_view address, std::string_view name) const;

  std::unique_ptr<engine::HttpTransfer> Start(const engine::HttpRequest& request) override;

 private:
  using Mailbox = std::optional<engine::HttpResponse>;
  struct Rule {
    std::string address;
    Responder responder;
  };

  Mailbox AnswerByRule(const engine::HttpRequest& request);

  engine::HttpTransport* replaced;
  std::vector<Rule> always;
  std::vector<Rule> once;
  std::vector<engine::HttpRequest> requests;
  std::vector<std::weak_ptr<Mailbox>> mailboxes;  // One a request; gone when it was aborted or has ended.
};
