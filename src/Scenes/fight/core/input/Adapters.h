#pragma once

#include "Utilities/Vocabulary.h"

class fight_manager_input;

// What a touch means in one mode of the input. All positions are the world's.
class fight_manager_input_adapter {
 public:
  explicit fight_manager_input_adapter(fight_manager_input& input) : input(input) {}
  virtual ~fight_manager_input_adapter() = default;

  virtual void OnClick(Vec3 pos) = 0;
  virtual void OnPointerDown(Vec3 pos) {}
  virtual void OnPointerUp(Vec3 pos) {}
  virtual void OnDragBegin(Vec3 pos) {}
  virtual void OnDrag(Vec3 pos) = 0;
  virtual void OnDragCancelled(Vec3 pos) = 0;
  virtual void OnDragEnd(Vec3 pos) = 0;

 protected:
  fight_manager_input& input;
};

// A tap sends the party to a place or onto a monster; a drag lines it up.
class fight_manager_input_adapter_normal final : public fight_manager_input_adapter {
 public:
  using fight_manager_input_adapter::fight_manager_input_adapter;

  void OnClick(Vec3 pos) override;
  void OnDragBegin(Vec3 pos) override { drag_begin_pos = pos; }
  void OnDrag(Vec3 pos) override;
  void OnDragCancelled(Vec3 pos) override;
  void OnDragEnd(Vec3 pos) override;

 private:
  Vec3 drag_begin_pos{}, drag_end_pos{};
};

// Moves the skill's marker, and casts where the finger lets go. Its two kinds differ in when the marker appears.
class fight_manager_input_adapter_skill : public fight_manager_input_adapter {
 public:
  using fight_manager_input_adapter::fight_manager_input_adapter;

  void OnClick(Vec3 pos) override { TryCast(pos); }
  void OnDrag(Vec3 pos) override;
  void OnDragCancelled(Vec3 pos) override;
  void OnDragEnd(Vec3 pos) override { TryCast(pos); }

  bool config_snapInsidePlayArea = true;

 protected:
  void BeginAim(Vec3 pos);

 private:
  void TryCast(Vec3 pos);
  Vec3 Snapped(Vec3 pos) const;
  bool IsInside(Vec3 pos) const;
};

class fight_manager_input_adapter_skill_touchtouch final : public fight_manager_input_adapter_skill {
 public:
  using fight_manager_input_adapter_skill::fight_manager_input_adapter_skill;
  void OnPointerDown(Vec3 pos) override { BeginAim(pos); }
};

class fight_manager_input_adapter_skill_drag final : public fight_manager_input_adapter_skill {
 public:
  using fight_manager_input_adapter_skill::fight_manager_input_adapter_skill;
  void OnDragBegin(Vec3 pos) override { BeginAim(pos); }
};
