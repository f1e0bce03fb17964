// Two aids for whoever makes an effect. Only templates name them.
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Input/Input.h"
#include "Presentation/Effects/FxLineElement.h"
#include "Presentation/FightContext.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

using engine::Input;

// Plays its effect whenever Q goes down.
class FxTester : public Component {
 public:
  FIELDS(Component, FxTestPrefab, pooler);

  void Frame() override {
    if (Input::KeyWentDown(engine::Key{'q'})) pooler->Obtain(FxTestPrefab, false).SetActive(true);
  }

  const Template* FxTestPrefab = nullptr;
  Ref<PrefabVarietyPooler> pooler;
};
REGISTER_CLASS(FxTester);

// Aims its line at the pointer, in a fight's test mode only.
class FxLineTest : public Component {
 public:
  FIELDS(Component, lineEndObj);

  void Started() override {
    lineElem = GetNode().Get<FxLineElement>();
    if (FightContext::Current() && FightContext::Current()->isTestMode()) return;
    LogError(GetNode().Name(), " fx에 테스트 스크립트가 붙어있습니다! 프리팹에서 제거해 주세요!");
    Destroy();
  }

  void Frame() override {
    const FightContext* fight = FightContext::Current();
    if (!fight) return;
    const Vec3 point(Vec2(fight->ScreenToFightWorldPos(Input::PointerPosition(), false)), fight->play_area_z());
    lineEndObj->SetWorldPosition(point);
    lineElem->UpdateLineEnd(point);
  }

  Ref<Node> lineEndObj;
  Ref<FxLineElement> lineElem;
};
REGISTER_CLASS(FxLineTest);
