#pragma once

// Gives the lower layers what they need from above but may not include. Every program calls it first: the game, the
// tools, and the tests before each test.
void FillSeams();
