/*
 * Builds an index of the words and quoted texts in the project's files and answers whether a name
 * occurs there, whole or in pieces. OfProject reads the files once and hands each to Add, which
 * cuts it into lines and, outside .txt files, drops the comments. AddLine counts the words and
 * gathers the quotes; Name then looks up the whole word and, failing that, its possible splits at
 * joints.
 */
#include "Engine/Assets/Mentions.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view kJoints = "_.-";

bool IsOfWord(char letter) {
  return std::isalnum(static_cast<unsigned char>(letter)) || kJoints.find(letter) != kJoints.npos;
}

std::string_view WithoutComment(std::string_view line) {
  for (size_t at = line.find("//"); at != line.npos; at = line.find("//", at + 1)) {
    if (at == 0 || line[at - 1] == ' ') return line.substr(0, at);
  }
  return line;
}

// A start without its joint counts in Name only if it is itself composed: "fire_ball" may begin
// "fire_ball_warning", but a bare "fire" may not.
bool IsComposed(std::string_view name) { return name.find_first_of("_.") != name.npos; }

}  // namespace

const Mentions& Mentions::OfProject() {
  static const Mentions mentions = [] {
    const fs::path project = Resources::ProjectFolder();
    std::set<fs::path> files;
    for (const char* folder : {"src", "assets", "docs", "tools/pipeline"}) {
      std::error_code error;
      // With an error code a folder that is missing gives an empty range instead of an exception.
      for (const auto& entry : fs::recursive_directory_iterator(project / folder, error)) {
        const std::string ending = entry.path().extension();
        if (entry.is_regular_file() && ending != ".svg" && ending != ".pyc") files.insert(entry.path());
      }
    }
    Mentions all;
    for (const fs::path& path : files) {
      std::ifstream file(path);
      // The path is made relative to the project because Add recognises guides by a leading
      // "docs/".
      all.Add(path.lexically_relative(project).native(), std::string(std::istreambuf_iterator(file), {}));
    }
    return all;
  }();
  return mentions;
}

void Mentions::Add(std::string_view file, std::string_view text) {
  while (!text.empty()) {
    const size_t end = std::min(text.find('\n'), text.size());
    // A story's directions stand in its comments.
    const std::string_view whole = text.substr(0, end);
    AddLine(file.ends_with(".txt") ? whole : WithoutComment(whole), file.starts_with("docs/"));
    // The last line may have no newline; removing more than is left would be undefined.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}

void Mentions::AddLine(std::string_view line, bool isGuide) {
  for (size_t from = 0, to; from < line.size(); from = to + 1) {
    while (from < line.size() && kJoints.find(line[from]) != kJoints.npos) ++from;
    // Joints are skipped in front of a word but kept at its end, so "banner_" is counted with its
    // underscore, as Name looks for it.
    for (to = from; to < line.size() && IsOfWord(line[to]);) ++to;
    // What a guide leaves open, as in "hit_…", puts no names together.
    const bool isOpen = to > from && kJoints.find(line[to - 1]) != kJoints.npos;
    if (to > from && !(isOpen && isGuide)) ++words[std::string(line.substr(from, to - from))];
  }
  for (size_t open = line.find('"'), close; open != line.npos; open = line.find('"', close + 1)) {
    close = line.find('"', open + 1);
    if (close == line.npos) return;
    const std::string_view quote = line.substr(open + 1, close - open - 1);
    // A member with an object is a row, which is declared so and not named.
    if (!line.substr(close + 1).starts_with(": {")) quotes.emplace(quote);
  }
}

int Mentions::Count(std::string_view word) const {
  const auto found = words.find(word);
  return found == words.end() ? 0 : found->second;
}

// For "banner_snow", a counted "banner_" leaves "snow", which must be named in its turn. The rest
// gets shorter with each call, so this ends, and `declarations` applies to the whole name alone.
bool Mentions::Name(std::string_view thing, int declarations) const {
  if (Count(thing) > declarations) return true;
  for (size_t joint = thing.find_first_of(kJoints); joint != thing.npos;
       joint = thing.find_first_of(kJoints, joint + 1)) {
    const std::string_view start = thing.substr(0, joint), rest = thing.substr(joint + 1);
    const bool isStart = Count(thing.substr(0, joint + 1)) > 0 || (IsComposed(start) && Count(start) > 0);
    if (isStart && !rest.empty() && Name(rest)) return true;
  }
  return false;
}

}  // namespace engine
