#include "Scenes/outgame/window/maze/MazeWindows.h"

#include "Data/Language/Language.h"
#include "Data/Maze/Maze.h"
#include "Data/Maze/MazeRooms.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/view/view_data.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"
#include "User/Growth/CombatPower.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/AppServices.h"

namespace {

constexpr const char* kMazeStage = "mazeStage";  // the window's name and its party's

outgame_ui_view_mainStory_InitData NextFloorAfter(const data_maze_dungeon_element& floor) {
  return {outgame_ui_view_mainStory_Season::s2, std::min(floor.dungeonFloor() + 1, data::mazeDungeon().GetMaxFloor())};
}

}  // namespace

std::string GuestOf(const data_maze_room_element& room) {
  const auto* fight = data::mazeRoomFight().Find(room.name);
  const auto* guest = fight && fight->floorStyle() ? fight->floorStyle()->Guest() : nullptr;
  return guest ? guest->name : std::string();
}

const data_maze_dungeon_element* outgame_ui_window_mazeStage_StageInfo::dungeon() const {
  return data::mazeDungeon().Get_element(dungeonUID);
}

DESCRIBE(outgame_ui_window_mazeStage, Observer_MultiRefresher_NeedInitialize, text_title, text_fightInfo,
         text_monsterName, text_monsterStory, img_guest, text_monster_combatPower, img_monster_combatPower,
         pooler_worldEffect, obj_troubles, obj_isCleared, obj_reward_gem, obj_reward_defence, obj_reward_spirit,
         text_reward_gem, obj_reward_gem_done, obj_reward_defence_done, obj_reward_spirit_done, party, OnClickFight);

void outgame_ui_window_mazeStage::Initialize(const Value& value) {
  const auto* given = value.As<StageInfo>();
  if (!given || !given->room || !given->dungeon() || !given->room->GetFight() || !given->room->GetReward()) {
    LogError("The window of a maze room needs a room with a fight and a reward");
    return On_Esc();
  }
  stageInfo = *given;
  AppServices::Play_SFX("outgame/sfx_wood_low");
  Observer_MultiRefresher_NeedInitialize::Initialize();
  OnChanged();
}

void outgame_ui_window_mazeStage::Set_refreshers() {
  refreshers = {&User::userData->party->OnChanged, &User::userData->collection->OnAnyElementChanged};
}

void outgame_ui_window_mazeStage::OnChanged() {
  const data_maze_room_element& room = *stageInfo.room;
  const data_maze_room_fight_element& fight = *room.GetFight();
  const bool isCleared = User::userData->mazeStage->Get_RoomIsCleared(room.name);

  text_title->SetText(data_language::Get_element("mazeRoom_title", engine::EnumName(room.roomType())));
  text_fightInfo->SetText(data_language::Get_element("mazeRoom_info", engine::EnumName(room.roomType())));
  if (const auto* guest = fight.floorStyle()->Guest()) {
    img_guest->SetSprite(engine::Sprite::Find("guest/" + guest->name));
    text_monsterName->SetText(guest->ToString_name());
    text_monsterStory->SetText(guest->ToString_story());
  }
  ui_monsterCombatPower::Draw(fight.monsterLv, ui_partySelector::PowerOf(kMazeStage), *text_monster_combatPower,
                              *img_monster_combatPower);
  pooler_worldEffect.ClearAndPool(fight.worldEffectList());
  obj_troubles->SetActive(!fight.worldEffectList().empty());
  DrawRewards(isCleared);
  party->Refresh(kMazeStage, fight.worldEffectList(), fight.floorstyleCode);
  obj_isCleared->SetActive(isCleared);
}

void outgame_ui_window_mazeStage::DrawRewards(bool isCleared) {
  const data_maze_room_element& room = *stageInfo.room;
  const auto gems = room.GetReward()->GetRewardItem().Get_CurruncyValue("normal_gem").value_or(0);
  obj_reward_gem->SetActive(gems > 0);
  text_reward_gem->SetText(Concat(gems));
  obj_reward_defence->SetActive(room.IsRoomType(MazeRoomType::Stage_Defence));
  obj_reward_spirit->SetActive(room.IsRoomType(MazeRoomType::Stage_SpiritBoss));
  for (const auto& done : {obj_reward_gem_done, obj_reward_defence_done, obj_reward_spirit_done})
    done->SetActive(isCleared);
}

void outgame_ui_window_mazeStage::OnClickFight() {
  if (SettingOff::NobodyGoes(kMazeStage)) return;
  const data_maze_room_element& room = *stageInfo.room;
  const data_maze_room_story_element* story = room.GetStory();

  const outgame_ui_view_mainStory_InitData map{outgame_ui_view_mainStory_Season::s2,
                                               stageInfo.dungeon()->dungeonFloor()};
  FightData::Given fight = SettingOff::WithParty(
      kMazeStage,
      {.view = outgame::ViewType::mainStory, .viewInitData = map, .window = kMazeStage, .windowInitData = stageInfo},
      [&room, floor = stageInfo.dungeon()](outgame::InitUIState& screens, bool isRewarded) {
        SettingOff::LeaveWindow(screens);
        if (isRewarded && floor->IsEndRoom(&room)) screens.viewInitData = NextFloorAfter(*floor);
      });
  fight.floorStyle = room.GetFight()->floorStyle();
  fight.monsterLv = room.GetFight()->monsterLv;
  fight.worldEffects = room.GetFight()->worldEffectList();
  if (story) fight.afterStories = story->stories_afterFight();
  fight.subOptions =
      std::make_shared<FightData::SubOptions_MazeStage>(room.name, room.IsRoomType(MazeRoomType::Stage_Defence));
  SettingOff::AskIfNotFull(
      kMazeStage, SettingOff::StoriesThenFight(std::move(fight), story ? story->stories_beforeFight() : StoryList()));
}
