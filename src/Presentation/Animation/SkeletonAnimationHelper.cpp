/*
 * Drives one skeleton by animation name and track number. Calls go down to the skeleton and its
 * track entries, while its events and completions come back up as triggers of the base class. The
 * constructor attaches the listeners, and OnDisabled removes those for events and completions. The
 * skeleton reference can be empty, so the methods test it before use.
 */
#include "Presentation/Animation/SkeletonAnimationHelper.h"

SkeletonAnimationHelper::SkeletonAnimationHelper(engine::Skeleton& skeleton) : skeletonAnimation(&skeleton) {
  // A pooled actor that dissolved in its last use is whole again.
  skeleton.dissolve = skeleton.emission = 0;
  FindEmissionBone();
  skeleton.OnRigChanged.Add(this, &SkeletonAnimationHelper::FindEmissionBone);
  skeleton.OnEvent.Add(this, &SkeletonAnimationHelper::OnEvent);
  skeleton.OnComplete.Add(this, &SkeletonAnimationHelper::OnComplete);
}

// The pointer belongs to the current rig, so this runs again at each rig change. It is null when
// the rig has no such bone, and then OnUpdate leaves the emission alone.
void SkeletonAnimationHelper::FindEmissionBone() { emissionBone = FindBone("EmissionBone"); }

void SkeletonAnimationHelper::OnEvent(const engine::SkeletonEvent& event) {
  if (!InvokeTrigger(event.name, event.text)) LogWarning("Trigger ", event.name, " Does not exist!");
}

// Logs as well as answers. Lookups for which a missing skeleton is an ordinary case, such as
// FindBone, test the reference themselves to stay quiet.
bool SkeletonAnimationHelper::IsReady() const {
  if (skeletonAnimation && skeletonAnimation->GetRig()) return true;
  LogError(skeletonAnimation ? "The animation state is not prepared yet: the skeleton has no rig"
                             : "The Skeleton component is missing");
  return false;
}

const engine::SkeletonAnimation* SkeletonAnimationHelper::Find(std::string_view anim_name) const {
  const engine::Rig* rig = skeletonAnimation ? skeletonAnimation->GetRig() : nullptr;
  return rig ? rig->FindAnimation(anim_name) : nullptr;
}

// False does not always mean failure: it is also the answer when the animation already plays on
// that track and may not restart. The new speed still applies then, so asking again with speed 2
// keeps its place and goes on at that speed.
bool SkeletonAnimationHelper::SetAnimation(std::string_view anim_name, const AnimationPlay& how) {
  if (!IsReady()) return false;
  engine::Skeleton& skeleton = *skeletonAnimation;
  if (!how.canTransitSelf && skeleton.IsPlaying(anim_name, how.track)) {
    skeleton.tracks.Current(how.track)->speed = how.speed;
    return false;
  }
  engine::TrackEntry* entry = skeleton.Play(anim_name, how.loop, how.track);
  if (!entry) return false;
  entry->speed = how.speed;
  // The speed is set before this step of zero, which updates the skeleton at once without moving
  // the time on.
  skeleton.Advance(0);
  return true;
}

bool SkeletonAnimationHelper::AddAnimation(std::string_view anim_name, const AnimationQueue& how) {
  return IsReady() && skeletonAnimation->Queue(anim_name, how.loop, how.track);
}

void SkeletonAnimationHelper::SetAnimationAlpha(int trackIndex, float alpha) {
  if (!IsReady()) return;
  // An empty track is passed over silently, as in setTimeScale.
  if (engine::TrackEntry* entry = skeletonAnimation->tracks.Current(trackIndex)) entry->alpha = alpha;
}

bool SkeletonAnimationHelper::IsPlayingAnimation(std::string_view anim_name, int trackType) {
  // Without a skeleton, IsReady is called for its error message and gives false.
  return skeletonAnimation ? skeletonAnimation->IsPlaying(anim_name, trackType) : IsReady();
}

void SkeletonAnimationHelper::setTimeScale(float timeScale, int trackType) {
  if (!IsReady()) return;
  if (engine::TrackEntry* entry = skeletonAnimation->tracks.Current(trackType)) entry->speed = timeScale;
}

// Gives 0 when the skeleton or its rig is missing, but 1, the normal speed, when only the track is
// empty.
float SkeletonAnimationHelper::getTimeScale(int trackType) {
  if (!IsReady()) return 0;
  if (const engine::TrackEntry* entry = skeletonAnimation->tracks.Current(trackType)) return entry->speed;
  LogError("Animation state is not set...");
  return 1;
}

engine::Constraint* SkeletonAnimationHelper::GetTransformConstraint(std::string_view transformName) {
  return skeletonAnimation ? skeletonAnimation->FindConstraint(transformName) : nullptr;
}

engine::Bone* SkeletonAnimationHelper::FindBone(std::string_view boneName) {
  return skeletonAnimation ? skeletonAnimation->FindBone(boneName) : nullptr;
}

float SkeletonAnimationHelper::GetAnimationDuration(std::string_view anim_name) {
  const engine::SkeletonAnimation* animation = Find(anim_name);
  return animation ? animation->length : 0;
}

std::vector<std::string> SkeletonAnimationHelper::GetAnimationList() {
  std::vector<std::string> names;
  if (!skeletonAnimation || !skeletonAnimation->GetRig()) return names;
  for (const auto& animation : skeletonAnimation->GetRig()->body->animations) names.push_back(animation.name);
  return names;
}

void SkeletonAnimationHelper::ClearAllTracks() {
  if (skeletonAnimation) skeletonAnimation->tracks.ClearAll();
}

void SkeletonAnimationHelper::ClearTrack(int trackType) {
  if (skeletonAnimation) skeletonAnimation->tracks.Clear(trackType);
}

void SkeletonAnimationHelper::OnUpdate(float deltaTime) {
  if (!skeletonAnimation || !skeletonAnimation->GetNode().IsActive()) return;
  // Only a skeleton marked byHand is advanced here.
  if (skeletonAnimation->byHand) skeletonAnimation->Advance(deltaTime);
  // Advancing can raise events whose listeners remove the skeleton or this helper, so both are
  // tested again. The bone's x scale lets an animation key the glow; it overwrites an emission set
  // through SetMaterialProperty.
  if (emissionBone && skeletonAnimation && !IsDestroyed()) skeletonAnimation->emission = emissionBone->LocalScale().x;
}

void SkeletonAnimationHelper::OnDisabled() {
  AnimationHelperBase::OnDisabled();
  if (!skeletonAnimation) return;
  skeletonAnimation->OnEvent.RemoveAll(this);
  skeletonAnimation->OnComplete.RemoveAll(this);
}

// Hands out a reference, so that reading and writing share one lookup. A name that is not known
// yet gets an entry in block even when it is only read. Without a skeleton the two special names
// land there too.
float& SkeletonAnimationHelper::MaterialProperty(std::string_view propertyName) {
  if (skeletonAnimation && propertyName == "_DissolveThreashold") return skeletonAnimation->dissolve;
  if (skeletonAnimation && propertyName == "_EmmisionStrength") return skeletonAnimation->emission;
  const auto found = block.find(propertyName);
  return found != block.end() ? found->second : block[std::string(propertyName)];
}

void SkeletonAnimationHelper::SetMaterialProperty(std::string_view propertyName, float value) {
  MaterialProperty(propertyName) = value;
}

float SkeletonAnimationHelper::GetFloatMaterialProperty(std::string_view propertyName) {
  return MaterialProperty(propertyName);
}
