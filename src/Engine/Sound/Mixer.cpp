/*
 * Holds the settings of the buses and the list of sources that sound, and drives them once per
 * layout of the world. Update replaces a lost device, advances the sources and drops those that
 * are done, has the output start what is waiting, and then invokes OnMixed. Opening and closing
 * the device go through Close, which takes the channels from the sources first.
 */
#include "Engine/Sound/Mixer.h"

#include <algorithm>
#include <array>
#include <vector>

#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Sound/Output.h"
#include "Engine/Sound/SoundSource.h"
#include "Engine/Tree/World.h"

namespace engine {
namespace {

struct State {
  std::array<Mixer::Settings, 4> buses;
  std::vector<SoundSource*> sounding;
  Event<> deviceChanged, mixed;
};

// Never destroyed, like the world whose sources it lists.
State& Shared() {
  static State* const state = [] {
    // Only the buses are reset; the list and the events stay. The callback runs later, when
    // `state` is set.
    World::OnReset().Add([] { Shared().buses = {}; });
    return new State;
  }();
  return *state;
}

}  // namespace

// Initialising this constant hooks Update into the frame; the comma expression merely gives it a
// value.
const bool Mixer::joinedTheFrame = (World::OnLayout().Add(&Mixer::Update), true);

Mixer::Settings& Mixer::Of(Bus bus) { return Shared().buses.at(static_cast<size_t>(bus)); }

void Mixer::Open() {
  Close();
  if (!output::Open()) LogInfo("No sound device: playing silently");
  OnDeviceChanged().Invoke();
}

bool Mixer::OpenLoopback(int rate) {
  Close();
  const bool opened = output::OpenLoopback(rate);
  OnDeviceChanged().Invoke();
  return opened;
}

void Mixer::Close() {
  // Channels own OpenAL objects and must go before the device does. The sources stay listed, so
  // they can go on with a new one.
  for (SoundSource* source : Shared().sounding) source->DropChannels();
  output::Close();
}

Event<>& Mixer::OnDeviceChanged() { return Shared().deviceChanged; }
void Mixer::Suspend(bool suspended) { output::Suspend(suspended); }
void Mixer::Listen(std::span<float> stereo) { output::RenderLoopback(stereo); }

std::vector<Mixer::Sound> Mixer::Sounding() {
  std::vector<Sound> sounds;
  for (const SoundSource* source : Shared().sounding) source->Report(sounds);
  return sounds;
}

Event<>& Mixer::OnMixed() { return Shared().mixed; }

void Mixer::Join(SoundSource& source) {
  auto& sounding = Shared().sounding;
  // A source listed twice would advance twice in a frame.
  if (std::find(sounding.begin(), sounding.end(), &source) == sounding.end()) sounding.push_back(&source);
}

void Mixer::Leave(SoundSource& source) { std::erase(Shared().sounding, &source); }

void Mixer::Update() {
  if (output::IsLost()) Open();
  std::erase_if(Shared().sounding, [](SoundSource* source) { return !source->Advance(Time::UnscaledDelta()); });
  // Comes after all sources have advanced, so that those started in this frame begin together.
  output::EndFrame();
  OnMixed().Invoke();
}

}  // namespace engine
