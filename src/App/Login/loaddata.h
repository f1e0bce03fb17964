#pragma once

#include <string>

#include "App/Startup/WarningPanel.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

class loaddata_ui_warning : public WarningPanel {
 public:
  loaddata_ui_warning() : WarningPanel("loaddata_warning") {}
  static void Describe(Class<loaddata_ui_warning>& c);
};

// The scene between two games: it puts a downloaded save in the place of the running one and starts play again.
// A save that does not read replaces nothing.
class loaddata : public Component, public IPrefabInitializable {
 public:
  struct InitializeData {
    std::string loadedData;  // The player's data as JSON.
  };

  static void Describe(Class<loaddata>& c);
  void Initialize(const Value& value) override;

  Ref<loaddata_ui_warning> ui_warning;
};
