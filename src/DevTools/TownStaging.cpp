// The town as a film set (prefabs/dev/video): keys start staged sequences, which move the camera and the sun.

#include <memory>

#include "DevTools/UserDataUtils.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Files.h"
#include "Scenes/town/actors/town_actor_props.h"
#include "Scenes/town/actors/town_guests.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/actors/town_interaction.h"
#include "Scenes/town/actors/town_pet.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_facility.h"
#include "User/Account/User.h"

// Filming is a state of two parts, the enabled animator and the town's playMode, which SetFilming
// changes together. The town and its data are replaced as a pair in OpenData. Until that has
// worked once, root is empty, and the methods that reach through it may not be called.
class video : public Component {
 public:
  FIELDS(Component, prefab_town, animator, userDatas, ambientTime, SetCookState, ForcePlayPlayerCooking, HeroWalk,
         HeroIdle, HideHero);

  void Created() override {
    animator->SetEnabled(false);
    // So that there is something to film in a home that has no files yet.
    if (User::userData && !userDatas.empty()) {
      const std::string first = userDatas.front() + ".txt";
      // An existing file is kept. Export takes the name as it stands, so ".txt" is added here,
      // while LoadSavedUserData adds it by its flag.
      if (!engine::files::Exists(UserDataUtils::targetDir() + first)) UserDataUtils::ExportUserDataToFile(first);
    }
    OpenData(0);
  }

  void Frame() override {
    if (root) ReadSequenceKeys();
    if (root && Pressed('c')) ForcePlayPlayerCooking();
    for (int index = 0; index < kDataKeys; ++index) {
      // Keypad 0 to 6 stand for the first seven entries of userDatas, which relies on the keypad
      // keys being numbered in a row.
      if (!Pressed(static_cast<int>(engine::Key::Keypad0) + index)) continue;
      OpenData(index);
      break;
    }
    // Asked again, because OpenData may just have made the first town.
    if (!root) return;
    ReadLineKeys();
    if (root->playMode == town::PlayMode::animation) root->ambient()->SetTime(ambientTime);
  }

  // A town keeps to the data that it was made with, so each file gets a new one. A running sequence goes on in it.
  void OpenData(int index) {
    // With three entries, keypad 3 to 6 do nothing.
    if (index >= std::ssize(userDatas)) return;
    std::unique_ptr<UserData> opened = UserDataUtils::LoadSavedUserData(userDatas[index], true);
    // A file that cannot be read leaves the present town and its data in place.
    if (!opened) return;
    // Has to be read before the old town goes, since animatorWorking looks at its playMode.
    const bool wasFilming = animatorWorking();
    // The town goes before its data: the assignment below frees what it was initialised with.
    if (root) root->GetNode().Destroy();
    userData = std::move(opened);
    userData->Initialize();
    root = prefab_town->Instantiate(GetNode()).Get<town>();
    root->Initialize(*userData, true);
    // The animator was not touched, so the sequence keeps its place; the new town still has to be
    // put into film mode.
    if (wasFilming) SetFilming(true);
  }

  bool animatorWorking() const { return root && root->playMode == town::PlayMode::animation && animator->IsEnabled(); }

  void ResetEverything() {
    // Interactions are stopped before the hero and the pet they may involve are set up afresh.
    root->interaction_main->StopAllInteractions();
    root->hero->Initialize(*root);
    root->pet->Initialize(*root);
    HideAllHeroEmoticons();
  }

  void ForcePlayPlayerCooking() {
    Kitchen().animationHelper->SetAnimation("Cooking", {.canTransitSelf = true, .then = "Idle"});
  }
  void SetCookState(town_skin_facility_cook::State state) { Kitchen().Set_State(state); }

  void SetupHeroesStartScene() {
    HideAllHeroEmoticons();
    // Numbers 0 to 3 get a random part in the picture, 4 to 10 are sent out of it.
    for (int number = 0; number < kHeroes; ++number)
      number < kHeroesAtStart ? HeroRollState(HeroId(number)) : HideHero(HeroId(number));
  }
  void HeroRollState(const std::string& hero_id) {
    if (engine::Random::Range(0, 2) == 0) return HeroIdle(hero_id);
    const float from = engine::Random::Range(-kInPicture, kInPicture);
    HeroWalk(hero_id, from, engine::Random::Range(-kInPicture, kInPicture));
  }
  // Both ends lie far outside the 7 units of kInPicture, so the hero keeps walking where it is not
  // seen; nothing is deactivated.
  void HideHero(const std::string& hero_id) { HeroWalk(hero_id, -30, -35); }
  void HeroWalk(const std::string& hero_id, float from, float to) {
    // An id without a prefab in this town is passed over, so the loops may run over all kHeroes
    // numbers.
    if (town_hero_prefab* hero = root->hero->GetHeroPrefab(hero_id)) hero->Video_ForceWalk(from, to);
  }
  void HeroIdle(const std::string& hero_id) {
    if (town_hero_prefab* hero = root->hero->GetHeroPrefab(hero_id)) hero->Video_ForceIdle();
  }
  void HideHeroEmoticons(const std::string& hero_id) {
    if (town_hero_prefab* hero = root->hero->GetHeroPrefab(hero_id)) hero->emoticon->Stop_Emoticon(true);
  }
  void HideAllHeroEmoticons() {
    for (int number = 0; number < kHeroes; ++number) HideHeroEmoticons(HeroId(number));
  }

  void OverwriteCam(const Node& camDemo, const Node& camDemoInner) {
    town_background_element_cam* holder = root->cam();
    // There may be no camera at the moment; the next late frame tries again.
    if (!holder) return;
    holder->GetNode().SetWorldPosition(camDemo.WorldPosition());
    holder->GetNode().SetWorldRotation(camDemo.WorldRotation());
    holder->GetNode().SetLocalScale(camDemo.LocalScale());
    // The inner rotation is copied as a local one, as it comes on top of the holder's world
    // rotation.
    holder->cam->GetNode().SetLocalRotation(camDemoInner.LocalRotation());
  }

 private:
  static constexpr int kHeroes = 11, kHeroesAtStart = 4, kScenes = 6, kDataKeys = 7;
  static constexpr float kInPicture = 7;

  // Accepts a Key, a character or a sum of either with an index; letters work only as long as Key
  // numbers them by their character codes.
  static bool Pressed(auto key) { return engine::Input::KeyWentDown(static_cast<engine::Key>(key)); }
  // Pads to three digits: 3 gives "hero_003" and 10 gives "hero_010". It holds for numbers below
  // 100.
  static std::string HeroId(int number) { return Concat(number < 10 ? "hero_00" : "hero_0", number); }
  static void Flip(Node& line) { line.SetActive(!line.IsActiveSelf()); }

  town_skin_facility_cook& Kitchen() const {
    // The cast is to a reference, so a skin of another type throws std::bad_cast instead of giving
    // null.
    return dynamic_cast<town_skin_facility_cook&>(*root->facility->Element("cook")->prefab_skin);
  }

  void SetFilming(bool filming) {
    dynamic_cast<town_interaction&>(*root->interaction_main).SetOnOff(!filming, filming);
    animator->SetEnabled(filming);
    root->playMode = filming ? town::PlayMode::animation : town::PlayMode::idle;
  }
  void StartSequence(std::string_view trigger, void (video::*prepare)() = nullptr) {
    ResetEverything();
    SetFilming(true);
    // Comes after the reset, which would set up again the heroes that prepare has just placed.
    if (prepare) (this->*prepare)();
    animator->SetTrigger(trigger);
  }
  void StopFilming() {
    ResetEverything();
    SetFilming(false);
    // Disabling the animator clears its parameters, so a trigger set before SetFilming(false)
    // would be lost.
    animator->SetTrigger("idle");
    root->cam()->GetNode().SetLocalPosition({});
    root->cam()->cam->GetNode().SetLocalEuler({});
  }

  void ReadSequenceKeys() {
    // Each branch returns, so one frame starts or stops at most one sequence.
    if (Pressed('`')) return StopFilming();
    for (int scene = 0; scene < kScenes; ++scene) {
      // The key is one ahead of the trigger: '1' starts "s00" and '6' starts "s05".
      if (Pressed('1' + scene)) return StartSequence(Concat("s0", scene), &video::ForcePlayPlayerCooking);
    }
    if (Pressed('q')) return StartSequence("start");
    if (Pressed('w')) return StartSequence("ending");
    if (Pressed('e')) return StartSequence("start_withhero", &video::SetupHeroesStartScene);
  }

  void ReadLineKeys() {
    Node& guests = root->etc->GetNode();
    if (Pressed(engine::Key::KeypadEnter)) Flip(guests);
    if (Pressed('p')) Flip(*root->petLine);
    // Looks at petLine after 'p' has been handled. Each pet is switched by its own balloon's
    // state, so a mixed row stays mixed.
    if (Pressed('b') && root->petLine->IsActiveSelf()) {
      for (const auto& [row, pet] : dynamic_cast<town_pet&>(*root->pet).pets)
        pet->balloon->GetNode().IsActiveSelf() ? pet->Video_HideBalloons() : pet->Video_ShowBalloons();
    }
    if (Pressed('n')) {
      Flip(*root->npcLine);
      // The guests follow npcLine rather than being flipped, so the two agree again even after
      // KeypadEnter has changed the guests alone.
      guests.SetActive(root->npcLine->IsActiveSelf());
    }
  }

  const Template* prefab_town = nullptr;
  Ref<engine::Animator> animator;
  std::vector<std::string> userDatas;  // files of UserDataUtils, without ".txt"
  float ambientTime = 12;              // the hour, keyed by the sequences
  // Owned here; the town is only handed a reference, so this has to outlive root.
  std::unique_ptr<UserData> userData;
  Ref<town> root;  // none until a file has been read
};
REGISTER_CLASS(video);

// Hands the two nodes that the sequences move on to the town's camera, which comes and goes with its background.
class video_camupdate : public Component {
 public:
  FIELDS(Component, video, camDemo, camDemoInner);

  void LateFrame() override {
    // The test also covers a missing town, which OverwriteCam does not check for.
    if (video->animatorWorking()) video->OverwriteCam(*camDemo, *camDemoInner);
  }

 private:
  // The member hides the class of the same name, hence the leading colons.
  Ref<::video> video;
  Ref<Node> camDemo, camDemoInner;
};
REGISTER_CLASS(video_camupdate);
