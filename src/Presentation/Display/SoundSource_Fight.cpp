#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundSource.h"
#include "Presentation/FightContext.h"

// The noise of a machine that stands still in a pause.
class SoundSource_Fight : public engine::SoundSource {
 public:
  static void Describe(Class<SoundSource_Fight>& c) { c.Base<SoundSource>(); }

  void Frame() override {
    const FightContext* fight = FightContext::Current();
    fight && fight->phase() == FightContext::Phase::Paused ? Pause() : Resume();
  }
};

REGISTER_CLASS(SoundSource_Fight);
