#pragma once

#include <set>

#include "Engine/Core/NameMap.h"

namespace engine {

// What the sources and assets of the checkout say, for the asset check: whether anybody names a thing.
class Mentions {
 public:
  // Reads all of them, once.
  static const Mentions& OfProject();

  void Add(std::string_view file, std::string_view text);

  // More often than it is declared. A name may also be put together, as "banner_" and "snow" are for "banner_snow", or
  // a skill's name and "warning".
  bool Name(std::string_view thing, int declarations = 0) const;
  // As a whole text in quotation marks, such as a path.
  bool Quote(std::string_view text) const { return quotes.contains(text); }

 private:
  void AddLine(std::string_view line, bool isGuide);
  int Count(std::string_view word) const;

  NameMap<int> words;
  std::set<std::string, std::less<>> quotes;
};

}  // namespace engine
