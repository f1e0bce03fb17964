#pragma once

#include <future>
#include <list>
#include <map>
#include <mutex>
#include <optional>
#include <string>

namespace engine {

// Writes whole files behind the game's back, one after the other in the order they were given, so that no frame waits
// for the disk. Of a file that comes again while others are still before it, only the newest value is written. What the
// disk refuses is kept for another try. Its thread lives only while there is something to write, and the process ends
// only after it.
class FileWriter {
 public:
  static FileWriter& Get();
  ~FileWriter();

  void Write(std::string path, std::string bytes);
  // What the file is going to hold; none when nothing is on its way there.
  std::optional<std::string> Coming(const std::string& path) const;
  // Gives up on what the disk has refused for it.
  void Forget(const std::string& path);

  // The disk has refused something, and no try since then went well.
  bool HasRefused();
  void Retry();
  void Wait() const;
  // Tries again, and waits until all is written. False when the disk refuses some of it.
  bool Finish();

 private:
  struct File {
    std::string path, bytes;
  };

  void WriteAll();
  void LogProblems();
  bool IsOnItsWay(const std::string& path) const;

  mutable std::mutex lock;  // for all but the thread itself
  std::list<File> files;    // The first is being written.
  std::map<std::string, std::string> refused;
  std::string problems;  // The log belongs to the game's thread.
  bool isWriting = false;
  std::future<void> thread;
};

}  // namespace engine
