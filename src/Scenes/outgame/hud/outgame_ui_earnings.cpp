#include "Scenes/outgame/hud/outgame_ui_earnings.h"

#include <glm/geometric.hpp>

#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/OnTheWay.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "Utilities/AppServices.h"

using engine::Ease;
using engine::Eased;

DESCRIBE(outgame_ui_earnings, Component, prefab);

void outgame_ui_earnings::Send(Refresher& counted, const engine::Sprite* picture, Vec3 from) {
  std::erase_if(waiting, [&](const Bunch& bunch) { return bunch.counted.Get() == &counted; });
  waiting.push_back({&counted, picture, from});
}

void outgame_ui_earnings::SendCoin(Vec3 from) {
  constexpr double kSecondsApart = 0.25;
  if (outgame::Ui().popup->HasAnyData() || Time::Now() - lastCoin < kSecondsApart) return;
  lastCoin = Time::Now();
  auto& gold = *User::userData->bigCurrency->gold();
  const size_t before = flying.size();
  Depart({&gold.OnChanged, gold.myData->icon(), from}, 1);
  if (flying.size() > before) flying.back().counted = nullptr;  // What others bring is still on its way.
}

void outgame_ui_earnings::LateFrame() {
  constexpr size_t kPictures = 8, kInTheAir = 24;
  const outgame_ui_popup& popup = *outgame::Ui().popup;
  std::erase_if(flying, [this](Picture& picture) { return Move(picture); });
  if (popup.Shown() || popup.HasNewData() || outgame::Ui().isPlaying) return;  // the intro hides the counters

  const size_t kinds = std::max<size_t>(waiting.size(), 1);
  for (const Bunch& bunch : std::exchange(waiting, {}))
    Depart(bunch, static_cast<int>(std::clamp<size_t>(kInTheAir / kinds, 1, kPictures)));
  if (flying.empty()) OnTheWay::LandAll();
}

void outgame_ui_earnings::HoldBack(const RewardResult& reward) {
  UserData& user = *User::userData;
  for (const auto& [row, amount] : reward.currency) {
    if (row) OnTheWay::Add(user.currency->Get_element(row)->OnChanged, amount);
  }
  for (const auto& [row, amount] : reward.bigCurrency) {
    if (row) OnTheWay::Add(user.bigCurrency->Get_element(row)->OnChanged, amount);
  }
  if (reward.stamina) OnTheWay::Add(user.stamina->OnChanged, *reward.stamina);
}

void outgame_ui_earnings::Depart(const Bunch& bunch, int count) {
  constexpr float kSecondsApart = 0.04f, kBurst = 0.16f, kBend = 0.72f, kBendOfOne = 0.16f;
  if (!bunch.counted) return;
  Node* goal = nullptr;  // the last one lies on top
  for (OnTheWay::Goal* counter : outgame::Ui().GetNode().GetAllBelow<OnTheWay::Goal>()) {
    if (counter->Counted() == bunch.counted.Get() && counter->Picture()) goal = counter->Picture();
  }
  if (!goal) return OnTheWay::Land(*bunch.counted);

  const float way = glm::length(Vec2(goal->WorldPosition() - bunch.from));
  for (int i = 0; i < count; ++i) {
    const float around = 2 * engine::kPi * (static_cast<float>(i) + 0.3f) / static_cast<float>(count);
    const Vec3 burst = count == 1 ? Vec3(0) : Vec3(std::cos(around), std::sin(around), 0) * way * kBurst;
    Node& picture = Obtain();
    picture.Get<engine::Image>()->SetSprite(bunch.picture);
    picture.SetLocalScale(Vec3(0));
    picture.SetActive(true);
    flying.push_back({&picture, goal, bunch.counted, bunch.from, burst, count == 1 ? kBendOfOne : kBend,
                      -kSecondsApart * static_cast<float>(i)});
  }
}

// Whether it has arrived.
bool outgame_ui_earnings::Move(Picture& picture) {
  constexpr float kSeconds = 0.5f, kBurstShare = 0.3f;
  picture.time += Time::UnscaledDelta();
  const float progress = std::max(picture.time, 0.f) / kSeconds;
  if (progress >= 1 || !picture.goal || !picture.goal->IsActive()) {
    Land(picture);
    return true;
  }
  const float out = Eased(Ease::OutQuad, std::min(progress / kBurstShare, 1.f)), in = progress * progress;
  const Vec3 from = picture.from, to = picture.goal->WorldPosition();
  const Vec3 side = Vec3(from.y - to.y, to.x - from.x, 0) * picture.bend * in * (1 - in);
  picture.node->SetWorldPosition(engine::Lerp(from + picture.burst * out, to, in) + side);
  picture.node->SetLocalScale(Vec3(progress == 0 ? 0 : engine::Lerp(0.4f, 1.f, out) * engine::Lerp(1.f, 0.6f, in)));
  return false;
}

void outgame_ui_earnings::Land(Picture& picture) {
  picture.node->SetActive(false);
  if (picture.counted) OnTheWay::Land(*picture.counted);
  if (picture.goal) Swell(*picture.goal);
}

void outgame_ui_earnings::Swell(Node& picture) {
  constexpr float kScale = 1.2f, kSeconds = 0.15f;
  engine::Tween::StopAll(picture);
  picture.SetLocalScale(Vec3(kScale));
  engine::Tween::Scale(picture, 1, kSeconds).IgnoreTimeScale();
}

Node& outgame_ui_earnings::Obtain() {
  for (Node* picture : pool) {
    if (!picture->IsActiveSelf()) return *picture;
  }
  return *pool.emplace_back(&prefab->Instantiate(GetNode(), Template::Start::Asleep));
}

void outgame_ui_earnings::Disabled() {
  for (const Picture& picture : std::exchange(flying, {})) {
    if (picture.node) picture.node->SetActive(false);
  }
  waiting.clear();
  OnTheWay::LandAll();
}
