#pragma once

#include <string>
#include <vector>

#include "Utilities/Vocabulary.h"

class town;

namespace engine {
class Renderer;
class SceneryRenderer;
class TouchBox;
}  // namespace engine

// The look of a piece of furniture or of a facility, on the root of its row's template. It takes the town's hour,
// follows the background's rules, glows while it is chosen and pops in. Outside a town it stands in the noon sun.
class town_skin : public Component {
 public:
  enum class EmitMode { idle, selected_pos, selected_neg };

  struct ZCorrectionInfo {
    static void Describe(Class<ZCorrectionInfo>& c);

    float correctionAmount = 0;
    std::string backgroundName;
  };

  struct OnOffInfo {
    enum class OnOffIf { OnIfEquals, OffIfEquals, OnIfNotEquals, OffIfNotEquals };

    static void Describe(Class<OnOffInfo>& c);

    std::vector<Ref<Node>> targetObjects;
    std::string backgroundName;
    OnOffIf onOffIfCondition = OnOffIf::OnIfEquals;
  };

  static void Describe(Class<town_skin>& c);

  // An initialised copy of a row's template, which must be of that kind.
  template <class Kind>
  static Kind& Make(const Template* prefab, Node& parent, town& root) {
    return dynamic_cast<Kind&>(MakeAny(prefab, parent, root));
  }

  virtual void Initialize(town& townRoot);
  void OnBackgroundChanged();
  void DoFurnitureZCorrection(std::string_view currentBGName);
  float GetZCorrectionAmount(std::string_view currentBGName) const;
  void DoFurnitureOnOff(std::string_view currentBGName);

  void Set_TouchCollider(bool enabled);
  void Popup();
  void Set_emitMode(EmitMode mode);
  void Set_EmitColor(Color color);

  void Created() override;
  void LateFrame() override;

  std::vector<ZCorrectionInfo> zCorrectionInfos;
  std::vector<OnOffInfo> onOffInfos;
  std::vector<Ref<engine::Renderer>> emitRenderers;
  Ref<town> root;
  EmitMode emitMode = EmitMode::idle;
  Color currentEmitColor = engine::kBlack, targetEmitColor = engine::kBlack;

 private:
  static town_skin& MakeAny(const Template* prefab, Node& parent, town& root);
  void TakeHour();
  void Pulse();

  std::vector<Ref<engine::SceneryRenderer>> sceneries;
};

class town_skin_furniture : public town_skin {
 public:
  struct Variation {
    static void Describe(Class<Variation>& c);

    std::vector<Ref<Node>> childObject;
  };

  static void Describe(Class<town_skin_furniture>& c);

  // Read from the row's template without making a copy. Throws when that is no furniture.
  static int GridWidthOf(const class data_skin_element_furniture& skin);

  float actualWidth() const { return width; }
  int gridWidth() const;
  // An index that is no variation changes nothing.
  void Set_Variation(int index);

  std::vector<Variation> variations;
  bool showGizmos = true;
  float width = 0;
};

// The class of a template says on which line it stands.
class town_skin_furniture_front : public town_skin_furniture {
 public:
  static void Describe(Class<town_skin_furniture_front>& c);
};

class town_skin_furniture_back : public town_skin_furniture {
 public:
  static void Describe(Class<town_skin_furniture_back>& c);
};
