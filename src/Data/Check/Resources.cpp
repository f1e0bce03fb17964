/*
 * Walks the loaded tables and calls the getters of their rows for pictures and templates, mostly
 * dropping the answers: the lookup itself is what brings a missing file to light. Two cases need
 * more than the call. Pictures that fall back in silence go through RequireOwn, and prefab paths,
 * tunes and story texts are gathered by MissingFiles. Its object is made before the walk, because
 * it listens to prefab lookups made anywhere in it, and reports once at the end.
 */
#include <map>

#include "Data/Check/Each.h"
#include "Data/Check/TableCheck.h"
#include "Data/Lookups.h"
#include "Data/Tables.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Draw/Sprite.h"

namespace data::check {
namespace {

// The files that rows lead to and that do not exist.
class MissingFiles {
 public:
  // The watcher keeps a pointer to this object, so the object has to stay where it was built until
  // the destructor takes the watcher away again.
  MissingFiles() {
    lookups::WatchPrefabPaths([this](std::string_view path) { Want(engine::Concat(path, ".json")); });
  }
  ~MissingFiles() { lookups::WatchPrefabPaths({}); }

  // A file that several rows ask for is logged once, with the first of them, since emplace leaves
  // an existing entry alone. The place is saved now because the walk has moved on by the time of
  // Report.
  void Want(std::string file) {
    if (!engine::Resources::Exists(file)) files.emplace(std::move(file), engine::AssetCheck::At::Now());
  }

  void Report() const {
    for (const auto& [file, row] : files) {
      const engine::AssetCheck::At at(row);
      engine::LogError("there is no ", file, ", which this row needs");
    }
  }

 private:
  std::map<std::string, std::string> files;  // with the place of a row that asks for it
};

// Most icons say themselves that they are missing; these fall back in silence.
void RequireOwn(const engine::Sprite* picture, std::string_view what, std::string_view row) {
  // Compares pointers, not contents: a row passes only with a sprite that is neither null nor the
  // shared fallback.
  if (!picture || picture == engine::Sprite::Find("skin.null")) engine::LogError(row, " has no ", what);
}

// Preloading passes over the effects of hit boxes.
void OfSkill(const data_skilltable_element& skill) {
  skill.Preload();
  for (const auto& level : skill.skills) {
    for (const auto& action : level->actions) {
      for (const auto& subaction : action->subactions) {
        if (const auto* hitbox = dynamic_cast<const data_skillsubaction_element_hitbox*>(subaction.get()))
          hitbox->fx_prefab();
      }
    }
  }
}

void OfCharacters() {
  for (const auto* row : Each(character().list())) {
    row->prefab_character_fight();
    if (!dynamic_cast<const data_character_element_object*>(row)) row->icon();
  }
  // Get_listOfType matches the exact class, so a class derived from the hero class would need a
  // loop of its own.
  for (const auto* hero : character().Get_listOfType<data_character_element_hero>()) {
    hero->icon_SD();
    hero->icon_weapon();
    for (const auto& info : hero->Get_WeaponInfoList()) info.Get_SkillIcon();
    RequireOwn(hero->portrait(), "portrait", hero->name);
    RequireOwn(hero->portrait_locked(), "locked portrait", hero->name);
    if (const auto* skill = hero->active_skill_table()) RequireOwn(skill->icon(), "icon", skill->name);
  }
  // Goes through the skill table itself, so skills that no hero refers to are looked at too.
  for (const auto* skill : Each(skilltable().list())) OfSkill(*skill);
}

void OfEconomy() {
  const auto icons = [](const auto& table) {
    for (const auto* row : Each(table.list())) row->icon();
  };
  icons(currency());
  icons(bigcurrency());
  icons(food());
  icons(goldLv());
  icons(iap());
  icons(collection());
  for (const auto* row : Each(collection().list())) collection().Get_Icon_CollectionBox(row->boxName);
  for (const auto* row : Each(fish().list())) row->icon(), row->rankIcon(), row->prefab();
  for (const auto* row : Each(miningLv().list())) {
    miningLv().Get_UnifiedIcon(row->tier);
    // The highest level counts as well: with Get_MaxLv() of 3, the icons 0, 1, 2 and 3 are asked
    // for.
    for (int lv = 0; lv <= row->Get_MaxLv(); ++lv) row->GetIcon(lv);
  }
}

void OfSkins() {
  for (const auto& [rank, info] : skin().rankInfos) info.icon();
  for (const std::string& style : skin().styleFilterList) skin().Get_StyleIcon(style);
  skin().Get_StyleIcon("");
  for (const auto* row : Each(skin().list())) {
    row->prefab();
    if (const auto* owned = dynamic_cast<const data_skin_element_playable*>(row))
      RequireOwn(owned->icon(), "icon", row->name);
    // What follows in this loop is for facilities alone; a check meant for all skins belongs above
    // this line.
    if (row->category() != data_skin_element::Category::facility) continue;
    data_skin_element_facility::Get_HiddenPrefab(row->skinType);
    data_skin_element_facility::Get_RevealedPrefab(row->skinType);
  }
  for (const auto* row : Each(creamSkin().list())) row->icon(), row->prefab();
  for (const auto* row : Each(townBackground().list())) row->icon(), row->prefab();
  for (const auto* row : Each(pet().list())) {
    RequireOwn(row->icon(), "icon", row->name);
    row->pet_prefab();
    // Each look is reported under its own name, not under that of the pet.
    for (const auto& look : row->skinInfoList) {
      RequireOwn(look.icon(), "icon", look.name);
      look.skin_prefab();
      look.icon_prefab();
    }
  }
}

void OfStages(MissingFiles& missing) {
  for (const auto* row : Each(stage().list())) row->illust();
  for (const auto& [page, floor] : weaponStage().floorInfoDic) weaponStage().Get_PageMonsterSprite(page);
  for (const auto& info : dailyBossS1().Get_StageInfoList(0)) info.Get_StageCard();
  for (const auto& [type, room] : weeklyBossS2().roomTypeInfoDic) {
    for (const auto& fight : room.floorStyleInfos) {
      // A fight may go without a boss code, and then there is no picture to ask for.
      if (!fight.bossCode.empty()) data_weeklyBossS2::Get_MonsterSprite(fight.bossCode);
    }
  }
  for (const auto& info : weeklyBossS3V2().stageInfoList) info.Get_Icon();
  for (const auto& [boss, info] : weeklyBossWeapon().stageDatas) data_weeklyBossWeapon::Get_MonsterSprite(boss);
  for (const auto* style : Each(floorstyle().list())) {
    style->prefab_background();
    style->prefab_tutorial();
    // Tunes are only tested for existence. A bgmCode "town" wants sound/bgm/town_loop.ogg, while
    // an ambientCode "town" wants sound/ambient/town.ogg, without the suffix.
    if (!style->bgmCode.empty()) missing.Want("sound/bgm/" + style->bgmCode + "_loop.ogg");
    if (!style->ambientCode.empty()) missing.Want("sound/ambient/" + style->ambientCode + ".ogg");
  }
  for (const auto* row : Each(storyIllust().list())) row->illust();
  for (const auto* row : Each(story().list())) {
    missing.Want("text/story/" + row->name + ".txt");
    row->story_element_prefab();
  }
}

}  // namespace

void Resources() {
  MissingFiles missing;
  OfCharacters();
  OfEconomy();
  OfSkins();
  OfStages(missing);
  missing.Report();
}

}  // namespace data::check
