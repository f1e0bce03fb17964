/*
 * Draws how a skill button looks in its states, and how its face and ring move. A state is a child
 * that gets its button through Initialize and may read the button's caster and skill in OnUpdate;
 * of the states here, only the cooldown does. The face and the ring are no states and run on their
 * own Frame. The face finds its button above itself in the tree.
 */
#include "Scenes/fight/ui/skillbar/ButtonStates.h"

#include "Data/Characters/Character.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/healthbar/Alarm.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "Scenes/widgets/Outfit.h"

void fight_ui_draggablebutton_state::Describe(Class<fight_ui_draggablebutton_state>& c) { c.Base<Component>(); }
REGISTER_CLASS(fight_ui_draggablebutton_state);

// Four states are nothing but their looks.
#define PLAIN_BUTTON_STATE(Name)                                                       \
  struct Name : fight_ui_draggablebutton_state {                                       \
    static void Describe(Class<Name>& c) { c.Base<fight_ui_draggablebutton_state>(); } \
  };                                                                                   \
  REGISTER_CLASS(Name)
PLAIN_BUTTON_STATE(fight_ui_draggablebutton_state_active);
PLAIN_BUTTON_STATE(fight_ui_draggablebutton_state_lockedmanually);
PLAIN_BUTTON_STATE(fight_ui_draggablebutton_state_locked);
PLAIN_BUTTON_STATE(fight_ui_draggablebutton_state_disabled);
#undef PLAIN_BUTTON_STATE

// Counts the seconds down, and clears like a clock.
class fight_ui_draggablebutton_state_cooltime : public fight_ui_draggablebutton_state {
 public:
  FIELDS(fight_ui_draggablebutton_state, cooltime_text, img_cooltimeFill);

  void OnUpdate(float deltaTime) override {
    // Without a skill or a valid caster both times are 0, which clears the clock and hides the
    // number.
    const bool isThere = parent->skill && parent->caster && !fight_actor::IsInvalid(parent->caster->self());
    const float left = isThere ? parent->caster->GetCooltimeLeft(parent->skill->skillName()) : 0;
    const float full = isThere ? parent->skill->GetCurrentCasterRankSnapshot()->data.cooltime : 0;
    // With 3 of 12 seconds left, a quarter stays covered.
    img_cooltimeFill->SetFillAmount(full > 0 ? left / full : 0);
    cooltime_text->SetAlpha(std::min(left, 1.0f));  // a 0 that stays would seem to say "now"
    // Cuts off instead of rounding: 2.9 seconds show as 2, and the last second shows a 0 that
    // fades away.
    const int seconds = static_cast<int>(left);
    // Writes the text only when the whole second changes. Starting from -1 makes the first update
    // write even a 0.
    if (std::exchange(shownSeconds, seconds) != seconds) cooltime_text->SetText(std::to_string(seconds));
  }

 private:
  Ref<engine::Text> cooltime_text;
  Ref<engine::Image> img_cooltimeFill;
  int shownSeconds = -1;
};
REGISTER_CLASS(fight_ui_draggablebutton_state_cooltime);

// The face on a hero's button weeps, and its rim beats, while they are nearly down.
class fight_ui_draggablebutton_face : public Component {
 public:
  FIELDS(Component, face, rim);

  void Created() override { button = GetNode().GetAbove<fight_ui_draggablebutton>(); }
  void Frame() override {
    // A caster that is no hero gives null here, counts as not nearly down, and keeps its face.
    const auto* hero = button && button->caster ? button->caster->self()->AsHero() : nullptr;
    const bool isNearlyDown = hero && hero->hpHandler && !hero->isDead && hero->hpHandler->IsNearlyDown();
    // The sprite changes only as the danger begins or ends. At the end the rim and the size are
    // reset once, or they would stay as the last beat left them.
    if (isNearlyDown != weeps) {
      weeps = isNearlyDown;
      if (hero) face->SetSprite(Outfit::Face(*hero->data_hero(), weeps));
      if (!weeps) Beat(engine::kWhite, 1);
    }
    // The beat comes from Alarm and not from a timer of the button's own, so faces that weep at
    // the same time beat together.
    if (weeps) Beat(Alarm::ColorAt(Alarm::Beat()), 1 + Alarm::kSwell * Alarm::Beat());
  }

 private:
  void Beat(const Color& color, float size) {
    rim->SetColor(color);
    GetNode().SetLocalScale(Vec3(size));
  }

  Ref<engine::Image> face, rim;
  Ref<fight_ui_draggablebutton> button;
  bool weeps = false;
};
REGISTER_CLASS(fight_ui_draggablebutton_face);

// Lets the ring of a ready skill pulse between two colours.
class fight_ui_draggablebutton_outline_pingpong : public Component {
 public:
  FIELDS(Component, colorA, colorB);

  void Created() override { image = GetNode().Get<engine::Image>(); }
  void Frame() override {
    // Folds a saw from 0 to 2 into a rise and a fall: the share is 0 at 0 seconds, 0.5 at a third,
    // 1 at two thirds and 0 again at four thirds, where the next pulse begins.
    const double share = 1 - std::abs(std::fmod(Time::Now() * 1.5, 2) - 1);
    image->SetColor(engine::Lerp(colorA, colorB, static_cast<float>(share)));
  }

 private:
  Color colorA, colorB;
  Ref<engine::Image> image;
};
REGISTER_CLASS(fight_ui_draggablebutton_outline_pingpong);
