#pragma once

#include <optional>
#include <vector>

#include "Engine/Core/Curve.h"
#include "Engine/Input/Pointer.h"
#include "Engine/Ui/Graphic.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
}

// Floors that climb along a wave, joined by lines: the list of a story stage, and of the mine. Only as many blocks
// exist as fit in, and they are laid out anew only while something moves. Blocks and lines hang on its lower edge's
// middle.
class FloorLadder : public engine::Widget, public engine::DragListener {
 public:
  static void Describe(Class<FloorLadder>& c);

  void SelectFloor(int floor);
  // After a change of the player's progress.
  void Redraw() { laidOut.reset(); }
  void PerformDrag(float deltaY);

  int block_lastIndex() const { return block_totalCount() - 1; }
  int Get_blockIndex_byFloor(int floor) const { return floor; }
  Vec2 Get_blockPos(int blockIndex) const;
  float Get_camPos_toLookAtBlock(int blockIndex) const;
  float Get_camPos_toLookAtFloor(int floor) const { return Get_camPos_toLookAtBlock(Get_blockIndex_byFloor(floor)); }
  float camera_y_min() const { return -block_padding_bottom; }
  float camera_y_max() const;
  float panel_width() const { return GetRectTransform().Size().x; }
  float panel_height() const { return GetRectTransform().Size().y; }

  void Enabled() override;
  void Frame() override { LayOut(); }
  void PointerDrag(const engine::PointerEvent& event) override { PerformDrag(event.delta.y); }

  float camera_y = 0, camera_y_target = 0;
  float block_spacing = 0, block_padding_top = 60, block_padding_bottom = 10;
  float block_sinTerm = 1;
  engine::Curve block_sinCurve;  // one wave from 0 to 1, which repeats
  float line_y_offset = 0;
  float camera_fanSpeed = 18, camera_lerpSpeed = 10;
  PrefabPooler pooler_line, pooler_block;
  int selectedFloor = 0;

 protected:
  struct BlockPlace {
    bool selected;
    Vec2 sizeDelta, anchoredPosition;
  };

  // 0 while there is nothing to show.
  virtual int block_totalCount() const = 0;
  virtual std::optional<int> ClearedFloor() const = 0;
  virtual Value BlockData(int floor, const BlockPlace& place) = 0;
  // How many blocks of another list the wave has behind it.
  virtual int BlocksBefore() const { return 0; }

  void LayOut();

 private:
  struct Sight {
    float camera_y;
    Vec2 size;
    int selectedFloor;
    bool operator==(const Sight&) const = default;
  };

  Routine IE_SelectFloor(int floor);
  void Scroll();
  void Fill();
  Value LineData(int from) const;
  Vec2 BlockSize() const;

  mutable std::optional<float> _block_width, _block_height, _line_width;
  RoutineHandle cor;
  std::vector<Value> blockDataList, lineDataList;
  std::optional<Sight> laidOut;
};

// From one floor to the next; dimmed until the lower one is won.
class outgame_ui_window_stage_floorList_lineElement : public engine::Widget, public IPrefabInitializable {
 public:
  struct InitData {
    Vec2 sizeDelta, anchoredPosition;
    Vec3 eulerAngles;
    bool isActive;
  };

  static void Describe(Class<outgame_ui_window_stage_floorList_lineElement>& c);

  void Initialize(const Value& value) override;

 private:
  Ref<engine::Image> _image;
  Color color_normal;
};
