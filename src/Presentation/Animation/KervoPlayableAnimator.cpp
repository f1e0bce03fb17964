/*
 * Plays rows of clips on the layers of one clip graph. Whether a layer plays is read from the
 * graph: it does while a clip is connected. Update moves each layer's time, reports clips that
 * have ended, connects the next ones and then evaluates the graph. A layer holds its configured
 * clips in layerData and the row it really plays in `clips`, and the two may differ. The component
 * builds its player from layerInfos on first use.
 */
#include "Presentation/Animation/KervoPlayableAnimator.h"

#include "Engine/Animation/ClipGraph.h"
#include "Engine/Describe/Describe.h"

namespace KervoPlayables {

using engine::Clip;
using Player = KervoPlayableAnimator::AnimationPlayHelper;
using enum KervoPlayState;

// One layer: a queue of clips that play one after the other. It plays exactly while a clip is plugged into the graph.
class Player::LayerAnimationInARow {
 public:
  LayerAnimationInARow(engine::ClipGraph& graph, const LayerData& data)
      : layerData(data), clips(data.clips), graph(graph) {}

  const Clip* Current() const { return graph.ClipOn(layerData.layer_index); }

  // Starts the row from its first clip. False if the layer plays already and is not forced, if the
  // row is empty or if its first clip is null.
  bool Play(bool forceplay) {
    if (!forceplay && Current()) return false;
    return PlayAnimation(0);
  }

  // The row is emptied as well, so the layer needs new clips before it can play again; layerData
  // stays as it is.
  void Stop() {
    graph.Disconnect(layerData.layer_index);
    clips.clear();
    ++changes;
  }

  void Update(float deltaTime) {
    const Clip* clip = Current();
    // Playing or stopping from a completion listener advances by 0, which must not complete the clip once more.
    if (!clip || completing) return;
    const int index = layerData.layer_index;
    // A negative step counts as 0. With a clip of length 1 at 0.75, a step of 0.5 gives 1.25: the
    // time is held at 1 and the clip completes. A looping one goes back to 0, and the extra 0.25
    // is dropped.
    const float time = graph.Time(index) + std::max(0.0f, deltaTime);
    graph.SetTime(index, std::min(time, clip->length));
    if (time < clip->length) return;
    if (clip->loops) graph.SetTime(index, 0);

    // Connecting and stopping both raise the counter: if it was 3 and a listener plays something
    // here, it is 4 and the row does not advance. A looping clip completes once per round and
    // never gives way to the next by itself.
    const int before = changes;
    completing = true;
    OnAnimationComplete.Invoke(index, clip);
    completing = false;
    // What a listener has started on this layer is not the clip that ended, and is left to play.
    if (!clip->loops && changes == before) PlayNextAnimation();
  }

  void RefreshClipsInfo(const LayerData& data) {
    layerData = data;
    if (current_clip_index >= std::ssize(data.clips)) {
      Stop();
      current_clip_index = 0;
    }
    if (Current()) PlayAnimation(current_clip_index);
  }

  LayerData layerData;
  std::vector<const Clip*> clips;
  ClipEvent OnAnimationBegin, OnAnimationComplete;

 private:
  void PlayNextAnimation() {
    const bool wasLast = current_clip_index + 1 >= std::ssize(clips);
    // Also stops at a missing clip, where the finished one would complete again in every frame.
    if ((wasLast && !layerData.loopIfAllDone) || !PlayAnimation(wasLast ? 0 : current_clip_index + 1)) Stop();
  }

  bool PlayAnimation(int index) {
    current_clip_index = index;
    if (index >= std::ssize(clips)) return false;
    const Clip* clip = clips[index];
    if (!clip) {
      LogWarning("Layer ", layerData.layer_index, " : Clip is NULL!");
      return false;
    }
    graph.Connect(layerData.layer_index, *clip);
    ++changes;
    // The clip is connected by now, so a listener that asks what plays is told of this one.
    OnAnimationBegin.Invoke(layerData.layer_index, clip);
    return true;
  }

  engine::ClipGraph& graph;
  int current_clip_index = 0;
  int changes = 0;
  bool completing = false;
};

Player::AnimationPlayHelper(Node& root, const std::vector<LayerData>& layerInfos)
    : graph(std::make_unique<engine::ClipGraph>(root)) {
  // AddLayer refuses an index that is already taken, so of two infos with the same one the first
  // counts. Nothing plays yet.
  for (const LayerData& info : layerInfos) AddLayer(info, false);
}

Player::~AnimationPlayHelper() = default;

// Hands out shared ownership, so that a layer survives its own call even if a listener deletes it
// meanwhile.
std::shared_ptr<Player::LayerAnimationInARow> Player::Layer(int layer_index) const {
  for (const auto& layer : layerAnimInfos) {
    if (layer->layerData.layer_index == layer_index) return layer;
  }
  return nullptr;
}

// The event belongs to the layer and is gone once that is deleted or replaced by RefreshClipsInfo,
// so the pointer must not be kept beyond that.
KervoPlayableAnimator::ClipEvent* Player::BeginOf(int layer_index) const {
  return Layer(layer_index) ? &Layer(layer_index)->OnAnimationBegin : nullptr;
}

KervoPlayableAnimator::ClipEvent* Player::EndOf(int layer_index) const {
  return Layer(layer_index) ? &Layer(layer_index)->OnAnimationComplete : nullptr;
}

void Player::Update(float deltaTime) {
  if (state == Stopped) return;
  // Listeners may add or delete layers during the loop. Going by index avoids iterators that this
  // would invalidate, and the copied pointer keeps the layer alive until its Update returns.
  for (size_t i = 0; i < layerAnimInfos.size(); ++i) std::shared_ptr(layerAnimInfos[i])->Update(deltaTime);
  const auto plays = [](const auto& layer) { return layer->Current() != nullptr; };
  // The graph is still evaluated this once after the last layer has ended; later calls return at
  // the top.
  if (std::none_of(layerAnimInfos.begin(), layerAnimInfos.end(), plays)) state = Stopped;
  graph->Evaluate();
}

void Player::Play(bool forceplay) {
  if (!forceplay && state == Playing) return LogInfo("Already playing animations!");
  for (size_t i = 0; i < layerAnimInfos.size(); ++i) std::shared_ptr(layerAnimInfos[i])->Play(forceplay);
  // Counts as begun whatever the layers returned; if none has a clip, Update sets the state back
  // to Stopped.
  Begun(true);
}

bool Player::MayPlay(int layer_index, bool forceplay) const {
  // The layer's own state decides, so an idle layer can start while others play. True also
  // guarantees that the layer exists, which the callers rely on when they dereference it.
  if (forceplay || LayerState(layer_index) == Stopped) return Layer(layer_index) != nullptr;
  LogInfo("Layer ", layer_index, " Already playing animations!");
  return false;
}

bool Player::Begun(bool plugged) {
  if (!plugged) return false;
  // Has to be set before the update, since Update does nothing while the state is Stopped.
  state = Playing;
  ForceUpdate();
  return true;
}

bool Player::Play(int layer_index, bool forceplay) {
  return MayPlay(layer_index, forceplay) && Begun(Layer(layer_index)->Play(forceplay));
}

bool Player::Play(const Clip* clip, int layer_index, bool forceplay) {
  if (!clip) LogWarning("Clip is NULL!");
  if (!clip || !MayPlay(layer_index, forceplay)) return false;
  // Only after MayPlay has agreed, so that a refused call leaves the row as it was. The clip
  // replaces the whole row, but not layerData.
  Layer(layer_index)->clips.assign(1, clip);
  return Play(layer_index, forceplay);
}

void Player::AddAnimation(const Clip* clip, int layer_index) {
  // This does not start an idle layer. A null clip is accepted here, and the layer stops with a
  // warning when its turn comes.
  if (const auto layer = Layer(layer_index)) layer->clips.push_back(clip);
}

void Player::StopLayer(int layer_index) {
  if (!Layer(layer_index)) return;
  Layer(layer_index)->Stop();
  ForceUpdate();
}

void Player::Stop() {
  for (const auto& layer : layerAnimInfos) layer->Stop();
  ForceUpdate();
}

KervoPlayState Player::LayerState(int layer_index) const { return GetCurrentClip(layer_index) ? Playing : Stopped; }
const Clip* Player::GetCurrentClip(int layer_index) const { return graph->ClipOn(layer_index); }

std::optional<Player::ClipPlayable> Player::currentClipPlayable(int layerIndex) const {
  if (!GetCurrentClip(layerIndex)) return std::nullopt;
  return ClipPlayable{GetCurrentClip(layerIndex), graph->Time(layerIndex)};
}

int Player::GetCurrentClipIndex(int layer_index) const {
  if (!GetCurrentClip(layer_index)) return -1;
  // Searches the configured clips, not the row, so a clip played from outside them gives -1. One
  // listed twice gives its first place: in A, B, A the last also gives 0.
  const auto& row = Layer(layer_index)->layerData.clips;
  const auto found = std::find(row.begin(), row.end(), GetCurrentClip(layer_index));
  return found == row.end() ? -1 : static_cast<int>(found - row.begin());
}

const Clip* Player::GetClipOfLayerData(int layer_index, int clip_index) const {
  const auto layer = Layer(layer_index);
  if (!layer || clip_index < 0 || clip_index >= std::ssize(layer->layerData.clips)) return nullptr;
  return layer->layerData.clips[clip_index];
}

bool Player::AddLayer(const LayerData& info, bool playImmediate) {
  if (Layer(info.layer_index)) {
    LogWarning("Layer ", info.layer_index, " Already Exists In Anim Infos! Duplicated Layer Index Not Allowed!");
    return false;
  }
  layerAnimInfos.push_back(std::make_shared<LayerAnimationInARow>(*graph, info));
  if (playImmediate) Play(info.layer_index, true);
  return true;
}

void Player::Forget(int layer_index) {
  const auto layer = Layer(layer_index);
  // The graph outlives the layer, so the clip must be disconnected before the layer goes.
  if (layer) layer->Stop();
  std::erase(layerAnimInfos, layer);
}

void Player::DeleteLayer(int layer_index) {
  if (!Layer(layer_index)) return LogWarning(layer_index, " Layer not exists!");
  Forget(layer_index);
}

void Player::RefreshClipsInfo(const LayerData& clipsInfo) {
  // The layer is made anew: its listeners are lost and it stays silent until played.
  // RefreshLayerData keeps the layer and its listeners.
  Forget(clipsInfo.layer_index);
  AddLayer(clipsInfo, false);
}

void Player::RefreshLayerData(const LayerData& layerData) {
  if (const auto layer = Layer(layerData.layer_index)) layer->RefreshClipsInfo(layerData);
}

void KervoPlayableAnimator::LayerData::Describe(Class<LayerData>& c) {
  MEMBERS(loopIfAllDone, clips);
  c.Field("layer_index", &LayerData::layer_index).Range(0, 63);
}

DESCRIBE(KervoPlayableAnimator, Component, layerInfos, timeScale, RefreshDatas);

KervoPlayableAnimator::AnimationPlayHelper& KervoPlayableAnimator::Player() {
  // Changes to layerInfos before the first use are taken up here; later ones need RefreshDatas.
  if (!animPlayer) animPlayer = std::make_unique<AnimationPlayHelper>(GetNode(), layerInfos);
  return *animPlayer;
}

void KervoPlayableAnimator::PlayLayer(int layerIndex, bool forceplay) {
  if (!Player().Play(layerIndex, forceplay)) LogInfo("Failed To Play Layer ", layerIndex);
}

void KervoPlayableAnimator::PlayLayer(int layerIndex, const Clip* clip, bool forceplay) {
  if (Player().Play(clip, layerIndex, forceplay)) return;
  LogInfo("Failed To Play Layer ", layerIndex, " / clip : ", clip ? clip->name : "null");
}

void KervoPlayableAnimator::RefreshDatas() {
  if (!animPlayer) return;
  // A layer whose info has been taken out of the list is not deleted by this and keeps playing.
  for (const LayerData& info : layerInfos) animPlayer->RefreshClipsInfo(info);
}

bool KervoPlayableAnimator::isLayerPlaying(int layer_index) const { return GetAnimationClip(layer_index); }

bool KervoPlayableAnimator::isLayerPlaying(int layer_index, std::string_view clip_name) const {
  return isLayerPlaying(layer_index) && GetAnimationClip(layer_index)->name == clip_name;
}

bool KervoPlayableAnimator::isLayerPlayingClip(int layer_index, int clip_index) const {
  // The first test is false without a player, which makes the dereference below valid. Clips are
  // compared by pointer, so one listed twice matches at both places.
  return isLayerPlaying(layer_index) &&
         GetAnimationClip(layer_index) == animPlayer->GetClipOfLayerData(layer_index, clip_index);
}

const Clip* KervoPlayableAnimator::GetAnimationClip(int layer_index) const {
  return animPlayer ? animPlayer->GetCurrentClip(layer_index) : nullptr;
}

int KervoPlayableAnimator::LayerPlayingClipIndex(int layer_index) const {
  return animPlayer ? animPlayer->GetCurrentClipIndex(layer_index) : -1;
}

}  // namespace KervoPlayables
