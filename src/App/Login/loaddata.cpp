#include "App/Login/loaddata.h"

#include "App/Main.h"
#include "App/SceneTransfer.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Preferences.h"
#include "User/Account/User.h"

DESCRIBE(loaddata_ui_warning, WarningPanel);

DESCRIBE(loaddata, Component, ui_warning);

void loaddata::Initialize(const Value& value) {
  const InitializeData* download = value.As<InitializeData>();
  if (!download || download->loadedData.empty()) {
    return ui_warning->Show("loaddata_empty", "ok",
                            [] { Main::ins()->ChangeScene("outgame", outgame_InitState::isFirstShow); });
  }
  if (User::Replace_Data(download->loadedData)) return Main::ins()->StartGame();
  const bool isFull = engine::Preferences::HasRefused();
  ui_warning->Show(isFull ? "CannotWrite" : "loaddata_fail", "ok", [] { Main::ins()->StartGame(); });
}
