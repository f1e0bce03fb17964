/*
 * Keeps the town's choices as names and turns them into table rows on demand. Getters go through
 * one helper that looks the stored name up and, if it finds nothing, writes the default's name in
 * its place, so reading can change what is saved. Skin and background setters store the name and
 * invoke OnChanged; the actor state setters store only. None of the setters checks ownership, and
 * adding furniture checks no position, so callers have to do that first.
 */
#include "User/Town/Town.h"

#include <algorithm>
#include <stdexcept>

#include "Data/Characters/Character.h"
#include "Data/Economy/CreamSkin.h"
#include "Data/Economy/TownBackground.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Town/GridPosWidth.h"
#include "User/UserServices.h"

using Town = UserData::Town;

namespace {

// What the stored name finds, or else the default, whose name takes its place.
template <class Find, class Default>
auto StoredOrDefault(std::string& name, Find find, Default getDefault) {
  // An empty name goes straight to the default. Both callables must return the same pointer type,
  // since the return type is deduced from both.
  if (const auto* stored = name.empty() ? nullptr : find(name)) return stored;
  const auto* fallback = getDefault();
  // Without a default the name stays as it was and the answer is null.
  if (fallback) name = fallback->name;
  return fallback;
}

template <class Kind>
const Kind* SkinOfKind(std::string_view name) {
  return data::skin().Get_element<Kind>(name);
}

}  // namespace

void Town::Furniture::Element::Describe(engine::Class<Element>& c) { MEMBERS(gridPos, furniture, variationIndex); }

// The cast gives null both for a name without a row and for a skin of another kind.
const data_skin_element_furniture* Town::Furniture::Element::Get_Skin() const {
  return dynamic_cast<const data_skin_element_furniture*>(data::skin().Find(furniture));
}

void Town::Furniture::Describe(engine::Class<Furniture>& c) { MEMBERS(dic); }

// The skin's type picks the line the piece stands on. The returned pointer shares the element with
// the list, so changes made through it show in the layout.
std::shared_ptr<Town::Furniture::Element> Town::Furniture::Add(int gridPos, const data_skin_element_furniture* skin,
                                                               int variationIndex) {
  return Get_List(skin->skinType).emplace_back(std::make_shared<Element>(Element{gridPos, skin->name, variationIndex}));
}

// Looks only at the line of the skin's type, where Add files its pieces. Uses Find, so asking
// about a line that does not exist creates none.
int Town::Furniture::Get_setupAmount(const data_skin_element_furniture* skin) const {
  const List* pieces = dic.Find(skin->skinType);
  if (!pieces) return 0;
  return static_cast<int>(
      std::ranges::count(*pieces, skin->name, [](const auto& piece) -> auto& { return piece->furniture; }));
}

void Town::Facility::Describe(engine::Class<Facility>& c) { MEMBERS(dic); }

// Asking for a type not yet present creates its entry, which then receives the default's name.
const data_skin_element_facility* Town::Facility::Get_Skin(std::string_view skinType) {
  return StoredOrDefault(dic[skinType], SkinOfKind<data_skin_element_facility>,
                         [&] { return data_skin_element_facility::Get_DefaultSkin(skinType); });
}

// One skin is kept per type, so this replaces the former one.
void Town::Facility::Set_Skin(const data_skin_element_facility* skin) { dic[skin->skinType] = skin->name; }

void Town::ActorState::Element::Describe(engine::Class<Element>& c) { MEMBERS(state, pos, poseName, dir); }

void Town::ActorState::Describe(engine::Class<ActorState>& c) { MEMBERS(dic); }

// An unknown id gets a new element in state None; refusing the empty id keeps an entry without an
// owner out of the save.
Town::ActorState::Element* Town::ActorState::Get_Element(std::string_view actorId) {
  if (actorId.empty()) throw std::invalid_argument("Invalid empty or null actor id!");
  return &dic[actorId];
}

void Town::Describe(engine::Class<Town>& c) {
  MEMBERS(background, heroes, pets, creamSkin, furniture, facility, actorState);
}

const data_skin_element_hero* Town::Get_HeroSkin(const data_character_element_hero* hero) {
  if (!hero) return nullptr;
  return StoredOrDefault(heroes[hero->name], SkinOfKind<data_skin_element_hero>,
                         [&] { return data_skin_element_hero::Get_Default(hero); });
}

// Both pointers must be set. Whether the skin fits the hero is not checked; the layout import does
// that before it calls.
void Town::Set_HeroSkin(const data_character_element_hero* hero, const data_skin_element_hero* skin) {
  heroes[hero->name] = skin->name;
  OnChanged.Invoke();
}

const data_pet_element::SkinInfo* Town::Get_PetSkin(const data_pet_element* pet) {
  if (!pet) return nullptr;
  return StoredOrDefault(
      pets[pet->name], [&](const auto& name) { return pet->GetSkinInfo(name); },
      [&] { return pet->GetDefaultSkinInfo(); });
}

void Town::Set_PetSkin(const data_pet_element* pet, const data_pet_element::SkinInfo* skin) {
  pets[pet->name] = skin->name;
  OnChanged.Invoke();
}

const data_creamSkin_element* Town::Get_CreamSkin() {
  const auto& table = data::creamSkin();
  // The optional is filled with an empty name first, because the helper needs a string it can
  // write the default into.
  return StoredOrDefault(
      creamSkin ? *creamSkin : creamSkin.emplace(), [&](const auto& name) { return table.Get_element(name); },
      [&] { return table.GetDefaultSkin(); });
}

void Town::Set_CreamSkin(const data_creamSkin_element* skin) {
  creamSkin = skin->name;
  OnChanged.Invoke();
}

const data_townBackground_element* Town::Get_CurrentBackground() {
  const auto& table = data::townBackground();
  // The first row of the table is the default; an empty table gives null.
  return StoredOrDefault(
      background ? *background : background.emplace(), [&](const auto& name) { return table.Get_element(name); },
      [&] { return table.list().empty() ? nullptr : table.list().front(); });
}

void Town::Set_Background(const data_townBackground_element* element) {
  background = element->name;
  OnChanged.Invoke();
}

// The entry stays in the map, with position, pose and direction reset.
void Town::Set_ActorState_None(std::string_view actorId) { actorState.Get_Element(actorId)->SetState_None(); }

// Replaces the whole element, so an earlier pose name does not linger. The position is stored as
// given, without a bound.
void Town::Set_ActorState_StayAtPos(std::string_view actorId, float pos, int dir) {
  *actorState.Get_Element(actorId) = {ActorState::Element::State::StayAtPos, pos, {}, dir};
}

void Town::Set_ActorState_Posing(std::string_view actorId, float pos, int dir, std::string_view poseName) {
  *actorState.Get_Element(actorId) = {ActorState::Element::State::Posing, pos, std::string(poseName), dir};
}

// Only pieces of the same skin type are compared, so pieces on different lines may overlap. The
// try covers the whole body: a standard exception, such as one for a neighbour whose skin is
// unknown, refuses the piece.
bool Town::CheckCanAdd(const Furniture& userFurniture, const Furniture::Element& userElement) try {
  const auto spanOf = [](const Furniture::Element& piece) {
    const auto* skin = piece.Get_Skin();
    if (!skin) throw std::invalid_argument("the piece is no furniture");
    // Only the leftmost cell is stored; the width is asked for each time. Width 3 at 78 covers
    // 78..80 and fits, while at 79 it would leave the town.
    return GridPosWidth{piece.gridPos, UserServices::Get().furnitureGridWidth(*skin)};
  };

  const GridPosWidth span = spanOf(userElement);
  if (!span.isInsideTotalGrid()) {
    engine::LogWarning("마을 범위를 넘어가는 곳에 가구가 위치합니다!");
    return false;
  }
  // The skin cannot be null here, as spanOf has already thrown for such a piece.
  const Furniture::List* line = userFurniture.dic.Find(userElement.Get_Skin()->skinType);
  // Ends are included: a piece of width 4 at 10 covers 10..13, so the next may start at 14.
  if (line && std::ranges::any_of(*line, [&](const auto& other) { return span.isCollided(spanOf(*other)); })) {
    engine::LogWarning("Cannot Add this furniture to here!");
    return false;
  }
  return true;
} catch (const std::exception& error) {
  engine::LogError("Exception occured during furniture addition: ", error.what());
  return false;
}
