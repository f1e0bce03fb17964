/*
 * Turns the names stored in a pet row and its skins into sprites, prefabs, currencies and texts,
 * and searches the pet's skin list. The SkinInfo pointers it returns point into skinInfoList, so
 * they last only while the row lives and that list is not changed.
 */
#include "Data/Economy/Pet.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"

using namespace data::lookups;
using SkinInfo = data_pet_element::SkinInfo;

RECORD_KEYS(SkinInfo, name, pet, style, statAmount, currencyName, currencyNum)
ROW_KEYS(data_pet_element, unlockTask, unlockProgress, rewardPerHour, rewardName, rewardMaxAmount, stat, skinInfoList,
         skinStatType)

const data_currency_element* SkinInfo::currency() const { return Currency(currencyName); }
const engine::Sprite* SkinInfo::icon() const { return SkinIcon("pet/skinIcon/" + name); }
const engine::Sprite* SkinInfo::styleIcon() const { return Icon("skinStyle.", style); }
const engine::Template* SkinInfo::skin_prefab() const { return Prefab("prefabs/skins/pet/", pet, "/", name); }
const engine::Template* SkinInfo::icon_prefab() const { return Prefab("prefabs/icon/petSkin/", name); }

const engine::Sprite* data_pet_element::icon() const { return SkinIcon("pet/icon/" + name); }
const engine::Sprite* data_pet_element::defaultSkinIcon() const {
  // Built from the pet's own name with a fixed ending; skinInfoList is not consulted.
  return SkinIcon("pet/skinIcon/" + name + ".default");
}
const engine::Template* data_pet_element::pet_prefab() const { return Prefab("prefabs/town/pet/", name); }
std::string data_pet_element::ToString_Name() const { return Text("pet", name); }

const SkinInfo* data_pet_element::GetSkinInfo(std::string_view skinName) const {
  for (const SkinInfo& skin : skinInfoList) {
    // Exact match; an unknown name ends in nullptr.
    if (skin.name == skinName) return &skin;
  }
  return nullptr;
}

const SkinInfo* data_pet_element::GetDefaultSkinInfo() const {
  for (const SkinInfo& skin : skinInfoList) {
    // The default skin is known by its price of 0, not by its name. The first such skin wins, and
    // a pet without one gives nullptr.
    if (skin.currencyNum == 0) return &skin;
  }
  return nullptr;
}
