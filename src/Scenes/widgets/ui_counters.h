#pragma once

#include <string>

#include "Scenes/widgets/OnTheWay.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Text;
struct Sprite;
}  // namespace engine

// One frame of a number that rolls to its new value.
double RollTowards(double now, double target);
// In a pocket: white, or red when there is no room for more.
Color AmountColor(bool isMax);

// What the player holds of the currency `currencyCode`. One that comes into sight shows the amount at once.
class CurrencyCounter : public Observer, public OnTheWay::Goal {
 public:
  static void Describe(Class<CurrencyCounter>& c);

  Refresher* refresher() override;
  Refresher* Counted() override { return refresher(); }
  Node* Picture() override;
  double Counts() const override { return Arrived(); }
  void Set_Text(bool isMax);

  void Enabled() override;
  void LateFrame() override;

  std::string currencyCode;
  bool bigNum = false, withMaxValue = false, withLerp = true;
  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_number;

 protected:
  struct Holding {
    Refresher* onChanged;
    const engine::Sprite* icon;
    double amount, maxValue;
  };

  // None when the code names no row.
  virtual std::optional<Holding> Read() const = 0;
  void OnChanged() override;

 private:
  double Arrived() const { return target - onTheWay; }

  double target = 0, onTheWay = 0, now = 0, maxValue = 0;
};

class ui_curNumPair : public CurrencyCounter {
 public:
  static void Describe(Class<ui_curNumPair>& c);

 protected:
  std::optional<Holding> Read() const override;
};

// For gold, ether and shards.
class ui_curBigNumPair : public CurrencyCounter {
 public:
  static void Describe(Class<ui_curBigNumPair>& c);

 protected:
  std::optional<Holding> Read() const override;
};

// The stamina, and the most that comes back by itself.
class ui_stamina : public Observer_MultiRefresher {
 public:
  static void Describe(Class<ui_stamina>& c);

  Ref<engine::Text> text_number;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// The additional stamina: all that is earned goes there.
class ui_stamina_add : public ui_stamina, public OnTheWay::Goal {
 public:
  static void Describe(Class<ui_stamina_add>& c);

  Refresher* Counted() override;
  Node* Picture() override { return icon; }
  double Counts() const override { return additional; }

  Ref<Node> obj_whileAny, icon;  // if set, the first is hidden while there is none

 protected:
  void OnChanged() override;

 private:
  int additional = 0;
};

// The monsters' power, in the colour that says how it stands against the heroes'.
class ui_monsterCombatPower : public Component {
 public:
  static void Describe(Class<ui_monsterCombatPower>& c);

  void Draw(int monsterLv, float heroCombatPower) { Draw(monsterLv, heroCombatPower, *text_monsterCP, *img_monsterCp); }
  static void Draw(int monsterLv, float heroCombatPower, engine::Text& text, engine::Image& image);

  Ref<engine::Image> img_monsterCp;
  Ref<engine::Text> text_monsterCP;
};
