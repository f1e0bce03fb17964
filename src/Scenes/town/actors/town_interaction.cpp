/*
 * Reads the scripts of street scenes and, every 5 to 15 seconds, looks for one that two actors can
 * play. Frame counts the time, SearchValidInteraction goes through the actors and the scenes each
 * may begin, and PlayInteraction notes a cooldown and hands the scene to the inherited script
 * runner. Initialize creates the loader, so it has to run before OnAddActor. The loader's lists
 * point into allInteractions, which must not grow or shrink once they are filled.
 */
#include "Scenes/town/actors/town_interaction.h"

#include <algorithm>
#include <sstream>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Scenes/town/actors/town_guests.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_background.h"
#include "Utilities/Collections/Extensions.h"
#include "Utilities/Text/Strings.h"

using InteractionData = town_interaction::InteractionData;
using InteractionDataLoader = town_interaction::InteractionDataLoader;

namespace {

// As talker it lets any added actor begin the scene; as talkee it is replaced by whoever
// SelectTalkee finds.
constexpr std::string_view kAnybody = "hero_all";
constexpr float kRoomForAScene = 1.4f;

bool IsAvailable(const town_actor_prefab* actor) {
  return actor && actor->GetNode().IsActive() && actor->canInteract();
}

std::string HeaderOf(const std::string& script) {
  std::istringstream lines(script);
  for (std::string line; std::getline(lines, line);) {
    const std::string_view words = Extensions_String::Trim(line);
    if (!words.empty() && !words.starts_with("//")) return std::string(words);
  }
  return {};
}

}  // namespace

std::optional<InteractionData> InteractionData::Read(std::string_view name, std::string script) {
  std::string header = HeaderOf(script);
  // Every repetition of the header goes, not only the first. The position stays put after an
  // erasure, because the rest of the text moves up to it. An empty header must be kept out: it
  // would be found forever without anything being erased.
  for (size_t at = 0; !header.empty() && (at = script.find(header, at)) != std::string::npos;)
    script.erase(at, header.size());
  std::erase_if(header, [](char letter) { return letter == '[' || letter == ']'; });
  // "[hero_001, hero_all]" has become "hero_001, hero_all" here and passes. A script of nothing
  // but blank lines and comments has an empty header, so it ends here too.
  if (std::ranges::count(header, ',') != 1) {
    LogError("Interaction Script (", name, ") has wrong talker info at first line: ", header);
    return std::nullopt;
  }
  const std::string_view both = header;
  const size_t comma = both.find(',');
  return InteractionData{std::string(name), std::string(Extensions_String::Trim(both.substr(0, comma))),
                         std::string(Extensions_String::Trim(both.substr(comma + 1))), std::move(script)};
}

InteractionDataLoader::InteractionDataLoader(std::string_view subPath) {
  for (const std::string& path : engine::Resources::List(Concat("text/town/", subPath), ".txt")) {
    // The name is what follows the last slash. A file that cannot be read counts as an empty
    // script, which Read refuses, so the loader goes on without it.
    auto data =
        InteractionData::Read(path.substr(path.rfind('/') + 1), engine::Resources::Read(path + ".txt").value_or(""));
    if (data) allInteractions.push_back(std::move(*data));
  }
}

InteractionDataLoader::List InteractionDataLoader::BegunBy(std::string_view talker, std::string_view orTalker) const {
  List begun;
  for (const InteractionData& data : allInteractions) {
    if (data.talker == talker || data.talker == orTalker) begun.push_back(&data);
  }
  return begun;
}

InteractionData InteractionDataLoader::dataFromID(std::string_view id) const {
  // Searches the lists of added actors, not allInteractions: a scene that none of them may begin
  // is not found, and the result is empty.
  for (const auto& [actor, candidates] : interactionsDict) {
    const auto found = std::ranges::find(candidates, id, &InteractionData::interactionID);
    if (found != candidates.end()) return **found;
  }
  return {};
}

void town_interaction::Initialize(town& townRoot) {
  TownInteractionScriptRunnerBehaviour::Initialize(townRoot);
  isOn = true;
  interactionCooldownDict.clear();
  DrawNextTerm();
  // The new loader knows no actors yet, so they have to be announced through OnAddActor before any
  // scene can be found.
  interactionDataLoader = LoadInteraction();
}

void town_interaction::SetOnOff(bool on, bool cancelWorkingInteractionsIfOff) {
  isOn = on;
  if (cancelWorkingInteractionsIfOff) StopAllInteractions();
}

void town_interaction::StopAllInteractions() {
  StopWhere([](const town_actor_prefab*) { return true; });
}

void town_interaction::StopActorInteraction(std::string_view actorID) {
  StopWhere([&](const town_actor_prefab* actor) { return actor && actor->actorID() == actorID; });
}

void town_interaction::Frame() {
  TownInteractionScriptRunnerBehaviour::Frame();
  // Scenes under way were advanced just above, so switching off without cancelling lets them play
  // to their end. The search and the cooldowns stand still meanwhile.
  if (!isOn) return;
  if (nextInteractionTermCount >= nextInteractionTerm) {
    // Drawn before the search, so that a search without result also waits a full term instead of
    // repeating each frame.
    DrawNextTerm();
    PlayInteraction(SearchValidInteraction());
  }
  nextInteractionTermCount += Time::Delta();
  CountCooldowns();
}

void town_interaction::DrawNextTerm() {
  nextInteractionTerm = engine::Random::Range(INTERACTION_TERM_MIN, INTERACTION_TERM_MAX);
  nextInteractionTermCount = 0;
}

void town_interaction::CountCooldowns() {
  for (auto entry = interactionCooldownDict.begin(); entry != interactionCooldownDict.end();) {
    // The iterator moves on before the entry may be removed, so the loop never stands on a removed
    // one.
    auto& [id, timer] = *entry++;
    // The cooldown of a running scene does not count down, so its 20 to 40 seconds pass after the
    // scene has ended.
    if (!IsInteractionRunning(id)) timer.Count(Time::Delta());
    if (timer.Finished()) interactionCooldownDict.Remove(id);
  }
}

void town_interaction::PlayInteraction(const InteractionData& data) {
  if (data.isEmpty()) return;
  // Noted before the talkee is settled, so the scene rests even if RuntimeFromData finds nobody.
  interactionCooldownDict[data.interactionID].Initialize(
      engine::Random::Range(INTERACTION_COOLDOWN_MIN, INTERACTION_COOLDOWN_MAX));
  StartInteractionScript(RuntimeFromData(data));
}

class town_interaction_main::InteractionDataLoader_Main : public InteractionDataLoader {
 public:
  using InteractionDataLoader::InteractionDataLoader;

  List GetInteractionCandidates(std::string_view actorID) const override { return BegunBy(actorID, kAnybody); }
};

DESCRIBE(town_interaction_main, TownInteractionScriptRunnerBehaviour);

std::unique_ptr<InteractionDataLoader> town_interaction_main::LoadInteraction() {
  return std::make_unique<InteractionDataLoader_Main>(SCRIPT_SUBPATH);
}

std::vector<town_actor_prefab*> town_interaction_main::GetAllTargetActors() const {
  std::vector<town_actor_prefab*> actors;
  for (town_actor_prefab* actor : root->everybody) {
    if (actor && actor->heroMachine()) actors.push_back(actor);
  }
  Extensions_IList::Shuffle(actors);
  const engine::Camera& view = *root->cam()->cam;
  // The partition is stable, so the shuffled order holds within both groups. x is measured from
  // the left edge of the view: with a view from 100 and 800 wide, a screen x of 500 gives 400 and
  // is in sight, while 950 gives 850 and is not.
  std::ranges::stable_partition(actors, [&](const town_actor_prefab* actor) {
    const float x = view.WorldToScreen(actor->GetNode().WorldPosition()).x - view.PixelRect().x;
    return x > 0 && x < view.PixelRect().width;
  });
  return actors;
}

InteractionData town_interaction_main::SearchValidInteraction() {
  for (const town_actor_prefab* actor : GetAllTargetActors()) {
    if (!IsAvailable(actor)) continue;
    if (InteractionData found = GetValidInteractionOf(actor->actorID()); !found.isEmpty()) return found;
  }
  return {};
}

InteractionData town_interaction_main::GetValidInteractionOf(std::string_view talker) {
  // The first scene that fits is taken, so an actor's earlier scripts go before its later ones
  // whenever they are off cooldown.
  for (const InteractionData* candidate : interactionDataLoader->interactionsDict[talker]) {
    if (IsInteractionCooldown(candidate->interactionID) || !CanInteract(talker, TalkeeOf(*candidate, talker))) continue;
    InteractionData found = *candidate;
    // Puts the actor's id where the script may say "hero_all". An open talkee stays open, and
    // RuntimeFromData chooses one by the same test from a newly shuffled list.
    found.talker = talker;
    return found;
  }
  return {};
}

std::string_view town_interaction_main::TalkeeOf(const InteractionData& data, std::string_view talker) const {
  return data.talkee == kAnybody ? SelectTalkee(talker) : std::string_view(data.talkee);
}

std::string_view town_interaction_main::SelectTalkee(std::string_view talker) const {
  for (const town_actor_prefab* actor : GetAllTargetActors()) {
    if (CanInteract(talker, actor->actorID())) return actor->actorID();
  }
  return {};
}

bool town_interaction_main::CanInteract(std::string_view talker, std::string_view talkee) const {
  const town_actor_prefab *first = root->FindActor(talker), *second = root->FindActor(talkee);
  // Comparing the pointers keeps an actor from talking to itself.
  if (first == second || !IsAvailable(first) || !IsAvailable(second)) return false;
  if (std::abs(first->currentPos() - second->currentPos()) > INTERACTION_VALID_RANGE) return false;

  // The scene needs a free place on either side of the middle between the two: actors at 2 and 6
  // need 4 - INTERACTION_OFFSET and 4 + INTERACTION_OFFSET. Being in the street near each other is
  // not enough if one of these is taken or kept clear.
  const float centre = (first->currentPos() + second->currentPos()) / 2;
  return root->hero->IsFree(centre - INTERACTION_OFFSET, kRoomForAScene, *first, second) &&
         root->hero->IsFree(centre + INTERACTION_OFFSET, kRoomForAScene, *first, second);
}

std::optional<town_interaction::InteractionRuntime> town_interaction_main::RuntimeFromData(
    const InteractionData& data) {
  const std::string_view talkee = TalkeeOf(data, data.talker);
  if (talkee.empty()) return std::nullopt;
  return InteractionRuntime{data.interactionID, data.talker, std::string(talkee), data.interactionScript};
}
