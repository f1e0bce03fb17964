/*
 * Flies pictures of what was earned to the counters that show it, and keeps the amounts out of
 * those counters meanwhile. HoldBack books an amount with OnTheWay, Send queues a bunch in
 * `waiting`, and LateFrame moves what is in the air and, once no popup, advert or arrival stands
 * in the way, has Depart launch the queue. A landing picture releases its part of the booking, and
 * LandAll releases the rest when nothing is left to fly. The booking has to exist before the bunch
 * departs, since Depart drops bunches with nothing on the way.
 */
#include "Scenes/outgame/hud/outgame_ui_earnings.h"

#include <glm/geometric.hpp>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundSource.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/hud/outgame_ui_briefCounters.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "Utilities/AppServices.h"

using engine::Ease;
using engine::Eased;

namespace {

// The largest share of one kind, and the number that all kinds divide among them. A bunch with
// more starting places than its share may still get a picture for each place.
constexpr int kPictures = 8, kInTheAir = 12;

// D E G A and once more, an octave higher: in semitones from the A that is recorded. Few pictures end on the first A,
// and of many some share a note.
int NoteOf(int place, int count) {
  // Two pictures start at index 2 and ring -2 and 0; from four on the tune starts at its first
  // note. Of 16 pictures, places 0 and 1 both give index 0, and 15 gives index 7. `place` has to
  // lie below `count`.
  constexpr std::array<int, 8> kTune{-7, -5, -2, 0, 5, 7, 10, 12};
  constexpr int kNotes = kTune.size(), kToFirstA = 4;
  if (count > kNotes) return kTune[place * kNotes / count];
  return kTune[place + std::max(0, kToFirstA - count)];
}

std::vector<OnTheWay::Goal*> CountersOf(const Refresher& counted) {
  auto counters = outgame::Ui().GetNode().GetAllBelow<OnTheWay::Goal>();
  // A counter may return null here while it has no currency yet; it then matches nothing.
  std::erase_if(counters, [&](OnTheWay::Goal* counter) { return counter->Counted() != &counted; });
  return counters;
}

// None without a counter in sight. The last one lies on top.
Node* GoalOf(const Refresher& counted) {
  Node* goal = nullptr;
  for (OnTheWay::Goal* counter : CountersOf(counted)) {
    if (counter->Picture()) goal = counter->Picture();
  }
  return goal;
}

}  // namespace

DESCRIBE(outgame_ui_earnings, Component, prefab, brief, voice, sound_gold, sound_gem, sound_other);

// Before any counter is drawn for the first time.
void outgame_ui_earnings::Created() {
  luggage = OnTheWay::Unpack();
  for (const OnTheWay::Luggage& thing : luggage) {
    if (thing.counted) OnTheWay::Add(*thing.counted, thing.amount);
  }
}

void outgame_ui_earnings::SendLuggage() {
  constexpr float kApart = 150;
  // The row is centered on 0: three things start at -150, 0 and 150.
  float x = (1 - static_cast<float>(luggage.size())) * kApart / 2;
  // Emptying the list makes a second call send nothing, and lets LateFrame go on to land all. A
  // thing without a refresher still takes up its place in the row.
  for (const OnTheWay::Luggage& thing : std::exchange(luggage, {})) {
    if (thing.counted) Send(*thing.counted, thing.picture, {GetNode().ToWorld({x, 0, 0})});
    x += kApart;
  }
}

void outgame_ui_earnings::Send(Refresher& counted, const engine::Sprite* picture, std::vector<Vec3> from) {
  // One bunch per refresher at most, because Depart works out the pictures from all that is on the
  // way for it, not from a bunch's own amount.
  std::erase_if(waiting, [&](const Bunch& bunch) { return bunch.counted.Get() == &counted; });
  waiting.push_back({&counted, picture, std::move(from)});
}

bool outgame_ui_earnings::SendCoin(Vec3 from) {
  if (outgame::Ui().popup->HasAnyData()) return false;
  auto& gold = *User::userData->bigCurrency->gold();
  const Bunch coin{&gold.OnChanged, gold.myData->icon(), {from}, GoalOf(gold.OnChanged), 1};
  // Unlike Depart, this brings out no brief counter when there is none in sight.
  if (!coin.goal) return false;
  Launch(coin, 0, 1);
  // Launch was asked for one picture, so the last one is this coin. Without its refresher it
  // releases no booking as it lands, does not count as being brought, and rings the till instead
  // of a note.
  flying.back().counted = nullptr;
  return true;
}

bool outgame_ui_earnings::IsBringing() const {
  const auto isEarned = [](const Picture& picture) { return picture.counted; };
  // countedAt lies 0.45 seconds after the latest landing that counted, so this stays true a little
  // longer than the flight.
  return !waiting.empty() || Time::Now() < countedAt || std::ranges::any_of(flying, isEarned);
}

void outgame_ui_earnings::LateFrame() {
  const outgame_ui& ui = outgame::Ui();
  // This runs before the check for popups, so that what is already in the air flies on while the
  // next bunches are held back.
  std::erase_if(flying, [this](Picture& picture) { return Move(picture); });
  if (ui.popup->Shown() || ui.popup->HasNewData() || ui.advertise->Shown() || outgame::ins->IsArriving()) return;

  if (!waiting.empty()) Depart();
  // Luggage is booked in Created but leaves with SendLuggage; landing all before that would show
  // its amount too early.
  if (!flying.empty() || !luggage.empty()) return;
  OnTheWay::LandAll();
  if (brief->AreOut()) PutCountersAway();
}

void outgame_ui_earnings::PutCountersAway() {
  constexpr double kSecondsToRead = 0.9;
  // Together with the 0.45 seconds in countedAt, the counters stay for 1.35 seconds after the last
  // landing that counted.
  if (Time::Now() > countedAt + kSecondsToRead) brief->PutAway();
}

void outgame_ui_earnings::HoldBack(const RewardResult& reward) {
  UserData& user = *User::userData;
  const auto holdBack = [this](auto& held, double amount) { HoldBack(held.OnChanged, amount, held.number); };
  for (const auto& [row, amount] : reward.currency) {
    if (row) holdBack(*user.currency->Get_element(row), amount);
  }
  for (const auto& [row, amount] : reward.bigCurrency) {
    if (row) holdBack(*user.bigCurrency->Get_element(row), amount);
  }
  if (reward.stamina) HoldBack(user.stamina->OnChanged, *reward.stamina, user.stamina->number_additional);
}

// The counters still show what was held before. What has found no room, or was cooked at once, is not on its way.
void outgame_ui_earnings::HoldBack(Refresher& counted, double amount, double held) {
  // `held` is the total after the grant. If a counter shows 90, 100 are held and 4 are already on
  // the way, there is room for 6, so a reward of 10 books 6. Without any counter the whole amount
  // is booked.
  for (const OnTheWay::Goal* counter : CountersOf(counted)) {
    amount = std::min(amount, held - counter->Counts() - OnTheWay::Of(counted, held));
  }
  if (amount > 0) OnTheWay::Add(counted, amount);
}

// One kind after the other, so that eye and ear can follow each to its counter.
void outgame_ui_earnings::Depart() {
  std::vector<Bunch> leaving = std::exchange(waiting, {});
  // Dropped before the shares are worked out, so that those which do leave divide the pictures
  // among them.
  std::erase_if(leaving, [](const Bunch& bunch) { return !bunch.counted || OnTheWay::Of(*bunch.counted, 1) == 0; });
  // One kind gets 8 pictures, three kinds get 4 each, and 13 kinds still get 1 each. The inner
  // maximum keeps an empty list from dividing by zero.
  const int each = std::clamp(kInTheAir / std::max(1, static_cast<int>(leaving.size())), 1, kPictures);
  int all = 0;
  for (Bunch& bunch : leaving) {
    bunch.goal = GoalOf(*bunch.counted);
    if (!bunch.goal) bunch.goal = brief->BringOut(*bunch.counted);
    const int pictures = std::max(each, static_cast<int>(bunch.from.size()));
    // Without a goal the bunch gets no pictures and takes no note of the tune; the loop below
    // lands it at once.
    bunch.count = bunch.goal ? std::max(1, static_cast<int>(OnTheWay::Of(*bunch.counted, pictures))) : 0;
    all += bunch.count;
  }
  // A second pass, because Launch needs the sum of all counts. With counts of 4 and 3, the second
  // bunch starts at place 4 of 7.
  for (int before = 0; const Bunch& bunch : leaving) {
    bunch.count > 0 ? Launch(bunch, before, all) : OnTheWay::Land(*bunch.counted);
    before += bunch.count;
  }
}

void outgame_ui_earnings::Launch(const Bunch& bunch, int before, int all) {
  constexpr float kSecondsApart = 0.065f, kSecondsForAll = 0.8f, kBurst = 0.16f, kBend = 0.72f, kBendOfOne = 0.16f;
  const int count = bunch.count;
  // Ten pictures leave 0.065 seconds apart; 16 leave 0.05 apart, so that the last one still starts
  // within 0.8 seconds.
  const float apart = std::min(kSecondsApart, kSecondsForAll / static_cast<float>(all));
  for (int i = 0; i < count; ++i) {
    // The starting places are used in turn. There has to be at least one, as the modulo divides by
    // their number.
    const Vec3 from = bunch.from[i % bunch.from.size()];
    const float way = glm::length(Vec2(bunch.goal->WorldPosition() - from));
    // Spreads the burst evenly around a circle, turned by 0.3 of a step: four pictures leave at
    // 27, 117, 207 and 297 degrees.
    const float around = 2 * engine::kPi * (static_cast<float>(i) + 0.3f) / static_cast<float>(count);
    const Vec3 burst = count == 1 ? Vec3(0) : Vec3(std::cos(around), std::sin(around), 0) * way * kBurst;
    Node& picture = Obtain();
    picture.Get<engine::Image>()->SetSprite(bunch.picture);
    picture.SetLocalScale(Vec3(0));
    picture.SetActive(true);
    // The delay is a negative time: place 5 at 0.065 seconds apart starts at -0.325.
    flying.push_back({.node = &picture,
                      .goal = bunch.goal,
                      .counted = bunch.counted,
                      .from = from,
                      .burst = burst,
                      .bend = count == 1 ? kBendOfOne : kBend,
                      .time = -apart * static_cast<float>(before + i),
                      .note = NoteOf(before + i, all),
                      .isLast = before + i == all - 1});
  }
}

// Whether it has arrived.
bool outgame_ui_earnings::Move(Picture& picture) {
  constexpr float kSeconds = 0.5f, kBurstShare = 0.3f;
  picture.time += Time::UnscaledDelta();
  const float progress = std::max(picture.time, 0.f) / kSeconds;
  // A goal that has gone or been hidden ends the flight early, so that the amount is released and
  // not stuck in the air.
  if (progress >= 1 || !picture.goal || !picture.goal->IsActive()) {
    Land(picture);
    return true;
  }
  // The burst is spent in the first 0.15 seconds. The approach is squared to gather speed: at half
  // the time a quarter of the way is done.
  const float out = Eased(Ease::OutQuad, std::min(progress / kBurstShare, 1.f)), in = progress * progress;
  // The goal is read anew each frame, so the picture follows a counter that moves.
  const Vec3 from = picture.from, to = picture.goal->WorldPosition();
  // The way turned by a right angle and scaled by a factor that is 0 at both ends and at most 0.25
  // between them; a bend of 0.72 leads at most 0.18 of the way aside.
  const Vec3 side = Vec3(from.y - to.y, to.x - from.x, 0) * picture.bend * in * (1 - in);
  picture.node->SetWorldPosition(engine::Lerp(from + picture.burst * out, to, in) + side);
  // Scale 0 hides a picture that still waits for its turn.
  picture.node->SetLocalScale(Vec3(progress == 0 ? 0 : engine::Lerp(0.4f, 1.f, out) * engine::Lerp(1.f, 0.6f, in)));
  return false;
}

void outgame_ui_earnings::Land(Picture& picture) {
  constexpr double kSecondsToCount = 0.45;
  picture.node->SetActive(false);
  // Comes before the check of the goal, because the amount has to be released even when nobody
  // sees it arrive.
  if (picture.counted) {
    OnTheWay::Land(*picture.counted);
    countedAt = Time::Now() + kSecondsToCount;
  }
  if (!picture.goal || !picture.goal->IsActive()) return;  // It was left behind, and nobody sees it arrive.
  Swell(*picture.goal);
  Ring(picture);
}

void outgame_ui_earnings::Ring(const Picture& picture) const {
  constexpr float kVolume = 0.7f;
  if (!picture.counted) {
    if (Main::ins()->options->sound_cook()) AppServices::Play_SFX("outgame/sfx_coin");
    return;
  }
  UserData& user = *User::userData;
  const Refresher* counted = picture.counted.Get();
  const bool isGold = counted == &user.bigCurrency->gold()->OnChanged,
             isGem = counted == &user.currency->gem()->OnChanged;
  // Turns semitones into a pitch factor: 12 doubles the pitch, and -7 gives about 0.67.
  voice->PlayOneShot(isGold  ? sound_gold
                     : isGem ? sound_gem
                             : sound_other,
                     picture.isLast ? 1 : kVolume, engine::SoundSource::Pace::Steady,
                     std::exp2(static_cast<float>(picture.note) / 12));
}

void outgame_ui_earnings::Swell(Node& picture) {
  constexpr float kScale = 1.2f, kSeconds = 0.15f;
  // A tween left from the previous arrival would go on changing the scale set here.
  engine::Tween::StopAll(picture);
  picture.SetLocalScale(Vec3(kScale));
  engine::Tween::Scale(picture, 1, kSeconds).IgnoreTimeScale();
}

Node& outgame_ui_earnings::Obtain() {
  for (Node* picture : pool) {
    // Land frees a picture by switching it off. Launch has to activate the one it gets before it
    // asks for the next, or it would get the same one twice.
    if (!picture->IsActiveSelf()) return *picture;
  }
  return *pool.emplace_back(&prefab->Instantiate(GetNode(), Template::Start::Asleep));
}

// Drops all pictures, waiting bunches and luggage, and then lands every booking, so that no
// counter goes on leaving out an amount that nothing will bring.
void outgame_ui_earnings::Disabled() {
  for (const Picture& picture : std::exchange(flying, {})) {
    if (picture.node) picture.node->SetActive(false);
  }
  waiting.clear();
  luggage.clear();
  brief->PutAway();
  OnTheWay::LandAll();
}
