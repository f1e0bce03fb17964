#include <gmock/gmock.h>

#include "engine.h"
