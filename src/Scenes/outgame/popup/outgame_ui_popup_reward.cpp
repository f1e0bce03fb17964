#include "Scenes/outgame/popup/outgame_ui_popup_reward.h"

#include "App/Main.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "Utilities/Text/Strings.h"

namespace {

template <class Cell, class Amounts, class... More>
void AddCells(std::vector<Value>& cells, const Amounts& amounts, More... more) {
  for (const auto& [row, amount] : amounts) {
    if (row && amount > 0) cells.emplace_back(Cell{{row, amount}, more...});
  }
}

std::vector<Value> CellsOf(const RewardResult& reward) {
  using Cell = ui_rewardElement;
  std::vector<Value> cells;
  if (reward.adsExperience) cells.emplace_back(Cell::InitData_AdsExperience{*reward.adsExperience});
  if (reward.stamina) cells.emplace_back(Cell::InitData_Stamina{*reward.stamina});
  AddCells<Cell::InitData_Currency>(cells, reward.currency);
  AddCells<Cell::InitData_BigCurrency>(cells, reward.bigCurrency);
  AddCells<Cell::InitData_Skin>(cells, reward.skin);
  AddCells<Cell::InitData_CreamSkin>(cells, reward.creamSkin);
  AddCells<Cell::InitData_Collection>(cells, reward.collection, true);
  if (reward.adsSkipTicket > 0) cells.emplace_back(Cell::InitData_AdsSkipTicket{*reward.adsSkipTicket});
  return cells;
}

}  // namespace

DESCRIBE(outgame_ui_popup_reward, outgame_ui_popup_show, text_effect, prefabPooler, obj_middleHR);

void outgame_ui_popup_reward::Draw(const InitData& initData) {
  OnClose_IfNotOutgame = initData.OnClose_IfNotOutgame;
  const std::vector<std::string>& effects = initData.reward.effects;
  const std::vector<Value> cells = CellsOf(initData.reward);
  LogInfo("Reward: ", cells.size(), " amounts, ", effects.size(), " effects");

  text_effect->GetNode().SetActive(!effects.empty());
  text_effect->SetText(Extensions_String::Join(effects, "\n"));
  prefabPooler.parent->SetActive(!cells.empty());
  prefabPooler.ClearAndPool(cells);
  obj_middleHR->SetActive(!effects.empty() && !cells.empty());
  InviteFriends();
}

void outgame_ui_popup_reward::Close() {
  if (Main::ins()->Get_CurrentScene() == "outgame") return outgame_ui_popup_element::Close();

  // A copy, because the action may initialise this popup anew.
  if (const auto action = OnClose_IfNotOutgame) action();
  GetNode().SetActive(false);
}
