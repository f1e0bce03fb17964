/*
 * Gathers renderers by walking the tree, then gives each camera its own order of those it sees and
 * lets them write into a batch. A single number holds layer, order and depth, so sorting compares
 * plain integers, and equal places fall back on tree order. The gathered pointers are bare: the
 * renderers must live on until the last `Fill` that follows.
 */
#include "Engine/Draw/DrawList.h"

#include <bit>
#include <glm/geometric.hpp>

#include "Engine/Core/Log.h"
#include "Engine/Core/Running.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Renderer.h"
#include "Engine/Tree/Node.h"

namespace engine {

namespace {

constexpr int kOrderReach = 1 << 23;

uint64_t PlaceOf(SortPlace place, float depth) {
  // The bits of a float, changed so that the larger number sorts first. Adding 0 makes one of the two zeros.
  const uint32_t bits = std::bit_cast<uint32_t>(depth + 0.0f);
  // Positive depths are turned round and stay below the negative ones, whose bits already grow
  // with distance behind. So 2 becomes 0x3FFFFFFF, 1 becomes 0x407FFFFF and -1 stays 0xBF800000.
  const uint32_t farFirst = bits >> 31 ? bits : ~bits & 0x7FFFFFFF;
  const uint64_t order = std::clamp(place.order, -kOrderReach, kOrderReach - 1) + kOrderReach;
  return static_cast<uint64_t>(place.layer.Value() + 128) << 56 | order << 32 | farFirst;
}

}  // namespace

void DrawList::Gather(const Node& root) {
  found.clear();
  Walk(root);
}

void DrawList::Walk(const Node& node) {
  for (Renderer* renderer = node.renderers; renderer; renderer = renderer->nextOnNode) {
    // A renderer that draws its subtree stands alone for the node: neither its neighbours nor the
    // children are gathered.
    if (!renderer->drawsSubtree) continue;
    found.push_back(renderer);
    return;
  }
  for (Renderer* renderer = node.renderers; renderer; renderer = renderer->nextOnNode) found.push_back(renderer);
  for (const auto& child : node.Children()) {
    if (child->IsActiveSelf()) Walk(*child);
  }
}

void DrawList::Fill(Batch& batch, const Camera& camera, float aspect) {
  const uint32_t mask = camera.LayerMask();
  const Vec3 forward = camera.GetNode().WorldRotation() * Vec3(0, 0, 1);
  turns.clear();
  for (uint32_t i = 0; i < found.size(); ++i) {
    const Renderer& renderer = *found[i];
    if (!renderer.IsSeenBy(camera, mask >> renderer.GetNode().Layer() & 1)) continue;
    // Measured from the world's origin, not from the camera; the difference is the same for all
    // and leaves the order alone.
    const float depth = glm::dot(renderer.GetNode().WorldPosition(), forward);
    // The third one found has 4 for its back and 5 for its front, so at equal places the back goes
    // first.
    if (const std::optional<SortPlace> back = renderer.BackPlace()) turns.push_back({PlaceOf(*back, depth), i * 2});
    turns.push_back({PlaceOf({renderer.sortingLayer, renderer.sortingOrder}, depth), i * 2 + 1});
  }
  if (!std::ranges::is_sorted(turns)) std::ranges::sort(turns);

  batch.Begin(camera.WorldToClip(aspect));
  for (const Turn& turn : turns) {
    Renderer& renderer = *found[turn.index / 2];
    const Running running(renderer.GetLifetime());
    try {
      turn.index % 2 ? renderer.Submit(batch) : renderer.SubmitBack(batch);
    } catch (...) {
      LogException("In a drawing");
      batch.DropClipsAndFade();
    }
  }
}

}  // namespace engine
