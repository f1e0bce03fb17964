#pragma once

#include <string_view>
#include <vector>

#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class IActiveSkillCaster;
class PrefabPoolerComp;
class data_skill_element;
class fight_ui_activeskills_buttonFit;
class fight_ui_draggablebutton;
class ui_button;

// The skill bar: a button for each hero, one for the spirit and one for each cream. The input sets it up and plays its
// animator; actors and tutorials find buttons here by their caster's name.
class fight_ui_activeskills : public Component {
 public:
  // What a button is initialised with.
  struct CasterSkillPair {
    IActiveSkillCaster* caster = nullptr;
    const data_skill_element* skill_data = nullptr;
  };

  static void Describe(Class<fight_ui_activeskills>& c);

  void Initialize();
  fight_ui_draggablebutton* GetCasterSkillBtn(std::string_view casterName) const;
  fight_ui_draggablebutton* GetCasterSkillBtn(const IActiveSkillCaster* caster) const;
  // All four answer whether that caster has a button.
  bool LockSkillButtonOf(std::string_view casterName);
  bool LockSkillButtonOf(const IActiveSkillCaster* caster);
  bool UnLockSkillButtonOf(std::string_view casterName);
  bool UnLockSkillButtonOf(const IActiveSkillCaster* caster);
  void ActivateCreamSkillSwitchButton();
  // Says whose skill is being aimed, which, and at what.
  void ShowAim(const IActiveSkillCaster& caster);
  // What that covers of the field.
  Rect AimArea() const;
  // Until the next aim: a lesson says where this one should go.
  void HideAim();
  void OnClick_ChooseCream();
  void OnClick_LeaveCream();
  // Of the time that heroes with a skill have stood in this fight: how much they stood with it ready.
  float ShareLeftReady() const { return standingSeconds > 0 ? readySeconds / standingSeconds : 0; }

  void Frame() override;

  std::vector<Ref<fight_ui_draggablebutton>> skillButtons, creamSkillButtons;
  Ref<fight_ui_draggablebutton> skillButtonSpirit;

  // The description, which the input fills.
  Ref<engine::Image> skillInfoImage;
  Ref<engine::Text> skillNameText, skillInfoText;

 private:
  void MakeHeroButtons();
  void MakeSpiritButton();
  void MakeCreamButtons();
  void FindRoomForAim();

  Ref<fight_ui_activeskills_buttonFit> buttonFit;
  Ref<Node> aimBadge;  // with the face, for a hero's skill
  Ref<engine::Image> aimFace, aimIcon;
  Ref<engine::Text> aimHint;
  Ref<Node> ActiveSkills, SpiritSkills, CreamSkills;
  Ref<ui_button> CreamSkillSwitchButton;
  Ref<PrefabPoolerComp> heroSkillPooler, creamSkillPooler;
  const Template* prefab_spiritButton_earth = nullptr;
  const Template* prefab_spiritButton_fire = nullptr;
  const Template* prefab_spiritButton_ice = nullptr;
  float readySeconds = 0, standingSeconds = 0;
};
