/*
 * Leaves closing to the screen's IOn_Esc, or deactivates a screen without one.
 */
#include "Utilities/Prefabs/CloseScreen.h"

#include "Utilities/Prefabs/IOn_Esc.h"

void CloseScreen(Node& screen) {
  auto* listener = screen.Get<IOn_Esc>();
  listener ? listener->On_Esc() : screen.SetActive(false);
}
