/*
 * Treats a resource folder as a bundle. Opening one checks that something lies below the folder
 * and records its key; a clip or sprite is looked up by key and name at each request.
 * GetAssetBundle finds a bundle only after it has been opened.
 */
#include "App/Main_AssetBundle.h"

#include "Engine/Assets/Resources.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Sound/SoundClip.h"

using engine::Concat;

const engine::SoundClip* AssetBundle::LoadClip(std::string_view name) const {
  return engine::SoundClip::Find(Concat(key, "/", name));
}

const engine::Sprite* AssetBundle::LoadSprite(std::string_view name) const {
  return engine::Sprite::Find(Concat(key, "/", name));
}

DESCRIBE(Main_AssetBundle, Component, defaultAssetBundles);

void Main_AssetBundle::LoadAssetBundles(const OnComplete& onComplete, const OnFail& onFail) {
  std::string errors;
  for (const std::string& key : defaultAssetBundles) {
    // A missing bundle does not stop the others: each failure adds a line, and onFail gets them
    // all in one call.
    LoadAssetBundle(key, {}, [&errors](const std::string& error) { errors += error + '\n'; });
  }
  // Only this method sets the flag; a single LoadAssetBundle that fails changes just failMessage.
  failed = !errors.empty();
  if (failed) failMessage = errors;
  if (failed && onFail) onFail(errors);
  if (!failed && onComplete) onComplete();
}

void Main_AssetBundle::LoadAssetBundle(std::string_view key, const OnComplete& onComplete, const OnFail& onFail) {
  engine::LogInfo("LoadAssetBundle_Common");
  Open(key, onComplete, onFail);
}

// The build makes one set of files for all devices.
void Main_AssetBundle::LoadAssetBundle_iOS(std::string_view key, const OnComplete& onComplete, const OnFail& onFail) {
  engine::LogInfo("LoadAssetBundle_iOS");
  Open(key, onComplete, onFail);
}

const AssetBundle* Main_AssetBundle::GetAssetBundle(std::string_view key) const {
  const auto found = _assetBundleDict.find(key);
  return found == _assetBundleDict.end() ? nullptr : &found->second;
}

void Main_AssetBundle::Open(std::string_view key, const OnComplete& onComplete, const OnFail& onFail) {
  // A folder with nothing but atlas sprites counts too. The slash keeps "pet" from matching a name
  // such as "petal/a".
  if (engine::Resources::List(key, "").empty() && !engine::Sprite::AnyStartsWith(Concat(key, "/"))) {
    failMessage = Concat("AssetBundleNotFound(", key, ")");
    if (onFail) onFail(Concat("Failed to load AssetBundle(", key, ")!"));
    return;
  }
  _assetBundleDict.emplace(key, AssetBundle(std::string(key)));
  if (onComplete) onComplete();
}
