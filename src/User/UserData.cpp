#include "User/UserData.h"

#include "Engine/Describe/Describe.h"
#include "User/AllParts.h"
#include "User/OlderSaves.h"
#include "User/SavedRanges.h"
#include "User/UserServices.h"
#include "Utilities/Time/UnixTime.h"

namespace {

// In the order in which they are written, and joined to the root: a part may use those before it while it initialises.
#define SAVED_PARTS                                                                                                  \
  meta, party, stamina, random, currency, bigCurrency, food, hero, stage, skin, town, townState, iap, ads, task,     \
      mainQuest, subQuest, repeatQuest, tutorial, dailyStage, oneTimeStage, story, api, goldLv, fishing,             \
      fishDictionary, miningLv, miningStage, dailyReward, dailyPurchase, weapon, townBackground, mazeStage, pet,     \
      dailyBossS1, weeklyBossWeapon, weeklyBossWeaponV2, weeklyBossS2, weeklyBossS2V2, weeklyBossS3, weeklyBossS3V2, \
      collection, alchemy, localMail, s3, s4, s4Challenge, epilogueMain, epilogueSub, creamSkin

template <class Visit>
void ForEachPart(UserData& u, Visit visit) {
#define VISIT(part) visit(u.part);
  ENGINE_EACH(VISIT, SAVED_PARTS)
#undef VISIT
  visit(u.globalStat), visit(u.combatPower), visit(u.unlockInfo);
}

void GiveDefaultSkins(UserData& user) {
  for (const data_skin_element* row : RowTable<data_skin_element>::All()) {
    const auto* playable = dynamic_cast<const data_skin_element_playable*>(row);
    if (!playable || playable->rank != 0) continue;
    auto* skin = user.skin->Get_element(row);
    skin->lv = std::max(skin->lv, 1);
    skin->confirmed = true;
  }
  constexpr const char* kDefaultCream = "cream.default.000";
  if (!user.creamSkin->Get_HasSkin(kDefaultCream)) user.creamSkin->skinList.push_back(kDefaultCream);
}

void GiveStartingHeroes(UserData& user) {
  for (const char* code : {"hero_000", "hero_001"}) {
    auto* hero = user.hero->Get_element(code);
    if (!hero || hero->Get_isUnlocked()) continue;
    hero->hiddenStatus = HiddenStatus::isNew;
    hero->rank = hero->myData->rank_initialize;
  }
}

void DropOrphans(UserData& user) {
  std::vector<std::string> orphanSkins;
  for (const auto& [name, skin] : user.skin->dic) {
    if (!skin->myData) orphanSkins.push_back(name);
  }
  for (const std::string& name : orphanSkins) user.skin->dic.Remove(name);

  for (auto& [line, pieces] : user.town->furniture.dic) {
    std::erase_if(pieces, [](const auto& piece) { return !piece || !piece->Get_Skin(); });
  }
}

void BringLevelsIntoRange(UserData& user) {
  for (auto& [name, line] : user.goldLv->dic) line->lv = std::max(line->lv, 1);
  for (auto* line : user.miningLv->Held()) line->lv = std::min(line->lv, line->myData->Get_MaxLv());
}

// Whoever has finished the first season has seen its ending, even if the game was closed before it played.
void MarkEndingViewed(UserData& user) {
  if (!user.task->Get_isCleared(UserData::Task::Type::oneTimeStage, "s1", 1)) return;
  const auto* finale = RowTable<data_oneTimeStage_element>::Find("s1");
  if (!finale) return;
  for (const auto* story : finale->stories_afterFight()) {
    if (!user.story->Get_isViewed(story)) user.story->viewedList.push_back(story->name);
  }
}

}  // namespace

UserData::UserData() {
  ForEachPart(*this, []<class Part>(std::unique_ptr<Part>& part) { part = std::make_unique<Part>(); });
}

UserData::~UserData() = default;

void UserData::Describe(engine::Class<UserData>& c) {
  MEMBERS(csVersion, SAVED_PARTS, time_started);
  c.Field("time_calculated", &UserData::time_calculated).Range(0, saved::kMoment);
  MEMBERS(time_skipped_godmode);
}

void UserData::Initialize() {
  if (isInitialized) return;
  ForEachPart(*this, [this](auto& part) { part->initialize(this); });

  GiveDefaultSkins(*this);
  GiveStartingHeroes(*this);
  BringLevelsIntoRange(*this);
  OlderSaves::BringToTodaysPrices(*this);
  if (!time_started) time_started = UnixTime::GetUnixTimestampMillis(UserServices::Get().serverNow());
  DropOrphans(*this);
  MarkEndingViewed(*this);
  isInitialized = true;
}

DateTime UserData::Get_time_calculated() const { return UnixTime::DateTimeFromUnixTimestampMillis(time_calculated); }

int UserData::Get_current_dateIndex() const { return DateIndex::ToDateIndex(Get_time_calculated()); }

DateTime UserData::Get_tomorrow() const { return DateIndex::DateIndexToDateTime(Get_current_dateIndex() + 1); }

int UserData::Get_current_weekIndex(int offset) const {
  return DateIndex::Get_current_weekIndex(Get_time_calculated(), offset);
}

DateTime UserData::Get_NextWeek(int offset) const {
  return DateIndex::DateIndexToDateTime(offset + 7 * (Get_current_weekIndex(offset) + 1));
}
