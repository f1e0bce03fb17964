#pragma once

#include "Utilities/Vocabulary.h"

// As its back key does, where it has an IOn_Esc; any other just goes.
void CloseScreen(Node& screen);
