#include "Engine/Draw/LineRenderer.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Beam.h"
#include "Utilities/Prefabs/PrefabCopies.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

// The plainer kind of beam: two points of a line renderer, which the control moves itself.
class fight_actorcomp_control_skill_shared_beam_base_old : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, isPredefinedFx, predefinedFxID, OPTIONAL(lineFxPrefab), lineEndFollowTarget);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    init_success = false;
    InitLineObject();
    if (!targetLineRenderer) return;
    if (targetLineRenderer->points.size() < 2) targetLineRenderer->points.resize(2, Vec3(0));
    lineBeginInitial = targetLineRenderer->points.front();

    const std::optional<Vec3> end = GetLineEndWorldPos();
    if (!end) return;
    worldLineEndInitial = *end;
    init_success = true;
    Listen(caster()->skill->A_OnSkillCancelled, [this] { Wrapup(); });
  }

 protected:
  std::optional<Vec3> GetLineEndWorldPos() const {
    return BeamEnd(skill_snapshot()->runtime.targetInfo, target_actor_first(), Position().z);
  }
  std::optional<Vec3> CurrentLineEnd() const {
    return lineEndFollowTarget ? GetLineEndWorldPos() : worldLineEndInitial;
  }

  Vec3 Begin() const {
    const Vec3 point = targetLineRenderer->points.front();
    return targetLineRenderer->worldSpace ? point : targetLineRenderer->GetNode().ToWorld(point);
  }
  void SetBegin(Vec3 world) { targetLineRenderer->points.front() = InLineSpace(world); }
  void SetEnd(Vec3 world) { targetLineRenderer->points.back() = InLineSpace(world); }

  void Wrapup() {
    if (targetLineRenderer) targetLineRenderer->points.front() = lineBeginInitial;
    if (targetLineRenderObj) PrefabCopies::Release(*targetLineRenderObj);
    End();
  }

  Use<Node> targetLineRenderObj;
  bool init_success = false;

 private:
  void InitLineObject() {
    targetLineRenderObj = {};
    if (isPredefinedFx) {
      const FxElement* effect = caster()->effectManager()->ObtainPredefinedEffect(predefinedFxID);
      if (effect) targetLineRenderObj = &effect->GetNode();
    } else if (lineFxPrefab) {
      targetLineRenderObj = &fight_manager::ins->prefabVarietyPooler->Obtain(lineFxPrefab, Position(), false);
    }
    targetLineRenderer = targetLineRenderObj ? targetLineRenderObj->GetBelow<engine::LineRenderer>() : nullptr;
  }
  Vec3 InLineSpace(Vec3 world) const {
    return targetLineRenderer->worldSpace ? world : targetLineRenderer->GetNode().ToLocal(world);
  }

  bool isPredefinedFx = false;
  std::string predefinedFxID;
  const Template* lineFxPrefab = nullptr;
  bool lineEndFollowTarget = false;

  Use<engine::LineRenderer> targetLineRenderer;
  Vec3 lineBeginInitial{}, worldLineEndInitial{};
};

// Its end travels out to the target; after a pause its beginning travels after it.
class fight_actorcomp_control_skill_shared_beam_old : public fight_actorcomp_control_skill_shared_beam_base_old {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_beam_base_old, playLineExplodeFx, OPTIONAL(lineExplodeFxPrefab),
         beginBoneName, lineEndGotoTargetTime, lineBeginGotoDelay, lineBeginGotoTargetTime);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_beam_base_old::Initialize(actor);
    const KervoAnimationHelper* animation = caster()->animation_helper();
    beginBone = animation && !beginBoneName.empty() ? animation->FindBone(beginBoneName) : nullptr;
    if (init_success) SetLineBegin();
  }

  void OnEnabled() override {
    if (!init_success) return Wrapup();
    targetLineRenderObj->SetActive(true);
    Run(Shoot());
  }

  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_skill::OnUpdate(deltaTime);
    if (!fight_manager::ins->isTestMode() && CasterIs(Dead)) Wrapup();
  }

 private:
  void SetLineBegin() {
    if (beginBone) SetBegin(BoneToWorld(*caster(), *beginBone));
  }

  Routine Shoot() {
    SetEnd(Begin());
    co_await Over(lineEndGotoTargetTime, [this](float fraction) {
      const std::optional<Vec3> end = CurrentLineEnd();
      if (!end) return false;
      SetEnd(Lerp(Begin(), *end, fraction));
      SetLineBegin();
      return true;
    });
    if (const std::optional<Vec3> end = CurrentLineEnd()) {
      SetEnd(*end);
      if (playLineExplodeFx) Fx(lineExplodeFxPrefab, *end);
      co_await NextFrame();
    }
    co_await WaitForSeconds_Fight(lineBeginGotoDelay);
    co_await Over(lineBeginGotoTargetTime, [this](float fraction) {
      const std::optional<Vec3> end = CurrentLineEnd();
      if (end) SetBegin(Lerp(Begin(), *end, fraction));
      return end.has_value();
    });
    Wrapup();
  }

  bool playLineExplodeFx = false;
  const Template* lineExplodeFxPrefab = nullptr;
  std::string beginBoneName;
  float lineEndGotoTargetTime = 1, lineBeginGotoDelay = 0.5f, lineBeginGotoTargetTime = 1;

  const engine::Bone* beginBone = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_beam_old);
