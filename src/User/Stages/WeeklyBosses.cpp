/*
 * Runs three weekly fights, each with one boss and one reward a week. Try_Set_Update_WeekIndex has
 * to run first: it drops the week's state while the boss is locked and starts a new state when the
 * week index changes. The monster's strength is computed on request from the party chosen for that
 * boss, so it follows changes to the party, while the weapon and S2 rewards rest on the average
 * power stored at the week's start. Clearing marks the win before paying, so a second call gets
 * nothing.
 */
#include "User/Stages/WeeklyBosses.h"

#include <algorithm>

#include "Data/Stages/WeeklyBoss.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Belongings/Party.h"
#include "User/Growth/CombatPower.h"
#include "User/Meta.h"
#include "User/Progress/UnlockInfo.h"
#include "User/SavedRanges.h"
#include "Utilities/Math/DRandom.h"
#include "Utilities/Text/Strings.h"

using WeaponBoss = UserData::WeeklyBossWeaponV2;
using S2Boss = UserData::WeeklyBossS2V2;
using S3Boss = UserData::WeeklyBossS3V2;

namespace {

template <class Boss>
float StagePower(const Boss& boss) {
  const auto party = boss.root->party->Get_HeroList(Boss::PARTY_CODE);
  return boss.root->combatPower->Get_HeroAverageCombatPower(party) * Boss::STAGE_DIFFICULTY_MULT;
}

template <class Boss>
int StageMonsterLv(const Boss& boss) {
  return UserData::CombatPower::Get_MonsterLv_FromCombatPower(StagePower(boss));
}

// The entry whose turn it is; the list must not be empty.
template <class List>
const auto& InTurn(const List& list, int64_t turn) {
  // The remainder of a negative turn is negative in C++, so the count is added and the remainder
  // taken again. With 3 entries, turn 4 gives index 1 and turn -1 gives index 2.
  const int64_t count = std::ssize(list);
  return list[(turn % count + count) % count];
}

}  // namespace

void WeaponBoss::FloorInfo::Describe(engine::Class<FloorInfo>& c) { MEMBERS(bossName, floorStyle, worldEffectCode); }

void WeaponBoss::StageInfo::Describe(engine::Class<StageInfo>& c) {
  MEMBERS(isTry, weekIndex, clearedFloor);
  c.Field("rewardCombatPower", &StageInfo::rewardCombatPower).Range(0, saved::kPower);
  MEMBERS(floorInfo);
}

void WeaponBoss::Describe(engine::Class<WeaponBoss>& c) { MEMBERS(stageInfo); }

void WeaponBoss::Try_Set_Update_WeekIndex() {
  if (!root->unlockInfo->Get_IsUnlocked("weeklyBossWeapon")) return stageInfo.reset();
  const int week = root->Get_current_weekIndex_forWed();
  if (stageInfo && stageInfo->weekIndex == week) return;

  // A week already won before the change of version starts as cleared, which keeps it from paying
  // a second time.
  const bool wonInOlderVersion = week == root->meta->lastWeekIndex_WeeklyWeaponCleared_BeforeV3_12_0;
  stageInfo = std::make_shared<StageInfo>(StageInfo{
      .isTry = wonInOlderVersion,
      .weekIndex = week,
      .clearedFloor = wonInOlderVersion ? 1 : 0,
      .rewardCombatPower = GetRewardCombatPower(),
      .floorInfo = std::make_unique<FloorInfo>(Create_FloorInfo(week)),
  });
  OnChanged.Invoke();
}

WeaponBoss::FloorInfo WeaponBoss::Create_FloorInfo(int weekIndex) {
  const auto& bosses = data::weeklyBossWeapon().stageDatas;
  if (bosses.empty()) return {};
  std::vector<std::string> names;
  for (const auto& [name, boss] : bosses) names.push_back(name);
  // Sorting makes the rotation independent of the table's order and of letter case. Adding or
  // removing a boss still shifts whose turn it is.
  std::ranges::stable_sort(names, {}, [](const std::string& name) { return Extensions_String::ToUpper(name); });

  FloorInfo floor{.bossName = InTurn(names, weekIndex)};
  const auto& boss = *bosses.Find(floor.bossName);
  floor.floorStyle = boss.floorStyle;
  // The week seeds the draw, so building the floor again for the same week picks the same effect.
  if (!boss.worldEffectCodes.empty()) floor.worldEffectCode = InTurn(boss.worldEffectCodes, DRandom(weekIndex).Next());
  return floor;
}

float WeaponBoss::GetRewardCombatPower() const { return root->combatPower->Get_HeroAverageCombatPower(); }

float WeaponBoss::GetStageCombatPower() const { return StagePower(*this); }

int WeaponBoss::GetTargetStageMonsterLv() const { return StageMonsterLv(*this); }

// Amounts of zero or less are left out, so the reward has no empty entries.
RewardItem_FromJson WeaponBoss::Get_RewardItem_Json(float rewardCombatPower) {
  RewardItem_FromJson reward;
  const int currency = data_weeklyBossWeapon::Get_Reward_CollectionAmount_V2(rewardCombatPower);
  const int boxes = data_weeklyBossWeapon::Get_Reward_BoxAmount_V2();
  if (currency > 0) reward.currencyList_code["normal_collection"] = currency;
  if (boxes > 0) reward.collectionBoxList_code["weapon"] = boxes;
  return reward;
}

std::optional<RewardItem_FromJson> WeaponBoss::Get_RewardItem() const {
  if (!stageInfo) return {};
  return Get_RewardItem(stageInfo->rewardCombatPower);
}

// Works on the stage the caller hands over, not on the member. A fight that began before the week
// changed still holds its own StageInfo through the shared pointer, and is marked and paid by the
// power stored there.
std::optional<RewardResult> WeaponBoss::Set_FloorCleared(const std::shared_ptr<StageInfo>& tryStageInfo) {
  if (!tryStageInfo || tryStageInfo->clearedFloor != 0 || !tryStageInfo->floorInfo) return {};
  tryStageInfo->clearedFloor = 1;
  const auto reward = Get_RewardItem(tryStageInfo->rewardCombatPower);
  OnChanged.Invoke();
  return root->Set_Reward(reward);
}

void S2Boss::StageInfo::RoomInfo::Describe(engine::Class<RoomInfo>& c) {
  MEMBERS(bossCode, floorStyleCode, worldEffectCodes, rewardItem, isCleared);
}

void S2Boss::StageInfo::Describe(engine::Class<StageInfo>& c) { MEMBERS(isTry, weekIndex, roomInfo); }

void S2Boss::Describe(engine::Class<S2Boss>& c) { MEMBERS(stageInfo); }

const WorldEffectList& S2Boss::StageInfo::RoomInfo::worldEffects() {
  // Looked up on first use and kept. The list is not rebuilt if worldEffectCodes changes after
  // that.
  if (_worldEffects.empty()) {
    for (const std::string& code : worldEffectCodes) {
      _worldEffects.push_back(data::character().Get_element<data_character_element_worldeffect>(code));
    }
  }
  return _worldEffects;
}

const engine::Sprite* S2Boss::StageInfo::RoomInfo::Get_MonsterSprite() const {
  return data_weeklyBossS2::Get_MonsterSprite(bossCode);
}

void S2Boss::Try_Set_Update_WeekIndex() {
  if (!root->unlockInfo->Get_IsUnlocked("weeklyBossS2")) return stageInfo.reset();
  const int week = root->Get_current_weekIndex_forSat();
  if (stageInfo && stageInfo->weekIndex == week) return;

  const bool wonInOlderVersion = week == root->meta->lastWeekIndex_WeeklyS2Cleared_BeforeV3_12_0;
  stageInfo = std::make_shared<StageInfo>(StageInfo{.isTry = wonInOlderVersion, .weekIndex = week});
  const auto* bossRooms = data::weeklyBossS2().roomTypeInfoDic.Find(WeeklyRoomType::Boss);
  // Without a boss room in the table the week is still recorded, but roomInfo stays null and
  // Set_Cleared pays nothing.
  if (bossRooms && !bossRooms->floorStyleInfos.empty()) {
    const auto& boss = InTurn(bossRooms->floorStyleInfos, week);
    auto room = std::make_unique<StageInfo::RoomInfo>();
    room->bossCode = boss.bossCode;
    room->floorStyleCode = boss.floorStyleCode;
    // The reward itself is stored, so heroes who grow during the week do not raise it.
    room->rewardItem = GetReward(root->combatPower->Get_HeroAverageCombatPower());
    room->isCleared = wonInOlderVersion;
    stageInfo->roomInfo = std::move(room);
  }
  OnChanged.Invoke();
}

RewardItem_FromJson S2Boss::GetReward(float rewardCombatPower) {
  return data_weeklyBossS2::Get_RewardJson(rewardCombatPower);
}

float S2Boss::GetTargetStageCombatPower() const { return StagePower(*this); }

int S2Boss::GetTargetStageMonsterLv() const { return StageMonsterLv(*this); }

std::optional<RewardResult> S2Boss::Set_Cleared(const std::shared_ptr<StageInfo>& tried_StageInfo) {
  // As with the weapon boss, the stage passed in is the one marked, even if the member has moved
  // on to a new week.
  if (!tried_StageInfo || !tried_StageInfo->roomInfo || tried_StageInfo->roomInfo->isCleared) return {};
  tried_StageInfo->roomInfo->isCleared = true;
  auto result = root->Set_Reward(tried_StageInfo->roomInfo->rewardItem);
  OnChanged.Invoke();
  return result;
}

void S3Boss::Describe(engine::Class<S3Boss>& c) {
  MEMBERS(cleared, weekIndex);
  c.Field("lastAverageCombatPower", &S3Boss::lastAverageCombatPower).Range(0, saved::kPower);
}

void S3Boss::Try_Set_Update_WeekIndex() {
  if (!root->unlockInfo->Get_IsUnlocked("weeklyBossS3")) {
    weekIndex = 0;
    // An empty power marks the boss as locked: Set_Cleared refuses, and the next update after
    // unlocking starts afresh even if the week index happens to match.
    return lastAverageCombatPower.reset();
  }
  const int week = root->Get_current_weekIndex_forSat();
  if (lastAverageCombatPower && weekIndex == week) return;

  weekIndex = week;
  cleared = false;
  lastAverageCombatPower = root->combatPower->Get_HeroAverageCombatPower();
  OnChanged.Invoke();
}

float S3Boss::GetTargetStageCombatPower() const { return StagePower(*this); }

int S3Boss::GetTargetStageMonsterLv() const { return StageMonsterLv(*this); }

std::optional<RewardResult> S3Boss::Set_Cleared(int targetWeekIndex) {
  // Here the caller passes only a week index, so a fight that began in an earlier week pays
  // nothing once the update has moved weekIndex on.
  if (targetWeekIndex != weekIndex || !lastAverageCombatPower || cleared) return {};
  cleared = true;
  // The reward follows the monster level of the party as it stands now; lastAverageCombatPower
  // does not enter into it.
  auto result = root->Set_Reward(data::weeklyBossS3V2().Get_ClearRewardItem(GetTargetStageMonsterLv()));
  OnChanged.Invoke();
  return result;
}
