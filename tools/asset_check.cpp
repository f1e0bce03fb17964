// Reads every asset as the game would and prints what is wrong, with file and line.
// Further resource folders, such as the tests' fixtures, may be given as arguments.
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Scenes/Seams.h"

int main(int count, char** arguments) {
  FillSeams();
  for (int i = 1; i < count; ++i) engine::Resources::AddRoot(arguments[i]);
  return engine::AssetCheck::RunAll() == 0 ? 0 : 1;
}
