#pragma once

#include "Utilities/Vocabulary.h"

class RewardItem;
struct RewardResult;

// All that the town asks of the interface over it. Where there is none, as in a staged film, nothing happens.
namespace town_screen {

enum class Door { food, townEditor, townActorEditor };

// Whether the town is the one behind the home screen.
bool Exists();
void Open(Door door, const Value& value = {});

void ShowReward(const RewardResult& result);
// From a parcel in the street. They have a counter at home only once the draw is open.
void ShowCoupons(int amount);
// Tells the player when there is none.
bool HasRoomFor(const RewardItem& gift);

// The ring under a resting finger.
void ShowRing(float progress, Vec2 screenPoint);
void HideRing();

}  // namespace town_screen
