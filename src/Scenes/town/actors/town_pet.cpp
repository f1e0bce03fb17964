#include "Scenes/town/actors/town_pet.h"

#include <algorithm>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Data/Economy/Currency.h"
#include "Data/data.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_screen.h"
#include "User/Belongings/Pet.h"
#include "User/Town/Town.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "Utilities/Text/Format.h"

using PetMachine = town_actor_statemachine_pet;

namespace {

constexpr float kPetStroll = 10, kPetArrival = 0.001f, kPauseAfterMotion = 5;

void RunOut(KervoTimer& timer) { timer.Count(timer.time_to_count()); }

}  // namespace

void PetMachine::IdleMotionMeta::Describe(Class<IdleMotionMeta>& c) { MEMBERS(animNameBase, minTime, maxTime); }

void PetMachine::IdleRandomMotionPlayer::Play(town_actor_prefab& actor, const IdleMotionInfo& motionToPlay,
                                              float motionTime) {
  isDone = false;
  ending = motionToPlay.isLoop ? motionToPlay.loopAnimNameEnd() : "";
  if (!motionToPlay.isLoop) {
    actor.PlayAnimation(motionToPlay.animNameBase);
    return motionTimer.Initialize(actor.GetAnimationDuration(motionToPlay.animNameBase));
  }
  actor.PlayAnimation(motionToPlay.loopAnimNameBegin());
  actor.AddAnimation(motionToPlay.loopAnimNameLoop(), {.loop = true});
  loopFinishTime = motionTime - actor.GetAnimationDuration(ending);
  motionTimer.Initialize(motionTime);
}

void PetMachine::IdleRandomMotionPlayer::Update(town_actor_prefab& actor, float deltaTime) {
  if (isDone) return;
  motionTimer.Count(deltaTime);
  if (!ending.empty() && motionTimer.count() >= loopFinishTime) actor.PlayAnimation(std::exchange(ending, {}));
  isDone = motionTimer.Finished();
  if (isDone) actor.PlayAnimation("Idle", {.loop = true});
}

DESCRIBE(town_actor_statemachine_pet, town_actor_statemachine, WalkSpeed, WalkAnimSpeed, idleMotionMetas);

std::vector<PetMachine::IdleMotionInfo> PetMachine::FindIdleMotions(std::span<const std::string> animations) {
  constexpr std::string_view kPrefix = "Idle_";
  std::vector<IdleMotionInfo> motions;
  std::vector<std::string> seen;
  for (const std::string& name : animations) {
    if (!name.starts_with(kPrefix)) continue;
    const std::string base = name.substr(0, name.find('_', kPrefix.size()));
    if (std::ranges::find(seen, base) != seen.end()) continue;
    seen.push_back(base);
    const auto parts = std::ranges::count(name, '_') + 1;
    if (parts <= 3) motions.push_back({.isLoop = parts == 3, .animNameBase = base});
  }
  return motions;
}

void PetMachine::Initialize(town_actor_prefab& actor) {
  parent = &actor;
  SetState(town_actor_state::Idle);
  targetPos = Get_RandomPos(-POS_MAX(), POS_MAX());
  InitializeIdleAnimations();
  RunOut(idleRandMotionDelayTimer);
  PickIdleRandomAction();
  actor.GetNode().SetLocalPosition({targetPos, 0, 0});
  happyTimer.Initialize(actor.GetAnimationDuration("Happy"));
  LogInfo("Pos Max: ", POS_MAX(), ", Pos Min: ", -POS_MAX());
}

void PetMachine::InitializeIdleAnimations() {
  idleMotionInfos = FindIdleMotions(parent->animation().GetAnimationList());
}

float PetMachine::POS_MAX() const {
  const int pets = parent->root->userData->pet->Get_UnlockedPetCount();
  return pets < 3 ? 10 : pets == 3 ? 15 : 20;
}

float PetMachine::Get_RandomPos(float from, float to) const {
  const std::optional<float> spot = parent->root->hero->DrawFreeSpot(*parent, from, to);
  return spot ? *spot : engine::Random::Range(from, to);
}

float PetMachine::Get_RandomTimeToNextAction(std::string_view idleMotionBaseName) const {
  float time = engine::Random::Range(8.f, 16.f);
  for (const IdleMotionMeta& meta : idleMotionMetas) {
    if (meta.animNameBase == idleMotionBaseName) time = engine::Random::Range(meta.minTime, meta.maxTime);
  }
  return time;
}

void PetMachine::PickIdleRandomAction() {
  const int motions = static_cast<int>(idleMotionInfos.size()), choice = engine::Random::Range(0, motions + 1);
  if (choice == motions || !idleRandMotionDelayTimer.Finished()) {
    const float x = parent->currentPos(), bound = POS_MAX();
    targetPos = Get_RandomPos(std::max(x - kPetStroll, -bound), std::min(x + kPetStroll, bound));
    SetState(town_actor_state::Walk);
    return RunOut(idleRandMotionDelayTimer);
  }
  const IdleMotionInfo& motion = idleMotionInfos[choice];
  timeToNextAction = Get_RandomTimeToNextAction(motion.animNameBase);
  idleRandomMotionPlayer.Play(*parent, motion, timeToNextAction);
  idleRandMotionDelayTimer.Initialize(timeToNextAction + kPauseAfterMotion);
}

void PetMachine::OnLateUpdate() {
  town_actor_statemachine::OnLateUpdate();
  if (state() == town_actor_state::Happy) UpdateHappy();
}

void PetMachine::UpdateIdle() {
  if (timeToNextAction > 0) {
    timeToNextAction -= Time::Delta();
  } else {
    PickIdleRandomAction();
  }
  idleRandomMotionPlayer.Update(*parent, Time::Delta());
  idleRandMotionDelayTimer.Count(Time::Delta());
}

void PetMachine::UpdateWalk() {
  if (std::abs(parent->currentPos() - targetPos) <= kPetArrival) return PlayIdle();
  StepTowards(targetPos, WalkAnimSpeed, WalkSpeed);
}

void PetMachine::PlayIdle() {
  SetState(town_actor_state::Idle);
  parent->PlayAnimation("Idle", {.loop = true});
}

void PetMachine::OnTap() {
  LogInfo("Pet Tap!");
  static_cast<town_pet_prefab&>(*parent).BlockTap();
  parent->PlayAnimation("Happy", {.canTransitSelf = true});
  SetState(town_actor_state::Happy);
  idleRandomMotionPlayer.Stop();
  idleRandMotionDelayTimer.Restart();
  happyTimer.Restart();
}

void PetMachine::UpdateHappy() { happyTimer.Finished() ? PlayIdle() : happyTimer.Count(Time::Delta()); }

DESCRIBE(town_pet_prefab_balloon, Component, imageCurrencyIcon, imageStamina, imageFill, expText);

void town_pet_prefab_balloon::Initialize(const data_pet_element& pet) {
  const bool isStamina = pet.rewardName == "stamina";
  imageStamina->GetNode().SetActive(isStamina);
  imageCurrencyIcon->GetNode().SetActive(!isStamina);
  if (!isStamina) imageCurrencyIcon->SetSprite(data::currency().Get_element(pet.rewardName)->icon());
}

void town_pet_prefab_balloon::SetExp(float exp, int max) {
  imageFill->SetFillAmount(1 - engine::Clamp01(exp / static_cast<float>(max)));
  const int whole = static_cast<int>(exp);
  if (std::exchange(written, whole) != whole) expText->SetText(Format("{0}<size=20>/{1}</size>", whole, max));
}

DESCRIBE(town_pet_prefab_input, ui_button, parent, OnClickPet);

void town_pet_prefab_input::OnClickPet() { parent->Tap(); }

DESCRIBE(town_pet_prefab, town_actor_prefab, balloon, petCollider, sfx_pet_love, particle_love);

void town_pet_prefab::Initialize(town& townRoot, const Value& value) {
  if (!value.Is<InitData>()) return LogWarning("Wrong InitData!");
  initData = *value.As<InitData>();
  userPet = townRoot.userData->pet->Get_element(initData.petData);
  town_actor_prefab::Initialize(townRoot, value);
  BlockTap();
  balloon->Initialize(*initData.petData);
}

PetMachine* town_pet_prefab::statemachine_pet() const { return dynamic_cast<PetMachine*>(statemachine.Get()); }

// Dressing moves an actor in depth, but a pet's depth is that of its line.
void town_pet_prefab::ChangeSkin(const data_pet_element::SkinInfo* skin) {
  skinManager->skinPrefab = skin->skin_prefab();
  skinManager->Initialize(std::nullopt, root->prefabPooler);
  GetNode().SetLocalPosition({currentPos(), 0, 0});
}

void town_pet_prefab::Frame() {
  if (!initialized) return;
  if (root->mode() != town::Mode::idle) return BlockTap();
  if (!userPet || _videoBallonHidden) return;

  const float gathered = userPet->reward_charged.value_or(0);
  if (gathered < 1) return BlockTap();
  // Whether it has been found is asked by name, and so only while the balloon is down.
  if (!petCollider->IsActiveSelf() && !userPet->isShown()) return;
  UnblockTap();
  balloon->SetExp(gathered, initData.petData->rewardMaxAmount);
}

void town_pet_prefab::Tap() {
  statemachine_pet()->OnTap();
  if (Main::ins()) Main::ins()->Sound->Play_SFX(sfx_pet_love);
  particle_love->Play();
  if (!town_screen::HasRoomFor(userPet->Get_RewardCharged())) return;
  const auto gathered = userPet->Use_RewardCharged();
  if (gathered && gathered->rewardResult) town_screen::ShowReward(*gathered->rewardResult);
}

void town_pet_prefab::BlockTap() {
  HideCollider();
  balloon->HideBalloon();
}

void town_pet_prefab::UnblockTap() {
  balloon->ShowBalloon();
  ShowCollider();
}

void town_pet_prefab::Video_HideBalloons() {
  BlockTap();
  _videoBallonHidden = true;
}

void town_pet_prefab::Video_ShowBalloons() {
  UnblockTap();
  _videoBallonHidden = false;
}

DESCRIBE(town_pet, Component, parent_pet);

void town_pet::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_pet::OnTownStateChanged);
  OnTownStateChanged();
}

void town_pet::OnTownStateChanged() {
  ClearPets();
  SpawnUnlockedPets();
}

void town_pet::ClearPets() {
  for (const auto& [row, actor] : std::exchange(pets, {})) actor->GetNode().Destroy();
}

void town_pet::SpawnUnlockedPets() {
  for (const data_pet_element* row : data::pet().list()) {
    const auto* found = root->userData->pet->Get_element(row);
    if (found && found->isShown()) SpawnPet(row);
  }
}

void town_pet::SpawnPet(const data_pet_element* petData) {
  AddOrChangePet(petData, root->userData->town->Get_PetSkin(petData));
}

void town_pet::AddOrChangePet(const data_pet_element* pet, const data_pet_element::SkinInfo* skin) {
  if (const auto* present = pets.Find(pet)) {
    root->userData->town->Set_PetSkin(pet, skin);
    (*present)->ChangeSkin(skin);
    return (*present)->statemachine_pet()->InitializeIdleAnimations();
  }
  const town_pet_prefab::InitData initData{pet, skin};
  pets[pet] = &town_actor_prefab::Make<town_pet_prefab>(*pet->pet_prefab(), *parent_pet, *root, initData);
}
