#pragma once

#include "Data/Economy/Pet.h"
#include "Data/Economy/Skin.h"
#include "User/Part.h"

// How the town is dressed: background, what everyone wears, furniture, facilities, and where the figures were left.
// A getter that finds nothing valid stores the default and answers with that.
class UserData::Town : public Child {
 public:
  struct Furniture {
    struct Element {
      static void Describe(engine::Class<Element>& c);
      // None when the name is not a piece of furniture.
      const data_skin_element_furniture* Get_Skin() const;

      int gridPos = 0;  // its leftmost cell
      std::string furniture;
      int variationIndex = 0;
    };
    // Shared, because a piece on the screen holds on to its element.
    using List = std::vector<std::shared_ptr<Element>>;

    static void Describe(engine::Class<Furniture>& c);
    List& Get_List(std::string_view skinType) { return dic[skinType]; }
    // Checks nothing; see CheckCanAdd.
    std::shared_ptr<Element> Add(int gridPos, const data_skin_element_furniture* skin, int variationIndex);
    int Get_setupAmount(const data_skin_element_furniture* skin) const;

    engine::OrderedMap<std::string, List> dic;
  };

  struct Facility {
    static void Describe(engine::Class<Facility>& c);
    const data_skin_element_facility* Get_Skin(std::string_view skinType);
    void Set_Skin(const data_skin_element_facility* skin);

    engine::OrderedMap<std::string, std::string> dic;
  };

  struct ActorState {
    struct Element {
      enum class State { None, StayAtPos, Posing };

      static void Describe(engine::Class<Element>& c);
      void SetState_None() { *this = {}; }

      State state = State::None;
      float pos = 0;
      std::string poseName;
      int dir = 0;  // -1 left, 1 right
    };

    static void Describe(engine::Class<ActorState>& c);
    // Throws std::invalid_argument for an empty id.
    Element* Get_Element(std::string_view actorId);

    engine::OrderedMap<std::string, Element> dic;
  };

  static void Describe(engine::Class<Town>& c);

  const data_skin_element_hero* Get_HeroSkin(const data_character_element_hero* hero);
  void Set_HeroSkin(const data_character_element_hero* hero, const data_skin_element_hero* skin);
  const data_pet_element::SkinInfo* Get_PetSkin(const data_pet_element* pet);
  void Set_PetSkin(const data_pet_element* pet, const data_pet_element::SkinInfo* skin);
  const data_creamSkin_element* Get_CreamSkin();
  void Set_CreamSkin(const data_creamSkin_element* skin);
  const data_townBackground_element* Get_CurrentBackground();
  void Set_Background(const data_townBackground_element* element);

  void Set_ActorState_None(std::string_view actorId);
  void Set_ActorState_StayAtPos(std::string_view actorId, float pos, int dir);
  void Set_ActorState_Posing(std::string_view actorId, float pos, int dir, std::string_view poseName);

  // Whether the piece lies inside the town and clear of the others on its line.
  static bool CheckCanAdd(const Furniture& userFurniture, const Furniture::Element& userElement);
  // Takes over what the player owns of an unpacked layout (TownState::Unpack); true when that was all of it.
  // A text that is no layout changes nothing.
  bool LoadFromTownStateString(std::string_view townStateStr);

  std::optional<std::string> background;
  engine::OrderedMap<std::string, std::string> heroes, pets;
  std::optional<std::string> creamSkin;
  Furniture furniture;
  Facility facility;
  ActorState actorState;
  Refresher OnChanged;
};
