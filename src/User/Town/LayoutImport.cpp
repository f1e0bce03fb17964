/*
 * Dresses the town from a layout text, as far as the player's belongings allow. The text is read
 * into a separate Town, whose entries are checked one by one and set on a working copy of the
 * player's town. Only when that has run through without an exception is the copy written back and
 * the change announced, once. Entries that fail a check are skipped rather than ending the import,
 * and the result tells whether something the player lacks was left out.
 */
#include <algorithm>
#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Belongings/Pet.h"
#include "User/Belongings/Skin.h"
#include "User/Town/GridPosWidth.h"
#include "User/Town/Town.h"
#include "User/Town/TownBackground.h"
#include "User/Town/TownState.h"

using Town = UserData::Town;

namespace {

// A pasted layout comes from anywhere. What the player may have of it is gathered here, beside the town, which is only
// touched once all of it has been looked at.
class LayoutImport {
 public:
  // Starting from the present town means that a background or skin which is not taken over keeps
  // its current value.
  explicit LayoutImport(UserData& user) : user(user) { Copy(*user.town, next); }

  // Furniture and actor states are emptied first and so replaced as a whole, while backgrounds and
  // skins are overwritten one by one. Counting and collision tests for furniture therefore see
  // only pieces of the pasted layout.
  void Gather(const Town& pasted) {
    TakeBackground(pasted.background.value_or(""));
    next.furniture = {};
    for (const auto& [line, pieces] : pasted.furniture.dic) {
      // An element may be null; a default one stands in, so that TakePiece always has something to
      // look at.
      for (const auto& piece : pieces) TakePiece(piece ? *piece : Town::Furniture::Element());
    }
    for (const auto& [type, skin] : pasted.facility.dic) TakeFacility(type, skin);
    for (const auto& [hero, skin] : pasted.heroes) TakeHeroSkin(hero, skin);
    if (pasted.creamSkin && !pasted.creamSkin->empty()) TakeCreamSkin(*pasted.creamSkin);
    next.actorState = {};
    for (const auto& [id, state] : pasted.actorState.dic) TakeActorState(id, state);
    for (const auto& [pet, skin] : pasted.pets) TakePetSkin(pet, skin);
  }

  // Copy leaves OnChanged out, so the caller has to invoke it afterwards.
  void Apply() { Copy(next, *user.town); }

  // Goes from true to false at the first thing missed and is never set back.
  bool isComplete = true;

 private:
  // Limits the names quoted in the log and also the actor ids and pose names that are stored.
  static constexpr size_t kLongestName = 64;
  static constexpr size_t kMostActors = 256;  // several towns' worth; whatever is taken stays in every save

  static void Copy(const Town& from, Town& to) {
    to.background = from.background;
    to.heroes = from.heroes;
    to.pets = from.pets;
    to.creamSkin = from.creamSkin;
    to.furniture = from.furniture;
    to.facility = from.facility;
    to.actorState = from.actorState;
  }

  // The log names what was left out, but must not become a copy of the clipboard.
  static std::string_view Brief(std::string_view name) { return name.substr(0, kLongestName); }

  // Returns nothing, so a check can log, mark the import incomplete and leave its method in one
  // return statement.
  template <class... Parts>
  void Miss(const Parts&... why) {
    engine::LogWarning(why...);
    isComplete = false;
  }

  // Level 0 means not owned. The skin must not be null.
  bool Owns(const data_skin_element* skin) const { return user.skin->Get_element(skin)->lv > 0; }

  void TakeBackground(std::string_view name) {
    const auto* row = data::townBackground().Find(name);
    if (!row) return Miss("잘못된 배경 데이터 : ", Brief(name));
    if (!user.townBackground->Get_element(row)->Get_IsUnlocked()) return Miss("미보유 배경 : ", name);
    next.Set_Background(row);
  }

  // Pieces are taken in the order of the layout, so when too many are pasted the first ones win.
  void TakePiece(const Town::Furniture::Element& piece) {
    const auto* skin = piece.Get_Skin();
    if (!skin) return Miss("잘못된 가구 스킨 데이터 : ", Brief(piece.furniture));

    // Counts the pieces already taken: with 2 allowed, the third finds 2 >= 2 and is left out. A
    // piece refused for its position is not added and uses up none of the allowance.
    const int placed = next.furniture.Get_setupAmount(skin);
    const float owned = skin->Get_maxSetupAmount(user.skin->Get_element(skin)->lv);
    if (static_cast<float>(placed) >= owned) return Miss("가구 보유수 미달: ", placed, "/", owned);
    if (!Town::CheckCanAdd(next.furniture, piece)) {
      return engine::LogWarning("잘못된 위치에 가구 추가가 시도되었습니다. 무시합니다: ", skin->name, " at ",
                                piece.gridPos);
    }
    // With 3 variations an index of 7 becomes 2. The inner max keeps the upper bound from falling
    // below 0, which clamp does not permit.
    next.furniture.Add(piece.gridPos, skin, std::clamp(piece.variationIndex, 0, std::max(skin->variations - 1, 0)));
  }

  void TakeFacility(std::string_view type, std::string_view name) {
    const auto* skin = dynamic_cast<const data_skin_element_facility*>(data::skin().Find(name));
    // A name that is unknown or belongs to another kind of skin falls back to the default of the
    // type, which still has to be owned.
    if (!skin) skin = data_skin_element_facility::Get_DefaultSkin(Brief(type));
    if (!skin || !Owns(skin)) return Miss("미보유 스킨: ", skin ? skin->name : Brief(name));
    // Filed under the skin's own type, not under the type the layout gave.
    next.facility.Set_Skin(skin);
  }

  void TakeHeroSkin(std::string_view heroName, std::string_view name) {
    const auto* skin = dynamic_cast<const data_skin_element_hero*>(data::skin().Find(name));
    if (!skin) return Miss("이상한 스킨 데이터: ", Brief(name));
    if (!Owns(skin)) return Miss("영웅 미보유: ", name);
    const auto* hero = dynamic_cast<const data_character_element_hero*>(data::character().Find(heroName));
    if (!hero) return engine::LogWarning("이상한 영웅 데이터: ", name);
    // A skin's type names the hero it is made for; without this test an owned skin could be put on
    // another hero.
    if (skin->skinType != hero->name) return Miss("이상한 스킨 데이터: ", name);
    next.Set_HeroSkin(hero, skin);
  }

  void TakeCreamSkin(std::string_view name) {
    const auto* skin = data::creamSkin().Find(name);
    if (!skin) return Miss("이상한 슈크림 스킨 데이터: ", Brief(name));
    if (user.creamSkin->Get_State() != UserData::CreamSkin::State::idle)
      return Miss("슈크림 스킨 기능 언락되지 않음! ");
    if (!user.creamSkin->Get_HasSkin(skin)) return Miss("미보유 슈크림 의상!");
    next.Set_CreamSkin(skin);
  }

  void TakeActorState(std::string_view id, const Town::ActorState::Element& actor) {
    using State = Town::ActorState::Element::State;
    // Ids are not compared with any list of known actors, so only their length and number are
    // bounded. Once 256 are stored, the rest are passed over without a log.
    if (id.empty() || id.size() > kLongestName || next.actorState.dic.size() >= kMostActors) return;

    const bool hasPose =
        actor.state == State::Posing && !actor.poseName.empty() && actor.poseName.size() <= kLongestName;
    // NaN has to be caught here because clamp would let it through. A pose with an empty or
    // overlong name also ends as None, not as standing still.
    if (std::isnan(actor.pos) || (!hasPose && actor.state != State::StayAtPos)) return next.Set_ActorState_None(id);

    // A position of 55 becomes 40 and a direction of 0 becomes 1.
    const float pos = std::clamp(actor.pos, -GridPosWidth::ACTUAL_RADIUS, GridPosWidth::ACTUAL_RADIUS);
    const int dir = actor.dir < 0 ? -1 : 1;
    hasPose ? next.Set_ActorState_Posing(id, pos, dir, actor.poseName) : next.Set_ActorState_StayAtPos(id, pos, dir);
  }

  void TakePetSkin(std::string_view petName, std::string_view name) {
    const auto* pet = user.pet->Get_element(data::pet().Find(petName));
    if (!pet) return engine::LogError("Pet data of name ", Brief(petName), " NOT exists!");
    if (!pet->isShown()) return Miss("펫 잠겨있음: ", petName);

    const auto* skin = pet->myData->GetSkinInfo(Brief(name));
    if (pet->Get_HasSkin(skin)) return next.Set_PetSkin(pet->myData, skin);
    isComplete = false;
  }

  UserData& user;
  Town next;
};

}  // namespace

// False has two meanings: the text was unreadable or gathering threw, and the town is untouched,
// or the layout was applied with parts missing.
bool Town::LoadFromTownStateString(std::string_view townStateStr) {
  const auto pasted = TownState::ReadLayout(townStateStr);
  if (!pasted) return false;

  LayoutImport layout(*root);
  // Gather works on the copy alone, so an exception halfway leaves the player's town as it was.
  try {
    layout.Gather(*pasted);
  } catch (...) {
    engine::LogException("reading a town layout");
    return false;
  }
  layout.Apply();
  OnChanged.Invoke();
  return layout.isComplete;
}
