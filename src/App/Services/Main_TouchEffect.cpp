#include "App/Services/Main_TouchEffect.h"

#include <algorithm>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Particles/ParticleSystem.h"

REGISTER_CLASS(Main_TouchEffect);

void Main_TouchEffect::Describe(Class<Main_TouchEffect>& c) {
  c.Base<Component>();
  c.Field("prefab", &Main_TouchEffect::prefab).Required();
}

engine::Camera* Main_TouchEffect::myCam() const { return GetNode().Get<engine::Camera>(); }

// The mouse and the first finger are one pointer, so a tap is marked once.
void Main_TouchEffect::Frame() {
  if (engine::Input::PointerWentDown()) Play(myCam()->ScreenToWorld({engine::Input::PointerPosition(), 1}));
}

void Main_TouchEffect::Play(Vec3 position) {
  auto idle = std::find_if(particles.begin(), particles.end(), [](auto& burst) { return !burst->IsAlive(); });
  if (idle == particles.end())
    idle = particles.emplace(idle, prefab->Instantiate(GetNode()).Get<engine::ParticleSystem>());
  (*idle)->GetNode().SetWorldPosition(position);
  (*idle)->GetNode().SetActive(true);  // An effect that is over has switched itself off.
  (*idle)->Play();
}
