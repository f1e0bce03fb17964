/*
 * Holds the records that carry data from whoever opens a popup to the popup itself. A record fills
 * its base with the popup's name and a flag in its constructor, so the opener supplies only the
 * payload. Payloads come in two kinds: results and strings are stored by value and travel with the
 * record, while rows of the data tables are stored as plain pointers that the record neither owns
 * nor checks. Single-argument constructors are explicit, so a bare row or string does not turn
 * into a popup record by accident.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Data/Economy/Pet.h"
#include "Scenes/outgame/popup/outgame_ui_popup.h"
#include "Scenes/widgets/RewardPopupData.h"
#include "User/Belongings/GachaTable.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Food.h"

// What each popup is opened with. They stand apart from the popups so that whoever has something to tell need not know
// the screen; each popup gives its own the short name (`using InitData = outgame_ui_popup_reward_InitData;`).

// The first two as they were before the grant.
struct outgame_ui_popup_adsLv_InitData : outgame_ui_popup::IInitData {
  // With currentExp 40 and expAdded 25 the record says "at 40, and 25 came in". The level reached
  // by that is not carried, so a reader has to work it out from the three numbers.
  outgame_ui_popup_adsLv_InitData(int level, int currentExp, int expAdded)
      : IInitData("adsLv", true), level(level), currentExp(currentExp), expAdded(expAdded) {}
  int level;
  int currentExp;
  int expAdded;
};

struct outgame_ui_popup_collection_InitData : outgame_ui_popup::IInitData {
  outgame_ui_popup_collection_InitData(const data_collection_element* collection, bool isBackSelector)
      : IInitData("collection", true), collection(collection), isBackSelector(isBackSelector) {}
  // Only the pointer is kept, so the row has to outlive the record. The same goes for the other
  // row pointers below, and a null one is not caught here.
  const data_collection_element* collection;
  bool isBackSelector;
};

struct outgame_ui_popup_cookResult_InitData : outgame_ui_popup::IInitData {
  // The second base argument is false here, as it is for loadTownState and petSkinUpgrade; the
  // other records pass true. Keep this in mind when copying one record as the pattern for a new
  // one.
  explicit outgame_ui_popup_cookResult_InitData(UserData::Food::FoodResult foodResult)
      : IInitData("cookResult", false), foodResult(std::move(foodResult)) {}
  UserData::Food::FoodResult foodResult;
};

struct outgame_ui_popup_creamSkinUpgrade_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_creamSkinUpgrade_InitData(const data_creamSkin_element* skinData)
      : IInitData("creamSkinUpgrade", true), skinData(skinData) {}
  const data_creamSkin_element* skinData;
};

struct outgame_ui_popup_gachaResult_InitData : outgame_ui_popup::IInitData {
  // Taken by value and moved on, so a caller who hands over a temporary or moves its list in pays
  // for no copy of the elements.
  explicit outgame_ui_popup_gachaResult_InitData(std::vector<GachaTable::ResultElement> gachaResultList)
      : IInitData("gachaResult", true), gachaResultList(std::move(gachaResultList)) {}
  std::vector<GachaTable::ResultElement> gachaResultList;
};

struct outgame_ui_popup_goldUpgrade_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_goldUpgrade_InitData(const data_goldLv_element* target)
      : IInitData("goldUpgrade", true), target(target) {}
  const data_goldLv_element* target;
};

struct outgame_ui_popup_heroRankUpgrade_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_heroRankUpgrade_InitData(UserData::Hero::Element::rankUpResult result)
      : IInitData("heroRankUpgrade", true), result(result) {}
  // The record keeps its own copy of the result struct, so the caller's may go out of scope before
  // the popup reads it.
  UserData::Hero::Element::rankUpResult result;
};

struct outgame_ui_popup_loadTownState_InitData : outgame_ui_popup::IInitData {
  // The function is kept by value and may run long after the opener has returned, so whatever it
  // captures by reference must still exist then. An empty function is accepted here, but calling
  // one throws std::bad_function_call.
  outgame_ui_popup_loadTownState_InitData(std::string townStateString,
                                          std::function<void(const std::string&)> onTownLoaded)
      : IInitData("loadTownState", false),
        townStateString(std::move(townStateString)),
        onTownLoaded(std::move(onTownLoaded)) {}
  std::string townStateString;
  std::function<void(const std::string&)> onTownLoaded;
};

struct outgame_ui_popup_miningLvUpgrade_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_miningLvUpgrade_InitData(const data_miningLv_element* target)
      : IInitData("miningLvUpgrade", true), target(target) {}
  const data_miningLv_element* target;
};

struct outgame_ui_popup_newFood_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_newFood_InitData(const data_food_element* food) : IInitData("newFood", true), food(food) {}
  const data_food_element* food;
};

struct outgame_ui_popup_newHero_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_newHero_InitData(const data_character_element_hero* hero)
      : IInitData("newHero", true), hero(hero) {}
  const data_character_element_hero* hero;
};

struct outgame_ui_popup_newWeapon_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_newWeapon_InitData(std::string heroName)
      : IInitData("newWeapon", true), heroName(std::move(heroName)) {}
  // A name, not a row as in newHero, so the reader has to look the hero up itself, and a wrong
  // name shows only there.
  std::string heroName;
};

struct outgame_ui_popup_petFound_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_petFound_InitData(const data_pet_element* pet) : IInitData("petFound", true), pet(pet) {}
  const data_pet_element* pet;
};

struct outgame_ui_popup_petSkinUpgrade_InitData : outgame_ui_popup::IInitData {
  // Two pointers that belong together: skinInfo is meant to be one of the skins of petData, and
  // the constructor does not compare them, so the caller has to pass a matching pair.
  outgame_ui_popup_petSkinUpgrade_InitData(const data_pet_element* petData, const data_pet_element::SkinInfo* skinInfo)
      : IInitData("petSkinUpgrade", false), petData(petData), skinInfo(skinInfo) {}
  const data_pet_element* petData;
  const data_pet_element::SkinInfo* skinInfo;
};

struct outgame_ui_popup_skinUpgrade_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_skinUpgrade_InitData(UserData::Skin::Element::UpgradeResult upgradeResult)
      : IInitData("skinUpgrade", true), upgradeResult(upgradeResult) {}
  UserData::Skin::Element::UpgradeResult upgradeResult;
};

struct outgame_ui_popup_spiritUnlocked_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_spiritUnlocked_InitData(std::string spiritName)
      : IInitData("spiritUnlocked", true), spiritName(std::move(spiritName)) {}
  // Also a name and not a row; it is moved in and belongs to the record.
  std::string spiritName;
};

struct outgame_ui_popup_weaponStageCleared_InitData : outgame_ui_popup::IInitData {
  explicit outgame_ui_popup_weaponStageCleared_InitData(int clearedLv)
      : IInitData("weaponStageCleared", true), clearedLv(clearedLv) {}
  int clearedLv;
};
