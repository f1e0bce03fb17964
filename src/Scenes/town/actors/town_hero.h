#pragma once

#include "Data/Rows.h"
#include "Scenes/town/actors/town_optioned_actor.h"

class town_hero_prefab;

namespace user_element {
class Hero;
}

// Floats over a hungry hero; a tap on it brings the food.
class town_hero_prefab_balloon : public Component, public engine::PressListener {
 public:
  static void Describe(Class<town_hero_prefab_balloon>& c);

  void Initialize(town_hero_prefab& hero);
  void ShowBalloon() { GetNode().SetActive(true); }
  void HideBalloon() { GetNode().SetActive(false); }

  void PointerClick(const engine::PointerEvent& event) override;

 private:
  Ref<town_hero_prefab> parent;
};

// A hero in the street, in the skin chosen for the town. It is shown exactly while the player has that hero.
class town_hero_prefab : public town_optioned_actor {
 public:
  struct InitData {
    const data_character_element_hero* hero = nullptr;
    const data_skin_element_hero* skin = nullptr;
  };

  static void Describe(Class<town_hero_prefab>& c);

  void Initialize(town& townRoot, const Value& value) override;
  bool LoadActorState() override;
  void ChangeSkin(const data_skin_element_hero* newSkin);
  void ChangeSkinAndLoadState(const data_skin_element_hero* newSkin);

  std::string_view actorID() const override;
  const engine::Sprite* sdIcon() const override;
  bool canInteract() const override;

  bool canFeed() const;
  void Feed();
  void SetHungry();

  Ref<town_hero_prefab_balloon> balloon;
  const data_skin_element_hero* skin = nullptr;

 protected:
  void InitializeSkin() override;

 private:
  void OnChanged();

  InitData initData;
  user_element::Hero* userHero = nullptr;
};

// The line of the heroes: one actor for every hero there is.
class town_hero : public Component {
 public:
  static void Describe(Class<town_hero>& c);

  void Initialize(town& townRoot);
  // For a hero who is there already, the skin is also stored.
  void AddOrChangeHero(const data_character_element_hero* hero, const data_skin_element_hero* skin);
  town_hero_prefab* GetHeroPrefab(std::string_view hero_id) const;
  void AddActors();
  void ClearActors();
  void OnTownStateChanged();
  // For developers: nothing else makes a hero hungry.
  void TestHungryHero();
  bool IsFree(float x, float room, const town_actor_prefab& actor, const town_actor_prefab* partner = nullptr) const;
  // A random place to stop at, where it hides neither the cook nor anybody else.
  std::optional<float> DrawFreeSpot(const town_actor_prefab& actor, float from, float to) const;

  Ref<Node> parent_hero;
  const Template* prefab_hero = nullptr;
  OrderedMap<std::string, Ref<town_hero_prefab>> heroes;
  std::string hungryHeroId = "hero_000";
  Vec2 keptClear{};  // from and to which x nobody stops unless sent there

 private:
  void Spread();

  Ref<town> root;
};
