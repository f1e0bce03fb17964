#pragma once

namespace engine {

// Hands all that the window system has to tell to Input and Application, and keeps its text input in step with the
// field that is being edited.
void PumpSystemEvents();
// The end of a terminal or a login is from now on the player's wish to close the game, unless it was started to outlive
// them. SDL hears only of an interrupt and of being asked to end.
void ListenForHangUp();

}  // namespace engine
