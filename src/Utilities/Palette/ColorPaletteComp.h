#pragma once

#include <string>

#include "Utilities/Notification/Observer.h"

// Colours the graphic on its node by a palette code, and follows when the palette is reloaded.
class ColorPaletteComp : public Observer {
 public:
  static void Describe(engine::Class<ColorPaletteComp>& c);

  Refresher* refresher() override;
  void OnChanged() override;
  void FieldsChanged() override { OnChanged(); }

  std::string colorCode;

 private:
  std::string CheckCode() const;
};
