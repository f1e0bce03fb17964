#include "App/Main_Debug.h"

#include "App/Main_AssetBundle.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"

REGISTER_CLASS(Main_Debug);

void Main_Debug::Describe(Class<Main_Debug>& c) {
  c.Base<Main>();
  c.Field("ignoreStartup", &Main_Debug::ignoreStartup);
}

void Main_Debug::Begin() {
  if (!assetBundle) assetBundle = &GetNode().Add<Main_AssetBundle>();
  assetBundle->LoadAssetBundles({}, {});
  options->LoadOptions();
  if (!ignoreStartup) Main::Begin();
}
