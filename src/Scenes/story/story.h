#pragma once

#include <string>
#include <string_view>

#include "App/SceneTransfer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class PrefabVarietyPooler;
class story_manager;
class story_ui;

// The scene that plays one story. It makes the manager that fits the row and, when the script is over or skipped,
// hands the player on to wherever the caller wanted them next.
class story : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  using InitializeData = story_InitializeData;

  static void Describe(Class<story>& c);

  void Initialize(const Value& value) override;
  // The script goes on under the closing fade and may end as well: only the first end counts.
  void On_Finished();
  void On_Esc() override;

  story_manager* manager() const;
  std::string_view storySheetName() const;

  void Created() override;

  bool isTestMode = false;  // plays `storyID` by itself
  std::string storyID;
  Ref<story_ui> ui;
  const Template* prefab_cutsceneManager = nullptr;
  const Template* prefab_dialogueManager = nullptr;
  Ref<PrefabVarietyPooler> prefabVarietyPooler;
  InitializeData initData;

 private:
  Routine FinishInNextFrame();

  Ref<story_manager> currentManager;
  bool hasFinished = false;
};
