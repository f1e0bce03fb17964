/*
 * Finds the pictures, prefab and texts of a town background, all by its name except for the style
 * icon.
 */
#include "Data/Economy/TownBackground.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"

using namespace data::lookups;

ROW_KEYS(data_townBackground_element, style, needPoints)

const engine::Sprite* data_townBackground_element::icon() const { return Icon("townBackground.", name); }
// Uses the same "skinStyle." icons as skins and pets, so one style looks alike in all three.
const engine::Sprite* data_townBackground_element::styleIcon() const { return Icon("skinStyle.", style); }
const engine::Template* data_townBackground_element::prefab() const { return Prefab("prefabs/townBackground/", name); }
std::string data_townBackground_element::ToString_name() const { return Text("townBackground", name); }
std::string data_townBackground_element::ToString_info() const { return Text("townBackground_info", name); }
