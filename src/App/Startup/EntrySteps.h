#pragma once

#include <string>
#include <string_view>

#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}

// Small steps that the scenes on the way into the game have in common.

// For a callback that may come after its component has gone: `WhileAlive(this, &login::Relogin)`. Further arguments
// are passed ahead of the callback's own.
template <class T, class Method, class... Bound>
auto WhileAlive(T* component, Method method, Bound... bound) {
  return [self = Ref<T>(component), method, bound...](auto&&... arguments) {
    if (self) (self.Get()->*method)(bound..., arguments...);
  };
}

// Opens one of data_url's pages in the player's language, with the sound of a button.
void OpenPage(std::string (*addressFor)(std::string_view language));
// Adds a line to a text that collects them.
void AppendLine(engine::Text& console, std::string_view line);
// For a warning after which there is no way on.
void QuitApplication();
// The server is open to testers only, and the account is none.
bool IsKeptOutByTesting();
