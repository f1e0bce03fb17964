#include "Engine/Assets/Template.h"
#include "Engine/Play/Launch.h"
#include "Engine/Play/Script.h"
#include "Engine/Tree/World.h"

namespace {

void Show(const std::string& path) {
  const engine::Template* screen = engine::Template::Load(path);
  if (!screen) throw engine::PlayFailure("there is no template " + path);
  screen->Instantiate(engine::World::Root());
}

void Start(const engine::Switches& switches) { Show(switches.Get("start").value_or("prefabs/app/main")); }

}  // namespace

int main(int argumentCount, char** arguments) {
  const engine::Program brimvale{
      .title = "Brimvale",
      .name = "brimvale",
      .switches = {{"start", "TEMPLATE", "show this template instead of the game"}},
      .start = Start,
  };
  return engine::Launch(brimvale, argumentCount, arguments);
}
