#pragma once

#include <string_view>

#include "Data/Economy/Pet.h"
#include "Data/Rows.h"

class town;
class town_actor_prefab;

// All that the root asks of the holders of passers-by, pets, drops and street scenes.

class ITownPart {
 public:
  virtual void Initialize(town& root) = 0;

 protected:
  ~ITownPart() = default;
};

class ITownNpcs : public ITownPart {
 public:
  virtual town_actor_prefab* GetNPCPrefab(std::string_view actorID) const = 0;

 protected:
  ~ITownNpcs() = default;
};

class ITownPets : public ITownPart {
 public:
  virtual void AddOrChangePet(const data_pet_element* pet, const data_pet_element::SkinInfo* skin) = 0;

 protected:
  ~ITownPets() = default;
};

// Plays the little scenes between actors.
class ITownInteraction : public ITownPart {
 public:
  virtual void OnAddActor(std::string_view actorID) = 0;
  virtual void StopActorInteraction(std::string_view actorID) = 0;
  virtual void StopAllInteractions() = 0;

 protected:
  ~ITownInteraction() = default;
};
