// brimvale_server HOME [--for-game PID]
// Started for a game, it takes the listening socket from its standard input and ends with that process.
#include <fcntl.h>
#include <httplib.h>
#include <sys/file.h>
#include <sys/prctl.h>
#include <sys/stat.h>

#include <chrono>
#include <filesystem>
#include <mutex>
#include <utility>

#include "Call.h"
#include "CannedAnswers.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"
#include "Pages.h"

using engine::Json;
namespace files = engine::files;

namespace {

constexpr size_t kMaxRequestBytes = 4 << 20;
constexpr size_t kMostConnections = 64;
constexpr int kMaxRequestsASecond = 1000;  // a scripted play lives through hours in a second

Json FormField(std::string_view form, const std::string& name) {
  while (!form.empty()) {
    const std::string_view field = form.substr(0, form.find('&'));
    form.remove_prefix(std::min(field.size() + 1, form.size()));
    if (!field.starts_with(name + "=")) continue;
    return Json::Parse(httplib::detail::decode_url(std::string(field.substr(name.size() + 1)), true)).value_or(nullptr);
  }
  return nullptr;
}

Json ReadJsonFile(const std::string& file) {
  const auto text = files::Read(file);
  std::string error;
  auto json = text ? Json::Parse(*text, &error) : Json();
  if (!json) engine::LogError(file, ":", error);
  return json.value_or(nullptr);
}

// Turns HTTP into calls, one at a time.
class GameServer : public httplib::Server {
 public:
  explicit GameServer(const std::string& home)
      : home(home),
        database(home + "/server/game.sqlite"),
        canned(home + "/answers"),
        pages(Project() / "server", home) {
    set_payload_max_length(kMaxRequestBytes);
    set_keep_alive_max_count(1);
    // Seconds until the first byte: a game that loads a scene may connect in one frame and ask only much later.
    set_keep_alive_timeout(60);
    // Each connection that only waits holds a thread; eight of them must not hold up the rest.
    new_task_queue = [] { return new httplib::ThreadPool(kMostConnections); };
    // Any other method is refused before its body is read and unpacked.
    set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
      if (request.method == "GET" || request.method == "POST") return HandlerResponse::Unhandled;
      response.status = 405;
      return HandlerResponse::Handled;
    });
    Get(".*", [this](const httplib::Request& request, httplib::Response& response) { Serve(request, "", response); });
    // The library's own reading of forms stops at 8 KB, and a save is larger.
    Post(".*",
         [this](const httplib::Request& request, httplib::Response& response, const httplib::ContentReader& read) {
           std::string body;
           const auto append = [&body](const char* bytes, size_t count) {
             return body.append(bytes, count).size() <= kMaxRequestBytes;
           };
           if (!request.is_multipart_form_data() && read(append)) return Serve(request, body, response);
           response.status = 400;
         });
  }

  int AdoptSocket(int socket) {
    svr_sock_ = socket;
    sockaddr_in address{};
    socklen_t size = sizeof address;
    return getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size) == 0 ? ntohs(address.sin_port) : -1;
  }

 private:
  using Kind = CannedAnswers::Answer::Kind;

  void Serve(const httplib::Request& request, std::string_view body, httplib::Response& response) {
    const std::scoped_lock lock(mutex);
    if (IsOverloaded()) return void(response.status = 429);

    const CannedAnswers::Answer answer = canned.Take(request.path);
    // The game holds the answer back itself, by its own clock.
    if (!answer.delaySeconds.empty()) response.set_header("X-Answer-After", answer.delaySeconds);
    const auto send = [&response](const std::string& text) { response.set_content(text, "application/json"); };
    switch (answer.kind) {
      case Kind::Info: return send(engine::Concat("{\"info\":", answer.argument, "}"));
      case Kind::Body: return send(answer.argument);
      case Kind::Http: return void(response.status = std::atoi(answer.argument.c_str()));
      case Kind::Drop: return response.set_content_provider(1, "text/plain", [](auto&&...) { return false; });
      case Kind::Real:
      case Kind::Crash:
      case Kind::Patch: break;
    }

    Json reply = request.method == "GET" ? AnswerGet(request.path) : AnswerPost(request.path, body);
    if (answer.kind == Kind::Crash) std::_Exit(1);
    if (reply.IsNull()) {
      if (request.method != "GET" || !SendPage(request, response)) response.status = 404;
      return;
    }
    if (answer.kind == Kind::Patch)
      reply.Set("result", Patched(reply["result"], Json::Parse(answer.argument).value_or(nullptr)));
    send(reply.ToString());
  }

  // What a browser asks for: a page, or the picture on it.
  bool SendPage(const httplib::Request& request, httplib::Response& response) const {
    if (request.path.starts_with("/logo/")) {
      for (const char* language : {"ko", "en", "cn"}) {
        if (request.path != engine::Concat("/logo/", language, ".svg")) continue;
        const auto drawn = files::Read(LogoFolder() / (std::string(language) + ".svg"));
        response.set_content(drawn.value_or(""), "image/svg+xml");
        return drawn.has_value();
      }
    }
    const std::string wishes = request.has_param("language") ? request.get_param_value("language")
                                                             : request.get_header_value("Accept-Language");
    const std::string page = pages.Html(request.path, wishes, Content()["events"]);
    if (!page.empty()) response.set_content(page, "text/html; charset=utf-8");
    return !page.empty();
  }

  Json AnswerGet(std::string_view path) const {
    if (path.ends_with("/etc/getEventInfo")) return Content()["events"];
    return path.ends_with("/notice.json") ? Content()["emergencyNotice"] : Json();
  }

  Json AnswerPost(std::string_view path, std::string_view form) {
    const Json content = Content();
    Call call{database, content, Now(), FormField(form, "data")};
    return Answer(path, call, FormField(form, "auth_data"));
  }

  static Json Patched(Json object, const Json& patch) {
    if (patch.IsArray()) return patch;
    for (const auto& [name, value] : patch.Members()) object.Set(name, value);
    return object;
  }

  Json Content() const {
    return Patched(ReadJsonFile(Project() / "server/content.json"), ReadJsonFile(home + "/server/content.json"));
  }

  // The program stands beside its folder when it is installed, else in build/<preset>.
  static const std::filesystem::path& Project() {
    static const auto here = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    static const auto project = files::Exists(here / "server/content.json") ? here : here / "../..";
    return project;
  }

  static std::filesystem::path LogoFolder() {
    const auto installed = Project() / "server/logo";
    return files::Exists(installed) ? installed : Project() / "build/painted/assets/pictures/logo";
  }

  int64_t Now() const {
    if (const auto text = files::Read(home + "/clock")) return std::atoll(text->c_str());
    return std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
  }

  bool IsOverloaded() {
    const int64_t second = std::chrono::steady_clock::now().time_since_epoch() / std::chrono::seconds(1);
    if (std::exchange(countedSecond, second) != second) requestCount = 0;
    return ++requestCount > kMaxRequestsASecond;
  }

  std::string home;
  Database database;
  CannedAnswers canned;
  Pages pages;
  std::mutex mutex;
  int64_t countedSecond = 0;
  int requestCount = 0;
};

int Run(const std::string& home, pid_t game) {
  umask(077);
  files::MakeFolder(home + "/server");
  if (game != 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    if (getppid() != game) return 0;
  } else if (flock(open((home + "/server/lock").c_str(), O_RDWR | O_CREAT, 0600), LOCK_EX | LOCK_NB) != 0) {
    throw std::runtime_error("a server is running for this home already");
  }

  GameServer server(home);
  const int port = game != 0 ? server.AdoptSocket(STDIN_FILENO) : server.bind_to_any_port("127.0.0.1");
  if (port < 0) throw std::runtime_error("there is no port to listen on");
  files::Replace(home + "/server/port", std::to_string(port));
  if (game == 0) engine::LogInfo("Listening on http://127.0.0.1:", port);
  return server.listen_after_bind() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2 && !(count == 4 && std::string_view(arguments[2]) == "--for-game")) {
    engine::LogError("usage: brimvale_server HOME");
    return 2;
  }
  try {
    return Run(arguments[1], count == 4 ? std::atoi(arguments[3]) : 0);
  } catch (...) {
    engine::LogException("The local server");
    return 1;
  }
}
