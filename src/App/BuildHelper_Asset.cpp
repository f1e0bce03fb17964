#include "App/BuildHelper_Asset.h"

#include "App/Server/LocalServer.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Describe/Describe.h"

using engine::Concat;

namespace {

constexpr std::string_view kFile = "data/buildSettings.json";

const engine::AssetCheck check("build settings", [] { BuildHelper_Asset::Current(); });

}  // namespace

void BuildHelper_Asset::Describe(engine::Class<BuildHelper_Asset>& c) {
  MEMBERS(Version_Major, Version_Minor, Version_Build, Version_Server, BundleVersion, filterLogType, serverType,
          Development_Build, Godmode, newGameAsFullItem, validSkinStyles, stageServer, productionServer, noticeBucket,
          site, noticeSite, advertPlacement, appleClientId);
}

BuildHelper_Asset& BuildHelper_Asset::Current() {
  static BuildHelper_Asset current = [] {
    BuildHelper_Asset settings;
    engine::JsonReader reader(engine::Resources::DisplayName(kFile), engine::JsonReader::Unknown::Refuse);
    if (const auto json = engine::Resources::ReadJson(kFile)) engine::ReadJson(settings, *json, reader);
    reader.LogProblems();
    return settings;
  }();
  return current;
}

std::string BuildHelper_Asset::versionFullString() const {
  return Concat("v", version().ToString(), Development_Build ? "_Dev" : "", Godmode ? "_G" : "",
                newGameAsFullItem ? "_Full" : "");
}

std::string BuildHelper_Asset::versionFullStringWithBundleCode() const {
  return Concat(versionFullString(), "_b", BundleVersion);
}

// A desktop counts as the first store's platform.
std::optional<BuildHelper_Asset::PlatformType> BuildHelper_Asset::GetPlatform() const { return PlatformType::storeA; }

std::string BuildHelper_Asset::GetPlatformName() const {
  const auto platform = GetPlatform();
  return std::string(platform ? engine::EnumName(*platform) : "");
}

std::string BuildHelper_Asset::GetServerHostByType(ServerType type) const {
  switch (type) {
    case ServerType::Local: return Concat(LocalServer::Address(), "/api/", Version_Server);
    case ServerType::Remote_QA:
    case ServerType::Remote_Stage: return Concat(stageServer, "/api/", Version_Server);
    case ServerType::Remote_Production:
      if (productionServer.empty()) return GetServerHostByType(ServerType::Local);
      return Concat(productionServer, "/api/", Version_Server);
  }
  return {};
}

std::string BuildHelper_Asset::GetEmergencyNoticeByType(ServerType type) const {
  switch (type) {
    case ServerType::Local: return LocalServer::Address() + "/stage/notice.json";
    case ServerType::Remote_QA: return noticeBucket + "/qa/notice.json";
    case ServerType::Remote_Stage: return noticeBucket + "/stage/notice.json";
    case ServerType::Remote_Production:
      return (productionServer.empty() ? LocalServer::Address() : noticeBucket) + "/production/notice.json";
  }
  return {};
}

std::string BuildHelper_Asset::GetSite() const { return site.empty() ? LocalServer::Address() : site; }
std::string BuildHelper_Asset::GetNoticeSite() const {
  return noticeSite.empty() ? LocalServer::Address() : noticeSite;
}
