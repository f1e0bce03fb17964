/*
 * Builds a page of HTML from the texts in pages.json and the layout in pages.html, both read once
 * at construction. Html settles the language from the address and the reader's wishes, looks up
 * the page and puts its parts together. Sections and Parties write the body, and Day writes the
 * dates for Parties. Marks such as {home} are replaced by Filled, in the layout as well as in the
 * texts.
 */
#include "Pages.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <initializer_list>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"

using engine::Concat;
using engine::Json;

namespace {

constexpr std::string_view kLanguages[] = {"ko", "en", "zh", "zh-CN"};

struct Blank {
  std::string_view name;
  std::string_view filledWith;
};

// Fills the blanks one after the other, so a mark inside a filled-in text is still replaced if its
// blank comes later in the list.
std::string Filled(std::string text, std::initializer_list<Blank> blanks) {
  for (const Blank& blank : blanks) {
    const std::string mark = Concat("{", blank.name, "}");
    // Goes on behind the inserted text, so a value that contains its own mark doesn't loop for
    // ever.
    for (size_t at = 0; (at = text.find(mark, at)) != std::string::npos; at += blank.filledWith.size())
      text.replace(at, mark.size(), blank.filledWith);
  }
  return text;
}

// Goes through the input letter by letter, so the ampersands that it writes itself aren't escaped
// again.
std::string Escaped(std::string_view text) {
  std::string safe;
  for (const char letter : text) {
    if (letter == '&')
      safe += "&amp;";
    else if (letter == '<')
      safe += "&lt;";
    else if (letter == '"')
      safe += "&quot;";
    else
      safe += letter;
  }
  return safe;
}

// Of one wish: "ko-KR;q=0.9", "zh-TW", "zh-CN". Empty for a language that the pages don't have.
std::string_view LanguageOf(std::string_view wish) {
  if (wish.starts_with("ko")) return "ko";
  if (wish.starts_with("en")) return "en";
  if (!wish.starts_with("zh")) return "";
  const auto names = [wish](std::string_view part) { return wish.find(part) != std::string_view::npos; };
  // "zh" stands for the traditional script: "zh-TW" and "zh-Hant-HK" give it, while "zh-SG" gives
  // "zh-CN".
  return wish == "zh" || names("TW") || names("HK") || names("Hant") ? "zh" : "zh-CN";
}

// The order of the list decides, and the q weights aren't read. "fr-FR, ko;q=0.9, en" gives "ko",
// as the pages have no French.
std::string_view FirstKnown(std::string_view wishes) {
  while (!wishes.empty()) {
    const size_t end = std::min(wishes.find(','), wishes.size());
    if (const auto language = LanguageOf(wishes.substr(0, end)); !language.empty()) return language;
    // Skips the comma and the spaces after it. At the end of the list nothing is found, and the
    // bound by size empties the view and ends the loop.
    wishes.remove_prefix(std::min(wishes.find_first_not_of(", ", end), wishes.size()));
  }
  return "";
}

// The news have an address for each language, and the Chinese share one.
std::string_view TakeLanguage(std::string_view& address) {
  for (const std::string_view folder : {"/ko/", "/en/", "/cn/"}) {
    if (!address.starts_with(folder)) continue;
    // Changes the caller's address too: "/ko/" with anything after it becomes "/news", the name
    // under which Html looks up the page.
    address = "/news";
    return folder == "/cn/" ? "zh-CN" : folder.substr(1, 2);
  }
  return "";
}

}  // namespace

Pages::Pages(const std::string& folder, std::string home)
    : layout(engine::files::Read(folder + "/pages.html").value_or("")), home(std::move(home)) {
  std::string error;
  const auto text = engine::files::Read(folder + "/pages.json");
  // Without readable texts the constructor still succeeds and leaves a line in the log.
  if (auto json = text ? Json::Parse(*text, &error) : std::nullopt)
    words = std::move(*json);
  else
    engine::LogError(folder, "/pages.json:", error);
}

const std::string& Pages::Word(std::string_view name, std::string_view language) const {
  return words["words"][name][language].Text();
}

std::string Pages::Html(std::string_view address, std::string_view wishes, const Json& events) const {
  const std::string_view wished = FirstKnown(wishes);
  std::string_view language = TakeLanguage(address);
  // The address wins over the wishes, except that "/cn/" can't tell the two Chinese apart: there a
  // wish for "zh" decides. With neither known it is English.
  if (language.empty() || (language == "zh-CN" && wished == "zh")) language = wished.empty() ? "en" : wished;
  // Everything below "/share/" shows the same page.
  if (address.starts_with("/share/")) address = "/share";
  const Json& page = words["pages"][address];
  if (page.IsNull()) return "";

  std::string others;
  for (const std::string_view other : kLanguages) {
    // The address is by now the shortened one, so a link from "/ko/" leads to "/news?language=en",
    // where the language comes from the wishes.
    others += Concat("<a lang=\"", other, "\" href=\"", address, "?language=", other, "\"",
                     other == language ? " aria-current=\"true\"" : "", ">", Word("language", other), "</a>\n");
  }
  const std::string body =
      Sections(page["sections"], language) + (address == "/news" ? Parties(language, events) : std::string());
  // The body comes last, so no later blank searches its text. Both Chinese share the logo "cn".
  return Filled(layout, {{"language", language},
                         {"logo", language.starts_with("zh") ? "cn" : language},
                         {"game", Word("game", language)},
                         {"title", page["title"][language].Text()},
                         {"languages", others},
                         {"body", body}});
}

// One line of text is one paragraph.
std::string Pages::Sections(const Json& sections, std::string_view language) const {
  std::string body;
  for (const Json& section : sections.Items()) {
    body += Concat("<section>\n<h2>", section["title"][language].Text(), "</h2>\n<p>");
    for (const char letter : section["text"][language].Text()) {
      if (letter == '\n')
        body += "</p>\n<p>";
      else
        body += letter;
    }
    body += "</p>\n</section>\n";
  }
  // Filled after all sections are joined, so {home} works in titles and texts alike.
  return Filled(std::move(body), {{"home", Escaped(home)}});
}

std::string Pages::Parties(std::string_view language, const Json& events) const {
  std::string rows;
  for (const Json& event : events.Items()) {
    const Json& party = words["parties"][event["code"].Text()];
    // An event that pages.json has no party for is left out.
    if (party.IsNull()) continue;
    // A party ends as its last day begins.
    rows += Concat("<dt>", party[language].Text(), "</dt>\n<dd>", Day(event["startTimeYearly"].Text(), 0, language),
                   " – ", Day(event["endTimeYearly"].Text(), -1, language), "</dd>\n");
  }
  return Concat("<section>\n<h2>", Word("parties", language), "</h2>\n<dl>\n", rows, "</dl>\n</section>\n");
}

std::string Pages::Day(std::string_view monthAndDay, int daysLater, std::string_view language) const {
  using namespace std::chrono;
  // These stay when the text can't be read, which then counts as 1 January.
  unsigned month = 1, day = 1;
  std::sscanf(std::string(monthAndDay).c_str(), "%u-%u", &month, &day);
  // Goes through a count of days so that months and years carry over: "03-01" with -1 gives 28
  // February, and "01-01" gives 31 December. The year isn't shown, but being no leap year it turns
  // "02-29" into 1 March. The month is clamped because the conversion needs a real one.
  const year_month_day date = sys_days(year(2025) / std::clamp(month, 1u, 12u) / day) + days(daysLater);
  const auto number = std::to_string(unsigned(date.month()));
  const std::string& name = words["months"].Items()[unsigned(date.month()) - 1].Text();
  return Filled(Word("day", language),
                {{"month", number}, {"monthName", name}, {"day", std::to_string(unsigned(date.day()))}});
}
