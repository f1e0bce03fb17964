/*
 * Keeps a fixed set of bubbles rising and uses them again and again. The mover makes them once, on
 * the first frame in which the parent has a height, and from then on moves each one every frame. A
 * bubble that passes the top starts again from the bottom with a new size and a new place across.
 * The area they move in is measured once, when they are made.
 */
#include <cmath>
#include <vector>

#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Utilities/Layout/Extensions_Rect.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_window_alchemy_bubble : public Component {
 public:
  FIELDS(Component, bubbleImage, sizeMin, sizeMax);

  void Created() override { RollNewSize(); }
  void RollNewSize() { bubbleImage->GetRectTransform().SetSizeDelta(Vec2(engine::Random::Range(sizeMin, sizeMax))); }

  Ref<engine::Image> bubbleImage;
  float sizeMin = 0, sizeMax = 0;
};
REGISTER_CLASS(outgame_ui_window_alchemy_bubble);

// Keeps bubbles rising through the pot. They are anchored at the lower left corner of their parent.
class outgame_ui_window_alchemy_bubbleMover : public Component {
 public:
  FIELDS(Component, bubbleSmallPrefab, bubbleBigPrefab, bubbleSmallCount, bubbleBigCount, bubbleParentRect);

  int TotalBubbles() const { return bubbleSmallCount + bubbleBigCount; }

  void Frame() override {
    if (bubbles.empty()) MakeBubbles();
    for (Bubble& each : bubbles) each.Update(Time::Delta());
  }

  const Template *bubbleSmallPrefab = nullptr, *bubbleBigPrefab = nullptr;
  int bubbleSmallCount = 0, bubbleBigCount = 0;
  Ref<engine::RectTransform> bubbleParentRect;

 private:
  struct Bubble {
    // bubbleSize is read through Place(), which uses the bubble member, so bubble has to stay
    // declared before bubbleSize.
    Bubble(const Rect& range, outgame_ui_window_alchemy_bubble* bubble, Vec2 start)
        : bubbleRangeRect(range), bubble(bubble), bubbleSize(Place().Size().x), initialPos(start) {
      Place().SetAnchoredPosition(start);
    }

    engine::RectTransform& Place() const { return bubble->bubbleImage->GetRectTransform(); }

    void Update(float deltaTime) {
      const float height = bubbleRangeRect.Size().y;
      // A bubble made 50 wide climbs 10 units a second, so those made bigger are faster.
      const float y = Place().AnchoredPosition().y + bubbleSize * deltaTime / 5;
      if (y >= height) {
        bubble->RollNewSize();
        initialPos.x = Extensions_Rect::RandomInsideRect(bubbleRangeRect).x;
      }
      // The sway of 2 to either side is added to initialPos.x and not to the current x, so it
      // doesn't build up. fmod wraps the rise: with a height of 300, 301 becomes 1.
      Place().SetAnchoredPosition({initialPos.x + 2 * static_cast<float>(std::sin(Time::Now())), std::fmod(y, height)});
    }

    Rect bubbleRangeRect;
    Ref<outgame_ui_window_alchemy_bubble> bubble;
    float bubbleSize;  // as it was made, which sets its speed for good
    Vec2 initialPos;
  };

  // Not before the parent is laid out and has a height.
  void MakeBubbles() {
    const Vec2 size = bubbleParentRect->Size();
    // Frame tries again as long as the list is empty. A height of 0 would also leave fmod in
    // Update without a valid result.
    if (size.y <= 0) return;
    const Rect range{0, 0, size.x, size.y};
    for (int made = 0; made < TotalBubbles(); ++made) {
      // With 5 small and 2 big, numbers 0 to 4 are small and 5 and 6 are big.
      const Template* prefab = made < bubbleSmallCount ? bubbleSmallPrefab : bubbleBigPrefab;
      Node& copy = prefab->Instantiate(bubbleParentRect->GetNode());
      bubbles.emplace_back(range, copy.Get<outgame_ui_window_alchemy_bubble>(),
                           Extensions_Rect::RandomInsideRect(range));
    }
  }

  std::vector<Bubble> bubbles;
};
REGISTER_CLASS(outgame_ui_window_alchemy_bubbleMover);
