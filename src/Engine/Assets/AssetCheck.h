#pragma once

#include <string>
#include <string_view>

namespace engine {

// One part of the asset check. It loads its kind of file as the game would; every warning or error that is logged
// meanwhile is a finding, so a loader's own messages ("file:line: what is wrong") are all that it needs.
//   const engine::AssetCheck check("clips", [] {
//     for (auto& path : Resources::List("clips", ".json")) Clip::Load(path);
//   });
class AssetCheck {
 public:
  // Thrown by a check that has said why others would find nothing but what follows from that: none runs after it.
  struct Over {};

  // While it lives, a finding that names no file itself is said to be at this "file:line".
  struct At {
    At();
    At(std::string place);
    ~At();
    At(const At&) = delete;
    static std::string Now();

    std::string place;

   private:
    const At* around;
  };

  // Checks run by order, then by name: what others rely on, such as tables and the palette, takes a negative one.
  AssetCheck(std::string_view name, void (*run)(), int order = 0);

  // Prints each finding once and returns how many there were.
  static int RunAll();
};

}  // namespace engine
