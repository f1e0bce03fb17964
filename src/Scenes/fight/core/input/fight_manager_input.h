#pragma once

#include <memory>
#include <string_view>

#include "Utilities/Vocabulary.h"

namespace engine {
class Animator;
class Camera;
class RectTransform;
}  // namespace engine
class IActiveSkillCaster;
class fight_actor_animate;
class fight_input_heroActionInfoHolder;
class fight_manager_input_adapter;
class fight_manager_input_adapter_skill;
class fight_manager_input_receiver_normal;
class fight_marker_moveTargetHandler;
class fight_skills_dragobj_base;
class fight_ui_activeskills;
class ui_button;
class ui_button_draggable;

// Turns touches into orders. It keeps the mode, hands every touch to that mode's adapter, and slows the fight while the
// player aims or reads. The auto battle and the tutorials play through the same doors. All positions are the world's.
class fight_manager_input : public Component {
 public:
  enum class Mode { Normal, Skill, SkillDescription, ChooseCreamSkill };

  // A drag that is no longer than this in x counts as a tap.
  static constexpr float NORMAL_MODE_MIN_DRAG_DISTANCE = 0.5f;

  static void Describe(Class<fight_manager_input>& c);
  // What the camera sees at that depth.
  static Rect GetCameraRect(const engine::Camera& camera, float world_z);
  static void DebugDrawTappedPos(Vec3 pos);

  fight_manager_input();
  ~fight_manager_input() override;

  // Once the party and its companions stand.
  void Initialize();

  void OnPointerDown(Vec3 pos);
  void OnClick(Vec3 pos);
  void OnDragBegin(Vec3 pos);
  void OnDrag(Vec3 pos);
  void OnDragCancelled(Vec3 pos);
  void OnDragEnd(Vec3 pos);

  void SwitchToNormal();
  // Casts a clicked skill at once, and begins to aim any other.
  void SwitchToSkill(IActiveSkillCaster* caster);
  void SwitchToSkillDescription(IActiveSkillCaster* caster);
  void SwitchToChooseCreamSkill();
  // Only leaves the order with the caster, whose control carries it out.
  void CastActiveSkill(Vec2 targetPos);

  void HideSkillButtons(bool immediate);
  void ShowSkillButtons();
  void OnFightFinished(bool isWin);

  // Of the skill that is being aimed, if it has one.
  fight_skills_dragobj_base* dragMarker() const;
  // An aim that is let go at or below this height lies on the skill bar, and casts nothing.
  float skillInputDeciderY() const;
  // Where the sign stands that the party is set upon that one.
  Vec3 SignAbove(const fight_actor_animate& monster) const;

  void Created() override;
  void Frame() override;

  Mode CurrentMode = Mode::Normal;
  Ref<IActiveSkillCaster> activeSkillCaster;
  std::unique_ptr<fight_input_heroActionInfoHolder> heroActionInfoHolder;
  Ref<fight_marker_moveTargetHandler> MoveTargetHandler;
  Ref<fight_ui_activeskills> ui_activeskills;

  Ref<engine::RectTransform> SkillInputDecider;
  Ref<Node> TouchTouchInputUI;
  const Template* TouchedMoveTargetPrefab = nullptr;
  const Template* TappedMonsterTargetPrefab = nullptr;
  Ref<fight_manager_input_receiver_normal> input_receiver_normal;
  Ref<ui_button_draggable> touchtouch_world_button;
  Ref<ui_button> creamSkillToggleButton;
  float TappedMonsterIconYOffset = 0.5f;

 private:
  fight_manager_input_adapter* Listener() const;
  void SetInputType();
  void FillSkillDescription(const IActiveSkillCaster& caster);
  void HideSkillDescription();
  void ShowMode(std::string_view trigger);
  void MarkTappedMonster();

  Ref<Node> TappedMonsterTarget;
  std::unique_ptr<fight_manager_input_adapter> normalInputAdapter;
  std::unique_ptr<fight_manager_input_adapter_skill> skillInputAdapter;
  fight_manager_input_adapter* currentInputAdapter = nullptr;
  Ref<engine::Animator> skillUIAnimator;
};
