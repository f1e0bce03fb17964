/*
 * Shows a copy of a skin's prefab under a pivot while the usual interface camera is off, and lets
 * the player step through its styles. Each Show first calls Open, then settles how many styles
 * there are, and ends with Set_Style(0), which needs both the copy and the count. A style is an
 * animation of the figure, a variation of a piece of furniture, or neither. Hide gives the screen
 * back but leaves the copy in place until the next Open replaces it.
 */
#include "Scenes/outgame/overlay/outgame_skinPreview.h"

#include <algorithm>

#include "Data/Economy/CreamSkin.h"
#include "Data/Economy/Skin.h"
#include "Data/Language/Language.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Ui/Text.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Display/AmbientManager.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_background.h"
#include "Scenes/town/town_skin.h"
#include "Utilities/Widgets/ui_button.h"

DESCRIBE(SkinPreview, Component, obj_parent, text_name, text_style, button_left, button_right, Hide, OnClick_Left,
         OnClick_right);

// Everything that changes with the preview goes through here, so that Open and Hide stay exact
// opposites.
void SkinPreview::TakeScreen(bool taken) {
  isShowing = taken;
  obj_parent->SetActive(taken);
  outgame::ins->town->ambient()->ambientManager->overrideLightToWhite = taken;
  outgame::ins->ui_cam->SetEnabled(!taken);
}

void SkinPreview::Open(const Template& prefab, Node& pivot, const std::string& name) {
  TakeScreen(true);
  // The helper drives the old copy's skeleton, so it goes before that copy does.
  DropAnimation();
  if (currentSkinPrefab) currentSkinPrefab->Destroy();
  currentSkinPrefab = &prefab.Instantiate(pivot);
  currentSkinPrefab->SetLocalPosition({});
  currentSkinPrefab->SetLayer(engine::LayerNamed("skinPreview"), true);
  text_name->SetText(name);
}

// Call after Open, since the skeleton is looked for below the new copy. The helper sits on the
// pivot and not on the copy, so destroying the copy doesn't remove it; DropAnimation must.
void SkinPreview::StartAnimating(Node& pivot, int styles) {
  skinAnimHelper = &pivot.Add<KervoAnimationHelper>();
  skinAnimHelper->updateMode = KervoAnimationHelper::UpdateMode::EngineUpdate;
  skinAnimHelper->Initialize(currentSkinPrefab->GetBelow<engine::Skeleton>());
  styleTotalAmount = styles;
}

void SkinPreview::DropAnimation() {
  if (skinAnimHelper) skinAnimHelper->Destroy();
  skinAnimHelper = nullptr;
}

void SkinPreview::Set_Style(int style) {
  constexpr std::string_view kAnimations[] = {"Idle", "Walk", "Idle_Fight", "Run_Fight"};
  // The inner max keeps the upper bound from falling below 0 when there are no styles. With 3
  // styles, 5 becomes 2, the text says 3 and only the left arrow works.
  currentStyle = std::clamp(style, 0, std::max(0, styleTotalAmount - 1));
  text_style->SetText(Concat(currentStyle + 1));
  button_left->interactable = currentStyle > 0;
  button_right->interactable = currentStyle < styleTotalAmount - 1;
  // With one style or none there is nothing to switch, and the skin stays as its prefab made it.
  if (styleTotalAmount <= 1) return;

  // kAnimations has four names, so a count given to StartAnimating may not exceed 4. Furniture may
  // have more variations, as it gets no helper.
  if (skinAnimHelper) skinAnimHelper->SetAnimation(kAnimations[currentStyle], {.loop = true});
  if (auto* furniture = currentSkinPrefab->Get<town_skin_furniture>()) furniture->Set_Variation(currentStyle);
}

void SkinPreview::Hide() {
  TakeScreen(false);
  DropAnimation();
}

DESCRIBE(outgame_skinPreview, SkinPreview, trans_pivot_town, trans_pivot_hero);

void outgame_skinPreview::Show(const data_skin_element_playable* skin) {
  const bool isHero = skin->category() == data_skin_element::Category::hero;
  Open(*skin->prefab(), isHero ? *trans_pivot_hero : *trans_pivot_town, skin->ToString_name());
  const auto* furniture = currentSkinPrefab->Get<town_skin_furniture>();
  // A skin without the furniture component gets 0 styles, which turns both arrows off. For a hero
  // StartAnimating then replaces the count.
  styleTotalAmount = furniture ? static_cast<int>(furniture->variations.size()) : 0;
  if (isHero) StartAnimating(*trans_pivot_hero, HERO_SKIN_ANIM_PREVIEW_COUNT);
  Set_Style(0);
}

DESCRIBE(outgame_skinPreviewCream, SkinPreview, trans_pivot);

void outgame_skinPreviewCream::Show(const data_creamSkin_element* skin) {
  outgame::ins->town->cam()->RenderTexture_blur();
  Open(*skin->prefab(), *trans_pivot, data_language::Get_element("skin", skin->name));
  StartAnimating(*trans_pivot, SKIN_ANIM_PREVIEW_COUNT);
  Set_Style(0);
}
