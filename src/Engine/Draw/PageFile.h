#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

struct ZSTD_DCtx_s;

namespace engine {

// One page of the atlas as the build wrote it, unpacked from top to bottom in pieces of the reader's choosing, so that
// no second copy of it is ever in memory.
class PageFile {
 public:
  explicit PageFile(std::string resource);

  // The next rows. From where the file is missing, damaged or cut short they are clear.
  void Read(std::span<uint8_t> rows);
  // What is wrong with it, or nothing. The log belongs to the game's thread.
  const std::string& Problem() const { return problem; }

 private:
  const char* Unpack(std::span<uint8_t> rows);

  std::string resource, packed, problem;
  size_t taken = 0;
  std::unique_ptr<ZSTD_DCtx_s, size_t (*)(ZSTD_DCtx_s*)> stream;
};

}  // namespace engine
