#pragma once

#include <optional>
#include <string>
#include <vector>

#include "User/UserData.h"
#include "Utilities/Time/DateTime.h"

// The games that lie beside the stored one, and the way back to them (README, "Getting a game back"). There are two
// kinds: copies from before each absence, in case the clock was wrong, or from before signing out, and whatever had to
// make way for another game. The latter is offered once, as soon as it can be played.
namespace KeptSaves {

struct Game {
  // The moment up to which it was played, as the player reads it.
  std::string When() const;
  // What its heroes bring to a fight.
  float Power() const;

  std::string file, text;
  std::shared_ptr<UserData> data;
};

// Before progress is paid up to that moment, since an absence may as well be a clock that has leapt. A few such copies
// stay, further apart the older they are.
void KeepBeforeAbsence(DateTime now);
// Before this device gives the game up, which then lies on the server alone.
void Keep(DateTime now);

// The game that is stored, if it reads.
std::optional<Game> Stored();
// Whenever another game is about to take the stored one's place: none is a new one. False when the disk refuses, and
// then it must not.
bool MakeWayFor(const UserData* successor);

enum class Cause {
  Damaged,  // the stored game doesn't read
  Ahead,    // the clock is behind the game that is loaded, which has older copies
  MadeWay,  // another one lies in its place
};
// The one game that a player gets offered for that: the newest that the clock has reached.
std::optional<Game> ToOffer(Cause why, DateTime now);
// What the player has chosen between stays where it is, and is not offered again once the game that goes on is on the
// disk.
void StopOffering(const std::vector<std::string>& texts);
// With every copy. Another game that is still to be offered stays, for nobody was asked about it.
void DeletePlayed();

}  // namespace KeptSaves
