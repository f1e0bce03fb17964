/*
 * Fills two tabs for the selected hero, one with name, story, strength and skills, the other with
 * the weapon, along with the small rows they show. Each tab's OnChanged first calls
 * FollowSelection, then reads userHero, and stops early while a lock text applies, so the widgets
 * after that point keep what they held. A skill row works in two steps: Initialize stores the
 * table entry, and OnChanged reads it for the numbers.
 */
#include "Scenes/outgame/view/hero/outgame_ui_view_hero_status.h"

#include "Data/Language/Language.h"
#include "Data/Skills/SkillTable.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "User/Account/User.h"
#include "User/Belongings/Weapon.h"
#include "User/Growth/GlobalStat.h"
#include "User/Growth/GoldLv.h"
#include "User/Progress/Task.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"

DESCRIBE(outgame_ui_view_hero_status_skill, Component, img_icon, text_name, text_type, text_cooltime, text_info);

void outgame_ui_view_hero_status_skill::Initialize(const data_skilltable_element* table) {
  myData = table;
  img_icon->SetSprite(table->icon());
  text_name->SetText(table->ToString_name());
  text_type->SetText(table->ToString_type());
}

void outgame_ui_view_hero_status_skill::OnChanged(int rank) {
  // The numbers depend on the hero's rank and also on the player's weapon level. Initialize must
  // have set myData before.
  const SkillStatMap& stat = myData->Get_SkillStat(rank, User::userData->weapon->Get_WeaponLv());
  const auto cooltime = stat.find("cooltime");
  // A skill without a "cooltime" entry shows 0; a value such as 7.5 is written with at most two
  // decimals.
  text_cooltime->SetText(Format("{0:0.##}{1}", cooltime == stat.end() ? 0.f : cooltime->second,
                                data_language::Get_element("global", "second")));
  text_info->SetText(myData->ToString_info(stat));
}

DESCRIBE(outgame_ui_view_hero_status, outgame_ui_view_hero_tab, obj_enabled, obj_locked, text_name, text_story,
         text_status_damage, text_status_hp, text_status_defense, skill_default, skill_active);

void outgame_ui_view_hero_status::OnChanged() {
  using BigNumToString::ToString_BigNum;
  FollowSelection();
  const data_character_element_hero& hero = *userHero->myData;
  if (!Offers::ShowUnlessLocked(Offers::LockOfHero(hero), *obj_enabled, *obj_locked, *text_unlockInfo)) return;

  const int rank = userHero->rank;
  text_name->SetText(hero.ToString_name());
  text_story->SetText(hero.ToString_story());
  // Only the first default skill is shown, so the list must not be empty. Both Initialize calls
  // have to come before the OnChanged calls, which read the stored table.
  skill_default->Initialize(hero.default_skill_tables().front());
  skill_active->Initialize(hero.active_skill_table());
  skill_default->OnChanged(rank);
  skill_active->OnChanged(rank);

  UserData& user = *User::userData;
  const float mult = user.globalStat->Get_total(UserData::GlobalStat::StatType::attackPower);
  const auto* dic = &user.globalStat->Get_StatDic();
  text_status_damage->SetText(
      ToString_BigNum(hero.Get_damage(user.goldLv->Get_element("damage")->lv, rank, mult, dic)));
  text_status_hp->SetText(ToString_BigNum(hero.Get_hp(user.goldLv->Get_element("hp")->lv, rank, mult, dic)));
  text_status_defense->SetText(Format("{0:0%}", hero.Get_defense(rank)));
}

DESCRIBE(outgame_ui_view_hero_weapon, outgame_ui_view_hero_tab, obj_enabled, obj_locked, img_icon, text_title,
         text_story, pooler);

void outgame_ui_view_hero_weapon::OnChanged() {
  FollowSelection({&User::userData->weapon->onWeaponLvChanged});
  // Comes before the lock check, so a locked weapon gets this call too.
  userHero->Try_Set_WeaponChecked();
  if (!Offers::ShowUnlessLocked(Lock(), *obj_enabled, *obj_locked, *text_unlockInfo)) return;

  const data_character_element_hero& hero = *userHero->myData;
  img_icon->SetSprite(hero.icon_weapon());
  text_title->SetText(hero.Get_Weapon_Name());
  text_story->SetText(hero.Get_Weapon_Story());
  pooler.ClearAndPool(hero.Get_WeaponInfoList());
}

// Gives the first reason that still holds, or an empty text when the weapon is open. The order is
// hero, stage, weapon level: with a needed level of 3, level 2 returns the text with 3 in it, and
// level 3 returns empty.
std::string outgame_ui_view_hero_weapon::Lock() const {
  constexpr auto kOneTimeStage = UserData::Task::Type::oneTimeStage;
  if (!userHero->Get_isUnlocked()) return Offers::LockOfHero(*userHero->myData);
  if (!User::userData->task->Get_isCleared(kOneTimeStage, "s1", 1)) {
    return Format(data_language::Get_element("global", "unlockInfo_function"),
                  UserData::Task::Get_Language(kOneTimeStage, "s1"));
  }
  const int need = userHero->myData->Get_NeedWeaponLv();
  if (User::userData->weapon->Get_WeaponLv() >= need) return {};
  return Format(data_language::Get_element("global", "unlockInfo_weaponStage"), need);
}

DESCRIBE(outgame_ui_view_hero_weapon_statElement, Component, img_icon, text_info);

void outgame_ui_view_hero_weapon_statElement::Initialize(const Value& value) {
  const auto* info = value.As<data_character_element_hero::WeaponSkillInfoElement>();
  // A value of another type leaves the row as it was.
  if (!info) return;
  img_icon->SetSprite(info->Get_SkillIcon());
  text_info->SetText(info->Get_Language());
}
