#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}

// The watches kept in the cellar and the three incomes that they raise, as its map and its missions show them.
struct MazeBonuses {
  void DrawBonuses() const;

  Ref<engine::Text> text_clearedDefence, text_foodSellPrice, text_etherMult, text_miningMult;
};
