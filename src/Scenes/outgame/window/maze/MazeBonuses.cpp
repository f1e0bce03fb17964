#include "Scenes/outgame/window/maze/MazeBonuses.h"

#include "Engine/Ui/Text.h"
#include "User/Account/User.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/Text/Format.h"

void MazeBonuses::DrawBonuses() const {
  UserData::MazeStage& maze = *User::userData->mazeStage;
  text_clearedDefence->SetText(Concat(maze.Get_Cleared_DefenceRoom_Total()));
  text_foodSellPrice->SetText(Format("{0:0.##%}", maze.Get_Stat_FoodSellSpeed()));
  text_etherMult->SetText(Format("{0:0.##%}", maze.Get_Stat_EtherMult()));
  text_miningMult->SetText(Format("{0:0.##%}", maze.Get_Stat_MiningMult()));
}
