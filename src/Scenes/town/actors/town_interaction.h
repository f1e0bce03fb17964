#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Scenes/town/actors/TownInteractionScriptRunnerBehaviour.h"
#include "Scenes/town/town_residents.h"
#include "Utilities/Time/KervoTimer.h"

// Every few seconds it looks for a street scene that can be played, and keeps that one from coming again too soon.
class town_interaction : public TownInteractionScriptRunnerBehaviour, public ITownInteraction {
 public:
  static constexpr float INTERACTION_TERM_MIN = 5, INTERACTION_TERM_MAX = 15;
  static constexpr float INTERACTION_COOLDOWN_MIN = 20, INTERACTION_COOLDOWN_MAX = 40;

  // As its file has it: either actor may still be "hero_all".
  struct InteractionData {
    // The first line that is neither empty nor a comment reads "[talker, talkee]"; without it, none and an error.
    static std::optional<InteractionData> Read(std::string_view name, std::string script);
    bool isEmpty() const { return interactionID.empty(); }

    std::string interactionID, talker, talkee, interactionScript;
  };

  // The scripts of one folder below text/town, in the order of their names, and who may begin which.
  class InteractionDataLoader {
   public:
    using List = std::vector<const InteractionData*>;

    explicit InteractionDataLoader(std::string_view subPath);
    virtual ~InteractionDataLoader() = default;

    void OnAddActor(std::string_view actorID) { interactionsDict[actorID] = GetInteractionCandidates(actorID); }
    void OnNPCAdded(std::string_view npcID) { interactionsDict[npcID] = GetInteractionCandidates_NPC(); }
    virtual List GetInteractionCandidates(std::string_view actorID) const = 0;
    List GetInteractionCandidates_NPC() const { return BegunBy("npc", "npc"); }
    InteractionData dataFromID(std::string_view id) const;

    std::vector<InteractionData> allInteractions;
    OrderedMap<std::string, List> interactionsDict;

   protected:
    List BegunBy(std::string_view talker, std::string_view orTalker) const;
  };

  void Initialize(town& townRoot) override;
  void OnAddActor(std::string_view actorID) override { interactionDataLoader->OnAddActor(actorID); }
  bool IsInteractionCooldown(std::string_view interactionID) const {
    return interactionCooldownDict.Contains(interactionID);
  }
  void SetOnOff(bool on, bool cancelWorkingInteractionsIfOff);
  void StopAllInteractions() override;
  void StopActorInteraction(std::string_view actorID) override;
  // Empty when there is none.
  virtual InteractionData SearchValidInteraction() = 0;

  void Frame() override;

  std::unique_ptr<InteractionDataLoader> interactionDataLoader;

 protected:
  virtual std::unique_ptr<InteractionDataLoader> LoadInteraction() = 0;
  virtual std::optional<InteractionRuntime> RuntimeFromData(const InteractionData& data) = 0;

 private:
  void PlayInteraction(const InteractionData& data);
  void DrawNextTerm();
  void CountCooldowns();

  OrderedMap<std::string, KervoTimer> interactionCooldownDict;
  float nextInteractionTerm = 0, nextInteractionTermCount = 0;
  bool isOn = false;
};

// Scenes between heroes and guests who happen to be near each other.
class town_interaction_main : public town_interaction {
 public:
  static constexpr std::string_view SCRIPT_SUBPATH = "main";
  static constexpr float INTERACTION_VALID_RANGE = 5;

  static void Describe(Class<town_interaction_main>& c);

  InteractionData SearchValidInteraction() override;
  InteractionData GetValidInteractionOf(std::string_view talker);
  // Both are in the street, free and near enough, and between them is room to stand.
  bool CanInteract(std::string_view talker, std::string_view talkee) const;

 protected:
  std::unique_ptr<InteractionDataLoader> LoadInteraction() override;
  std::optional<InteractionRuntime> RuntimeFromData(const InteractionData& data) override;

 private:
  class InteractionDataLoader_Main;

  // Shuffled, and those in view first: a long street would hide nearly every scene.
  std::vector<town_actor_prefab*> GetAllTargetActors() const;
  std::string_view SelectTalkee(std::string_view talker) const;
  std::string_view TalkeeOf(const InteractionData& data, std::string_view talker) const;
};
