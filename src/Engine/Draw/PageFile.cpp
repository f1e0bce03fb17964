/*
 * Holds a packed page in memory and unpacks only as much as each Read asks for, with `taken` and
 * the zstd stream carrying the position between calls. The first failure stays in `problem` and
 * ends all further unpacking.
 */
#include "Engine/Draw/PageFile.h"

#include <zstd.h>

#include <algorithm>
#include <utility>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"

namespace engine {

PageFile::PageFile(std::string path)
    : resource(std::move(path)),
      packed(Resources::Read(resource).value_or("")),
      stream(ZSTD_createDCtx(), ZSTD_freeDCtx) {}

// What went wrong, or none.
const char* PageFile::Unpack(std::span<uint8_t> rows) {
  ZSTD_inBuffer in{packed.data(), packed.size(), taken};
  ZSTD_outBuffer out{rows.data(), rows.size(), 0};
  while (out.pos < out.size) {
    const size_t before = in.pos + out.pos, result = ZSTD_decompressStream(stream.get(), &out, &in);
    if (ZSTD_isError(result)) return ZSTD_getErrorName(result);
    // Nothing was read or written: the input has run out while rows are still wanted, and the loop
    // would never end.
    if (in.pos + out.pos == before) return "missing or cut short";
  }
  taken = in.pos;
  return nullptr;
}

void PageFile::Read(std::span<uint8_t> rows) {
  if (const char* reason = problem.empty() ? Unpack(rows) : nullptr) {
    problem = Concat(resource, ": not a whole page (", reason, "); its pictures stay clear");
  }
  if (!problem.empty()) std::ranges::fill(rows, 0);
}

}  // namespace engine
