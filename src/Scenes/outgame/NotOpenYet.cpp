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
    {view, "mainStory"},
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

}  // namespace

std::span<const Place> All() { return kPlaces; }

bool Contains(Kind kind, std::string_view name) {
  return std::ranges::any_of(kPlaces, [&](const Place& place) { return place.kind == kind && place.name == name; });
}

bool TurnsAway(Kind kind, std::string_view name) {
  if (!Contains(kind, name)) return false;
  if (outgame::ins) outgame::Ui().toast->Print_LanguageCode("notOpenYet");
  return true;
}

}  // namespace NotOpenYet
