// Fresh memory costs a fault for every 4 KB, and those were most of the time it took to start the game or to make a
// large tree. So the first stretch of the heap asks for huge pages, before anything else runs. Where the system has
// none, or the heap is a sanitizer's, this changes nothing.
#if defined(__linux__) && !__has_feature(address_sanitizer)

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <cstdlib>

namespace {

constexpr int kStretch = 40 << 20, kStep = 1 << 20;

[[gnu::constructor(101)]] void AskForHugePages() {
  // The stretch is the padding of one growth of the heap, and must not be trimmed off again.
  mallopt(M_MMAP_THRESHOLD, 4 * kStep);
  mallopt(M_TRIM_THRESHOLD, kStretch + 4 * kStep);
  mallopt(M_TOP_PAD, kStretch);
  void* volatile first = std::malloc(kStep);
  std::free(first);
  mallopt(M_TOP_PAD, kStep);

  const auto end = reinterpret_cast<uintptr_t>(sbrk(0)) & ~static_cast<uintptr_t>(getpagesize() - 1);
  madvise(reinterpret_cast<void*>(end - kStretch), kStretch, MADV_HUGEPAGE);
}

}  // namespace

#endif
