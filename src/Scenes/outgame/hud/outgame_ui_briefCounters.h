#pragma once

#include "Scenes/widgets/ui_counters.h"

// What is earned has to land somewhere: for a currency that no counter in sight keeps, one comes out below the top bar,
// or left of it where a window's or a dish's name stands there. It goes once the eye has followed it to its new amount.
class outgame_ui_briefCounters : public Component {
 public:
  static constexpr int kMost = 6;

  static void Describe(Class<outgame_ui_briefCounters>& c);

  // The picture to fly to; none when all are out, or for what is no currency.
  Node* BringOut(const Refresher& counted);
  bool AreOut() const { return out > 0; }
  void PutAway();

  void Created() override;

  const Template* prefab = nullptr;  // one of them
  Vec2 shiftBesideBar{};

 private:
  void ChoosePlace();
  CurrencyCounter& Obtain();

  Vec2 place{};
  int out = 0;  // the first of the children
};

// Of whichever kind the currency is.
class ui_briefCounter : public CurrencyCounter {
 public:
  static void Describe(Class<ui_briefCounter>& c);

 protected:
  std::optional<Holding> Read() const override;
};
