// How a fight is put together, in the order in which its pieces need each other.

#include "App/Main.h"
#include "App/Main_sound.h"
#include "App/Services/SmallServices.h"
#include "Data/Economy/MiningLv.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Core/Random.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/fight/control/BehaviorManager.h"
#include "Scenes/fight/control/auto/fight_manager_auto.h"
#include "Scenes/fight/core/Cacher.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/fight_manager_resourceloader.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/core/input/fight_manager_input_receiver_normal.h"
#include "Scenes/fight/tutorial/fight_tutorial.h"
#include "Scenes/fight/ui/KervoDirector.h"
#include "Scenes/fight/ui/fight_ui_wave.h"
#include "Scenes/fight/ui/fight_ui_worldEffectCooltime.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "User/Growth/GlobalStat.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

// Turns a FightData into a running scene. Initialize first clears what an earlier fight left,
// loads the resources and readies the clock, then puts up the stage and fills it with heroes,
// their companions, objects and monsters; input and auto play come after, since they need the
// stage and the heroes. Test mode takes a shorter way with a stage of its own. Both ways set
// isBuilt as their last act, and until then Frame does nothing, so a build that breaks off leaves
// the scene at rest.
constexpr float kFightDragThresholdCM = 0.1f;
constexpr std::string_view kFallbackFloorPath = "prefabs/scenes/fight/floorstyle/test_000";

// Logged, so that any fight can be played again.
void SeedTheRules(const FightData& fight) {
  // A drawn seed goes to the log alone, not back into the FightData, so a replay needs it set
  // there beforehand.
  const uint64_t seed = fight.seed ? *fight.seed : engine::Random::Bits();
  engine::Random::Seed(seed);
  LogInfo("Fight ", fight.floorStyle ? fight.floorStyle->name : "without a floor", ", seed ", seed);
}

const Template* FightTemplateOf(std::string_view characterId) {
  const data_character_element* character = data::character().Get_element(characterId);
  return character ? character->prefab_character_fight() : nullptr;
}

}  // namespace

void fight_manager::Initialize(const Value& value) {
  Main::ins()->dragThresholdHelper->SetDragThreshold(kFightDragThresholdCM);
  ResetForNewFight();
  fightState = state::before_start;
  HideNarrator();

  fightData = value.AsShared<FightData>();
  if (!fightData) {
    Fight_UI_Parent->GetNode().SetActive(false);  // Its panels would watch a fight that isn't there.
    return LogError("Type Error");
  }
  // A restart hands in the same FightData again, so OnRestart runs before the build reads it. The
  // seed follows, ahead of the first spawn, so that random choices made while building can repeat.
  if (fightData->isRestart) fightData->OnRestart();
  SeedTheRules(*fightData);

  resourceLoader->LoadResources(*fightData);
  referee->Initialize();
  ui_wave->Initialize();
  time->Initialize();

  initialize_floorstyle();
  initialize_heroes();
  initialize_spirits();
  initialize_creams();
  initialize_worldeffect();
  // Measured once the stage stands and kept, because the stage may move its play area later.
  initial_play_area_rect = play_area_rect();
  TrySpawnDefenceObject();
  TrySpawnPreloadObjects();
  fightData->useDebugMonster() ? PreloadMonsters_Debug() : PreloadMonsters();

  // On a manual floor the intro gets no callback, and the state stays before_start until
  // BeginFightManually is called and UpdateNormal picks it up.
  if (fightData->floorStyle && fightData->floorStyle->fightBeginMode == FightBeginMode::Manual) {
    floorIntroUIAnimation->PerformShow({}, {}, {});
  } else {
    BeginFightWithFloorIntro();
  }

  input->Initialize();
  InitializeInputReceiver();
  statistics->Initialize();
  InitializeTutorial();
  InitializeAuto();
  resourceLoader->KeepPicturesOf(GetNode());
  isBuilt = true;
}

// Listeners of the begin, pause, resume and finish events are dropped, so they have to subscribe
// after this. The helpers are made anew and the old ones destroyed, so no pointer to one may be
// kept from fight to fight.
void fight_manager::ResetForNewFight() {
  isBuilt = canBeginFightManually = false;
  onFightBegin.Clear();
  onFightPaused.Clear();
  onFightResume.Clear();
  onFightFinished.Clear();

  globalVar = std::make_unique<fight_manager_globalvar>();
  healthbarUpdater = std::make_unique<fight_manager_util_healthbarupdater>();
  actorSearcher = std::make_unique<fight_manager_util_actorsearcher>();
  smartGuide = std::make_unique<fight_manager_util_smartguide>();
  cacher = std::make_unique<fight_manager_util_cacher>();
  eventHandler = std::make_unique<fight_manager_util_event>();
  behaviorManager = std::make_unique<BehaviorManager>();
}

// A developer's scene that brings its own stage and actors, and is never judged.
void fight_manager::InitializeOnTestMode() {
  ResetForNewFight();
  fightState = state::playing;

  UserData::GlobalStat::StatDictionary stats;
  // Each listed stat gets its level 1 amount, or 0 where it has none at that level.
  for (const auto* line : data::miningLv().list()) stats.amounts[line->statCode] = line->Get_Stat(1).value_or(0);
  fightData = std::make_shared<FightData>(FightData::Given{
      .heroCombatPower = 10, .statDic = &stats, .subOptions = std::make_shared<FightData::SubOptions_Debug>()});

  stage = GetNode().GetBelow<fight_stage>();
  if (!stage) return LogError("Stage Controller Not Found!");
  stage->Initialize({});
  initial_play_area_rect = play_area_rect();
  InitializeInputReceiver();
  isBuilt = true;
}

void fight_manager::initialize_floorstyle() {
  const data_floorstyle_element* floor = fightData->floorStyle;
  // The fallback serves two cases: no floor at all, and a floor without a background. Whichever is
  // used must carry a fight_stage on its root, since that becomes the stage at once.
  const Template* background = floor ? floor->prefab_background() : nullptr;
  Node& place = prefabVarietyPooler->Obtain(background ? background : Template::Load(kFallbackFloorPath), true);
  place.SetParent(*Fight_World_Parent);
  stage = place.Get<fight_stage>();
  stage->Initialize({});

  if (!floor) return;
  // Many fights last half a minute: from floor to floor the tune goes on, and only a boss begins it anew.
  Main_sound& sound = *Main::ins()->Sound;
  floor->isBoss ? sound.FadeOut_BGM_AndPlay(floor->bgmCode, 1) : sound.FadeOut_BGM_AndResume(floor->bgmCode, 1);
  sound.FadeOut_Ambient_AndPlay(floor->ambientCode);
}

void fight_manager::initialize_heroes() {
  for (const FightData::HeroData& member : fightData->heroes()) actors->SpawnHero(member.hero, false);
}

void fight_manager::initialize_spirits() { spirit->SpawnSpirits(fightData->spirits); }

void fight_manager::initialize_creams() { cream->SpawnEnabledCreams(); }

void fight_manager::initialize_worldeffect() {
  worldeffect->SpawnWorldEffects(nullptr, fightData->worldEffects);
  if (ui_worldeffectCooltime) ui_worldeffectCooltime->Initialize(worldeffect->worldEffects);
}

void fight_manager::TrySpawnDefenceObject() {
  using enum FloorType;
  const data_floorstyle_element* floor = fightData->floorStyle;
  // Three floor types have something to defend. On others nothing is spawned, and an object code
  // without a prefab is passed over quietly.
  if (!floor || (floor->floorType != Mining && floor->floorType != MazeDefence && floor->floorType != ShipDefence))
    return;
  if (const Template* prefab = FightTemplateOf(floor->defence_object_code)) {
    actors->SpawnObject(prefab, {}, GetPlayAreaPosOfPivot(KervoPivot::Bottom), HeroLayer::DefenceObject);
  }
}

// Two lists are served. Plain codes are spawned at the centre of the play area, and a missing one
// is logged; preload_objects bring their own place, and a missing one is skipped without a word.
void fight_manager::TrySpawnPreloadObjects() {
  if (!fightData->floorStyle) return;
  for (const std::string& id : fightData->floorStyle->preload_object_codes) {
    if (const Template* prefab = FightTemplateOf(id)) {
      actors->SpawnObject(prefab, fight_actor::InitializeData(), GetPlayAreaPosOfPivot(KervoPivot::Center));
    } else {
      LogError("Character prefab or data null: ", id);
    }
  }

  for (const auto& object : fightData->floorStyle->preload_objects) {
    const Template* prefab = FightTemplateOf(object.preload_object_code);
    if (!prefab) continue;
    const Value fresh = fight_actor::InitializeData();
    // The mode tells which of the two layer fields counts. With None no layer is passed, and
    // SpawnObject is left to choose.
    switch (object.spawnLayerMode) {
      case SpawnLayerMode::None: actors->SpawnObject(prefab, fresh, object.spawn_at); break;
      case SpawnLayerMode::HeroLayer: actors->SpawnObject(prefab, fresh, object.spawn_at, object.heroLayer); break;
      case SpawnLayerMode::MonsterLayer:
        actors->SpawnObject(prefab, fresh, object.spawn_at, object.monsterLayer);
        break;
    }
  }
}

// From the last to the first, so that who wakes first is drawn in front.
void fight_manager::PreloadMonsters() {
  if (!fightData->floorStyle) return;
  std::vector<const data_fightspawninfo_element*> spawns;
  for (const data_wave_element& wave : fightData->floorStyle->waves) {
    for (const data_fightpattern_element& pattern : wave.patterns) {
      for (const data_fightspawninfo_element& spawn : pattern.spawn_infos) spawns.push_back(&spawn);
    }
  }
  // A first wave with a and b and a second with c give c, b, a: the first to fight is created
  // last.
  std::reverse(spawns.begin(), spawns.end());

  for (const data_fightspawninfo_element* spawn : spawns) {
    const data_character_element_monster* monster = spawn->monster_data();
    if (!monster || !monster->prefab_preloadInStage()) continue;
    const Vec3 place(spawn->wave_spawn_at(), play_area_z());
    actors->SpawnMonster(monster->prefab_character_fight(), nullptr, place, MonsterLayer::Stage, true);
  }
}

// Needs debug_monsters to be set, which Initialize makes sure of by asking useDebugMonster first.
// The place is the template's own x and y with the area's z, so a count of 3 puts three on the
// same spot, and a count of 0 none.
void fight_manager::PreloadMonsters_Debug() {
  for (const auto& entry : *fightData->debug_monsters) {
    const data_character_element_monster* monster = entry.monster();
    if (!monster || !monster->prefab_preloadInStage()) continue;
    const Template* prefab = monster->prefab_character_fight();
    const Vec3 place(Vec2(prefab->Root().LocalPosition()), play_area_z());
    for (int i = 0; i < entry.count; ++i) actors->SpawnMonster(prefab, nullptr, place, MonsterLayer::Stage, true);
  }
}

void fight_manager::InitializeInputReceiver() {
  input->input_receiver_normal->Initialize(stage->fight_camera, play_area_rect(), play_area_z());
}

void fight_manager::InitializeTutorial() {
  if (fightData->useDebugMonster() || !fightData->floorStyle || !fightData->floorStyle->isTutorialFloor) return;
  const Template* prefab = fightData->floorStyle->prefab_tutorial();
  // An auto fight gets no lesson, and tutorial then stays empty, as it does on ordinary floors.
  if (!prefab || fightData->autoFightOptions) return;
  tutorial = prefab->Instantiate(*Fight_World_Parent).Get<fight_tutorial>();
  tutorial->Initialize();
}

void fight_manager::InitializeAuto() {
  const auto& options = fightData->autoFightOptions;
  // Set before the options are tested, so the mode is also switched off for a fight without them,
  // whose autoBattle is then destroyed. With options the main heroes are handed over, hence the
  // call after initialize_heroes.
  autoBattle->SetAutoMode(options.has_value());
  if (!options) return autoBattle->GetNode().Destroy();
  autoBattle->Initialize(actors->GetMainHeroes(), options->heroAIUseSkillMode, options->aiDefaultAtkTargetPriority,
                         options->aiSkillTargetPriority);
}
