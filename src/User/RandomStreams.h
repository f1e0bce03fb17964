#pragma once

#include <array>

#include "User/Part.h"

// The saved state of every draw that grants something, so that loading a save again cannot change its luck.
class UserData::Random {
 public:
  class Element {
   public:
    static void Describe(engine::Class<Element>& c);

    // A stream that was never read is seeded from the device's clock.
    int64_t lastKey();
    void Set_lastKey(int64_t key) { _lastKey = key; }
    void SetNext();
    // One step of the stream: a number from 0 up to, not including, 1.
    double NextDouble();

    std::optional<int64_t> _lastKey;
  };

  static void Describe(engine::Class<Random>& c);
  void initialize(UserData* owner);

  std::array<Element*, 9> SingleStreams();

  // Seeds the boxes that have no stream yet; the first account that plays the data decides them.
  void InitializeCollectionBox(std::string_view uid);
  Element* Get_CollectionBox(std::string_view boxName);
  void Set_CollectionBoxLastKey(std::string_view boxName, int64_t lastKey);

  UserData* root = nullptr;
  Element gacha_normal, gacha_heroBonus, gacha_free;
  Element stage_reward_bonus;
  Element fishing;
  Element mining_worldEffect, mining_floorStyle, mining_reward;
  Element package_newHeroSkin;
  engine::OrderedMap<std::string, Element> pet;
  engine::OrderedMap<std::string, Element> collectionBox;
};
