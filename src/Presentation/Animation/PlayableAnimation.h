#pragma once

#include <span>
#include <vector>

#include "Engine/Animation/ClipGraph.h"
#include "Utilities/Vocabulary.h"

class PlayableAnimation : public Component {
 public:
  // One row of clips, advanced by hand. The row never gets past a looping clip; the last pose stays when it ends.
  class AnimationPlayHelper {
   public:
    // Missing clips are left out, which shifts the later indexes down.
    AnimationPlayHelper(Node& parent, std::span<const engine::Clip* const> row);

    void Play() { playing = Play(0); }
    // Goes to that clip, playing or not; false when there is none.
    bool Play(int index);
    void Update(float deltaTime);
    void Stop();

    bool isPlaying() const { return playing; }
    int clipCount() const { return static_cast<int>(clips.size()); }

   private:
    engine::ClipGraph graph;
    std::vector<const engine::Clip*> clips;
    int animClipIndex = 0;
    bool playing = false;
  };

  static void Describe(Class<PlayableAnimation>& c);
};
