#pragma once

#include <string>
#include <vector>

#include "Data/Rows.h"
#include "Scenes/town/actors/town_optioned_actor.h"

// Those who join the heroes' line once the first season is over, and their holders.

// Lives like a hero who is never hungry.
class town_guest_actor : public town_optioned_actor {
 public:
  void Initialize(town& townRoot, const Value& initData) override;
  bool LoadActorState() override;
  const engine::Sprite* sdIcon() const override;
};

class town_cream_prefab : public town_guest_actor {
 public:
  struct InitData {
    const data_creamSkin_element* skin = nullptr;
  };

  static void Describe(Class<town_cream_prefab>& c);

  void Initialize(town& townRoot, const Value& initData) override;
  void ChangeSkin(const data_creamSkin_element* newSkin);
  void ChangeSkinAndLoadState(const data_creamSkin_element* newSkin);
  std::string_view actorID() const override { return "cream"; }

  const data_creamSkin_element* skin = nullptr;

 protected:
  void InitializeSkin() override;

 private:
  void OnChanged();
};

// Has its id and its skin from its template.
class town_etc_prefab : public town_guest_actor {
 public:
  static void Describe(Class<town_etc_prefab>& c);

  std::string_view actorID() const override { return etcID; }

  std::string etcID;

 protected:
  void InitializeSkin() override { Dress(nullptr); }
};

class town_cream : public Component {
 public:
  static void Describe(Class<town_cream>& c);

  void Initialize(town& townRoot);
  void AddActor();
  void ClearActor();
  void OnTownStateChanged();
  // The skin is stored even while the cream has not come yet.
  void AddOrChangeCreamSkin(const data_creamSkin_element* skin);

  Ref<Node> parent_cream;
  const Template* prefab_cream = nullptr;
  Ref<town_actor_prefab> cream;

 private:
  Ref<town> root;
};

// These come only when they are called, and do not come back after a layout was loaded.
class town_etc : public Component {
 public:
  static void Describe(Class<town_etc>& c);

  void Initialize(town& townRoot);
  void ClearActors();
  void TryAddETC000();
  void AddOrChangeETCCharacter(std::string_view id);
  town_actor_prefab* GetETCPrefab(std::string_view id) const;
  const Template* GetETCTemplate(std::string_view id) const;

  Ref<Node> parent_etc;
  std::vector<const Template*> etc_prefabs;  // actors that know their id from their template

 private:
  Ref<town> root;
  OrderedMap<std::string, Ref<town_actor_prefab>> etcCharacters;
};
