#pragma once

#include <vector>

#include "Engine/Describe/ClassInfo.h"

namespace engine {

// Every class that a file can name, sorted by name. It describes them all, so it is for tools.
std::vector<const ClassInfo*> RegisteredClasses();

}  // namespace engine
