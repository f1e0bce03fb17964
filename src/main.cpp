#include "Data/data.h"
#include "DevTools/QuickStart.h"
#include "Engine/Assets/Template.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Launch.h"
#include "Engine/Play/Script.h"
#include "Engine/Tree/World.h"
#include "Scenes/Seams.h"

namespace {

const Template& TemplateAt(const std::string& path) {
  const Template* found = Template::Load(path);
  if (!found) throw engine::PlayFailure("there is no template " + path);
  return *found;
}

void Start(const engine::Switches& switches) {
  const std::optional<std::string> screen = switches.Get("start"), saveFile = switches.Get("save");
  const std::optional<std::string> fight = switches.Get("fight");
  if (fight && switches.Get("home")) throw engine::PlayFailure("--fight saves nothing, so it takes no --home");
  if (!screen && !saveFile && !fight) {
    TemplateAt("prefabs/app/main").Instantiate(engine::World::Root());
    return;
  }

  const std::optional<std::string> save = saveFile ? engine::files::Read(*saveFile) : std::nullopt;
  if (saveFile && !save) throw engine::PlayFailure("cannot read " + *saveFile);
  // Trying a save in a window must not replace the player's own.
  if ((save || fight) && !switches.Get("play") && !switches.Get("home")) engine::Device::SetHome({});
  if (!engine::Device::ClaimHome()) throw engine::PlayFailure("another game is running on this home");
  try {
    if (fight) return QuickStart::RunFight(*fight, save.value_or("{}"));
    QuickStart::Run(screen ? &TemplateAt(*screen) : nullptr, save, switches.Get("prompt").value_or(""));
  } catch (const data::LoadError& error) {
    throw engine::PlayFailure(error.what());
  } catch (const std::invalid_argument& error) {
    throw engine::PlayFailure(error.what());
  }
}

}  // namespace

int main(int argumentCount, char** arguments) {
  FillSeams();
  const engine::Program brimvale{
      .title = "Brimvale",
      .icon = "icon/window.bmp",
      .name = "brimvale",
      .switches = {{"start", "TEMPLATE", "show this template instead of the game"},
                   {"save", "FILE", "sign in and play this save at once"},
                   {"prompt", "NAME", "with a save: show this tutorial or promotion panel, or \"all\" that are due"},
                   {"fight", "SETUP", "start this fight and save nothing: \"000_001 level=20 auto seed=7\""}},
      .start = Start,
  };
  return engine::Launch(brimvale, argumentCount, arguments);
}
