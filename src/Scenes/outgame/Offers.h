#pragma once

#include <string>
#include <string_view>

#include "Data/Rows.h"
#include "Utilities/Vocabulary.h"

class RewardItem;
class ui_button;
struct UnlockCondition;
namespace user_element {
class Collection;
}
namespace engine {
class Text;
}  // namespace engine

// What the pages that offer something say alike: why it is still locked, whether it can be paid, whether it is worn.
namespace Offers {

// For a toast: what the row that locks it still asks for. Empty once it is open.
std::string NotYet(const UnlockCondition& lock);
std::string NotYet(std::string_view unlockCode);
std::string First(std::string_view whatToDo);
// For a page of its own; likewise.
std::string LockOfFunction(std::string_view unlockCode);
std::string LockOfHero(const data_character_element_hero& hero);
// Shows either the content or, with its reason, the lock. True for the content.
bool ShowUnlessLocked(const std::string& lock, Node& content, Node& locked, engine::Text& reason);

Color PriceColor(bool isAffordable);
// For a toast: that there is too little of a currency, and where more comes from.
const std::string& TooLittleOf(std::string_view currency);
// Shuts the button unless it can be paid; a tap on it then says what is missing.
void ShowPayable(ui_button& button, bool isPayable, std::string_view currency);
// For the words on a green button, and on the grey one that it becomes.
Color ButtonInk(bool canPress);
void ShowEquip(ui_button& button, engine::Text& label, bool isWorn);
// False, with the toast that says so, when the gift holds spare stamina or tickets and there is no room for even one.
// To be asked before whatever brings it is used up.
bool HasRoomFor(const RewardItem& gift);
// "Total : …"
std::string Total(std::string_view stat);
// How full an heirloom's bar of copies is.
float ShareOfNextLevel(const user_element::Collection& card);

}  // namespace Offers
