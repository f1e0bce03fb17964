#pragma once

#include <vector>

#include "Scenes/widgets/OnTheWay.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_briefCounters;
struct RewardResult;
namespace engine {
struct SoundClip;
class SoundSource;
struct Sprite;
}  // namespace engine

// What is earned flies home: pictures burst out of the place where the player saw it, and fly to the counter that keeps
// it, where each rings the next note of a rising tune. Nobody waits for them. They wait themselves, until the last
// popup has gone, and then all fly together; whatever opens meanwhile covers them.
class outgame_ui_earnings : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;  // before the counters draw what has just been earned

  static void Describe(Class<outgame_ui_earnings>& c);

  // The counters leave it out until it has flown. Called before its popup is added, in the frame of the grant.
  void HoldBack(const RewardResult& reward);
  // `counted` fires when the amount changes. What has found no room does not fly. Its pictures leave one place after
  // the other.
  void Send(Refresher& counted, const engine::Sprite* picture, std::vector<Vec3> from);
  // What the player brings from another scene flies out of the middle, where he saw it last.
  void SendLuggage();
  // A single coin for a dish that has been sold; the till rings as it lands. False when there is none to be seen.
  bool SendCoin(Vec3 from);
  // From Send until the eye has followed the counters to their new amounts.
  bool IsBringing() const;
  // What a counter's picture does as more arrives.
  static void Swell(Node& picture);

  void Created() override;
  void LateFrame() override;
  void Disabled() override;

  const Template* prefab = nullptr;     // one picture
  Ref<outgame_ui_briefCounters> brief;  // for what no counter in sight keeps
  Ref<engine::SoundSource> voice;
  const engine::SoundClip *sound_gold = nullptr, *sound_gem = nullptr, *sound_other = nullptr;  // an A each

 private:
  struct Bunch {
    Ref<Refresher> counted;
    const engine::Sprite* picture;
    std::vector<Vec3> from;
    Node* goal = nullptr;  // of the frame in which they leave
    int count = 0;         // of its pictures
  };
  struct Picture {
    Ref<Node> node, goal;
    Ref<Refresher> counted;  // none for a sale's coin: what others bring is still on its way
    Vec3 from, burst;
    float bend, time;  // below 0 while it waits for those before it
    int note;          // in semitones
    bool isLast;
  };

  void HoldBack(Refresher& counted, double amount, double held);
  void Depart();
  void PutCountersAway();
  // `before` it others leave, and `all` are one tune.
  void Launch(const Bunch& bunch, int before, int all);
  bool Move(Picture& picture);
  void Land(Picture& picture);
  void Ring(const Picture& picture) const;
  Node& Obtain();

  std::vector<Bunch> waiting;
  std::vector<Picture> flying;
  std::vector<OnTheWay::Luggage> luggage;
  std::vector<Ref<Node>> pool;
  double countedAt = 0;
};
