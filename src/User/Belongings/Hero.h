#pragma once

#include "Data/Characters/Character.h"
#include "User/Belongings/Skin.h"

namespace user_element {

class Hero : public UserData::DicElement<data_character_element_hero> {
 public:
  using HiddenStatus = ::HiddenStatus;
  struct rankUpResult {
    const data_character_element_hero* hero = nullptr;
    int rank_before = 0, rank_after = 0;
  };

  static void Describe(engine::Class<Hero>& c);

  bool Get_isUnlocked() const { return hiddenStatus != HiddenStatus::hidden; }
  bool Get_isNewHero() const { return hiddenStatus == HiddenStatus::isNew; }
  bool Get_CanUnlock() const;
  void Set_Confirmed();

  bool Can_Upgrade_rank() const;
  std::optional<rankUpResult> Upgrade_rank();

  bool Get_WeaponNeedCheck() const;
  void Try_Set_WeaponChecked();

  UserData::Skin::Element* Get_skin_equiped() const;
  bool Get_HasNewSkin() const;
  bool Get_CanUpgradeAnySkin() const;
  bool Get_HasAnySkinExceptDefault() const;
  bool Get_isNoticeEnabled() const;

  HiddenStatus hiddenStatus = HiddenStatus::hidden;
  int rank = 1;
  bool weaponChecked = false;
};

}  // namespace user_element

// Which heroes have joined, at which rank, and which notices they still show.
class UserData::Hero : public Dic<data_character_element_hero, user_element::Hero> {
 public:
  struct Status {
    bool Get_hasTrueValue() const { return canUpgradeRank || hasNewSkin || canUpgradeAnySkin || weaponNeedCheck; }

    bool canUpgradeRank = false, hasNewSkin = false, canUpgradeAnySkin = false, weaponNeedCheck = false;
  };
  struct NewHeroResult {
    std::vector<const data_character_element_hero*> newHeroes;
    std::optional<RewardResult> reward;
  };

  static void Describe(engine::Class<Hero>& c);

  static HeroList heroList() { return RowTable<data_character_element_hero>::All(); }
  std::vector<Element*> Get_unlockedHeroList();
  // Heroes that have not joined yet count too.
  bool isMaxRankAll();
  Status Get_Status();
  // Lets the heroes join that are due; each brings a full load of stamina.
  NewHeroResult Check_NewHeroes();
};
