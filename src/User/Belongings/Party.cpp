/*
 * Keeps one element per party code, holding hero codes and an optional spirit code, and turns
 * those codes into table rows on reading. Get_PartyElement is the way in for reads and for the
 * spirit, and creates an element that is not there yet. Set_HeroList and Set_Spirit write the
 * codes and then invoke OnChanged.
 */
#include "User/Belongings/Party.h"

#include <algorithm>

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Belongings/Hero.h"

void UserData::Party::Element::Describe(engine::Class<Element>& c) { MEMBERS(heroListString, spirit); }

void UserData::Party::Describe(engine::Class<Party>& c) { MEMBERS(heroListString, ElementDic); }

std::vector<std::string> UserData::Party::Get_PartyCodeAll() const {
  std::vector<std::string> codes;
  for (const auto& [code, party] : ElementDic) codes.push_back(code);
  return codes;
}

// Even a plain read through here adds the missing party to ElementDic, so Get_PartyCodeAll lists
// it from then on.
UserData::Party::Element* UserData::Party::Get_PartyElement(std::string_view partyCode) {
  if (Element* party = ElementDic.Find(partyCode)) return party;
  Element& party = ElementDic[partyCode];
  if (partyCode == "normal") party.heroListString = heroListString;
  return &party;
}

HeroList UserData::Party::Get_HeroList(std::string_view partyCode) {
  HeroList heroes;
  for (const std::string& code : Get_PartyElement(partyCode)->heroListString) {
    heroes.push_back(RowTable<data_character_element_hero>::Find(code));
  }
  return heroes;
}

void UserData::Party::Set_HeroList(std::string_view partyCode, const HeroList& heroes) {
  std::vector<std::string> codes;
  for (const auto* hero : heroes) {
    if (hero) codes.push_back(hero->name);
  }
  // unique drops only neighbours, so the codes are sorted first. The limit is tested after that:
  // five entries with one hero twice make four codes and pass.
  std::ranges::sort(codes);
  codes.erase(std::unique(codes.begin(), codes.end()), codes.end());
  if (std::ssize(codes) > maxPartyCount) return;

  ElementDic[partyCode].heroListString = std::move(codes);
  OnChanged.Invoke();
}

bool UserData::Party::Get_HeroIsFulled(std::string_view partyCode, int maxNum) {
  // The number of joined heroes lowers the target: with maxNum 4 and 2 heroes joined, 2 codes are
  // enough.
  const auto joined = std::ranges::count_if(root->hero->All(), &Hero::Element::Get_isUnlocked);
  return std::ssize(Get_PartyElement(partyCode)->heroListString) >= std::min<int64_t>(maxNum, joined);
}

const data_character_element_spirit* UserData::Party::Get_Spirit(std::string_view partyCode) {
  const auto& code = Get_PartyElement(partyCode)->spirit;
  if (!code || code->empty()) return nullptr;
  return dynamic_cast<const data_character_element_spirit*>(data::character().Get_element(*code));
}

std::vector<const data_character_element_spirit*> UserData::Party::Get_SpiritAsList(std::string_view partyCode) {
  if (const auto* spirit = Get_Spirit(partyCode)) return {spirit};
  return {};
}

void UserData::Party::Set_Spirit(std::string_view partyCode, const data_character_element_spirit* spirit) {
  auto& code = Get_PartyElement(partyCode)->spirit;
  // An unset spirit equals no name, so a first choice is stored and only a repeat clears it.
  if (!spirit || code == spirit->name) {
    code.reset();
  } else {
    code = spirit->name;
  }
  OnChanged.Invoke();
}
