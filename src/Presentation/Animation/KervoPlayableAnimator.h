#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "Utilities/Vocabulary.h"

namespace engine {
struct Clip;
class ClipGraph;
}  // namespace engine

namespace KervoPlayables {

enum class KervoPlayState { Playing, Stopped };

// Rows of clips on stacked layers, without states or cross-fades: the story's portraits move by it. A layer that stops
// forgets its queue, so after being disabled nothing plays until it is given clips again.
class KervoPlayableAnimator : public Component {
 public:
  using Clip = engine::Clip;
  using ClipEvent = Event<int, const Clip*>;  // layer index, clip

  struct LayerData {
    static void Describe(Class<LayerData>& c);

    int layer_index = 0;
    std::vector<const Clip*> clips;
    bool loopIfAllDone = false;
  };

  // The player itself, which is usable without the component. A layer that does not exist is stopped and empty.
  class AnimationPlayHelper {
   public:
    struct ClipPlayable {
      const Clip* clip;
      float time;
    };

    AnimationPlayHelper(Node& root, const std::vector<LayerData>& layerInfos);
    ~AnimationPlayHelper();

    void Update(float deltaTime);
    void ForceUpdate() { Update(0); }

    void Play(bool forceplay);
    bool Play(int layer_index, bool forceplay);
    bool Play(const Clip* clip, int layer_index, bool forceplay);
    void AddAnimation(const Clip* clip, int layer_index);
    void StopLayer(int layer_index);
    void Stop();

    KervoPlayState playState() const { return state; }
    KervoPlayState LayerState(int layer_index) const;
    const Clip* GetCurrentClip(int layer_index) const;
    std::optional<ClipPlayable> currentClipPlayable(int layerIndex) const;
    // The current clip's place in the layer data's row; -1 when it is not there.
    int GetCurrentClipIndex(int layer_index) const;
    const Clip* GetClipOfLayerData(int layer_index, int clip_index) const;

    bool AddLayer(const LayerData& info, bool playImmediate);
    void DeleteLayer(int layer_index);
    // Makes that layer anew, stopped and without listeners.
    void RefreshClipsInfo(const LayerData& clipsInfo);
    // Keeps the layer with its queue and listeners: its clip starts anew, or it stops if the new row ends before that.
    void RefreshLayerData(const LayerData& layerData);

    // A listener is an object and its method, and is held once.
    void AddOnAnimationBegin(int layer, auto* object, auto method) { Listen(BeginOf(layer), object, method, true); }
    void RemoveOnAnimationBegin(int layer, auto* object, auto method) { Listen(BeginOf(layer), object, method, false); }
    void AddOnAnimationComplete(int layer, auto* object, auto method) { Listen(EndOf(layer), object, method, true); }
    void RemoveOnAnimationComplete(int layer, auto* object, auto method) {
      Listen(EndOf(layer), object, method, false);
    }

   private:
    class LayerAnimationInARow;

    static void Listen(ClipEvent* event, auto* object, auto method, bool listens) {
      if (event) event->Remove(object, method);
      if (event && listens) event->Add(object, method);
    }
    std::shared_ptr<LayerAnimationInARow> Layer(int layer_index) const;
    ClipEvent* BeginOf(int layer_index) const;
    ClipEvent* EndOf(int layer_index) const;
    bool MayPlay(int layer_index, bool forceplay) const;
    bool Begun(bool plugged);
    void Forget(int layer_index);

    KervoPlayState state = KervoPlayState::Stopped;
    std::unique_ptr<engine::ClipGraph> graph;
    std::vector<std::shared_ptr<LayerAnimationInARow>> layerAnimInfos;  // shared, for a listener may delete its layer
  };

  static void Describe(Class<KervoPlayableAnimator>& c);

  void Play() { Player().Play(true); }
  void PlayLayer(int layerIndex, bool forceplay);
  // The clip takes the place of the layer's queue.
  void PlayLayer(int layerIndex, const Clip* clip, bool forceplay);
  void AddAnimation(int layerIndex, const Clip* clip) { Player().AddAnimation(clip, layerIndex); }
  void StopLayer(int layerIndex) { Player().StopLayer(layerIndex); }
  void Stop() { Player().Stop(); }
  void RefreshDatas();

  bool isLayerPlaying(int layer_index) const;
  bool isLayerPlaying(int layer_index, std::string_view clip_name) const;
  bool isLayerPlayingClip(int layer_index, int clip_index) const;
  const Clip* GetAnimationClip(int layer_index) const;
  int LayerPlayingClipIndex(int layer_index) const;

  void AddOnAnimationComplete(int layer_index, auto* object, auto method) {
    Player().AddOnAnimationComplete(layer_index, object, method);
  }
  void RemoveOnAnimationComplete(int layer_index, auto* object, auto method) {
    Player().RemoveOnAnimationComplete(layer_index, object, method);
  }

  void Created() override { Player(); }
  void Enabled() override { Player().Play(false); }
  void Frame() override { Player().Update(Time::Delta() * timeScale); }
  void Disabled() override { Stop(); }

  std::vector<LayerData> layerInfos;
  float timeScale = 1;

 private:
  AnimationPlayHelper& Player();

  std::unique_ptr<AnimationPlayHelper> animPlayer;
};

}  // namespace KervoPlayables
