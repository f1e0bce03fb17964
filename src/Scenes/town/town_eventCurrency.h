#pragma once

#include <vector>

#include "Scenes/town/town_residents.h"
#include "Utilities/Vocabulary.h"

class town_eventCurrency;
namespace engine {
class Animator;
class ParticleSystem;
class TrailRenderer;
}  // namespace engine

// One parcel of a running event: it falls into the street and waits for a tap.
class town_eventCurrency_element : public Component {
 public:
  static void Describe(Class<town_eventCurrency_element>& c);

  void Initialize(town_eventCurrency& holder, float delay, float xPos);
  void Draw();
  void OnClick();
  void Remove();
  void ClearTrail();

  Ref<engine::Animator> anim;
  Ref<Node> pivot;
  Ref<engine::ParticleSystem> particle_onDestroy;
  Ref<engine::TrailRenderer> trailRenderer;

 private:
  Routine DelayDraw(float delay);
  Routine DelayRemove();

  Ref<town_eventCurrency> parent;
};

// Keeps one parcel in the street for each whole box that the running event has charged.
class town_eventCurrency : public Component, public ITownPart {
 public:
  static void Describe(Class<town_eventCurrency>& c);

  void Initialize(town& townRoot) override;
  void Add(int amount);
  // Collects its box.
  void Remove(town_eventCurrency_element& element);
  // Without collecting.
  void RemoveAll();

  void Frame() override;

  const Template* prefab_element = nullptr;
  // For developers: these stand in for the event and its boxes, and nothing is granted.
  bool testing = false, testIsEvent = false;
  int testNeedAmount = 0;
  std::vector<Ref<town_eventCurrency_element>> elements;

 private:
  Ref<town> root;
  bool isOutgame = false;
};
