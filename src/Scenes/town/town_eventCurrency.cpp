/*
 * Keeps the number of parcels in the street in step with the boxes of the running event. Frame
 * compares the wanted number with the parcels present and adds what is lacking, or clears them all
 * when no event is on. A tap goes from the element to its holder, which drops it from the list,
 * collects one box, shows the coupons and then tells the element to leave. The element plays its
 * exit and destroys itself.
 */
#include "Scenes/town/town_eventCurrency.h"

#include "App/Server/MainController_serverAPI.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_screen.h"
#include "User/Shop/API.h"
#include "User/Town/GridPosWidth.h"

using EventStatus = MainController_serverAPI::EventStatus;

DESCRIBE(town_eventCurrency_element, Component, anim, pivot, particle_onDestroy, trailRenderer, OnClick, ClearTrail);

void town_eventCurrency_element::Initialize(town_eventCurrency& holder, float delay, float xPos) {
  parent = &holder;
  GetNode().SetLocalPosition({xPos, 0, 0});
  StartRoutine(DelayDraw(delay));
}

Routine town_eventCurrency_element::DelayDraw(float delay) {
  co_await Seconds(delay);
  Draw();
}

void town_eventCurrency_element::Draw() { anim->SetTrigger("drop"); }

void town_eventCurrency_element::OnClick() { parent->Remove(*this); }

// The routines are stopped first, so that a parcel still waiting for its drop does not fall while
// it leaves. DelayRemove must be started after that, or it would be stopped too.
void town_eventCurrency_element::Remove() {
  StopAllRoutines();
  anim->SetTrigger("remove");
  particle_onDestroy->GetNode().SetWorldPosition(pivot->WorldPosition() + Vec3(0, 0.3f, 0));
  particle_onDestroy->Play();
  StartRoutine(DelayRemove());
}

Routine town_eventCurrency_element::DelayRemove() {
  co_await Seconds(2);
  GetNode().Destroy();
}

void town_eventCurrency_element::ClearTrail() { trailRenderer->Clear(); }

DESCRIBE(town_eventCurrency, Component, prefab_element, testing, testIsEvent, testNeedAmount);

void town_eventCurrency::Initialize(town& townRoot) {
  root = &townRoot;
  isOutgame = town_screen::Exists();
}

void town_eventCurrency::Frame() {
  if (!root) return;
  if (!isOutgame || !(testing ? testIsEvent : EventStatus::isEventOn())) return RemoveAll();
  auto& boxes = root->userData->api->eventState;
  const int wanted = testing ? testNeedAmount : boxes.Get_Element(EventStatus::currentEventCode())->Get_CurrentBoxNum();
  // The difference may be negative, and Add then does nothing. With 5 wanted and 3 present, 2 are
  // added; with 2 wanted, the third stays.
  Add(wanted - static_cast<int>(elements.size()));
}

void town_eventCurrency::Add(int amount) {
  for (float delay = 0; amount > 0; --amount) {
    auto* drop = prefab_element->Instantiate(GetNode()).Get<town_eventCurrency_element>();
    drop->Initialize(*this, delay, engine::Random::Range(-GridPosWidth::ACTUAL_RADIUS, GridPosWidth::ACTUAL_RADIUS));
    elements.emplace_back(drop);
    // The delays add up, so a batch falls one by one: the fourth parcel starts 0 to 0.9 seconds
    // after the first.
    delay += engine::Random::Range(0.f, 0.3f);
  }
}

void town_eventCurrency::Remove(town_eventCurrency_element& element) {
  // A second tap on one that is leaving must not take another's box.
  if (std::erase_if(elements, [&](const auto& drop) { return drop.Get() == &element; }) == 0) return;
  if (testing) {
    // Lowered along with the list, or Frame would drop a replacement at once.
    --testNeedAmount;
  } else if (EventStatus::isEventOn()) {
    const auto coupons = root->userData->api->eventState.CollectBox(EventStatus::currentEventCode(), 1);
    if (coupons) town_screen::ShowCoupons(coupons->currency.begin()->second);
  }
  element.Remove();
}

void town_eventCurrency::RemoveAll() {
  // The list is emptied before the loop, so a parcel that is leaving no longer counts or answers a
  // tap.
  for (town_eventCurrency_element* drop : std::exchange(elements, {})) drop->Remove();
}
