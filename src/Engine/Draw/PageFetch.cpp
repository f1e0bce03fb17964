/*
 * Carries out one order on a GraphicsJob: Begin starts it, and Finish ends it before touching
 * `order` and `problem`, which the job writes, then leaves both empty for the next.
 */
#include "Engine/Draw/PageFetch.h"

#include <utility>

#include "Engine/Core/Log.h"

namespace engine {

void PageFetch::Begin(Order what) {
  order = std::move(what);
  job.emplace([this] {
    if (!order.texture.Exists()) order.texture = PageTexture(order.capacity);
    for (const Read& read : order.reads) {
      if (read.file.empty()) continue;
      const std::string wrong = order.texture.SendFile(read.file, read.layer);
      if (!wrong.empty()) problem = wrong;
    }
    order.isCarriedOut = true;
  });
}

PageFetch::Order PageFetch::Finish() {
  job.reset();
  if (!problem.empty()) LogError(std::exchange(problem, {}));
  return std::exchange(order, {});
}

}  // namespace engine
