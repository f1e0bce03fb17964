#pragma once

#include "Data/Economy/Alchemy.h"
#include "Scenes/outgame/view/Countdown.h"
#include "User/Economy/Alchemy.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_global_tab;
namespace engine {
class Image;
class RectTransform;
class ScrollView;
struct Sprite;
class Text;
}  // namespace engine

// The pot, in which one currency becomes another. The window only shows; its two selectors melt and make.
class outgame_ui_window_alchemy : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_alchemy>& c);

  // The index or the name of a page; anything else keeps the one that is open.
  void Initialize(const Value& value) override;
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<ui_global_tab> tab;
  Ref<Node> obj_notice, tutorial_panel, tutorial_tab_making;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// What can go into the pot, and how full it is.
class outgame_ui_window_alchemy_melt : public Observer_MultiRefresher {
 public:
  // Eases the gauge to its level, with a line on its edge and a glow that is the brighter the fuller it is.
  class ImageFillLerper {
   public:
    ImageFillLerper(engine::Image* image_fill, engine::Image* image_fillLine, engine::Image* image_fillLineGrad);

    void Init(float fillAmount);
    void Lerp(float to);
    void Update(float deltaTime);

   private:
    enum class State { Normal, Lerping };
    static constexpr float gradMax = 0.7f, gradMin = 0.1f, gradPingPongAmount = 0.1f;

    float gradTarget() const;
    void LerpFillImage(float deltaTime);
    void FillLineFollowFill();
    void LerpFillImageAndLine(float deltaTime);
    void UpdateGradation();

    State state = State::Normal;
    Ref<engine::Image> image_fill, image_fillLine, image_fillLineGrad;
    float lerpTo = 0;
  };

  static void Describe(Class<outgame_ui_window_alchemy_melt>& c);

  void Created() override;
  void Enabled() override;
  void LateFrame() override;

  // What was just melted is seen to fall in.
  void ThrowIn(const engine::Sprite* picture, int units);

  PrefabPooler pooler, pooler_thrown;
  Ref<engine::ScrollView> scroll;
  Ref<Node> obj_melting, obj_notMelting, obj_liquid, tutorial_right;
  Ref<engine::Text> text_melting_number, text_melting_totalTime;
  Ref<engine::Image> image_fill, image_fillLine, image_fillLineGrad;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  static float GetFillAmount();

  bool isMelting = false;
  std::optional<ImageFillLerper> lerper;
  Countdown untilEmpty;
};

// What can be ladled out.
class outgame_ui_window_alchemy_making : public Component {
 public:
  static void Describe(Class<outgame_ui_window_alchemy_making>& c);

  void Enabled() override;

  PrefabPooler pooler;
};

// A row of either page. All of it is a button, which opens the page's selector if one unit is possible.
class AlchemyRow : public Observer_MultiRefresher_PrefabElement<data_alchemy_element> {
 public:
  static void Describe(Class<AlchemyRow>& c);

  Ref<Node> obj_unlocked, obj_locked;
  Ref<engine::Text> text_unlockInfo;

 protected:
  void Follow(const UserData::Alchemy::Source* rowSource);
  // Answers whether the row is unlocked.
  bool DrawLock();
  bool IsUsable() const { return source->isUnlocked() && myData()->number != 0; }
  void OpenUnless(UserData::Alchemy::ErrorType error, std::string_view selector) const;

  const UserData::Alchemy::Source* source = nullptr;
};

class outgame_ui_window_alchemy_melt_element : public AlchemyRow {
 public:
  static void Describe(Class<outgame_ui_window_alchemy_melt_element>& c);

  void OnClick();

  Ref<engine::Image> img_icon_own, img_icon_need;
  Ref<engine::Text> text_ownAmount, text_needAmount, text_resultAmount, text_all;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;
};

class outgame_ui_window_alchemy_making_element : public AlchemyRow {
 public:
  static void Describe(Class<outgame_ui_window_alchemy_making_element>& c);

  void OnClick();

  Ref<engine::Image> img_own_icon, img_target_icon;
  Ref<engine::Text> text_own_number, text_needNumber, text_within, text_buys;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  int cheapestBuy = 0;  // of what the row's currency buys
};
