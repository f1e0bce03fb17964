#pragma once

#include "User/Account/User.h"
#include "User/Growth/GlobalStat.h"

// What a hero would bring to a fight at some rank, with all of the player's bonuses.
struct HeroStrength {
  HeroStrength(const data_character_element_hero& hero, int rank) {
    UserData& user = *User::userData;
    const float mult = user.globalStat->Get_total(UserData::GlobalStat::StatType::attackPower);
    const IStatDictionary* bonuses = &user.globalStat->Get_StatDic();
    damage = hero.Get_damage(user.goldLv->Get_element("damage")->lv, rank, mult, bonuses);
    hp = hero.Get_hp(user.goldLv->Get_element("hp")->lv, rank, mult, bonuses);
  }

  float damage, hp;
};
