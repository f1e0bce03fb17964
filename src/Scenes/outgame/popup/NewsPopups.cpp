/*
 * Fills the popups for a new dish, hero, weapon, pet or spirit and for a cleared weapon stage.
 * Each Draw takes its InitData, looks up the matching record in User::userData or the character
 * table, and writes pictures and texts into the widgets. The weapon popup also hands a list to its
 * pooler, and each entry reaches a line's Initialize as a Value. The pet, spirit and weapon stage
 * popups write to the user data while drawing, so calling their Draw has an effect beyond the
 * screen.
 */
#include "Scenes/outgame/popup/NewsPopups.h"

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/popup/HeroStrength.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Belongings/Pet.h"
#include "User/Belongings/Weapon.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/TimeText.h"

using BigNumToString::ToString_BigNum;

DESCRIBE(outgame_ui_popup_newWeapon_statElement, Component, img_icon, text_info);

void outgame_ui_popup_newWeapon_statElement::Initialize(const Value& value) {
  // A value that holds no skill info leaves the line as it was.
  const auto* skill = value.As<data_character_element_hero::WeaponSkillInfoElement>();
  if (!skill) return;
  img_icon->SetSprite(skill->Get_SkillIcon());
  text_info->SetText(skill->Get_Language());
}

DESCRIBE(outgame_ui_popup_newFood, outgame_ui_popup_show, img_icon, text_name, text_price, text_time, obj_seconds);

void outgame_ui_popup_newFood::Draw(const InitData& initData) {
  const auto& dish = *User::userData->food->Get_element(initData.food);
  img_icon->SetSprite(initData.food->icon());
  text_name->SetText(initData.food->ToString_name());
  text_price->SetText(ToString_BigNum(dish.Get_sellPrice()));
  text_time->SetText(Extension_TimeSpan::ToString_shortFormat(dish.Get_timeToSell_one()));
  // Only times under a minute show this node: 59 seconds does, 60 does not.
  obj_seconds->SetActive(dish.Get_timeToSell_one().TotalSeconds() < 60);
}

DESCRIBE(outgame_ui_popup_newHero, outgame_ui_popup_show, img_icon, text_name, text_damage, text_hp, figure);

void outgame_ui_popup_newHero::Draw(const InitData& initData) {
  const data_character_element_hero& hero = *initData.hero;
  // The rank comes from the player's own record, so the numbers fit the hero as owned now.
  const HeroStrength strength(hero, User::userData->hero->Get_element(&hero)->rank);
  img_icon->SetSprite(Outfit::Portrait(hero));
  text_name->SetText(hero.ToString_name());
  text_damage->SetText(ToString_BigNum(strength.damage));
  text_hp->SetText(ToString_BigNum(strength.hp));
  figure->SetRig(Outfit::Figure(hero));
  figure->Play("Emotion_Victory_Loop", true);
  HeroList others = AtHome();
  // The new hero already stands here as the figure and must not be invited a second time. The list
  // is a local copy.
  std::erase(others, &hero);
  InviteFriends(others);
}

DESCRIBE(outgame_ui_popup_newWeapon, outgame_ui_popup_show, img_icon, text_name, pooler);

void outgame_ui_popup_newWeapon::Draw(const InitData& initData) {
  // The lookup gives a character of any kind. The cast turns a missing one or a non-hero into
  // null, and then no widget is touched.
  const auto* hero = dynamic_cast<const data_character_element_hero*>(data::character().Get_element(initData.heroName));
  if (!hero) return;
  img_icon->SetSprite(hero->icon_weapon());
  text_name->SetText(hero->Get_Weapon_Name());
  pooler.ClearAndPool(hero->Get_WeaponInfoList());
}

DESCRIBE(outgame_ui_popup_petFound, outgame_ui_popup_show, img_icon, text_name, figure);

void outgame_ui_popup_petFound::Draw(const InitData& initData) {
  img_icon->SetSprite(initData.pet->defaultSkinIcon());
  text_name->SetText(initData.pet->ToString_Name());
  figure->SetRig(engine::Rig::Load(initData.pet->GetDefaultSkinInfo()->name));
  figure->Play("Happy", true);
  // Set as soon as the popup is drawn, not when it is closed.
  User::userData->pet->Get_element(initData.pet)->popupViewed = true;
}

DESCRIBE(outgame_ui_popup_spiritUnlocked, outgame_ui_popup_show, img_icon, text_name);

void outgame_ui_popup_spiritUnlocked::Draw(const InitData& initData) {
  // Done before the lookup, so it also happens when the name finds no character.
  User::userData->mazeStage->unlockedSpirit = "";
  const data_character_element* spirit = data::character().Get_element(initData.spiritName);
  // An unknown name gives no sprite and a blank text instead of a crash.
  img_icon->SetSprite(spirit ? spirit->icon() : nullptr);
  text_name->SetText(spirit ? spirit->ToString_name() : "");
}

DESCRIBE(outgame_ui_popup_weaponStageCleared, outgame_ui_popup_show, text_name);

void outgame_ui_popup_weaponStageCleared::Draw(const InitData& initData) {
  User::userData->weapon->Set_WeaponLv_Checked();
  // The level is counted from 0 but told from 1: a clearedLv of 0 reads as 1.
  text_name->SetText(
      Format(data_language::Get_element("global", "weaponStageFloor_clearInfo"), initData.clearedLv + 1));
}
