#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/SceneTransfer.h"
#include "Engine/Describe/Describe.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

// The scene between two languages: it takes the code that it is given and opens the town anew, so that every text
// is written again.
class languageChanger : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component);

  void Initialize(const Value& value) override {
    if (const auto code = value.As<std::string>()) Main::ins()->options->Set_language(*code);
    Main::ins()->ChangeScene("outgame", outgame_InitState::isFirstShow);
  }
};

REGISTER_CLASS(languageChanger);
