#include <gmock/gmock.h>

#include "arena/SkillArena.h"
#include "fight.h"
