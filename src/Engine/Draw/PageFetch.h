#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Engine/Draw/PageTexture.h"
#include "Engine/Platform/GraphicsJob.h"

namespace engine {

// What a second thread does for the atlas while frames go on: it makes a texture, unless it is given one, and reads
// pages into free layers of it. One order at a time.
class PageFetch {
 public:
  struct Read {
    int page = 0, layer = 0;
    std::string file;  // empty for a page that the game has painted, and sends itself
  };
  struct Order {
    size_t array = 0;  // whose texture it is
    PageTexture texture;
    int capacity = 0;  // of a new one
    std::vector<Read> reads;
    bool isCarriedOut = false;  // not where the system refused the thread its context
  };

  void Begin(Order what);
  bool IsUnderWay() const { return job.has_value(); }
  bool IsDone() const { return job && job->IsDone(); }
  size_t Array() const { return order.array; }
  // Waits for it, and tells what was wrong with a file.
  Order Finish();

 private:
  Order order;  // the thread's, until it has ended
  std::string problem;
  std::optional<GraphicsJob> job;
};

}  // namespace engine
