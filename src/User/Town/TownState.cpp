/*
 * Keeps saved town layouts in numbered slots and converts between the town and its text. Saving
 * writes the town as JSON and zips it; loading takes the reverse way through Unpack and then
 * ReadLayout, which builds a Town without touching the player's. Packing and unpacking report
 * failure as an empty string, reading as null.
 */
#include "User/Town/TownState.h"

#include <algorithm>
#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Town/Town.h"
#include "User/UserServices.h"
#include "Utilities/Encoding/KervoGZipHelper.h"
#include "Utilities/Time/UnixTime.h"

using TownState = UserData::TownState;

namespace {

void CheckSlot(int index) {
  if (index < 0 || index >= TownState::MAX_SLOTS)
    throw std::out_of_range(engine::Concat("Town State of index ", index, " NOT exists!"));
}

}  // namespace

void TownState::Element::Meta::Describe(engine::Class<Meta>& c) {
  MEMBERS(name);
  c.Field("savedTime", &Meta::savedTime).AsNumber();
}

void TownState::Element::Describe(engine::Class<Element>& c) { MEMBERS(townStateZipped, meta); }

void TownState::Describe(engine::Class<TownState>& c) { MEMBERS(townStateElements); }

void TownState::initialize(UserData* owner) {
  Child::initialize(owner);
  // The slot check compares with MAX_SLOTS alone, so the list must be at least that long. New
  // slots are null, meaning empty; a longer list is not cut.
  if (townStateElements.size() < MAX_SLOTS) townStateElements.resize(MAX_SLOTS);
}

const TownState::Element* TownState::GetTownStateElem(int index) const {
  CheckSlot(index);
  return townStateElements[index].get();
}

bool TownState::SaveCurrentTownState(int index) {
  CheckSlot(index);
  // Packed before the slot is touched, so a failure keeps the earlier save.
  std::string layout = GetCurrentTownStateAsZippedString();
  if (layout.empty()) {
    engine::LogError("Town state string is null!!");
    return false;
  }

  const int64_t now = UnixTime::GetUnixTimestampMillis(UserServices::Get().serverNow());
  // A new element replaces the old one, so its name is not carried over.
  townStateElements[index] = std::make_unique<Element>(Element{std::move(layout), {.savedTime = now}});
  onChanged.Invoke();
  return true;
}

bool TownState::HoldsCurrentTown() const {
  // The town is packed once, and the packed texts are compared, not the layouts themselves.
  return std::ranges::any_of(townStateElements, [town = GetCurrentTownStateAsZippedString()](const auto& kept) {
    return kept && kept->townStateZipped == town;
  });
}

std::string TownState::GetCurrentTownStateAsZippedString() const try {
  return KervoGZipHelper::ZipToString(engine::WriteJson(*root->town).ToString()).value_or("");
} catch (...) {
  engine::LogException("writing the town layout");
  return {};
}

std::string TownState::Unpack(std::string_view townStateZipped) {
  // The limit applies to the packed text and is also passed on for the unpacked one.
  if (townStateZipped.size() > kMaxLayoutBytes) return {};
  return KervoGZipHelper::UnzipFromString(townStateZipped, kMaxLayoutBytes).value_or("");
}

// Tells only that the text can be read, not that the player owns what it names.
bool TownState::IsValidTownStateString(std::string_view townStateStr) { return ReadLayout(townStateStr) != nullptr; }

std::unique_ptr<UserData::Town> TownState::ReadLayout(std::string_view townStateStr) {
  if (townStateStr.empty()) return nullptr;
  const auto json = townStateStr.size() <= kMaxLayoutBytes ? engine::Json::Parse(townStateStr) : std::nullopt;
  auto layout = std::make_unique<Town>();
  engine::JsonReader reader;
  if (json) engine::ReadJson(*layout, *json, reader);
  // Reader errors show only after ReadJson has run, so Ok is asked last; a partly filled Town is
  // dropped.
  if (json && json->IsObject() && reader.Ok()) return layout;

  // The reader's own words would quote the text.
  engine::LogError("The text is not a town layout");
  return nullptr;
}
