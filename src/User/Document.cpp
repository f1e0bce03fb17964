#include "Engine/Describe/Describe.h"
#include "User/UserData.h"
#include "Utilities/Text/Version.h"

// The player data as text. A document is read into a root of its own and handed over only when all of it is sound.

namespace {

bool IsNewer(std::string_view saved, std::string_view running) {
  const auto runningVersion = Version::Parse(running);
  return runningVersion && Version::Parse(saved) > runningVersion;
}

UserData::Loaded Refuse(UserData::Problem problem, const engine::JsonReader& reader) {
  constexpr size_t kLongestDetail = 200;  // a path is made of stored keys, which may be of any length
  const auto& problems = reader.Problems();
  std::string detail = problems.front().substr(0, kLongestDetail);
  if (problems.size() > 1) detail += engine::Concat(" (and ", problems.size() - 1, " more)");
  return {.problem = problem, .detail = std::move(detail)};
}

}  // namespace

UserData::Loaded UserData::FromJson(std::string_view text, std::string_view runningVersion) {
  auto user = std::make_unique<UserData>();
  if (text.empty()) return {std::move(user)};

  engine::JsonReader reader("player data");
  const auto json = reader.Parse(text);
  if (!json) return Refuse(Problem::unreadable, reader);

  // Before anything else, because a later build may have changed what a member means.
  if (IsNewer((*json)["meta"]["clientVersion"].Text(), runningVersion)) {
    return {.problem = Problem::newerVersion, .detail = engine::Concat("saved by a build later than ", runningVersion)};
  }

  engine::ReadJson(*user, *json, reader);
  if (!reader.Ok()) return Refuse(Problem::implausible, reader);
  return {std::move(user)};
}

std::string UserData::ToJson() const { return engine::WriteJson(*this).ToString(); }
