#pragma once

#include <memory>

#include "Data/data.h"

namespace data {

enum class TableForm {
  PlainIfThere,  // a checkout has the sources, which can be edited between two runs
  Packed,        // all that a player's copy has
};

// Reads one whole set of tables without touching the current one. Throws LoadError.
std::unique_ptr<Tables> ReadTables(TableForm form = TableForm::PlainIfThere);

}  // namespace data
