#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "Scenes/fight/core/FightData.h"
#include "Scenes/outgame/outgame.h"

// The road from a window's start button into a fight, which is the same for every kind of stage:
//   FightData::Given fight = SettingOff::WithParty("normal", returnState);
//   fight.floorStyle = …;
//   SettingOff::AskIfNotFull("normal", SettingOff::StoriesThenFight(std::move(fight), stories));
namespace SettingOff {

// What a win changes on the screens to which a fight leads back. It holds nothing of the window, which is gone by then.
using AfterWin = std::function<void(outgame::InitUIState& screens, bool isRewarded)>;
// The commonest: the window of a fight that is won doesn't open again.
void LeaveWindow(outgame::InitUIState& screens, bool isRewarded = true);
// Nor does the view turn to its page.
void LeaveWindowAndPage(outgame::InitUIState& screens, bool isRewarded = true);

// The player's side of a fight, as strong as the party is now.
FightData::Given WithParty(std::string_view partyCode, outgame::InitUIState returnState, AfterWin afterWin = {});
// Back to the view that is open, with this window over it.
outgame::InitUIState BackTo(std::string window, Value windowInitData, Value mainStoryInitData = {});

// Plays all the stories if one of them is new. It holds nothing of the window, which is gone by then; neither may
// `asItBegins`, which is called last.
std::function<void()> StoriesThenFight(FightData::Given fight, StoryList stories_beforeFight = {},
                                       std::function<void()> asItBegins = {});

// With the toast that says so.
bool NobodyGoes(std::string_view partyCode);
void Now(const std::function<void()>& start);
void AskIfNotFull(std::string_view partyCode, std::function<void()> start);

}  // namespace SettingOff
