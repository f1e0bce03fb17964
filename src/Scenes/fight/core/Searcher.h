#pragma once

#include <vector>

#include "Scenes/fight/core/FightTypes.h"

struct ActorSearchOptions {
  static const ActorSearchOptions Default;

  bool ignoreZeroWeightTarget = false;  // leaves out heroes that take no damage and monsters that must not be aimed at
  bool searchNextLayerIfAllDead =
      true;  // only the first layer in which somebody lives; otherwise all, until it has enough
};
inline const ActorSearchOptions ActorSearchOptions::Default{};

// Where to search, as an argument: one layer, or several in order of priority.
template <class Layer>
struct SearchLayers : engine::InlineList<Layer, 8> {
  using List = engine::InlineList<Layer, 8>;

  SearchLayers(Layer layer) : List{layer} {}
  SearchLayers(std::initializer_list<Layer> layers) : List(layers) {}
  SearchLayers(const std::vector<Layer>& layers) : List(layers) {}
};

// Answers who stands where, so that all of a fight agrees on who counts: never the dead or the sleeping, but the
// searcher itself when it is in the layer. Answers come layer by layer; equals stay in the order they were spawned.
class fight_manager_util_actorsearcher {
 public:
  using Options = ActorSearchOptions;
  using HeroLayers = const SearchLayers<HeroLayer>&;
  using MonsterLayers = const SearchLayers<MonsterLayer>&;

  static constexpr int kAll = -1;

  // As an argument: a point, or the place of a node.
  struct Origin : Vec2 {
    Origin(Vec2 point) : Vec2(point) {}
    Origin(Vec3 point) : Vec2(point) {}
    Origin(const Node& searcher) : Vec2(searcher.WorldPosition()) {}
  };
  // As an argument: a point, or the middle of an actor's body.
  struct Center : Vec2 {
    Center(Vec2 point) : Vec2(point) {}
    Center(Vec3 point) : Vec2(point) {}
    Center(const fight_actor* searcher);
  };

  // Whose hurt shape reaches into `range` to either side, at any height; the nearest first.
  Actors Find_InsideRange_Heroes(Origin from, float range, HeroLayers layers, Options searchOptions = {},
                                 int count = kAll);
  Actors Find_InsideRange_Monsters(Origin from, float range, MonsterLayers layers, Options searchOptions = {},
                                   int count = kAll);
  // All the others, the nearest first.
  Actors Find_OutsideRange_Heroes(Origin from, float range, HeroLayers layers, Options searchOptions = {},
                                  int count = kAll);
  Actors Find_OutsideRange_Monsters(Origin from, float range, MonsterLayers layers, Options searchOptions = {},
                                    int count = kAll);
  // In range, and on the side that the searcher faces.
  Actors Find_InsideRangeFront_Heroes(const fight_actor* searcher, float range, HeroLayers layers,
                                      Options searchOptions = {}, int count = kAll);
  Actors Find_InsideRangeFront_Monsters(const fight_actor* searcher, float range, MonsterLayers layers,
                                        Options searchOptions = {}, int count = kAll);
  // By their positions, whatever their size.
  Actors Find_InsideRangeXDistance_Heroes(Origin from, float range, HeroLayers layers, Options searchOptions = {},
                                          int count = kAll);
  Actors Find_InsideRangeByXDistance_Monsters(Origin from, float range, MonsterLayers layers,
                                              Options searchOptions = {}, int count = kAll);
  // By the gap between hurt shapes, the smallest first.
  Actors Find_Inside_X_Edge_Heroes(const fight_actor* searcher, float range, HeroLayers layers,
                                   Options searchOptions = {}, int count = kAll);
  Actors Find_Inside_X_Edge_Monsters(const fight_actor* searcher, float range, MonsterLayers layers,
                                     Options searchOptions = {}, int count = kAll);
  Actors Find_Inside_X_Edge_Heroes(Vec2 from, float range, HeroLayers layers, Options searchOptions = {},
                                   int count = kAll);
  Actors Find_Inside_X_Edge_Monsters(Vec2 from, float range, MonsterLayers layers, Options searchOptions = {},
                                     int count = kAll);
  // Whose hurt shape reaches into it, judged in x alone; in the order they came.
  Actors Find_InsideRect_Heroes(const Rect& r, HeroLayers layers, Options searchOptions = {}, int count = kAll);
  Actors Find_InsideRect_Monsters(const Rect& r, MonsterLayers layers, Options searchOptions = {}, int count = kAll);
  // Measured to the middle of the body.
  Actors Find_Closest_Heroes(Center from, HeroLayers layers, Options searchOptions = {}, int count = kAll);
  Actors Find_Closest_Monsters(Center from, MonsterLayers layers, Options searchOptions = {}, int count = kAll);
  Actors Find_Furthest_Heroes(Center from, HeroLayers layers, Options searchOptions = {}, int count = kAll);
  Actors Find_Furthest_Monsters(Center from, MonsterLayers layers, Options searchOptions = {}, int count = kAll);
  Actors Find_Random_Heroes(HeroLayers layers, Options searchOptions = {}, int count = kAll);
  Actors Find_Random_Monsters(MonsterLayers layers, Options searchOptions = {}, int count = kAll);
};
