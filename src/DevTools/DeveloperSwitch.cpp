#include "App/BuildHelper_Asset.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Utilities/Vocabulary.h"

// Adds a developer's control to a screen, if the build has that switch on. A player's build never makes it.
class DeveloperSwitch : public Component {
 public:
  enum class Setting { Development_Build, Godmode };
  FIELDS(Component, needs, prefab);

  void Started() override {
    const BuildHelper_Asset& build = BuildHelper_Asset::Current();
    if (needs == Setting::Godmode ? build.Godmode : build.Development_Build) prefab->Instantiate(GetNode());
  }

 private:
  Setting needs = Setting::Development_Build;
  const Template* prefab = nullptr;
};
REGISTER_CLASS(DeveloperSwitch);
