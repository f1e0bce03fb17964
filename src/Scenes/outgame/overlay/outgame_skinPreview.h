#pragma once

#include "Data/Rows.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

class KervoAnimationHelper;
class ui_button;
namespace engine {
class Text;
}  // namespace engine

// A skin alone before the blurred town, with arrows that walk through its styles.
class SkinPreview : public Component, public IOn_Esc {
 public:
  static void Describe(Class<SkinPreview>& c);

  void Hide();
  void OnClick_Left() { Set_Style(currentStyle - 1); }
  void OnClick_right() { Set_Style(currentStyle + 1); }
  void On_Esc() override { Hide(); }

  Ref<Node> obj_parent;
  Ref<engine::Text> text_name, text_style;
  Ref<ui_button> button_left, button_right;
  bool isShowing = false;

 protected:
  // Takes the screen, and puts a copy of `prefab` in the place of the skin before.
  void Open(const Template& prefab, Node& pivot, const std::string& name);
  // From now on the styles are the first so many of the figure's animations.
  void StartAnimating(Node& pivot, int styles);
  void Set_Style(int style);

  Ref<Node> currentSkinPrefab;
  int styleTotalAmount = 0;

 private:
  void TakeScreen(bool taken);
  void DropAnimation();

  Ref<KervoAnimationHelper> skinAnimHelper;
  int currentStyle = 0;
};

// For a hero's skin, a facility or a piece of furniture.
class outgame_skinPreview : public SkinPreview {
 public:
  static constexpr int HERO_SKIN_ANIM_PREVIEW_COUNT = 4;

  static void Describe(Class<outgame_skinPreview>& c);

  void Show(const data_skin_element_playable* skin);

  Ref<Node> trans_pivot_town, trans_pivot_hero;
};

class outgame_skinPreviewCream : public SkinPreview {
 public:
  static constexpr int SKIN_ANIM_PREVIEW_COUNT = 2;

  static void Describe(Class<outgame_skinPreviewCream>& c);

  void Show(const data_creamSkin_element* skin);

  Ref<Node> trans_pivot;
};
