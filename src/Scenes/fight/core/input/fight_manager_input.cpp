/*
 * Routes touches to the adapter of the current mode and moves between the modes. Each switch has
 * to keep several things in step: the mode, the adapter, the active caster, the speed of the fight
 * and the triggers of the skill bar's animator. Initialize must run before touches have any
 * effect, because no adapter is set until then. Once the fight is done touches are dropped, and
 * Frame clears what is left of an aim and the markers.
 */
#include "Scenes/fight/core/input/fight_manager_input.h"

#include <algorithm>

#include "Data/Skills/SkillTable.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/DebugLines.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/Adapters.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input_receiver_normal.h"
#include "Scenes/fight/core/markers/Markers.h"
#include "Scenes/fight/core/markers/fight_marker_moveTargetHandler.h"
#include "Scenes/fight/skills/aiming/fight_skills_dragobj_base.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

// A tenth of normal speed: ten seconds of thinking cost about one second of fight.
constexpr float kThinkingTimeScale = 0.1f;
constexpr int kDescriptionLayer = 1;

}  // namespace

// The toggle button is the one marked OPTIONAL, and OnFightFinished tests it before use.
DESCRIBE(fight_manager_input, Component, SkillInputDecider, TouchTouchInputUI, TouchedMoveTargetPrefab,
         TappedMonsterTargetPrefab, input_receiver_normal, touchtouch_world_button, OPTIONAL(creamSkillToggleButton),
         TappedMonsterIconYOffset);

// Both are defined here because the header only declares the adapters and the holder, and
// unique_ptr needs their full types to destroy them.
fight_manager_input::fight_manager_input() = default;
fight_manager_input::~fight_manager_input() = default;

Rect fight_manager_input::GetCameraRect(const engine::Camera& camera, float world_z) {
  // The depth is counted from the camera: with the camera at z -10 and a world_z of 0, both screen
  // corners are projected at distance 10.
  const float distance = world_z - camera.GetNode().WorldPosition().z;
  return Rect::FromCorners(camera.ScreenToWorld({0, 0, distance}),
                           camera.ScreenToWorld({camera.PixelRect().Size(), distance}));
}

void fight_manager_input::DebugDrawTappedPos(Vec3 pos) { engine::DebugLines::Circle(pos, 0.25f, pos.z, {0, 0, 1, 1}); }

void fight_manager_input::Created() {
  const fight_manager* fight = GetNode().GetAbove<fight_manager>();
  // Outside a fight and in test mode no markers are made. Frame leaves early in test mode too,
  // before it would use them.
  if (!fight || fight->isTestMode()) return;
  Node& world = *fight->Fight_World_Parent;
  MoveTargetHandler = TouchedMoveTargetPrefab->Instantiate(world).Get<fight_marker_moveTargetHandler>();
  TappedMonsterTarget = &TappedMonsterTargetPrefab->Instantiate(world);
}

void fight_manager_input::Initialize() {
  normalInputAdapter = std::make_unique<fight_manager_input_adapter_normal>(*this);
  skillInputAdapter = std::make_unique<fight_manager_input_adapter_skill_touchtouch>(*this);
  // Frame does nothing until this exists, so the markers are left alone before the fight is set
  // up.
  heroActionInfoHolder = std::make_unique<fight_input_heroActionInfoHolder>();
  SetInputType();
  MoveTargetHandler->Initialize();

  // The starting state is set by hand. SwitchToNormal would return early here, since the mode is
  // already Normal, and would leave the adapter unset.
  CurrentMode = Mode::Normal;
  currentInputAdapter = normalInputAdapter.get();
  activeSkillCaster = nullptr;
  touchtouch_world_button->GetNode().SetActive(false);
  fight_manager::ins->onFightFinished.AddOnce(this, &fight_manager_input::OnFightFinished);
}

void fight_manager_input::SetInputType() {
  TouchTouchInputUI->SetActive(true);
  skillUIAnimator = TouchTouchInputUI->Get<engine::Animator>();
  ui_activeskills = TouchTouchInputUI->Get<fight_ui_activeskills>();
  ui_activeskills->Initialize();
}

// None while touches mean nothing.
fight_manager_input_adapter* fight_manager_input::Listener() const {
  const fight_manager* fight = fight_manager::ins;
  return !fight || fight->isTestMode() || fight->isFightDone() ? nullptr : currentInputAdapter;
}

void fight_manager_input::OnPointerDown(Vec3 pos) {
  if (auto* adapter = Listener()) adapter->OnPointerDown(pos);
}

void fight_manager_input::OnClick(Vec3 pos) {
  if (auto* adapter = Listener()) adapter->OnClick(pos);
}

void fight_manager_input::OnDragBegin(Vec3 pos) {
  if (auto* adapter = Listener()) adapter->OnDragBegin(pos);
}

void fight_manager_input::OnDrag(Vec3 pos) {
  if (auto* adapter = Listener()) adapter->OnDrag(pos);
}

void fight_manager_input::OnDragCancelled(Vec3 pos) {
  if (auto* adapter = Listener()) adapter->OnDragCancelled(pos);
}

void fight_manager_input::OnDragEnd(Vec3 pos) {
  if (auto* adapter = Listener()) adapter->OnDragEnd(pos);
}

void fight_manager_input::SwitchToNormal() {
  // Comes before the early return, so a description that is pending or still on screen is closed
  // even when the mode is already Normal.
  HideSkillDescription();
  if (CurrentMode == Mode::Normal) return;

  // The fight may end under a finger that is still aiming.
  if (auto* marker = dragMarker()) marker->OnDrag_Finished(marker->GetNode().WorldPosition());
  touchtouch_world_button->GetNode().SetActive(false);
  fight_manager::ins->time->LerpTimescale(1);
  currentInputAdapter = normalInputAdapter.get();
  // Cleared only now, because dragMarker above finds the marker through the caster. A cast that
  // was just ordered is not lost: CastActiveSkill wrote it into the caster itself.
  activeSkillCaster = nullptr;
  // Coming from SkillDescription neither trigger is set, as the bar did not change for it and
  // HideSkillDescription has dealt with the text.
  if (CurrentMode == Mode::ChooseCreamSkill) ShowMode("CreamToNormal");
  if (CurrentMode == Mode::Skill) ShowMode("Normal");
  CurrentMode = Mode::Normal;
}

void fight_manager_input::SwitchToSkill(IActiveSkillCaster* caster) {
  HideSkillDescription();
  // A refused call changes nothing but the description, which is already being hidden. While one
  // skill is being aimed, a second one cannot take its place.
  if (fight_manager::ins->isFightDone() || CurrentMode == Mode::Skill || caster->ActiveSkillLocked()) return;
  const fight_ui_draggablebutton* button = ui_activeskills->GetCasterSkillBtn(caster);
  if (!button) return LogError(caster->ActiveSkillCasterName(), " has no skill button");

  // Must be set before either path below: CastActiveSkill writes to this caster, and the aim finds
  // its marker through it.
  activeSkillCaster = caster;
  const data_skilltable_element& table = *button->skill_data->parent;
  if (table.isClickableSkill) {
    // A clicked skill needs no place, so it gets the origin and the mode stays. For a cream the
    // switch to normal also closes the choice of creams.
    CastActiveSkill({0, 0});
    if (dynamic_cast<const data_character_element_cream*>(table.skill_caster_data())) SwitchToNormal();
    return;
  }

  // Another finger may be drawing the party's line: where it is lifted is no place for the skill.
  input_receiver_normal->ForgetFinger();
  ui_activeskills->ShowAim(*caster);
  touchtouch_world_button->GetNode().SetActive(true);
  CurrentMode = Mode::Skill;
  fight_manager::ins->time->LerpTimescale(kThinkingTimeScale);
  // Aims at a point are kept within the play area in x; other kinds of target follow the finger
  // freely. The first skill decides for the whole table, so the table must hold at least one.
  skillInputAdapter->config_snapInsidePlayArea = table.skills.front()->skill_cast_target_type == TargetType::Point;
  currentInputAdapter = skillInputAdapter.get();
  ShowMode("Dragging");
}

void fight_manager_input::SwitchToSkillDescription(IActiveSkillCaster* caster) {
  // A second finger may have begun to aim or to choose a cream, and neither has room for words.
  if (CurrentMode != Mode::Normal) return;
  // Touches still go to the normal adapter while the player reads, so the party can be given
  // orders in slowed time.
  currentInputAdapter = normalInputAdapter.get();
  CurrentMode = Mode::SkillDescription;
  FillSkillDescription(*caster);
  fight_manager::ins->time->LerpTimescale(kThinkingTimeScale);
  skillUIAnimator->SetTrigger("ShowSkillDescription");
}

void fight_manager_input::SwitchToChooseCreamSkill() {
  HideSkillDescription();
  // The exchange sets the mode and tells whether it was already set, so a repeated call does not
  // start the animation again.
  if (std::exchange(CurrentMode, Mode::ChooseCreamSkill) == Mode::ChooseCreamSkill) return;
  fight_manager::ins->time->LerpTimescale(kThinkingTimeScale);
  ShowMode("ShowCreamSkill");
}

// Of two changes within one frame the bar must show the later.
void fight_manager_input::ShowMode(std::string_view trigger) {
  // A trigger waits until the animator uses it up, so an earlier one could otherwise still fire
  // after the new one. A new trigger for the bar's mode belongs in this list as well.
  for (const char* other : {"Normal", "CreamToNormal", "Dragging", "ShowCreamSkill"}) {
    skillUIAnimator->ResetTrigger(other);
  }
  skillUIAnimator->SetTrigger(trigger);
}

void fight_manager_input::FillSkillDescription(const IActiveSkillCaster& caster) {
  const data_skilltable_element& table = *caster.data_character()->active_skill_table();
  const SkillStatMap& stats =
      table.Get_SkillStat(caster.ActiveSkillCasterRank(), fight_manager::ins->fightData->heroWeaponLv);
  ui_activeskills->skillInfoImage->SetSprite(table.icon());
  ui_activeskills->skillNameText->SetText(table.ToString_name());
  ui_activeskills->skillInfoText->SetText(table.ToString_info(stats));
}

void fight_manager_input::HideSkillDescription() {
  // The description may have been asked for without the animator having reacted yet, so both the
  // waiting trigger and the current state are checked. If neither applies, no hide trigger is set
  // that could linger and close the next description.
  const bool isPending = skillUIAnimator->IsSet("ShowSkillDescription");
  if (isPending) skillUIAnimator->ResetTrigger("ShowSkillDescription");
  const std::string_view shown = skillUIAnimator->StateName(kDescriptionLayer);
  if (isPending || shown == "ShowSkillDescription" || shown == "ShowSkillDescriptionLoop") {
    skillUIAnimator->SetTrigger("HideSkillDescription");
  }
}

void fight_manager_input::CastActiveSkill(Vec2 targetPos) {
  // Without a caster, or with one that is no longer valid, the cast is dropped silently.
  if (!activeSkillCaster || fight_actor::IsInvalid(activeSkillCaster->self())) return;
  activeSkillCaster->CastActiveSkill = true;
  activeSkillCaster->ActiveSkillTargetPos = {targetPos, 0};
}

void fight_manager_input::HideSkillButtons(bool immediate) {
  skillUIAnimator->SetTrigger(immediate ? "HideImmediate" : "Hide");
}

void fight_manager_input::ShowSkillButtons() { skillUIAnimator->SetTrigger("Show"); }

void fight_manager_input::OnFightFinished(bool isWin) {
  // Ends a running aim and brings the speed back to 1 before the buttons are hidden.
  SwitchToNormal();
  HideSkillButtons(false);
  if (creamSkillToggleButton && creamSkillToggleButton->GetNode().IsActiveSelf()) {
    creamSkillToggleButton->interactable = false;
  }
}

fight_skills_dragobj_base* fight_manager_input::dragMarker() const {
  // The answer is null without a caster, without a button for that caster, or if the button has no
  // marker, so callers test it.
  const auto* button = activeSkillCaster ? ui_activeskills->GetCasterSkillBtn(activeSkillCaster.Get()) : nullptr;
  return button ? button->dragObj.Get() : nullptr;
}

float fight_manager_input::skillInputDeciderY() const {
  const fight_manager& fight = *fight_manager::ins;
  // The corner goes from the interface's world to the screen and from there into the fight's
  // world, so the limit can be compared directly with touch positions.
  const Vec3 upperLeft = SkillInputDecider->WorldCorners()[1];
  return fight.ScreenToFightWorldPos(fight.UICam->WorldToScreen(upperLeft), false).y;
}

void fight_manager_input::Frame() {
  if (!heroActionInfoHolder || fight_manager::ins->isTestMode()) return;
  if (!fight_manager::ins->isFightDone()) return MarkTappedMonster();

  // This part runs in each frame after the end, so a marker that is switched on late does not
  // stay.
  if (CurrentMode == Mode::Skill) SwitchToNormal();
  TappedMonsterTarget->SetActive(false);
  MoveTargetHandler->HideAll();
}

void fight_manager_input::MarkTappedMonster() {
  const fight_actor_animate* target = heroActionInfoHolder->tappedTarget();
  if (!target) return TappedMonsterTarget->SetActive(false);
  // The cast holds because OnTappedCharacter, where the target is set, accepts monsters alone.
  // Whoever sets it elsewhere must keep to that.
  const auto& monster = static_cast<const fight_actor_animate_character_monster&>(*target);
  if (!TappedMonsterTarget->IsActiveSelf()) {
    TappedMonsterTarget->SetActive(true);
    TappedMonsterTarget->Get<fight_marker_monsterTarget_prefab>()->Refresh(monster.monsterType());
  }
  TappedMonsterTarget->SetWorldPosition(SignAbove(monster));
}

// In a crowd the health bar climbs over others, and the sign with it.
Vec3 fight_manager_input::SignAbove(const fight_actor_animate& monster) const {
  const Node* slot = monster.GetSlot(SlotType::Slot_Marker);
  // Without a marker slot the sign starts from the monster's own position.
  Vec3 place = slot ? slot->WorldPosition() : monster.Position();
  const fight_healthbar* bar = monster.healthbar;
  // The higher of the two counts. With the slot at 2.0, a visible bar at 2.6 and an offset of 0.5
  // the sign stands at 3.1; with the bar hidden, at 2.5.
  if (bar && bar->GetNode().IsActive()) place.y = std::max(place.y, bar->GetNode().WorldPosition().y);
  return place + Vec3(0, TappedMonsterIconYOffset, 0);
}
