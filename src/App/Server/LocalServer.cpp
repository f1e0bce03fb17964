/*
 * Finds or starts a game server on this machine and gives its address. Address prefers a server
 * whose lock file is held, then a living child started for the same home, and otherwise starts a
 * new one. The single `child` record holds the process, port and home; a process of 0 means there
 * is none. Its destructor kills the process when the game exits normally.
 */
#include "App/Server/LocalServer.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <spawn.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <filesystem>
#include <utility>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"

namespace LocalServer {
namespace {

class Descriptor {
 public:
  explicit Descriptor(int number) : number(number) {}
  Descriptor(const Descriptor&) = delete;
  ~Descriptor() {
    if (number >= 0) close(number);
  }
  operator int() const { return number; }

 private:
  int number;
};

struct Child {
  ~Child() { Kill(); }

  pid_t process = 0;
  int port = 0;
  std::string home;
};

Child child;

bool IsRunningFor(const std::string& home) {
  // waitpid with WNOHANG gives 0 while the child runs. Anything else means that it is gone, and
  // asking has then reaped it.
  if (child.process != 0 && waitpid(child.process, nullptr, WNOHANG) != 0) child.process = 0;
  return child.process != 0 && child.home == home;
}

// A server that was started by hand holds the lock, so a port left over from an earlier run is never trusted.
int PortOfManualServer(const std::string& home) {
  const Descriptor lock(open((home + "/server/lock").c_str(), O_RDONLY | O_CLOEXEC));
  // Getting the shared lock proves that nobody holds it exclusively, so no such server runs;
  // closing the descriptor releases it again.
  if (lock < 0 || flock(lock, LOCK_SH | LOCK_NB) == 0) return 0;
  return std::atoi(engine::files::Read(home + "/server/port").value_or("").c_str());
}

int ListenOnFreePort(int socket) {
  // The port stays 0 here, so the system picks a free one, which getsockname then reads back.
  sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  auto* general = reinterpret_cast<sockaddr*>(&address);
  const bool listening = bind(socket, general, size) == 0 && listen(socket, 64) == 0;
  return listening && getsockname(socket, general, &size) == 0 ? ntohs(address.sin_port) : 0;
}

// The port is opened here and handed over as the program's standard input.
void Start(const std::string& home) {
  Kill();
  const Descriptor socket(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0));
  child.home = home;
  child.port = ListenOnFreePort(socket);

  std::error_code ignored;
  const std::string program =
      std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path() / "brimvale_server";
  const std::string parent = std::to_string(getpid());
  const char* arguments[] = {program.c_str(), home.c_str(), "--for-game", parent.c_str(), nullptr};
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  // The copy at standard input lacks the close-on-exec flag and survives into the program, while
  // the original closes there.
  posix_spawn_file_actions_adddup2(&actions, socket, STDIN_FILENO);
  const int error =
      posix_spawn(&child.process, program.c_str(), &actions, nullptr, const_cast<char**>(arguments), environ);
  posix_spawn_file_actions_destroy(&actions);
  if (error == 0) return;
  // The id means nothing after a failed spawn, and 0 makes the next Address try again.
  child.process = 0;
  engine::LogError("The local server ", program, " did not start: ", std::strerror(error));
}

}  // namespace

std::string Address() {
  const std::string& home = engine::Device::Home();
  int port = PortOfManualServer(home);
  if (port == 0) {
    if (!IsRunningFor(home)) Start(home);
    port = child.port;
  }
  return engine::Concat("http://127.0.0.1:", port);
}

void Kill() {
  if (child.process == 0) return;
  kill(child.process, SIGKILL);
  // Waiting after the kill reaps the child, so no zombie is left.
  waitpid(std::exchange(child.process, 0), nullptr, 0);
}

}  // namespace LocalServer
