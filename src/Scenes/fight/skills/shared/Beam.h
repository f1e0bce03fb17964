#pragma once

#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"

class FxLineElement;

// Shows a line from its caster to its target, for as long as the line plays and the caster can act. It hits nobody:
// derived controls do that, from OnSuccessEnable.
class fight_actorcomp_control_skill_shared_beam_base : public fight_actorcomp_control_skill {
 public:
  enum class LineExplodeFxPlayMode { At_Begin, Loop };

  static void Describe(Class<fight_actorcomp_control_skill_shared_beam_base>& c);

  void Initialize(fight_actor* actor) override;
  void OnEnabled() override;
  void OnUpdate(float deltaTime) override;

 protected:
  // Only for a beam that has found both a line and an end.
  virtual void OnSuccessEnable() = 0;
  // Hides the line and ends.
  virtual void Wrapup();

  // None once the target is lost.
  std::optional<Vec3> GetLineEndWorldPos() const;
  std::optional<Vec3> currentLineEndTargetPos() const { return GetLineEndWorldPos(); }
  Vec3 LineRoot() const;
  Routine MoveLineEnd(Vec3 from, Vec3 to, float seconds);
  void PlayLineExplodeFx();

  const engine::SoundClip* shotSFX = nullptr;
  bool isPredefinedFx = false;  // the line is one of the caster's skin, not `lineFxPrefab`
  std::string predefinedFxID;
  const Template* lineFxPrefab = nullptr;
  SkillStatField lineSecondsField;  // after which a line that loops is stopped; 0 leaves that to a derived control
  bool playLineExplodeFx = false;
  LineExplodeFxPlayMode explodeFxPlayMode = LineExplodeFxPlayMode::At_Begin;
  const Template* lineExplodeFxPrefab = nullptr;
  float lineExplodeFxPlayTerm = 0;
  bool lineEndFollowTarget = false;

  // Initialize sets all of these.
  Use<FxLineElement> lineFxObj;
  Use<fight_actor> lineEndTargetActor;
  Use<FxElement> lineExplodeFxObj;
  Vec3 initialLineEndPos{};
  float lineExplodeFxPlayTermCount = 0;
  bool init_success = false;

 private:
  void InitLineObject();
  void OnSkillCancelled();

  bool tookLine = false;  // it may have run out and gone back to its pool since
};

// A beam that begins at a bone of its caster.
class fight_actorcomp_control_skill_shared_beam : public fight_actorcomp_control_skill_shared_beam_base {
 public:
  static void Describe(Class<fight_actorcomp_control_skill_shared_beam>& c);

  void Initialize(fight_actor* actor) override;
  void OnUpdate(float deltaTime) override;

 protected:
  void OnSuccessEnable() override {}
  void SetLineBegin();

  std::string beginBoneName;
  bool followBeginBone = false;

  const engine::Bone* beginBone = nullptr;
};

// Where a beam of that cast ends: its first point, at `depth`, or the middle of `target`.
std::optional<Vec3> BeamEnd(const SkillTargetInfo& targets, const fight_actor* target, float depth);
