#pragma once

#include <string>
#include <vector>

#include "Engine/Ui/Control.h"

namespace engine {

class Template;
class Text;

// One of several texts. A tap opens a copy of `menu` on top of the canvas: a node that covers it, with a ScrollView
// below, whose content gets a copy of `item` (a Toggle and a Text) for each option.
class Dropdown : public Control, public PressListener {
 public:
  static void Describe(Class<Dropdown>& c);

  const std::vector<std::string>& Options() const { return options; }
  // The value is brought inside the new list without an event.
  void SetOptions(std::vector<std::string> list);
  int GetValue() const { return value; }
  void SetValue(int index);
  void SetValueSilently(int index);

  bool IsOpen() const { return openMenu; }
  void Open();
  void Close();

  void PointerClick(const PointerEvent&) override { Open(); }
  void Disabled() override { Close(); }

  Event<int> onValueChanged;

 private:
  void ShowValue() override;
  void AddItem(Node& list, int index);
  void Hang(RectTransform& panel, float height) const;

  std::vector<std::string> options;
  int value = 0;
  Ref<Text> caption;
  const Template* menu = nullptr;
  const Template* item = nullptr;
  Ref<Node> openMenu;
};

}  // namespace engine
