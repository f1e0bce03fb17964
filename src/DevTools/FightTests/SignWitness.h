#pragma once

#include <string>
#include <vector>

#include "Utilities/Vocabulary.h"

// What befalls the casters while their signs are watched; or the party does what the signs ask.
enum class SignTrial { Plain, Slowed, Stunned, AtWalls, Felled, Heeded };

// A sign that lied: whose blow, how, and by how many seconds or metres.
struct SignLie {
  std::string blow, how;
  float amount = 0;
  float at = 0;  // fight time
};

struct SignFindings {
  int seen = 0;
  std::vector<SignLie> lies;
};

// Sets the party as pickets into and close beside whatever a sign points at, and notes whom each announced blow
// reaches, and when. The heroes must not die of it. If the signs are heeded, one tap leads the party out of red ground,
// and nobody may be struck there who has left it.
void WatchSigns(Node& host, SignTrial trial, SignFindings& findings);
