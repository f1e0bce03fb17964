#include "Data/data.h"
#include "User/Account/User.h"
#include "Utilities/Vocabulary.h"
#include "engine.h"
