#pragma once

#include <optional>

#include "Data/DataElement.h"
#include "Data/RewardItem.h"

// Boss floors, numbered from 0. The first clear of each raises the weapon level by one.
class data_weaponStage {
 public:
  static void Describe(engine::Class<data_weaponStage>& c);

  struct FloorInfo : FightStories {
    static void Describe(engine::Class<FloorInfo>& c);

    WorldEffectList Get_worldEffect() const;
    std::optional<RewardItem_Dynamic> Get_RewardItem() const;

    std::string bossCode, floorStyle;
    int monsterLv = 0;
    std::string worldEffectRaw;
    std::string reward_currency_raw;
    int reward_amount_raw = 0;
    std::string unlockWeaponHero_raw;  // whose weapon the floor brings
  };

  static std::string Get_StageTitle();
  static std::string Get_PageTitle(int page);
  std::string Get_floorStyleInfo_String(int page) const;
  const engine::Sprite* Get_PageMonsterSprite(int page) const;

  engine::OrderedMap<int, FloorInfo> floorInfoDic;
  int maxFloor = 0;
};
