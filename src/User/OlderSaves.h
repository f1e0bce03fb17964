#pragma once

class UserData;

namespace OlderSaves {

// What a player held or earned before amounts were changed keeps its worth. Does so once; whoever begins a game, and so
// has no `time_started` yet, needs nothing.
void BringToTodaysPrices(UserData& user);

}  // namespace OlderSaves
