#include "Utilities/Vocabulary.h"
