#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "Engine/Core/Math.h"

namespace engine {

// Reads "#RGB", "#RRGGBB", "#RRGGBBAA", a name of the game's palette or a plain one such as "white" or "green".
// An alpha may follow: "shadow@0.3".
std::optional<Color> ParseColor(std::string_view text);

// "#RRGGBBAA".
std::string ToHex(Color color);

// Where ParseColor looks a name up first.
using ColorNames = std::function<std::optional<Color>(std::string_view name)>;
void SetColorNames(ColorNames names);

}  // namespace engine
