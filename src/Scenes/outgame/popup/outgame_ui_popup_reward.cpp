/*
 * Shows a received reward as cells, plus lines of text for effects, and passes countable amounts
 * on when it closes. Draw builds the cells, pools a node for each and pairs the picture of every
 * cell that has a counter with its luggage in earned. Celebrate then fits rays, confetti and
 * friends to the size of the reward. Close reads earned and either sends the amounts to the
 * earnings display or, in another scene, hands them to OnTheWay.
 */
#include "Scenes/outgame/popup/outgame_ui_popup_reward.h"

#include "App/Main.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "Utilities/Text/Strings.h"

namespace {

// Rows that are null or have no positive amount get no cell, so the number of cells can be smaller
// than the number of entries. Further arguments follow the pair in the record, like the true for
// collections.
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
  // An empty optional compares as less than 0, so it is dereferenced only when it holds a positive
  // number.
  if (reward.adsSkipTicket > 0) cells.emplace_back(Cell::InitData_AdsSkipTicket{*reward.adsSkipTicket});
  return cells;
}

template <class Held, class Amount>
OnTheWay::Luggage LuggageOf(Held& held, Amount amount) {
  // With a maximum of 100, a counter standing at 100 yields 0 for a reward of 30, while one at 70
  // yields 30.
  const bool isFull = held.number >= held.myData->maxValue;  // Then nobody knows how much of it found room.
  return {&held.OnChanged, nullptr, isFull ? 0 : static_cast<double>(amount)};
}

// Its picture is still missing, and all of it for what no counter keeps.
OnTheWay::Luggage LuggageOf(const Value& cell) {
  using Cell = ui_rewardElement;
  UserData& user = *User::userData;
  if (const auto* small = cell.As<Cell::InitData_Currency>())
    return LuggageOf(*user.currency->Get_element(small->currency.first), small->currency.second);
  if (const auto* big = cell.As<Cell::InitData_BigCurrency>())
    return LuggageOf(*user.bigCurrency->Get_element(big->currency.first), big->currency.second);
  const auto* stamina = cell.As<Cell::InitData_Stamina>();
  return stamina ? OnTheWay::Luggage{&user.stamina->OnChanged, nullptr, static_cast<double>(stamina->value)}
                 : OnTheWay::Luggage();
}

}  // namespace

DESCRIBE(outgame_ui_popup_reward, outgame_ui_popup_show, text_effect, prefabPooler, obj_middleHR, rays, confetti);

void outgame_ui_popup_reward::Draw(const InitData& initData) {
  OnClose_IfNotOutgame = initData.OnClose_IfNotOutgame;
  const std::vector<std::string>& effects = initData.reward.effects;
  const std::vector<Value> cells = CellsOf(initData.reward);
  LogInfo("Reward: ", cells.size(), " amounts, ", effects.size(), " effects");

  text_effect->GetNode().SetActive(!effects.empty());
  text_effect->SetText(Extensions_String::Join(effects, "\n"));
  prefabPooler.parent->SetActive(!cells.empty());
  const std::vector<Node*>& shown = prefabPooler.ClearAndPool(cells);
  earned.clear();
  // Cells and nodes share one index, so this depends on the pooler returning a node for each cell
  // in order. Cells without a counter, such as skins, are left out of earned.
  for (size_t i = 0; i < cells.size(); ++i) {
    if (const OnTheWay::Luggage thing = LuggageOf(cells[i]); thing.counted)
      earned.emplace_back(shown[i]->Get<ui_rewardElement>()->img_icon, thing);
  }
  obj_middleHR->SetActive(!effects.empty() && !cells.empty());
  Celebrate(initData, cells.size());
}

// A few stars for a habit are no season's prize.
void outgame_ui_popup_reward::Celebrate(const InitData& initData, size_t kinds) {
  const RewardResult& reward = initData.reward;
  // One currency alone counts as small and gets neither rays nor friends. Two currencies bring
  // rays, and from three cells on there is confetti too; a skin brings confetti at any number.
  const bool isAmount = reward.currency.size() + reward.bigCurrency.size() == 1;
  const bool isSmall = isAmount && kinds == 1 && reward.effects.empty();
  rays->SetActive(!isSmall);
  confetti->SetActive(kinds >= 3 || !reward.skin.empty());
  if (isSmall) return InviteFriends({});
  InviteFriends(initData.friends.empty() ? AtHome() : initData.friends);
}

void outgame_ui_popup_reward::Close() {
  const bool isAtHome = Main::ins()->Get_CurrentScene() == "outgame";
  for (auto& [picture, thing] : earned) {
    // The picture may be gone by now, and its sprite and position are needed below.
    if (!picture || !thing.counted) continue;
    thing.picture = picture->GetSprite();
    isAtHome ? outgame::Ui().earnings->Send(*thing.counted, thing.picture, {picture->GetNode().WorldPosition()})
             : OnTheWay::TakeHome(thing);
  }
  // Only the outgame scene goes on to the next popup in the stack; elsewhere the stored action
  // runs and this node hides itself.
  if (isAtHome) return outgame_ui_popup_element::Close();

  // A copy, because the action may initialise this popup anew.
  if (const auto action = OnClose_IfNotOutgame) action();
  GetNode().SetActive(false);
}
