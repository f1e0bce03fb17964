#pragma once

#include <span>

#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/view/Countdown.h"

// The mine's packed lunches, on its card and in its window: the bar, a pip for each, and the time to the next.
void DrawFuelGauge(engine::Image& fill, std::span<const engine::Ref<engine::Node>> pips, engine::Text& needTime,
                   Countdown& countdown);
