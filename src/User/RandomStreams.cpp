/*
 * Keeps a separate random sequence per purpose, so that draws for one don't shift the results of
 * another. A stream is saved as its last key alone: a draw builds a generator from that key and
 * stores the key it ends on. Single streams get their keys at initialization, while collection
 * boxes are seeded from the player's id and must be initialized before they are looked up.
 */
#include "User/RandomStreams.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/SavedRanges.h"
#include "Utilities/Math/DRandom.h"
#include "Utilities/Text/Base36Converter.h"

namespace {

// In the order of their seeds.
constexpr std::array<std::string_view, 4> kBoxes{"s1", "s2", "weapon", "s3"};

bool IsKnownBox(std::string_view name) { return std::ranges::find(kBoxes, name) != kBoxes.end(); }

void ReportUnseeded(std::string_view boxName) {
  engine::LogError("시드값 설정이 적용되지 않은 콜렉션 박스키입니다 : ", boxName);
}

// An id that begins with 12 ASCII letters or digits is read as a base-36 number from those 12.
// That stays below 36^12, about 4.7e18, and fits int64_t with room for the increments per box,
// while a 13th digit could overflow it.
int64_t SeedOf(std::string_view uid) {
  constexpr size_t kDigits = 12;
  const std::string_view head = uid.substr(0, kDigits);
  const auto isDigit = [](unsigned char c) { return c < 128 && std::isalnum(c); };
  if (head.size() == kDigits && std::ranges::all_of(head, isDigit)) return Base36Converter::Decode(head);

  // Any other id is hashed (FNV-1a), the same on every device.
  uint32_t hash = 2166136261u;
  // Takes in the whole id, not just its head. The unsigned product wraps at 32 bits, which the
  // hash relies on.
  for (const unsigned char c : uid) hash = (hash ^ c) * 16777619u;
  return hash;
}

}  // namespace

void UserData::Random::Element::Describe(engine::Class<Element>& c) {
  c.Field("_lastKey", &Element::_lastKey).Range(0, saved::kRandomKey);
}

int64_t UserData::Random::Element::lastKey() {
  // A key is made up only where none is saved; otherwise the sequence goes on from where it
  // stopped.
  if (!_lastKey) _lastKey = DRandom().last;
  return *_lastKey;
}

// Moves the stream on by one step without handing out a value.
void UserData::Random::Element::SetNext() { _lastKey = DRandom(lastKey()).Next(); }

double UserData::Random::Element::NextDouble() {
  DRandom generator(lastKey());
  const double draw = generator.NextDouble();
  // Without storing the key, the next call would repeat the same draw.
  _lastKey = generator.last;
  return draw;
}

void UserData::Random::Describe(engine::Class<Random>& c) {
  MEMBERS(gacha_normal, gacha_heroBonus, gacha_free, stage_reward_bonus, fishing, mining_worldEffect, mining_floorStyle,
          mining_reward, package_newHeroSkin, pet, collectionBox);
}

void UserData::Random::initialize(UserData* owner) {
  root = owner;
  // Called for its side effect: a stream without a key gets one now rather than at its first draw.
  for (Element* stream : SingleStreams()) stream->lastKey();
}

std::array<UserData::Random::Element*, 9> UserData::Random::SingleStreams() {
  return {&gacha_normal,       &gacha_heroBonus,   &gacha_free,    &stage_reward_bonus, &fishing,
          &mining_worldEffect, &mining_floorStyle, &mining_reward, &package_newHeroSkin};
}

void UserData::Random::InitializeCollectionBox(std::string_view uid) {
  int64_t seed = SeedOf(uid);
  for (const std::string_view box : kBoxes) {
    if (!collectionBox.Contains(box)) collectionBox[box].Set_lastKey(DRandom::SanitizeLast(seed));
    // Counts on even when a box already exists, so a box's seed depends on its place in the list
    // alone: s1 gets the seed, s2 one more, weapon two more and s3 three more. Reordering the list
    // would change the sequences of boxes not yet created.
    ++seed;
  }
}

UserData::Random::Element* UserData::Random::Get_CollectionBox(std::string_view boxName) {
  Element* stream = collectionBox.Find(boxName);
  // A known box without a stream returns null without an error line, so the caller has to expect
  // null.
  if (!stream && !IsKnownBox(boxName)) ReportUnseeded(boxName);
  return stream;
}

void UserData::Random::Set_CollectionBoxLastKey(std::string_view boxName, int64_t lastKey) {
  if (!IsKnownBox(boxName)) ReportUnseeded(boxName);
  Element* stream = collectionBox.Find(boxName);
  // Doesn't create a missing stream: even a known box is reported here if it has not been
  // initialized, and the key is dropped.
  if (!stream) return ReportUnseeded(boxName);
  stream->Set_lastKey(lastKey);
}
