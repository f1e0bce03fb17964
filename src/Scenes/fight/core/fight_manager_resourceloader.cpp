#include "Scenes/fight/core/fight_manager_resourceloader.h"

#include <algorithm>
#include <set>

#include "Data/Economy/CreamSkin.h"
#include "Data/Skills/SkillTable.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Behaviour/Tree.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Ui/Font.h"
#include "Engine/Ui/TextLayout.h"
#include "Presentation/Display/PictureKeeper.h"
#include "Presentation/Effects/EffectLoader.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Skins/SkinParts.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/ResourcePreloadInfo.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Text/Strings.h"

namespace {

constexpr std::string_view kMonsterTemplates = "prefabs/scenes/fight/character/monster/",
                           kEntityTemplates = "prefabs/scenes/fight/character/entity/",
                           kSkillObjectTemplates = "prefabs/scenes/fight/skill/skillobjects/",
                           kSkillObjectBases = "prefabs/scenes/fight/skill/bases",
                           kWarningTemplates = "prefabs/scenes/fight/skill/warn",
                           kMonsterEffectTemplates = "prefabs/effect/monster/";

// The weapon floors share one folder, of which each needs only its own boss.
constexpr struct {
  std::string_view floor, monster;
} kWeaponFloorMonsters[] = {
    {"weapon_0", "000"},
    {"weapon_1", "001"},
    {"weapon_1", "001minion"},
    {"weapon_1", "001_laddle"},
    {"weapon_1", "001_peppergrinder"},
    {"weapon_2", "002"},
    {"weapon_2", "charcoalA"},
    {"weapon_2", "charcoalB"},
    {"weapon_2", "charcoalC"},
    {"weapon_3", "003"},
    {"weapon_3", "iceberg"},
    {"weapon_4", "puddingA"},
    {"weapon_4", "puddingB"},
    {"weapon_4", "puddingC"},
    {"weapon_4", "puddingD"},
    {"weapon_5", "teapotA"},
    {"weapon_5", "teapotB"},
};

// A weekly weapon boss needs what its own floor does.
std::string_view WeaponFloorOf(std::string_view floor) {
  constexpr std::pair<std::string_view, std::string_view> kWeekly[] = {
      {"weeklyBossWeapon_000", "weapon_0"},     {"weeklyBossWeapon_001", "weapon_1"},
      {"weeklyBossWeapon_002", "weapon_2"},     {"weeklyBossWeapon_003", "weapon_3"},
      {"weeklyBossWeapon_pudding", "weapon_4"}, {"weeklyBossWeapon_teapot", "weapon_5"}};
  for (const auto& [weekly, own] : kWeekly) {
    if (weekly == floor) return own;
  }
  return floor;
}

// The other stages from which a floor's waves borrow monsters. The second word of a monster's name is its stage.
std::set<std::string> HomesOfGuests(const data_floorstyle_element& floorstyle, const std::string& stage) {
  std::set<std::string> homes;
  for (const std::string& id : floorstyle.GetCharactersInWave()) {
    const std::vector<std::string> words = Extensions_String::Split(id, '_');
    if (words.size() > 1 && words[1] != stage) homes.insert(words[1]);
  }
  return homes;
}

const Template* TemplateIfThere(const std::string& path) {
  return Template::Exists(path) ? Template::Load(path) : nullptr;
}

}  // namespace

DESCRIBE(ResourcePreloadInfo, Component, PreloadCounts, limitMaximum, maxCounts);
DESCRIBE(fight_manager_resourceloader, Component, defaultPoolCounts, pictures);

void fight_manager_resourceloader::LoadResources(const FightData& fightData) {
  LoadSFXes();
  LoadBTs();
  LoadBG(fightData);
  LoadDamageTexts();
  LoadPublicEffects();
  LoadWarnAreas();
  if (fightData.useDebugMonster()) {
    LoadDebugMonsters(*fightData.debug_monsters);
  } else if (fightData.floorStyle) {
    LoadStageResources(*fightData.floorStyle);
  }
  LoadWorldeffectResources(fightData.worldEffects);
  LoadHeroResources(fightData.heroes());
  LoadCompanionResources(fightData);
}

void fight_manager_resourceloader::KeepPicturesOf(const Node& scene) { pictures->Keep(scene); }

void fight_manager_resourceloader::PoolFolder(std::string_view folder, std::string_view below) {
  PoolPrefabs(Template::LoadFolder(Concat(folder, below)));
}

void fight_manager_resourceloader::PoolPrefabs(const std::vector<const Template*>& prefabs) {
  for (const Template* prefab : prefabs) {
    if (!prefab) {
      LogWarning("Null prefab found!");
    } else if (const auto* info = prefab->Get<ResourcePreloadInfo>()) {
      PoolPrefab(prefab, info->PreloadCounts, info->limitMaximum ? info->maxCounts : kNoMaximum);
    } else {
      PoolPrefab(prefab, defaultPoolCounts, kNoMaximum);
    }
  }
}

void fight_manager_resourceloader::PoolPrefab(const Template* prefab, int poolCount, int maxPoolCount) {
  PrefabVarietyPooler& pooler = *fight_manager::ins->prefabVarietyPooler;
  const bool isNew = maxPoolCount == kNoMaximum ? pooler.AddNewPooler(prefab, poolCount)
                                                : pooler.AddNewPooler(prefab, maxPoolCount, poolCount);
  if (!isNew) return;
  pictures->Keep(prefab->Root());
  // It reads the prototype's rows and loads what they name, but changes nothing in it.
  if (auto* actor = prefab->Root().Get<fight_actor_animate>()) actor->PreloadResources();
  PoolWhatIsNamedBy(*prefab);
}

// What a skill object summons or shows may lie in no folder that the floor or the party loads.
void fight_manager_resourceloader::PoolWhatIsNamedBy(const Template& prefab) {
  for (const auto& component : prefab.Root().Components()) {
    const engine::ClassInfo* info = engine::ClassInfo::Of(*component);
    if (!info) continue;
    for (const engine::FieldInfo& field : info->fields) {
      const Template* const* named = field.As<const Template*>(engine::ClassInfo::Whole(*component));
      if (const auto* minions = field.As<MinionSpawnInfo>(engine::ClassInfo::Whole(*component)))
        named = &minions->minion_prefab;
      const bool isPooled = named && *named && ((*named)->Get<fight_actor>() || (*named)->Get<FxElement>());
      if (isPooled) PoolPrefabs({*named});
    }
  }
}

void fight_manager_resourceloader::LoadSFXes() {
  for (const std::string& path : engine::Resources::List("sound/sfx", ".flac")) {
    if (const auto* clip = engine::SoundClip::Load(path)) clip->Preload();
  }
}

void fight_manager_resourceloader::LoadBTs() {
  for (const std::string& path : engine::Resources::List("behaviortree", ".tree")) engine::behaviour::Tree::Load(path);
}

void fight_manager_resourceloader::LoadBG(const FightData& fightData) {
  const Template* background = fightData.floorStyle ? fightData.floorStyle->prefab_background() : nullptr;
  if (background) PoolPrefab(background, 1, kNoMaximum);
}

void fight_manager_resourceloader::LoadDamageTexts() {
  constexpr int kMadeAhead = 10, kMostAtOnce = 25;
  PoolPrefab(fight_manager::ins->DamageTextPrefab, kMadeAhead, kMostAtOnce);
  // The first hit must not have to open the font.
  engine::TextLayout().Read("0123456789,.+-", {.font = &engine::Font::Default(), .bold = true, .tags = false});
}

void fight_manager_resourceloader::LoadPublicEffects() { PoolPrefabs(EffectLoader::LoadPublicEffectPrefabs()); }

// Rows also spawn the signs among the bases as they are.
void fight_manager_resourceloader::LoadWarnAreas() {
  PoolFolder(kWarningTemplates);
  for (const Template* base : Template::LoadFolder(kSkillObjectBases)) {
    if (base->Path().starts_with(Concat(kSkillObjectBases, "/warn"))) PoolPrefabs({base});
  }
}

void fight_manager_resourceloader::LoadDebugMonsters(std::span<const FightData::debug_fight_monsterData> monsters) {
  for (const auto& entry : monsters) {
    if (const auto* monster = entry.monster()) PoolPrefabs({monster->prefab_character_fight()});
  }
}

void fight_manager_resourceloader::LoadStageResources(const data_floorstyle_element& floorstyle) {
  const std::string_view weaponFloor = WeaponFloorOf(floorstyle.name);
  const std::string stage = weaponFloor == floorstyle.name ? floorstyle.GetResourceLoadTargetStageIndex() : "weapon";
  const bool byFolder = floorstyle.characterAssetLoadType == CharacterAssetLoadType::Default;
  if (stage == "weapon") {
    for (const auto& [floor, monster] : kWeaponFloorMonsters) {
      if (floor == weaponFloor)
        PoolPrefabs({TemplateIfThere(Concat(kMonsterTemplates, "weapon/monster_weapon_", monster))});
    }
  } else if (byFolder) {
    PoolFolder(kMonsterTemplates, stage);
  } else {
    for (const std::string& id : floorstyle.GetCharactersToPreload()) LoadListedCharacter(id);
  }

  PoolFolder(kEntityTemplates, stage);
  if (!byFolder) return;
  PoolFolder(kMonsterEffectTemplates, stage);
  PoolSkillObjects("monster_" + stage);

  for (const std::string& home : HomesOfGuests(floorstyle, stage)) {
    for (const auto folder : {kMonsterTemplates, kEntityTemplates, kMonsterEffectTemplates}) PoolFolder(folder, home);
    PoolSkillObjects("monster_" + home);
  }
}

void fight_manager_resourceloader::LoadListedCharacter(const std::string& id) {
  const data_character_element* character = data::character().Find(id);
  if (!character) return LogWarning("CharacterData of character id ", id, " is null!");

  // Its own stage's template: a weekly floor's name leads to none.
  if (const Template* prefab = character->prefab_character_fight()) {
    PoolPrefabs({prefab});
  } else {
    LogWarning("The fight template of ", id, " is missing");
  }
  PreloadCharacterResources(*character);
}

void fight_manager_resourceloader::LoadWorldeffectResources(const WorldEffectList& worldEffects) {
  for (const data_character_element_worldeffect* effect : worldEffects) {
    if (!effect) continue;
    PreloadCharacterResources(*effect);
    const auto* monster = data::character().Find(Format("monster_worldeffect_countable{0:000}", effect->index()));
    if (!monster) continue;
    PreloadCharacterResources(*monster);
    PoolPrefabs({monster->prefab_character_fight()});
  }
}

void fight_manager_resourceloader::LoadHeroResources(std::span<const FightData::HeroData> heroes) {
  for (const FightData::HeroData& member : heroes) PreloadCharacterResources(*member.hero);
}

void fight_manager_resourceloader::LoadCompanionResources(const FightData& fightData) {
  for (const auto* spirit : fightData.spirits) {
    if (spirit) PreloadCharacterResources(*spirit);
  }

  const std::vector<const data_character_element_cream*> creams = fight_manager_cream::UsableCreams();
  for (const auto* cream : creams) PreloadCharacterResources(*cream);
  // The cream is dressed only as it comes on stage.
  const Template* look = creams.empty() ? nullptr : fight_manager_cream::ChosenSkin()->prefab();
  if (!look) return;
  pictures->Keep(look->Root());
  if (const auto* skin = look->Get<skin_prefab>(); skin && skin->skin_effects) skin->skin_effects->PreloadResources();
}

void fight_manager_resourceloader::PreloadCharacterResources(const data_character_element& character) {
  PreloadSkillPrefabs(character);
  PreloadEffectPrefabs(character);
  if (dynamic_cast<const data_character_element_hero*>(&character) ||
      dynamic_cast<const data_character_element_worldeffect*>(&character)) {
    PoolPrefabs({character.prefab_character_fight()});
  }
}

void fight_manager_resourceloader::PreloadSkillPrefabs(const data_character_element& character) {
  PoolSkillObjects(character.name);
}

// Those that have files, and those that stand in the rows, of each caster whose name begins with these words.
void fight_manager_resourceloader::PoolSkillObjects(std::string casters) {
  for (const auto& [name, byType] : data::skilltable().skilltable_dict()) {
    if (!Concat(name, "_").starts_with(Concat(casters, "_"))) continue;
    for (const auto& [type, skills] : byType) {
      for (const data_skilltable_element* skill : skills) PoolPrefabs(skill->ObjectsInRow());
    }
  }
  std::replace(casters.begin(), casters.end(), '_', '/');
  PoolFolder(kSkillObjectTemplates, casters);
}

void fight_manager_resourceloader::PreloadEffectPrefabs(const data_character_element& character) {
  PoolPrefabs(EffectLoader::LoadCharacterEffectPrefabs(character));
  // A stage object's lie among those of its stage's monsters.
  std::string path = character.name;
  std::replace(path.begin(), path.end(), '_', '/');
  if (path.starts_with("object/")) PoolFolder(kMonsterEffectTemplates, path.substr(std::size("object")));
}
