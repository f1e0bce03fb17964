#include "Engine/Describe/Describe.h"
#include "Engine/Draw/DebugLines.h"
#include "Engine/Ui/WorldText.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/FrameSteps.h"

// While the debug lines are on, what no shape draws by itself: the play area, and under each actor its status, its
// health and its status effects.
class ShapesView : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;
  FIELDS(Component);

  void LateFrame() override {
    const fight_manager* fight = fight_manager::ins;
    int shown = 0;
    if (engine::DebugLines::IsOn() && fight && fight->stage) {
      engine::DebugLines::Box(fight->play_area_rect(), fight->play_area_z(), {0, 0.6f, 1, 1});
      for (const fight_actor_animate* actor : fight->actors->GetAllAnimates()) Caption(*actor, shown++);
    }
    for (int i = 0; i < GetNode().ChildCount(); ++i) GetNode().Child(i).SetActive(i < shown);
  }

 private:
  // Neighbours take turns in three rows, so that a crowd can be read.
  void Caption(const fight_actor_animate& actor, int index) {
    std::string words = Concat(actor.control->CurrentStatus.name, " ", std::lround(actor.hpNow()));
    for (const auto& effect : actor.status_effect_handler->Applied())
      words += Concat(" +", engine::EnumName(effect.effectType()));
    engine::WorldText& label = LabelAt(index);
    label.SetText(words);
    label.color = actor.team == fight_actor::Team::Hero ? Color{0.7f, 1, 0.7f} : Color{1, 0.8f, 0.7f};
    label.GetNode().SetWorldPosition(actor.Position() - Vec3(0, 0.2f + 0.27f * (index % 3), 0));
  }

  engine::WorldText& LabelAt(int index) {
    if (index < GetNode().ChildCount()) return *GetNode().Child(index).Get<engine::WorldText>();
    auto& label = GetNode().AddChild("label").Add<engine::WorldText>();
    label.SetFontSize(21);
    label.rim = 3;
    label.sortingLayer = engine::SortingLayer::Named("Overlay");
    return label;
  }
};

REGISTER_CLASS(ShapesView);
