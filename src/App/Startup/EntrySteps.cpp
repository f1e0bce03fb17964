#include "App/Startup/EntrySteps.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Server/APIServer.h"
#include "App/Server/Main_serverStatus.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Text.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"

void OpenPage(std::string (*addressFor)(std::string_view language)) {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  engine::Device::OpenAddress(addressFor(Main::ins()->options->language()));
}

void AppendLine(engine::Text& console, std::string_view line) {
  console.SetText(Concat(console.GetText(), console.GetText().empty() ? "" : "\n", line));
}

void QuitApplication() { Main::ins()->ForceAppQuit(); }

bool IsKeptOutByTesting() {
  return Main::ins()->serverStatus->serverStatus == APIServer::ServerStatusType::TESTING && !User::userAuth->isTester;
}
