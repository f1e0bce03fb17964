/*
 * Shared helpers that put effects and plain nodes under the world's root and step time by hand, so
 * that a test can count how many steps an effect lives.
 */
#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <glm/geometric.hpp>

#include "Engine/Assets/Template.h"
#include "Presentation/Effects/EffectLoader.h"
#include "doubles/FakeFight.h"
#include "support/Frames.h"

inline Node& FromText(std::string_view text) {
  // Static, so that a template outlives the call that instantiated it.
  static std::deque<std::unique_ptr<Template>> templates;
  return templates.emplace_back(Template::FromText("test", text))->Instantiate(engine::World::Root());
}

inline Node& FromEffects(std::string_view path) {
  return EffectLoader::GetEffectPrefab(path)->Instantiate(engine::World::Root());
}

inline Node& NodeAt(Vec3 position) {
  Node& node = engine::World::Root().AddChild("spot");
  node.SetLocalPosition(position);
  return node;
}

inline void Steps(int count, float seconds) {
  for (int i = 0; i < count; ++i) engine::World::Step(seconds);
}

// The step in which the node becomes inactive; 0 when it still is active after many.
inline int StepsUntilInactive(const Node& node, float seconds) {
  // Counts from 1, which leaves 0 free to mean that 199 steps were not enough.
  for (int step = 1; step < 200; ++step) {
    engine::World::Step(seconds);
    if (!node.IsActiveSelf()) return step;
  }
  return 0;
}

// Variadic, because the commas of a bare position such as 5, 5, 0 would otherwise split it into
// separate macro arguments.
#define EXPECT_AT(actual, ...) EXPECT_LT(glm::distance(Vec3(actual), Vec3(__VA_ARGS__)), 1e-3f)
