#pragma once

#include "User/Part.h"

// The town as one line of text (its JSON, in gzip and Base64) to share, and the slots in which the player keeps some.
class UserData::TownState : public Child {
 public:
  static constexpr int MAX_SLOTS = 5;
  // A full town is a few kilobytes; a pasted text may claim anything.
  static constexpr size_t kMaxLayoutBytes = 256 * 1024;

  struct Element {
    struct Meta {
      static void Describe(engine::Class<Meta>& c);
      std::optional<std::string> name;
      int64_t savedTime = 0;
    };

    static void Describe(engine::Class<Element>& c);
    std::string townStateZipped;
    Meta meta;
  };

  static void Describe(engine::Class<TownState>& c);
  void initialize(UserData* owner) override;

  // None for a slot never saved. Both throw std::out_of_range for an index that is no slot.
  const Element* GetTownStateElem(int index) const;
  // False, and the slot stays as it was, when the town cannot be written.
  bool SaveCurrentTownState(int index);

  // Whether a slot holds the town just as it stands.
  bool HoldsCurrentTown() const;

  std::string GetCurrentTownStateAsZippedString() const;
  // The JSON inside a shared line; empty when it is none, or too large.
  static std::string Unpack(std::string_view townStateZipped);
  static bool IsValidTownStateString(std::string_view townStateStr);
  // None when the JSON is not a town.
  static std::unique_ptr<Town> ReadLayout(std::string_view townStateStr);

  std::vector<std::unique_ptr<Element>> townStateElements{MAX_SLOTS};
  Refresher onChanged;
};
