#include "Scenes/outgame/window/gachaRate/outgame_ui_window_gachaRate.h"

#include <charconv>

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/Outfit.h"
#include "Scenes/widgets/ui_skinElement.h"
#include "User/Belongings/GachaTable.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_global_tab.h"

namespace {

int RankNamed(std::string_view name) {
  int rank = -1;
  std::from_chars(name.data(), name.data() + name.size(), rank);
  return rank;
}

std::string RateText(double rate) { return Format("{0:0.##%}", rate); }

}  // namespace

DESCRIBE(outgame_ui_window_gachaRate, Component, pooler, tab, OnChange_Tap);

void outgame_ui_window_gachaRate::Initialize(const Value& value) {
  gachaTable = &GachaTable::Get_NormalTable(value.As<std::string>().value_or(""));
  OnChange_Tap();
}

void outgame_ui_window_gachaRate::On_Esc() { outgame::Ui().window->prefabSwapper().CloseAll(); }

void outgame_ui_window_gachaRate::OnChange_Tap() {
  if (!gachaTable) return;
  const int selectRank = RankNamed(tab->page_name_opened());
  LogInfo(tab->page_name_opened());
  std::vector<const GachaTable::Element*> ofRank;
  for (const auto& element : gachaTable->table) {
    if (element.skin->rank == selectRank) ofRank.push_back(&element);
  }
  pooler.ClearAndPool(ofRank);
  pooler.parent->GetAbove<engine::ScrollView>()->ScrollToTop();
}

DESCRIBE(outgame_ui_window_gachaRate_rank_element, Component, img_rank_normal, img_rank_selected, text_rate_normal,
         text_rate_selected);

void outgame_ui_window_gachaRate_rank_element::Enabled() {
  const auto* info = data::skin().rankInfos.Find(RankNamed(GetNode().Name()));
  if (!info) return LogError(GetNode().Path(), " is not named after a rank of skins");
  img_rank_normal->SetSprite(info->icon());
  img_rank_selected->SetSprite(info->icon());
  text_rate_normal->SetText(Format("{0:0.##%}", info->normalGachaRate));
  text_rate_selected->SetText(text_rate_normal->GetText());
}

DESCRIBE(outgame_ui_window_gachaRate_skinElement, Component, skinElement);

void outgame_ui_window_gachaRate_skinElement::Initialize(const Value& value) {
  const auto* element = value.As<GachaTable::Element>();
  if (!element) return;
  const data_skin_element_playable& skin = *element->skin;
  skinElement.Instantiate(ui_skinElement::InitData{.icon = skin.icon(),
                                                   .styleIcon = skin.styleIcon(),
                                                   .info = RateText(element->rate),
                                                   .rankInfo = &skin.rankInfo(),
                                                   .isOfStranger = Outfit::IsOfStranger(skin)});
}
