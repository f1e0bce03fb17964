#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "Utilities/Notification/Refresher.h"

// The little that Utilities needs from the layers above it, which it may not include. FillSeams sets the hooks;
// without them there is no language, every text is missing and sounds are silent.
namespace AppServices {

struct HookSet {
  std::function<std::string_view()> language;
  // In the current language. The text must stay valid, as those of a loaded table do.
  std::function<std::string_view(std::string_view sheet, std::string_view code)> text;
  std::function<bool()> scientificNotation;
  std::function<void(std::string_view name)> playSfx;
  std::function<void(std::string_view message)> say;
  std::function<void()> hush;
};

HookSet& Hooks();

std::string_view Language();  // "ko", "en", "zh", "zh-CN", or empty.
// The options fire this one; it lasts for the whole run.
Refresher& OnLanguageChanged();
std::string_view Text(std::string_view sheet, std::string_view code);
// What stands in place of a text that there is none of.
std::string_view MissingText(std::string_view sheet, std::string_view code);
bool ScientificNotation();
void Play_SFX(std::string_view name);
// One line that soon goes away. Silent where a scene has no place for it.
void Say(std::string_view message);
// What was said is about a page that has just gone.
void Hush();

}  // namespace AppServices
