#pragma once

#include <string>

// The game server of the Local kind, whose data lives under Device::Home().
namespace LocalServer {

// "http://127.0.0.1:PORT" of a server that was started by hand for this home, or else of our own, which is started
// here when it is not running and ends with the game. Never waits for it: requests queue up at its port meanwhile.
std::string Address();

// Ends our own at once, as a crash would.
void Kill();

}  // namespace LocalServer
