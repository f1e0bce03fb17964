/*
 * Loads bundles and options itself, and goes on to the startup scene only when ignoreStartup is
 * off.
 */
#include "App/Main_Debug.h"

#include "App/Main_AssetBundle.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"

DESCRIBE(Main_Debug, Main, ignoreStartup);

void Main_Debug::Begin() {
  if (!assetBundle) assetBundle = &GetNode().Add<Main_AssetBundle>();
  assetBundle->LoadAssetBundles({}, {});
  options->LoadOptions();
  if (!ignoreStartup) Main::Begin();
}
