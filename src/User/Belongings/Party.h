#pragma once

#include "Data/Characters/Character.h"
#include "User/Part.h"

// The heroes and the spirit that the player sends into each kind of stage, by party code ("normal", "dailyStage"…).
class UserData::Party : public Child {
 public:
  static constexpr int maxPartyCount = 4;

  struct Element {
    static void Describe(engine::Class<Element>& c);
    std::vector<std::string> heroListString;
    std::optional<std::string> spirit;
  };

  static void Describe(engine::Class<Party>& c);

  std::vector<std::string> Get_PartyCodeAll() const;
  Element* Get_PartyElement(std::string_view partyCode);
  // A stored code that names no hero leaves a null in its place.
  HeroList Get_HeroList(std::string_view partyCode);
  // Stored in the order of their codes. More than a party holds changes nothing.
  void Set_HeroList(std::string_view partyCode, const HeroList& heroes);
  bool Get_HeroIsFulled(std::string_view partyCode, int maxNum);

  const data_character_element_spirit* Get_Spirit(std::string_view partyCode);
  std::vector<const data_character_element_spirit*> Get_SpiritAsList(std::string_view partyCode);
  // Giving the spirit that is already set takes it out.
  void Set_Spirit(std::string_view partyCode, const data_character_element_spirit* spirit);

  std::vector<std::string> heroListString;  // the single party of older saves; it seeds "normal"
  engine::OrderedMap<std::string, Element> ElementDic;
  Refresher OnChanged;
};
