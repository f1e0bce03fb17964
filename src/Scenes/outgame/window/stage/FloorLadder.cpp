#include "Scenes/outgame/window/stage/FloorLadder.h"

#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Window.h"
#include "Engine/Ui/Image.h"

namespace {

Vec2 SizeOfTemplate(const PrefabPooler& pooler) {
  return engine::RectTransform::On(pooler.prefab->Root())->SizeDelta();
}

}  // namespace

DESCRIBE(FloorLadder, engine::Widget, block_spacing, block_padding_top, block_padding_bottom, block_sinTerm,
         block_sinCurve, line_y_offset, camera_fanSpeed, camera_lerpSpeed, pooler_line, pooler_block);

void FloorLadder::Enabled() {
  Redraw();
  LayOut();
}

void FloorLadder::SelectFloor(int floor) {
  cor.Stop();
  cor = StartRoutine(IE_SelectFloor(floor));
}

Routine FloorLadder::IE_SelectFloor(int floor) {
  while (panel_height() == 0) co_await NextFrame();
  camera_y_target = Get_camPos_toLookAtFloor(floor);
  selectedFloor = floor;
}

void FloorLadder::PerformDrag(float deltaY) {
  camera_y_target += camera_fanSpeed * (deltaY / engine::Window::Size().height * -40);
}

Vec2 FloorLadder::BlockSize() const {
  if (!_block_width) {
    _block_width = SizeOfTemplate(pooler_block).x;
    _block_height = SizeOfTemplate(pooler_block).y;
    _line_width = SizeOfTemplate(pooler_line).y;
  }
  return {*_block_width, *_block_height};
}

Vec2 FloorLadder::Get_blockPos(int blockIndex) const {
  const Vec2 block = BlockSize();
  const float y = blockIndex * (block.y + block_spacing);
  const float waves = (y + block.y * BlocksBefore()) / block_sinTerm;
  return {block_sinCurve.Evaluate(waves - std::floor(waves)) * (panel_width() - block.x) / 2, y};
}

float FloorLadder::Get_camPos_toLookAtBlock(int blockIndex) const {
  return std::max(camera_y_min(), Get_blockPos(blockIndex).y + BlockSize().y / 2 - panel_height() / 2);
}

float FloorLadder::camera_y_max() const {
  const int count = block_totalCount();
  return std::max(0.f, block_padding_top + BlockSize().y * count + block_spacing * (count - 1) - panel_height());
}

void FloorLadder::LayOut() {
  const bool isReady = block_totalCount() > 0 && panel_height() != 0;
  if (isReady) Scroll();
  const Sight sight{camera_y, GetRectTransform().Size(), selectedFloor};
  if (laidOut == sight) return;
  laidOut = sight;

  blockDataList.clear();
  lineDataList.clear();
  if (isReady) Fill();
  pooler_block.ClearAndPool(blockDataList);
  pooler_line.ClearAndPool(lineDataList);
}

void FloorLadder::Scroll() {
  camera_y_target = std::clamp(camera_y_target, camera_y_min(), camera_y_max());
  camera_y += (camera_y_target - camera_y) * engine::Clamp01(Time::Delta() * camera_lerpSpeed);
  if (std::abs(camera_y_target - camera_y) < 0.01f) camera_y = camera_y_target;
}

void FloorLadder::Fill() {
  const float step = BlockSize().y + block_spacing;
  const int first = std::max(0, static_cast<int>(std::ceil((camera_y - BlockSize().y) / step)));
  int count = static_cast<int>(std::ceil((panel_height() + camera_y - step * first) / step));
  if (first + count > block_lastIndex()) count = block_totalCount() - first;

  // The block below the first has only its line in sight.
  for (int i = std::max(0, first - 1); i < std::min(first + count, block_lastIndex()); ++i) {
    lineDataList.push_back(LineData(i));
  }

  // The copies go round: a floor keeps its own for as long as it is in sight, so that a finger that went down on it
  // while the list still glides picks that floor.
  const int copies = std::min(block_totalCount(), static_cast<int>(std::ceil((panel_height() + BlockSize().y) / step)));
  const int lowest = std::min(first, block_totalCount() - copies);
  blockDataList.resize(copies);
  for (int i = lowest; i < lowest + copies; ++i) {
    blockDataList[i % copies] = BlockData(i, {i == selectedFloor, BlockSize(), Get_blockPos(i) - Vec2(0, camera_y)});
  }
}

Value FloorLadder::LineData(int from) const {
  const Vec2 start = Get_blockPos(from), way = Get_blockPos(from + 1) - start;
  return outgame_ui_window_stage_floorList_lineElement::InitData{
      .sizeDelta = {glm::length(way), *_line_width},
      .anchoredPosition = start + Vec2(0, line_y_offset - camera_y),
      .eulerAngles = {0, 0, std::atan2(way.y, way.x) * 57.29578f},
      .isActive = ClearedFloor() >= from};
}

DESCRIBE(outgame_ui_window_stage_floorList_lineElement, engine::Widget);

void outgame_ui_window_stage_floorList_lineElement::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given) return;
  if (!_image) {
    _image = GetNode().Get<engine::Image>();
    color_normal = _image->GetColor();
  }
  GetRectTransform().SetSizeDelta(given->sizeDelta);
  GetRectTransform().SetAnchoredPosition(given->anchoredPosition);
  GetNode().SetLocalEuler(given->eulerAngles);
  const float light = given->isActive ? 1 : 0.5f;
  _image->SetColor({color_normal.r * light, color_normal.g * light, color_normal.b * light, 1});
}
