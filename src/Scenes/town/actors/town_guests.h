#pragma once

#include <string>
#include <vector>

#include "Data/Rows.h"
#include "Utilities/Vocabulary.h"

// The holders of those who join the heroes' line once the first season is over.

class town;
class town_actor_prefab;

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
  const Template* prefab_cream = nullptr;  // an actor that is an ITownCreamActor; without one nobody comes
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
