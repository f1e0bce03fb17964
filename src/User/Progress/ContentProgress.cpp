#include "User/Progress/ContentProgress.h"

#include <stdexcept>

#include "Data/Maze/Maze.h"
#include "Data/Stages/WeaponStage.h"
#include "Data/data.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Belongings/Pet.h"
#include "User/Belongings/Skin.h"
#include "User/Belongings/Weapon.h"
#include "User/Progress/UnlockInfo.h"
#include "User/Stages/EpilogueSub.h"
#include "User/Stages/MazeStage.h"
#include "User/Stages/Seasons.h"
#include "User/Stages/Stage.h"

using Category = data_skin_element::Category;

namespace {

template <class Range, class Amount>
int Sum(const Range& range, Amount amount) {
  int64_t sum = 0;
  for (const auto* item : range) sum += amount(*item);
  return ClampedAmount(sum);
}

template <class Table>
int Difficulties(const Table& table) {
  return Sum(table.list(), [](const auto& stage) { return stage.maxDifficulty(); });
}

template <class Season>
int ClearedDifficulties(Season& season) {
  return Sum(season.All(), [](const auto& stage) { return stage.Get_ClearedDifficulty(); });
}

int OwnedOutfits(UserData& user) {
  return Sum(user.skin->Held(),
             [](const auto& skin) { return skin.myData->category() == Category::hero && skin.lv > 0; });
}

// Each further copy of a piece is a level.
int SkinLevels(Category category) {
  return Sum(data::skin().Get_SkinList(category),
             [](const auto& skin) { return static_cast<const data_skin_element_playable&>(skin).maxLv; });
}

int OwnedSkinLevels(UserData& user, Category category) {
  return Sum(user.skin->Held(), [=](const auto& skin) { return skin.myData->category() == category ? skin.lv : 0; });
}

}  // namespace

bool UserData::ContentProgress::IsContentUnlocked(UserData& root, Type contentType) {
  switch (contentType) {
    case Type::skin:
    case Type::furniture:
    case Type::s1: return true;
    case Type::collection: return root.unlockInfo->Get_IsUnlocked("collection");
    case Type::weapon: return root.unlockInfo->Get_IsUnlocked("weapon");
    case Type::s2: return root.unlockInfo->Get_IsUnlocked("season2");
    case Type::s3: return root.unlockInfo->Get_IsUnlocked("season3");
    case Type::s4: return root.unlockInfo->Get_IsUnlocked("season4");
    case Type::epilogue: return root.unlockInfo->Get_IsUnlocked("epilogue");
  }
  return false;
}

int UserData::ContentProgress::GetMaxProgress(Type contentType) {
  switch (contentType) {
    case Type::skin:
      return static_cast<int>(data::skin().Get_SkinList(Category::hero).size() + data::creamSkin().list().size()) +
             Sum(data::pet().list(), [](const auto& pet) { return std::ssize(pet.skinInfoList); });
    case Type::furniture: return SkinLevels(Category::furniture) + SkinLevels(Category::facility);
    case Type::collection: return Sum(data::collection().list(), [](const auto& item) { return item.Get_MaxLv(); });
    case Type::weapon: return data::weaponStage().maxFloor + 1;
    case Type::s1: return Sum(data::stage().list(), [](const auto& stage) { return stage.totalFloorsCount(); });
    case Type::s2:
      return Sum(data::mazeDungeon().list(), [](const auto& floor) { return std::ssize(floor.GetPreorderWalk()); });
    case Type::s3: return Difficulties(data::s3());
    case Type::s4: return Difficulties(data::s4()) + Difficulties(data::s4Challenge());
    case Type::epilogue:
      return Difficulties(data::epilogueMain()) + static_cast<int>(data::epilogueSub().list().size());
  }
  return 0;
}

int UserData::ContentProgress::GetCurrentProgress(UserData& root, Type contentType) {
  switch (contentType) {
    case Type::skin:
      return OwnedOutfits(root) + static_cast<int>(root.creamSkin->skinList.size()) +
             Sum(root.pet->Held(), [](const auto& pet) { return pet.Get_OwnedSkinsCountWithDefault(); });
    case Type::furniture: return OwnedSkinLevels(root, Category::furniture) + OwnedSkinLevels(root, Category::facility);
    case Type::collection: return Sum(root.collection->Held(), [](const auto& item) { return item.lv; });
    case Type::weapon: return root.weapon->Get_WeaponLv();
    case Type::s1:
      return Sum(root.stage->Held(), [](const auto& stage) { return stage.floor_cleared.value_or(-1) + 1; });
    case Type::s2: return root.mazeStage->Get_ClearedRoomTotalCount();
    case Type::s3: return ClearedDifficulties(*root.s3);
    case Type::s4:
      return ClampedAmount(int64_t{ClearedDifficulties(*root.s4)} + ClearedDifficulties(*root.s4Challenge));
    case Type::epilogue:
      return ClampedAmount(int64_t{ClearedDifficulties(*root.epilogueMain)} +
                           Sum(root.epilogueSub->All(), [](const auto& side) { return side.Get_IsCleared(); }));
  }
  throw std::out_of_range("contentType");
}
