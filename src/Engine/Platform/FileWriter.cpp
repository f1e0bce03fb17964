#include "Engine/Platform/FileWriter.h"

#include <algorithm>
#include <iterator>
#include <system_error>
#include <utility>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"

namespace engine {

FileWriter& FileWriter::Get() {
  static FileWriter writer;
  return writer;
}

FileWriter::~FileWriter() { Finish(); }

void FileWriter::Write(std::string path, std::string bytes) {
  std::unique_lock guard(lock);
  if (isWriting) {
    const auto older =
        std::find_if(std::next(files.begin()), files.end(), [&](const File& f) { return f.path == path; });
    if (older != files.end()) files.erase(older);
  }
  files.push_back({std::move(path), std::move(bytes)});
  if (std::exchange(isWriting, true)) return;
  try {
    thread = std::async(std::launch::async, &FileWriter::WriteAll, this);
  } catch (const std::system_error&) {  // The system has no thread to give.
    guard.unlock();
    WriteAll();
  }
}

void FileWriter::WriteAll() {
  std::unique_lock guard(lock);
  while (!files.empty()) {
    const File& file = files.front();  // stays in place when others join
    guard.unlock();
    const std::string problem = files::Read(file.path) == file.bytes ? "" : files::TryReplace(file.path, file.bytes);
    guard.lock();
    if (problem.empty()) {
      refused.erase(file.path);
    } else {
      refused[file.path] = file.bytes;
      problems = problem;
    }
    files.pop_front();
  }
  isWriting = false;
}

bool FileWriter::IsOnItsWay(const std::string& path) const {
  return std::ranges::any_of(files, [&](const File& file) { return file.path == path; });
}

std::optional<std::string> FileWriter::Coming(const std::string& path) const {
  const std::lock_guard guard(lock);
  const auto last = std::find_if(files.rbegin(), files.rend(), [&](const File& file) { return file.path == path; });
  if (last != files.rend()) return last->bytes;
  const auto waiting = refused.find(path);
  return waiting != refused.end() ? std::optional(waiting->second) : std::nullopt;
}

void FileWriter::Forget(const std::string& path) {
  const std::lock_guard guard(lock);
  refused.erase(path);
}

void FileWriter::LogProblems() {
  std::string found;
  {
    const std::lock_guard guard(lock);
    found.swap(problems);
  }
  if (!found.empty()) LogError(found);
}

bool FileWriter::HasRefused() {
  LogProblems();
  const std::lock_guard guard(lock);
  return !refused.empty();
}

void FileWriter::Retry() {
  std::map<std::string, std::string> again;
  {
    const std::lock_guard guard(lock);
    again = refused;
    std::erase_if(again, [this](const auto& file) { return IsOnItsWay(file.first); });
  }
  for (auto& [path, bytes] : again) Write(path, std::move(bytes));
}

void FileWriter::Wait() const {
  if (thread.valid()) thread.wait();
}

bool FileWriter::Finish() {
  Retry();
  Wait();
  return !HasRefused();
}

}  // namespace engine
