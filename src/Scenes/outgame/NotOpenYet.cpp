#include "Scenes/outgame/NotOpenYet.h"

#include <algorithm>

#include "Scenes/outgame/outgame.h"

namespace NotOpenYet {
namespace {

using enum Kind;

// clang-format off
constexpr Place kPlaces[] = {
    {scene, "credit"},
    {scene, "fishing"},

    {view, "gacha"},
    {view, "globalStats"},
    {view, "hero"},
    {view, "mainStory", "notOpenYet_story"},
    {view, "mission"},
    {view, "screenshot"},
    {view, "townActorEditor"},
    {view, "townEditor"},
    {view, "townSkin"},

    {window, "alchemy"},
    {window, "apiCoupon"},
    {window, "apiCs"},
    {window, "apiLinkSocial"},
    {window, "apiMail"},
    {window, "apiUserData"},
    {window, "currency"},
    {window, "dailyBossS1"},
    {window, "dailyStage"},
    {window, "miningStage"},
    {window, "oneTimeStage"},
    {window, "shop"},
    {window, "stage"},
    {window, "story"},
    {window, "weeklyBossS2"},
    {window, "weeklyBossS3"},
    {window, "weeklyBossWeapon"},

    {page, "account"},
    {page, "collection"},
    {page, "cream"},
    {page, "pet"},

    {overlayWindow, "weaponStage"},

    {selector, "party"},
    {selector, "partySpirit"},

    {popup, "adsLv"},
    {popup, "collection"},
    {popup, "loadTownState"},
};
// clang-format on

const Place* Find(Kind kind, std::string_view name) {
  const auto* found =
      std::ranges::find_if(kPlaces, [&](const Place& place) { return place.kind == kind && place.name == name; });
  return found == std::end(kPlaces) ? nullptr : found;
}

void Tell(const Place& place) {
  if (place.explanation.empty()) return outgame::Ui().toast->Print_LanguageCode("notOpenYet");
  outgame::Ui().selector->Show_Warning(
      {.text_code = std::string(place.explanation), .action_ok = [] {}, .canCancel = false});
}

}  // namespace

std::span<const Place> All() { return kPlaces; }

bool Contains(Kind kind, std::string_view name) { return Find(kind, name) != nullptr; }

bool TurnsAway(Kind kind, std::string_view name) {
  const Place* place = Find(kind, name);
  if (place && outgame::ins) Tell(*place);
  return place != nullptr;
}

}  // namespace NotOpenYet
