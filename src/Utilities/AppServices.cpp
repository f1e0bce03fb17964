#include "Utilities/AppServices.h"

#include <set>

#include "Engine/Core/Log.h"

AppServices::HookSet& AppServices::Hooks() {
  static HookSet hooks;
  return hooks;
}

std::string_view AppServices::Language() { return Hooks().language ? Hooks().language() : std::string_view(); }

Refresher& AppServices::OnLanguageChanged() {
  static Refresher refresher;
  return refresher;
}

std::string_view AppServices::Text(std::string_view sheet, std::string_view code) {
  return Hooks().text ? Hooks().text(sheet, code) : MissingText(sheet, code);
}

std::string_view AppServices::MissingText(std::string_view sheet, std::string_view code) {
  static std::set<std::string> missing;
  return *missing.insert(engine::Concat("!!", sheet, "/", code, "!!")).first;
}

bool AppServices::ScientificNotation() { return Hooks().scientificNotation && Hooks().scientificNotation(); }

void AppServices::Play_SFX(std::string_view name) {
  if (Hooks().playSfx) Hooks().playSfx(name);
}

void AppServices::Say(std::string_view message) {
  if (Hooks().say && !message.empty()) Hooks().say(message);
}

void AppServices::Hush() {
  if (Hooks().hush) Hooks().hush();
}
