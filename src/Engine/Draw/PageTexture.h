#pragma once

#include <cstddef>
#include <string>

namespace engine {

class PaintedPage;

// A texture array with a page of the atlas to each layer. It is copied as a handle, and deleted by name; one whose
// window has gone went with it. Any thread with a context of that window may make and fill it.
class PageTexture {
 public:
  static constexpr int kSide = 1024, kRowBytes = kSide * 4;
  static constexpr int kLevels = 3;

  PageTexture() = default;
  explicit PageTexture(int capacity);
  void Delete();

  bool Exists() const;
  unsigned Name() const { return name; }
  int Capacity() const { return Exists() ? capacity : 0; }
  size_t Bytes() const;

  // What is wrong with the file, or nothing. The log belongs to the game's thread.
  std::string SendFile(const std::string& resource, int layer) const;
  void SendRows(const PaintedPage& page, int layer, int from, int to) const;

 private:
  unsigned name = 0;
  int capacity = 0, context = 0;
};

}  // namespace engine
