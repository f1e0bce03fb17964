#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

class data_skillaction_element;
class data_skillsubaction_element;

// Aids for laying out skills and waves. They draw while the debug lines are on, far from any scene, where previews
// stand (PreviewRenderGlobalVariables::rendering_offset).

// The hit boxes and spawn points of one action of a skill, at rank 1, with one subaction picked out in green.
class KervoCollisionDebugRenderer : public Component {
 public:
  static void Describe(Class<KervoCollisionDebugRenderer>& c);

  void SetupSkillActionDebugData(Node* by, const data_skillaction_element* action);
  void SetupSkillSubActionSelected(const data_skillsubaction_element* selected) { subaction = selected; }
  void Frame() override;

  Ref<Node> caster;
  const data_skillaction_element* skill_action = nullptr;
  const data_skillsubaction_element* subaction = nullptr;
};

// Boxes and icons that stay for a time, and are drawn once more in the frame in which it runs out.
class KervoPatternEditDebugRenderer : public Component {
 public:
  struct RectRenderInfo {
    Rect r;
    float z;
    Color color;
    float duration;
    double start_time;
  };
  struct IconRenderInfo {
    Vec3 pos;
    float duration;
    bool highlight;
    double start_time;
  };

  static void Describe(Class<KervoPatternEditDebugRenderer>& c);

  void DrawRect(const Rect& rect, float z, const Color& color, float duration);
  void DrawIcon(Vec3 pos, float duration, bool highlight);
  // Drops what has run out.
  void RefreshRenderInfos();
  void Frame() override;

  std::vector<RectRenderInfo> rects_to_render;
  std::vector<IconRenderInfo> icons_to_render;
};
