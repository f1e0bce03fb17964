#pragma once

#include <string>
#include <string_view>

#include "Engine/Describe/Json.h"

// The pages that the game opens in a browser while there is no public site: terms, privacy, news and the like. What
// they say stands in pages.json, in all languages, and pages.html gives them their look.
class Pages {
 public:
  // `home` is named to the player as the place of their files.
  Pages(const std::string& folder, std::string home);

  // Empty for an address that is no page. `wishes` is a language, or a browser's list of them; it counts where the
  // address names none. The parties and their dates are those of `events`.
  std::string Html(std::string_view address, std::string_view wishes, const engine::Json& events) const;

 private:
  std::string Sections(const engine::Json& sections, std::string_view language) const;
  std::string Parties(std::string_view language, const engine::Json& events) const;
  std::string Day(std::string_view monthAndDay, int daysLater, std::string_view language) const;
  const std::string& Word(std::string_view name, std::string_view language) const;

  engine::Json words;
  std::string layout, home;
};
