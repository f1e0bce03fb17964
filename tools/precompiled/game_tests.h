#include <gmock/gmock.h>

#include "doubles/GameTest.h"
#include "outgame.h"
