#pragma once

#include <vector>

#include "Scenes/town/town.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"

class ui_button;
namespace engine {
class Image;
class Text;
}  // namespace engine

// A piece of the editor that follows the town's mode, and shows its `panel` in some of them.
class TownModePanel : public Observer_MultiRefresher {
 public:
  static void Describe(Class<TownModePanel>& c);

  Ref<Node> panel;

 protected:
  void Set_refreshers() override;
  // Answers whether it is shown.
  bool ShowIn(std::initializer_list<town::Mode> modes);
  void LeaveEditor(const data_skin_element* skin = nullptr);
};

class outgame_ui_view_townEditor_furniture_adding : public TownModePanel {
 public:
  static void Describe(Class<outgame_ui_view_townEditor_furniture_adding>& c);

  void OnClick_Add();
  void OnClick_Back();

  Ref<engine::Text> text_add, text_setAmount;
  Ref<ui_button> button_add;

 protected:
  void OnChanged() override;
};

class outgame_ui_view_townEditor_furniture_selecting : public TownModePanel {
 public:
  static void Describe(Class<outgame_ui_view_townEditor_furniture_selecting>& c);

  void OnClick_SaveTown();
  void OnClick_RemoveAll();
  void OnClick_Back() { LeaveEditor(); }

 protected:
  void OnChanged() override { ShowIn({town::Mode::furniture_selecting}); }
};

class outgame_ui_view_townEditor_furniture_selelctedOrMoving : public TownModePanel {
 public:
  static void Describe(Class<outgame_ui_view_townEditor_furniture_selelctedOrMoving>& c);

  void OnClick_Remove();
  void OnClick_Move();
  void OnClick_Back();

  Ref<ui_button> button_move;

 protected:
  void OnChanged() override;
};

class outgame_ui_view_townEditor_facility_changing : public TownModePanel {
 public:
  static void Describe(Class<outgame_ui_view_townEditor_facility_changing>& c);

  void OnClick_Change();
  void OnClick_Back() { LeaveEditor(); }

  Ref<ui_button> button_change;
  Ref<engine::Text> text_back;

 protected:
  void OnChanged() override;
};

// Names the piece that is being worked on.
class outgame_ui_view_townEditor_subject : public TownModePanel {
 public:
  static void Describe(Class<outgame_ui_view_townEditor_subject>& c);

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name, text_info;

 protected:
  void OnChanged() override;
};

// Steps through the looks of a piece. A piece that is only selected is picked up for it.
class outgame_ui_view_townEditor_furniture_variationSelector : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_townEditor_furniture_variationSelector>& c);

  void OnClick_Left() { Step(-1); }
  void OnClick_Right() { Step(1); }

  Ref<Node> obj_panel;
  Ref<engine::Text> text_index;
  Ref<ui_button> button_left, button_right;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void Step(int by);

  int variationMaxIndex = 0, variationCurrentIndex = 0;
};

// Hides and shows one line of the town.
class outgame_ui_view_townEditor_hideLayer : public Component {
 public:
  static void Describe(Class<outgame_ui_view_townEditor_hideLayer>& c);

  void OnClick();
  void Refresh();
  void Enabled() override { Refresh(); }

  town::LineType lineType = town::LineType::NPC;
  Ref<ui_button> button;
  Ref<Node> selected;
};

// The line that is being edited cannot be hidden.
class outgame_ui_view_townEditor_layerOptions : public Observer {
 public:
  static void Describe(Class<outgame_ui_view_townEditor_layerOptions>& c);
  Refresher* refresher() override;

  std::vector<Ref<outgame_ui_view_townEditor_hideLayer>> hideLayerScripts;

 protected:
  void OnChanged() override;
};

// Over the live town while furniture is placed or a cart is tried. Opened with `true`, it is left for home.
class outgame_ui_view_townEditor : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_view_townEditor>& c);

  void Initialize(const Value& value) override { goToHome = value.Is<bool>() && *value.As<bool>(); }
  void On_Esc() override;

  Ref<outgame_ui_view_townEditor_furniture_adding> furniture_adding;
  Ref<outgame_ui_view_townEditor_furniture_selecting> furniture_selecting;
  Ref<outgame_ui_view_townEditor_furniture_selelctedOrMoving> furniture_selectedOrMoving;
  Ref<outgame_ui_view_townEditor_facility_changing> facility_changing;
  bool goToHome = false;
};

class outgame_ui_view_townActorEditor_actor_moving : public TownModePanel {
 public:
  static void Describe(Class<outgame_ui_view_townActorEditor_actor_moving>& c);

  void OnClick_Move();
  void OnClick_Back();

 protected:
  void OnChanged() override { ShowIn({town::Mode::actorplay_moving}); }
};

// Over the live town while the player chooses where an actor is to go.
class outgame_ui_view_townActorEditor : public Component, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_view_townActorEditor>& c);

  void On_Esc() override;

  Ref<outgame_ui_view_townActorEditor_actor_moving> actor_moving;
};
