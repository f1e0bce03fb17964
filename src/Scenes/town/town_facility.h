#pragma once

#include <string_view>

#include "Data/Economy/Skin.h"
#include "Scenes/town/town_skin.h"
#include "User/Town/GridPosWidth.h"
#include "Utilities/Notification/Observer.h"

class KervoAnimationHelper;
class town_facility_element;

namespace engine {
class Animator;
}

class town_skin_facility : public town_skin {
 public:
  static void Describe(Class<town_skin_facility>& c);

  Ref<Node> balloonPivot;
};

// A kitchen with its cook. While anything is on sale the pots steam, and now and then the cook shows off.
class town_skin_facility_cook : public town_skin_facility {
 public:
  enum class State { idle, cooking };

  static constexpr float TIME_RANDOM_ANIM_MIN = 10, TIME_RANDOM_ANIM_MAX = 20;

  static void Describe(Class<town_skin_facility_cook>& c);

  void Initialize(town& townRoot) override;
  void Set_State(State next);

  void Enabled() override;
  void Disabled() override;
  void LateFrame() override;

  State state = State::idle;
  Ref<engine::Animator> animator;
  Ref<KervoAnimationHelper> animationHelper;

 private:
  void ShowState();

  bool stateInitialized = false;
  float time_randomAnimation = 0;
};

// Hangs over a facility, at the place that its look names.
class town_ui_facility_balloon : public Component {
 public:
  static void Describe(Class<town_ui_facility_balloon>& c);

  void AttatchToPivotPos();
  void Activate();
  void Deactivate();

  void Frame() override;

  Ref<town_facility_element> parent;

 private:
  const Node* balloonPivotPos() const;
};

class town_ui_facility_balloon_cook : public town_ui_facility_balloon {
 public:
  enum class CookState { ZZZ, CookReady };

  static void Describe(Class<town_ui_facility_balloon_cook>& c);

  void SetState(CookState state);

  Ref<Node> cookReadyRoot, zzzRoot;
};

// A fixed place of the town, which shows the look that the player chose for it. Its node is named like its skin type.
class town_facility_element : public Observer_MultiRefresher_NeedInitialize {
 public:
  static void Describe(Class<town_facility_element>& c);

  void Initialize(town& townRoot);
  virtual std::string_view skinType() const = 0;
  virtual void SetSkin(const data_skin_element_facility* skinData, bool popup);
  virtual void OnClick() = 0;

  void Enabled() override;

  const data_skin_element_facility* skin = nullptr;
  Ref<town_skin_facility> prefab_skin;

 protected:
  void OnChanged() override;

  Ref<town> root;
};

// The kitchen in the middle of the street. A tap opens the food view, and while its pots are empty a balloon says
// whether something could be cooked.
class town_facility_cook : public town_facility_element {
 public:
  static constexpr float ACTUAL_WIDTH = 5.5f;
  static const GridPosWidth GRID_POS_WIDTH;

  static void Describe(Class<town_facility_cook>& c);

  std::string_view skinType() const override { return "cook"; }
  void OnClick() override;

  Ref<town_ui_facility_balloon_cook> balloon;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class town_facility : public Component {
 public:
  static void Describe(Class<town_facility>& c);

  void Initialize(town& townRoot);
  // Shows and stores it.
  void ChangeSkin(const data_skin_element_facility* skin);
  bool isCurrentSkin(const data_skin_element_facility* skin) const;
  void OnTownStateChanged();

  // Throws for a type that the town has no place for.
  town_facility_element* Element(std::string_view skinType) const;

 private:
  Ref<town> root;
};
