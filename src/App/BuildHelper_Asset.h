#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "Engine/Core/Enum.h"
#include "Utilities/Text/Version.h"

namespace engine {
template <class T>
class Class;
}

// The settings of this build, from assets/data/buildSettings.json: its version, which servers it talks to, and the
// developers' switches. The game only reads them.
class BuildHelper_Asset {
 public:
  enum class ServerType { Local, Remote_QA, Remote_Stage, Remote_Production };
  enum class PlatformType { storeA, ios };
  enum class LogType { Error, Assert, Warning, Log, Exception };
  // clang-format off
  enum class ValidSkinStyles : uint32_t {
    Null = 1 << 0, Default = 1 << 1, Wood = 1 << 2, Animaltown = 1 << 3, Kingdom = 1 << 4, Training = 1 << 5,
    Tropical = 1 << 6, Mint = 1 << 7, Picnic = 1 << 8, Halloween = 1 << 9, Xmas = 1 << 10, Valentine = 1 << 11,
    School = 1 << 12, Wedding = 1 << 13, Arcade = 1 << 14, Star = 1 << 15, Zodiac = 1 << 16, Idol = 1 << 17, Sf = 1 << 18,
  };
  // clang-format on

  static void Describe(engine::Class<BuildHelper_Asset>& c);
  // Read at first use. Only tests write to it.
  static BuildHelper_Asset& Current();

  Version version() const { return {{Version_Major, Version_Minor, Version_Build, -1}}; }
  std::string versionFullString() const;
  std::string versionFullStringWithBundleCode() const;

  std::optional<PlatformType> GetPlatform() const;
  // What requests send as "platform".
  std::string GetPlatformName() const;

  // Asking for the address of the Local kind starts that server when it is not running. Empty for an unknown kind.
  std::string GetServerHost() const { return GetServerHostByType(serverType); }
  std::string GetServerHostByType(ServerType type) const;
  std::string GetEmergencyNoticeHost() const { return GetEmergencyNoticeByType(serverType); }
  std::string GetEmergencyNoticeByType(ServerType type) const;

  // Where the game's web pages lie. Until there is a site of its own, the local server hands them out.
  std::string GetSite() const;
  std::string GetNoticeSite() const;

  int Version_Major = 0, Version_Minor = 0, Version_Build = 0;
  std::string Version_Server;
  int BundleVersion = 0;
  LogType filterLogType = LogType::Log;
  ServerType serverType = ServerType::Remote_Stage;
  bool Development_Build = false, Godmode = false, newGameAsFullItem = false;
  ValidSkinStyles validSkinStyles{};

  // Scheme and host, without a path. Without a production server players have the local one.
  std::string stageServer, productionServer, noticeBucket, site, noticeSite;
  std::string advertPlacement, appleClientId;
};

template <>
inline constexpr bool engine::kEnumIsFlags<BuildHelper_Asset::ValidSkinStyles> = true;
