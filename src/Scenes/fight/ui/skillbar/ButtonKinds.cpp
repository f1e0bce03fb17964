/*
 * Gives three kinds of button their own behaviour. The spirit's and the cream's override hooks of
 * fight_ui_draggablebutton: one drives an animator, the other writes its name and effect into
 * texts once, when it is initialised. The numbers in that effect come from CreamStat. The third
 * kind builds on ui_button_draggable and turns screen positions into field positions before it
 * passes them to fight_manager_input.
 */
#include "Data/Economy/Collection.h"
#include "Data/Language/Language.h"
#include "Data/Skills/SkillTable.h"
#include "Data/data.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "Utilities/Text/Format.h"

namespace {

// A cream that is still to be earned tells what its first level will do.
float CreamStat(std::string_view stat) {
  // A stat of 0 counts as not owned and leads on to the collection's first level. Both ways drop
  // the sign, so a text gets the bare amount.
  if (const float own = fight_manager::ins->fightData->TryGetHeroGlobalStat(stat); own != 0) return std::abs(own);
  // The collection is named by the part before the first dot, here collection_epilogue_02_000 for
  // the first key below. A key without a dot is looked up whole.
  const auto* collection = data::collection().Find(stat.substr(0, stat.find('.')));
  const auto* firstLevel = collection ? collection->Get_LvInfo(1) : nullptr;
  if (!firstLevel) return 0;
  for (const auto& [number, group] : firstLevel->statInfo) {
    // The first group that knows the stat decides; amounts from several groups are not added up.
    if (const float* amount = group.Find(stat)) return std::abs(*amount);
  }
  return 0;
}

}  // namespace

// The spirit's button shines while it is ready, and has no description.
class fight_ui_draggablebutton_spirit : public fight_ui_draggablebutton {
 public:
  FIELDS(fight_ui_draggablebutton, stateAnim);

 private:
  // Cooldown and locks look alike to the animator: whatever is not Active switches "enabled" off.
  void OnStateChanged(State changedState) override { stateAnim->SetBool("enabled", changedState == State::Active); }
  void SwitchToSkill() override {
    fight_ui_draggablebutton::SwitchToSkill();
    stateAnim->SetTrigger("action");
  }
  void SwitchToSkillDescription() override {}

  Ref<engine::Animator> stateAnim;
};
REGISTER_CLASS(fight_ui_draggablebutton_spirit);

// A cream's button carries its description.
class fight_ui_draggablebutton_cream : public fight_ui_draggablebutton {
 public:
  FIELDS(fight_ui_draggablebutton, skillNameText, skillDescriptionText);

  void Initialize(const Value& value) override {
    // Has to come first, as the lines below read skill_data and caster.
    fight_ui_draggablebutton::Initialize(value);
    skillNameText->SetText(skill_data->parent->ToString_name());
    skillDescriptionText->SetText(CreamSkillInfo());
  }

 private:
  void UpdateState() override {
    // During a pause the button keeps the state it had when the pause began.
    if (!fight_manager::ins->IsPaused()) fight_ui_draggablebutton::UpdateState();
  }
  void SwitchToSkillDescription() override {}

  std::string CreamSkillInfo() const {
    static constexpr struct {
      std::string_view cream, duration, effect;
    } kKeys[] = {
        {"cream_protect", "collection_epilogue_02_000.cream.buffDuration",
         "collection_epilogue_02_000.cream.totalShieldEffectiveness"},
        {"cream_targetattack", "collection_epilogue_02_001.cream.damageDuration",
         "collection_epilogue_02_001.cream.totalDamageEffectiveness"},
        {"cream_rangeattack", "collection_epilogue_02_002.cream.damageDuration",
         "collection_epilogue_02_002.cream.totalDamageEffectiveness"},
    };
    for (const auto& [cream, duration, effect] : kKeys) {
      if (cream != caster->ActiveSkillCasterName()) continue;
      NamedArguments numbers;
      // Each key serves twice: it finds the number, and it names the argument under which the text
      // asks for that number. Renaming one here therefore means changing the cream's text as well.
      for (const std::string_view key : {duration, effect}) numbers.emplace_back(key, CreamStat(key));
      return Extensions_String::FormatDic(data_language::Get_element("cream_skill", cream), numbers);
    }
    // A cream that has no row in the table gets an empty description.
    return {};
  }

  Ref<engine::Text> skillNameText, skillDescriptionText;
};
REGISTER_CLASS(fight_ui_draggablebutton_cream);

// Lies over the whole screen while a skill is aimed, and hands every touch to the input as a place on the field.
class fight_ui_draggablebutton_touchtouch_world : public ui_button_draggable {
 public:
  static void Describe(Class<fight_ui_draggablebutton_touchtouch_world>& c) { c.Base<ui_button_draggable>(); }

  // A finger that lies on nothing at all was not lifted: the window has lost it, and nothing is cast.
  void PointerUp(const engine::PointerEvent& event) override {
    // Returns without the base's PointerUp, so this release goes to the input as a cancelled drag
    // and not as a click or a drag's end.
    if (!event.hit) return OnDragCancelled({event.position, 0});
    ui_button_draggable::PointerUp(event);
  }

 private:
  // Both helpers use the current fight unchecked, so this layer may take touches only while a
  // fight exists.
  static fight_manager_input& Input() { return *fight_manager::ins->input; }
  static Vec3 OnField(Vec3 rawPos) { return fight_manager::ins->ScreenToFightWorldPos(rawPos, false); }

  void UpdateSize() override {}
  void OnPointerDown(Vec3 rawPos) override { Input().OnPointerDown(OnField(rawPos)); }
  void OnClicked(Vec3 rawPos) override { Input().OnClick(OnField(rawPos)); }
  void OnBeginDrag(Vec3 rawPos) override { Input().OnDragBegin(OnField(rawPos)); }
  void OnDrag(Vec3 rawPos) override { Input().OnDrag(OnField(rawPos)); }
  void OnDragEnd(Vec3 rawPos) override { Input().OnDragEnd(OnField(rawPos)); }
  void OnDragCancelled(Vec3 rawPos) override { Input().OnDragCancelled(OnField(rawPos)); }
};
REGISTER_CLASS(fight_ui_draggablebutton_touchtouch_world);
