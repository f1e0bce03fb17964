/*
 * Sends real requests over the loopback interface to a small server and checks the result, code,
 * body and timing of each call. A Listener opens its port at once but answers only after Echo has
 * started a thread, so one without Echo acts as a server that hangs. Await turns the engine's time
 * until a call is done. The last test swaps in a clock and a transport that count in game time,
 * and moves both by hand.
 */
#include "Engine/Platform/Http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/NetworkTransport.h"

namespace engine {
namespace {

using Result = HttpResponse::Result;

// A loopback port that takes connections, and answers one when told to.
class Listener {
 public:
  Listener() {
    // The port stays zero, so the system picks a free one, and getsockname reads back which it
    // was.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    EXPECT_EQ(bind(descriptor, reinterpret_cast<sockaddr*>(&address), size), 0);
    // The backlog lets a client connect although nobody calls accept, so it waits for an answer
    // and is not refused.
    listen(descriptor, 4);
    getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size);
    url = Concat("http://127.0.0.1:", ntohs(address.sin_port), "/call");
  }
  ~Listener() {
    // This wakes a thread still blocked in accept, without which the join would wait forever if no
    // client came. The descriptor is closed last because the thread uses it.
    shutdown(descriptor, SHUT_RDWR);
    if (answering.joinable()) answering.join();
    close(descriptor);
  }

  // Reads up to `requestEnd`, then answers with these first lines and the request's body as its own.
  void Echo(std::string head, std::string requestEnd = "\r\n\r\n") {
    answering = std::thread([=, this] {
      const int peer = accept(descriptor, nullptr, nullptr);
      std::string request;
      char block[65536];
      // One read may bring only part of a request, so blocks are gathered until the expected end,
      // or until the peer closes or fails. A form ends with its last field, not with the blank
      // line, hence the parameter.
      for (ssize_t count; !request.ends_with(requestEnd) && (count = read(peer, block, sizeof block)) > 0;) {
        request.append(block, count);
      }
      // A request that ends at the blank line gives an empty body.
      const std::string body = request.substr(std::min(request.find("\r\n\r\n") + 4, request.size()));
      const std::string reply = Concat("HTTP/1.1 ", head, "\r\nContent-Length: ", body.size(), "\r\n\r\n", body);
      // Without the flag, a client that has already hung up would end the test process with
      // SIGPIPE.
      send(peer, reply.data(), reply.size(), MSG_NOSIGNAL);
      close(peer);
    });
  }

  std::string url;

 private:
  int descriptor = socket(AF_INET, SOCK_STREAM, 0);
  std::thread answering;
};

const HttpResponse& Await(HttpCall& call) {
  while (!call.IsDone()) {
    usleep(500);
    // An advance of zero seconds gives the engine its turn without moving the game's time.
    Time::Advance(0);
  }
  return call.Response();
}

TEST(Http, CarriesALargeFormWhileAnotherRequestHangs) {
  Listener silent, server;
  server.Echo("200 OK", "&last=1");
  const std::string padding(600'000, 'x');

  HttpCall hanging = HttpCall::Get(silent.url, 60);
  HttpCall call({server.url, engine::HttpForm{{"data", "a b&c=+한" + padding}, {"last", "1"}}, 60});
  const HttpResponse& response = Await(call);

  EXPECT_EQ(response.result, Result::Success);
  // Space, &, = and + become escapes, and the Korean letter its three UTF-8 bytes ED 95 9C. A
  // plain comparison keeps 600,000 letters out of a failure message.
  EXPECT_TRUE(response.body == "data=a%20b%26c%3D%2B%ED%95%9C" + padding + "&last=1");
  EXPECT_FALSE(hanging.IsDone());
}

TEST(Http, TellsARefusalByTheServerFromNoAnswerAtAll) {
  Listener refusing, silent;
  refusing.Echo("503 Busy");
  // The unnamed Listener in the third case is gone before the loop starts, so its port is closed
  // and refuses the connection. The second case connects but runs into its one-second limit.
  const struct {
    std::string url;
    int timeoutSeconds;
    Result result;
    int code;
  } cases[] = {{refusing.url, 60, Result::HttpError, 503},
               {silent.url, 1, Result::ConnectionError, 0},
               {Listener().url, 60, Result::ConnectionError, 0},
               {"file:///etc/passwd", 60, Result::ConnectionError, 0}};

  for (const auto& [url, timeoutSeconds, result, code] : cases) {
    HttpCall call = HttpCall::Get(url, timeoutSeconds);
    EXPECT_FALSE(call.IsDone()) << url << " ended in the frame that sent it";
    const HttpResponse& response = Await(call);
    EXPECT_EQ(response.result, result) << url;
    EXPECT_EQ(response.code, code) << url;
    EXPECT_NE(response.error, "") << url;
  }
}

TEST(Http, InAPlayDelaysAndTimeOutsCountOnTheGamesClock) {
  // The head may carry further header lines. An answer marked 7 must arrive on the seventh turn,
  // while one marked 90 loses to the 20-second limit of the call.
  const struct {
    const char* head;
    int seconds;
    Result result;
  } cases[] = {{"200 OK", 1, Result::Success},
               {"200 OK\r\nX-Answer-After: 7", 7, Result::Success},
               {"200 OK\r\nX-Answer-After: 90", 20, Result::ConnectionError}};
  ManualClock clock;
  NetworkTransport transport(NetworkTransport::Pace::GameTime);
  Clock::Replace(&clock);
  HttpTransport::Replace(&transport);

  for (const auto& [head, seconds, result] : cases) {
    Listener server;
    server.Echo(head);
    HttpCall call = HttpCall::Get(server.url, 20);
    int waited = 0;
    // Each turn moves the frame time and the clock by the same second, so the count of turns is
    // the wait in game seconds.
    for (; !call.IsDone(); ++waited) {
      Time::Advance(1);
      clock.Pass(1000);
    }
    EXPECT_EQ(waited, seconds) << head;
    EXPECT_EQ(call.Response().result, result) << head;
  }
  HttpTransport::Replace(nullptr);
  Clock::Replace(nullptr);
}

}  // namespace
}  // namespace engine
