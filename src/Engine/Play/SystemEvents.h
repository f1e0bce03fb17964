#pragma once

namespace engine {

// Hands all that the window system has to tell to Input and Application, and keeps its text input in step with the
// field that is being edited.
void PumpSystemEvents();

}  // namespace engine
