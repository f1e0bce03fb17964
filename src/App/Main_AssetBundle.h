#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/NameMap.h"
#include "Engine/Tree/Component.h"

namespace engine {
struct SoundClip;
struct Sprite;
}  // namespace engine

// The sounds and pictures below one resource folder. A name counts from there and has no ending.
class AssetBundle {
 public:
  explicit AssetBundle(std::string key) : key(std::move(key)) {}

  const engine::SoundClip* LoadClip(std::string_view name) const;
  const engine::Sprite* LoadSprite(std::string_view name) const;

 private:
  std::string key;
};

// Opens the bundles at start-up and hands them out. A missing one is reported and the game goes on without it.
class Main_AssetBundle : public engine::Component {
 public:
  using OnComplete = std::function<void()>;
  using OnFail = std::function<void(const std::string&)>;

  static constexpr std::string_view ASSETBUNDLE_PET_PATH = "pet";
  static constexpr std::string_view ASSETBUNDLE_BGM_PATH = "sound/bgm";
  static constexpr std::string_view ASSETBUNDLE_AMBIENT_PATH = "sound/ambient";

  static void Describe(engine::Class<Main_AssetBundle>& c);

  // All three have answered when they return.
  void LoadAssetBundles(const OnComplete& onComplete = {}, const OnFail& onFail = {});
  void LoadAssetBundle(std::string_view key, const OnComplete& onComplete, const OnFail& onFail);
  void LoadAssetBundle_iOS(std::string_view key, const OnComplete& onComplete, const OnFail& onFail);

  // None until it is loaded.
  const AssetBundle* GetAssetBundle(std::string_view key) const;
  const std::string& AssetBundleLoadFailMessage() const { return failMessage; }
  bool AssetBundleLoadFailed() const { return failed; }

  std::vector<std::string> defaultAssetBundles{std::string(ASSETBUNDLE_PET_PATH), std::string(ASSETBUNDLE_BGM_PATH),
                                               std::string(ASSETBUNDLE_AMBIENT_PATH)};

 private:
  void Open(std::string_view key, const OnComplete& onComplete, const OnFail& onFail);

  std::string failMessage;
  bool failed = false;
  engine::NameMap<AssetBundle> _assetBundleDict;
};
