/*
 * Collects registered checks, runs them in order and turns what they log into findings.
 * Constructing an AssetCheck only adds an entry to a shared list; RunAll sorts that list, swaps in
 * a log sink for the length of the run and puts the former one back. Living At objects form a
 * chain through `here`, and the sink asks the innermost one for a place when a line does not begin
 * with a resource folder.
 */
#include "Engine/Assets/AssetCheck.h"

#include <algorithm>
#include <cstdio>
#include <set>
#include <tuple>
#include <utility>
#include <vector>

#include "Engine/Core/Log.h"

namespace engine {
namespace {

struct Entry {
  int order;
  std::string_view name;
  void (*run)();
};

// Static inside the function, so that it exists by the first push, whichever source file's static
// checks are constructed first.
std::vector<Entry>& Entries() {
  static std::vector<Entry> entries;
  return entries;
}

const AssetCheck::At* here = nullptr;

}  // namespace

AssetCheck::At::At() : At("") {}
// Remembers the enclosing place, which the destructor restores; so At objects must end in the
// reverse order of their making, as nested scopes do.
AssetCheck::At::At(std::string place) : place(std::move(place)), around(std::exchange(here, this)) {}
AssetCheck::At::~At() { here = around; }
std::string AssetCheck::At::Now() { return here ? here->place : ""; }

AssetCheck::AssetCheck(std::string_view name, void (*run)(), int order) { Entries().push_back({order, name, run}); }

int AssetCheck::RunAll() {
  std::sort(Entries().begin(), Entries().end(),
            [](const Entry& a, const Entry& b) { return std::tie(a.order, a.name) < std::tie(b.order, b.name); });
  std::set<std::string, std::less<>> findings;
  const LogSink before = SetLogSink([&findings](LogLevel level, std::string_view line) {
    if (level == LogLevel::Info) return;
    const bool namesFile = line.starts_with("assets/") || line.starts_with("prefabs/");
    const std::string place = namesFile ? "" : At::Now();
    const std::string finding = place.empty() ? std::string(line) : Concat(place, ": ", line);
    if (findings.insert(finding).second) std::puts(finding.c_str());
  });
  std::string names;
  for (const Entry& entry : Entries()) {
    names += Concat(names.empty() ? "" : ", ", entry.name);
    try {
      entry.run();
    } catch (const Over&) {
      // Leaves only the loop: the sink is still restored and the summary printed.
      break;
    } catch (...) {
      LogException(entry.name);
    }
  }
  SetLogSink(before);
  std::puts(Concat("Asset check (", names, "): ", findings.size(), " findings").c_str());
  return static_cast<int>(findings.size());
}

}  // namespace engine
