#pragma once

#include <string>
#include <vector>

#include "Data/Rows.h"
#include "Engine/Input/Pointer.h"
#include "Scenes/outgame/popup/outgame_ui_popup.h"

namespace engine {
class Image;
class ScrollView;
class Skeleton;
class Text;
}  // namespace engine

// A popup that presents something in the light (prefabs/widgets/popup/show); a tap anywhere goes on.
// Its entrance and its sound play at every showing, also when one of the same kind has just been closed.
class outgame_ui_popup_show : public outgame_ui_popup_element, public engine::PressListener {
 public:
  static void Describe(Class<outgame_ui_popup_show>& c);

  void Initialize(const Value& value) final;
  void PointerClick(const engine::PointerEvent&) override;

  Ref<Node> stage;  // all that makes an entrance
  std::string sound;
  Ref<engine::ScrollView> list;  // if any: as large as its cells, up to its maxSize, and from there on it scrolls
  std::vector<Ref<engine::Skeleton>> friends;  // places for heroes who cheer

 protected:
  // Runs while the stage is hidden.
  virtual void Fill(const Value& value) = 0;
  // Gives the friends' places to these; a place for which there is nobody stays empty.
  void InviteFriends(const HeroList& heroes);
  // Those who have joined, the usual party first.
  static HeroList AtHome();

 private:
  std::string Problem() const;
  void FitList();
};

// The same for one kind of record of popup_data.h.
template <class Record>
class outgame_ui_popup_showOf : public outgame_ui_popup_show {
 public:
  using InitData = Record;

 protected:
  virtual void Draw(const InitData& initData) = 0;

 private:
  void Fill(const Value& value) final {
    if (const auto* initData = value.As<InitData>()) Draw(*initData);
  }
};
