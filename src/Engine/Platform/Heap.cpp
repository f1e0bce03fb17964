// Fresh memory costs a fault for every 4 KB, and those were most of the time it took to start the game or to make a
// large tree. So the first stretch of the heap asks for huge pages, before anything else runs. Where the system has
// none, or the heap is a sanitizer's, this changes nothing.
#if defined(__linux__) && !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdlib>

namespace {

constexpr int kStretch = 40 << 20, kStep = 1 << 20;
constexpr size_t kHugePage = 2 << 20;

char* PageOf(void* address) {
  return static_cast<char*>(address) - reinterpret_cast<uintptr_t>(address) % getpagesize();
}

[[gnu::constructor(101)]] void AskForHugePages() {
  // The stretch is the padding of one growth of the heap, and must not be trimmed off again.
  mallopt(M_MMAP_THRESHOLD, 4 * kStep);
  mallopt(M_ARENA_MAX, 1);  // The few threads beside the game's would each keep megabytes of their own.
  mallopt(M_TRIM_THRESHOLD, kStretch + 4 * kStep);
  mallopt(M_TOP_PAD, kStretch);
  void* volatile first = std::malloc(kStep);
  std::free(first);
  mallopt(M_TOP_PAD, kStep);

  madvise(PageOf(sbrk(0)) - kStretch, kStretch, MADV_HUGEPAGE);
}

}  // namespace

// A software renderer takes its textures from here and clears them whole, so large blocks consist of huge pages as
// well. One that begins or ends between two of them would have thousands of small ones there.
extern "C" int posix_memalign(void** block, size_t alignment, size_t size) noexcept {
  if (alignment < sizeof(void*) || (alignment & (alignment - 1)) != 0) return EINVAL;
  const bool isLarge = size >= 4 * kStep;
  if (isLarge) {
    alignment = std::max(alignment, kHugePage);
    size = (size + kHugePage - 1) / kHugePage * kHugePage;
  }
  void* const made = memalign(alignment, size);
  if (!made) return ENOMEM;
  if (isLarge) madvise(made, size, MADV_HUGEPAGE);
  *block = made;
  return 0;
}

#endif
