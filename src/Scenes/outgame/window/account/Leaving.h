#pragma once

// The two ways out of an account, each with its questions. Both end in the scene "login", which drops what the device
// holds of the player.
namespace Leaving {

bool IsGuest();
// A linked account's game is uploaded first, and it stays signed in if that fails.
void AskToLogOut();
// Deletes the account on the server, after a fresh sign-in. Not for guests.
void AskToWithdraw();

}  // namespace Leaving
