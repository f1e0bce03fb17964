#pragma once

#include <vector>

#include "Data/Rows.h"
#include "Engine/Input/Pointer.h"
#include "Scenes/outgame/view/mainStory/StageGauge.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_mainStory_s3_stage;
namespace engine {
class RectTransform;
class ScrollView;
}  // namespace engine

// The third season's map, the way to the Sweet Clinic. It opens at the stage to play next.
class outgame_ui_view_mainStory_s3 : public Component, public IPrefabInitializable, public engine::DragListener {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s3>& c);

  // A row of the season, to open there.
  void Initialize(const Value& value) override;
  // The player has taken hold of the map.
  void OnScrollRect();
  void PointerDragBegin(const engine::PointerEvent&) override { OnScrollRect(); }

  Ref<engine::ScrollView> scrollRect;
  Ref<Node> stageParent;
  Ref<engine::RectTransform> tutorial_map, tutorial_stage;

 private:
  const std::vector<Ref<outgame_ui_view_mainStory_s3_stage>>& stageList();

  std::vector<Ref<outgame_ui_view_mainStory_s3_stage>> _cache_stageList;
};

// A stage on the map. It belongs to the row that has its node's name.
class outgame_ui_view_mainStory_s3_stage : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s3_stage>& c);

  const data_s3_element* Get_data() const;
  bool Get_isCleared() const;
  void OnClick();

  Ref<Node> obj_locked, obj_normal, fx_open, obj_progress;
  Ref<Node> obj_line;  // the way that leads here, if there is one of its own
  StageGauge gauge;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};
