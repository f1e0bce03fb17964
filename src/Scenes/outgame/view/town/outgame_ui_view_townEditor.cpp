#include "Scenes/outgame/view/town/outgame_ui_view_townEditor.h"

#include <algorithm>
#include <optional>

#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/town/SavedTowns.h"
#include "Scenes/town/town_cursor.h"
#include "Scenes/town/town_facility.h"
#include "Scenes/town/town_furniture.h"
#include "User/Account/User.h"
#include "User/Belongings/Skin.h"
#include "User/Town/Town.h"
#include "Utilities/AppServices.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

using TownMode = town::Mode;

town& Street() { return *outgame::ins->town; }

void SayYes() { AppServices::Play_SFX("outgame/sfx_pop_pos"); }
void SayNo() { AppServices::Play_SFX("outgame/sfx_pop_neg"); }

void TellWhetherItFitted(bool fitted) {
  if (fitted) return SayYes();
  SayNo();
  outgame::Ui().toast->Print_LanguageCode("townEditor_wrongPlace");
}

void EndEditing(outgame::ViewType next, const Value& value = {}) {
  Street().Set_Mode(town::ModeSetting_idle());
  outgame::ins->Swap_View(next, value);
}

const data_skin_element_playable* EditedSkin() {
  const town::ModeSetting& setting = Street().currentModeSetting;
  if (setting.targetFacility) return setting.targetFacility;
  return setting.targetObject ? setting.targetObject->skin : setting.targetFurniture;
}

std::optional<town::LineType> EditedLine() {
  const data_skin_element_playable* skin = EditedSkin();
  if (!skin) return std::nullopt;
  if (Street().mode() == TownMode::facility_changing) return town::LineType::Facility;
  if (skin->skinType == "front") return town::LineType::Front_Furniture;
  if (skin->skinType == "back") return town::LineType::Back_Furniture;
  return std::nullopt;
}

}  // namespace

void TownModePanel::Describe(Class<TownModePanel>& c) {
  c.Base<Observer_MultiRefresher>();
  MEMBERS(panel);
}

void TownModePanel::Set_refreshers() {
  refreshers = {&Street().OnModeChanged, &User::userData->town->OnChanged, &ColorPalette::OnChanged};
}

bool TownModePanel::ShowIn(std::initializer_list<TownMode> modes) {
  panel->SetActive(std::ranges::find(modes, Street().mode()) != modes.end());
  return panel->IsActiveSelf();
}

void TownModePanel::LeaveEditor(const data_skin_element* skin) {
  if (GetNode().GetAbove<outgame_ui_view_townEditor>()->goToHome) return EndEditing(outgame::ViewType::home);
  EndEditing(outgame::ViewType::townSkin, skin);
}

DESCRIBE(outgame_ui_view_townEditor_furniture_adding, TownModePanel, text_add, text_setAmount, button_add, OnClick_Add,
         OnClick_Back);

void outgame_ui_view_townEditor_furniture_adding::OnChanged() {
  if (!ShowIn({TownMode::furniture_adding})) return;
  const data_skin_element_furniture* skin = Street().currentModeSetting.targetFurniture;
  const int placed = User::userData->town->furniture.Get_setupAmount(skin);
  const float most = skin->Get_maxSetupAmount(User::userData->skin->Get_element(skin)->lv);
  text_setAmount->SetText(Format("({0}/{1})", placed, most));
  button_add->interactable = most > static_cast<float>(placed);
  for (engine::Text* words : {text_add.Get(), text_setAmount.Get()})
    words->SetColor(Offers::ButtonInk(button_add->interactable));
}

void outgame_ui_view_townEditor_furniture_adding::OnClick_Add() {
  TellWhetherItFitted(Street().Mode_Add());
  OnChanged();
}

void outgame_ui_view_townEditor_furniture_adding::OnClick_Back() {
  LeaveEditor(Street().currentModeSetting.targetFurniture);
}

DESCRIBE(outgame_ui_view_townEditor_furniture_selecting, TownModePanel, OnClick_SaveTown, OnClick_RemoveAll,
         OnClick_Back);

void outgame_ui_view_townEditor_furniture_selecting::OnClick_SaveTown() { outgame::Ui().window->Open("saveTown"); }

void outgame_ui_view_townEditor_furniture_selecting::OnClick_RemoveAll() {
  SayYes();
  outgame::Ui().selector->Show_Warning({.text_code = "resetTownFurniture",
                                        .action_ok = [] { Street().Mode_RemoveAll(); },
                                        .look = outgame_ui_window_saveTown::LookOfLosingTown()});
}

DESCRIBE(outgame_ui_view_townEditor_furniture_selelctedOrMoving, TownModePanel, button_move, OnClick_Remove,
         OnClick_Move, OnClick_Back);

void outgame_ui_view_townEditor_furniture_selelctedOrMoving::OnChanged() {
  ShowIn({TownMode::furniture_selected, TownMode::furniture_moving});
  button_move->interactable = Street().mode() == TownMode::furniture_moving;
}

void outgame_ui_view_townEditor_furniture_selelctedOrMoving::OnClick_Remove() {
  SayNo();
  Street().Mode_Remove();
}

void outgame_ui_view_townEditor_furniture_selelctedOrMoving::OnClick_Move() {
  if (Street().mode() == TownMode::furniture_moving) TellWhetherItFitted(Street().Mode_Move());
}

void outgame_ui_view_townEditor_furniture_selelctedOrMoving::OnClick_Back() {
  SayNo();
  Street().Set_Mode(town::ModeSetting_furniture_selecting());
}

DESCRIBE(outgame_ui_view_townEditor_facility_changing, TownModePanel, button_change, text_back, OnClick_Change,
         OnClick_Back);

void outgame_ui_view_townEditor_facility_changing::OnChanged() {
  if (!ShowIn({TownMode::facility_changing})) return;
  const bool isTaken = Street().facility->isCurrentSkin(Street().currentModeSetting.targetFacility);
  button_change->GetNode().SetActive(!isTaken);
  text_back->SetText(data_language::Get_element("global", isTaken ? "back" : "cancel"));
}

void outgame_ui_view_townEditor_facility_changing::OnClick_Change() {
  SayNo();
  Street().Mode_Facility_Change();
}

DESCRIBE(outgame_ui_view_townEditor_subject, TownModePanel, img_icon, text_name, text_info);

void outgame_ui_view_townEditor_subject::OnChanged() {
  const data_skin_element_playable* skin = EditedSkin();
  panel->SetActive(skin != nullptr);
  if (!skin) return;
  img_icon->SetSprite(skin->icon());
  text_name->SetText(skin->ToString_name());
  text_info->SetText(skin->ToString_info());
}

DESCRIBE(outgame_ui_view_townEditor_furniture_variationSelector, Observer_MultiRefresher, obj_panel, text_index,
         button_left, button_right, OnClick_Left, OnClick_Right);

void outgame_ui_view_townEditor_furniture_variationSelector::Set_refreshers() {
  refreshers = {&Street().OnModeChanged, &Street().cursor->furniture->OnVariationChanged};
}

void outgame_ui_view_townEditor_furniture_variationSelector::OnChanged() {
  const TownMode mode = Street().mode();
  const town_cursor_furniture& hand = *Street().cursor->furniture;
  const town_furniture_gridObject* piece = Street().currentModeSetting.targetObject;
  const bool ofHand =
      (mode == TownMode::furniture_adding || mode == TownMode::furniture_moving) && hand.Has_Variation();
  const bool ofPiece = mode == TownMode::furniture_selected && piece && piece->Has_Variation();
  obj_panel->SetActive(ofHand || ofPiece);
  if (ofHand || ofPiece) {
    variationMaxIndex = (ofHand ? hand.Get_TotalVariations() : piece->skin->variations) - 1;
    variationCurrentIndex =
        std::clamp(ofHand ? hand.Get_CursorVariation() : piece->userElement->variationIndex, 0, variationMaxIndex);
  }
  text_index->SetText(Concat(variationCurrentIndex + 1));
  button_left->interactable = variationCurrentIndex > 0;
  button_right->interactable = variationCurrentIndex < variationMaxIndex;
}

void outgame_ui_view_townEditor_furniture_variationSelector::Step(int by) {
  town& street = Street();
  if (street.mode() == TownMode::furniture_selected)
    street.Set_Mode(town::ModeSetting_furniture_moving(street.currentModeSetting.targetObject));
  if (street.mode() != TownMode::furniture_adding && street.mode() != TownMode::furniture_moving) return;
  by < 0 ? street.cursor->furniture->Set_VariationBefore() : street.cursor->furniture->Set_VariationNext();
}

DESCRIBE(outgame_ui_view_townEditor_hideLayer, Component, lineType, button, selected, OnClick);

void outgame_ui_view_townEditor_hideLayer::OnClick() {
  Street().ToggleLine(lineType);
  Refresh();
}

void outgame_ui_view_townEditor_hideLayer::Refresh() { selected->SetActive(!Street().IsLineActive(lineType)); }

DESCRIBE(outgame_ui_view_townEditor_layerOptions, Observer, hideLayerScripts);

Refresher* outgame_ui_view_townEditor_layerOptions::refresher() { return &Street().OnModeChanged; }

void outgame_ui_view_townEditor_layerOptions::OnChanged() {
  const std::optional<town::LineType> edited = EditedLine();
  if (edited) Street().SetActiveLine(*edited, true);
  for (outgame_ui_view_townEditor_hideLayer* layer : hideLayerScripts) {
    layer->button->interactable = layer->lineType != edited;
    layer->GetNode().SetActive(layer->lineType != edited);
  }
}

DESCRIBE(outgame_ui_view_townEditor, Component, furniture_adding, furniture_selecting, furniture_selectedOrMoving,
         facility_changing, On_Esc);

void outgame_ui_view_townEditor::On_Esc() {
  switch (Street().mode()) {
    case TownMode::furniture_adding: return furniture_adding->OnClick_Back();
    case TownMode::furniture_selecting: return furniture_selecting->OnClick_Back();
    case TownMode::furniture_selected:
    case TownMode::furniture_moving: return furniture_selectedOrMoving->OnClick_Back();
    case TownMode::facility_changing: return facility_changing->OnClick_Back();
    default: return;
  }
}

DESCRIBE(outgame_ui_view_townActorEditor_actor_moving, TownModePanel, OnClick_Move, OnClick_Back);

void outgame_ui_view_townActorEditor_actor_moving::OnClick_Move() {
  if (Street().mode() != TownMode::actorplay_moving) return;
  TellWhetherItFitted(Street().Mode_MoveActor());
  EndEditing(outgame::ViewType::home);
}

void outgame_ui_view_townActorEditor_actor_moving::OnClick_Back() {
  SayNo();
  EndEditing(outgame::ViewType::home);
}

DESCRIBE(outgame_ui_view_townActorEditor, Component, actor_moving, On_Esc);

void outgame_ui_view_townActorEditor::On_Esc() {
  if (Street().mode() == TownMode::actorplay_moving) actor_moving->OnClick_Back();
}
