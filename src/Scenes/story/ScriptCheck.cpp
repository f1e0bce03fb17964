/*
 * Checks story scripts against the game's data without playing them. CheckStoryScript parses one
 * script with a manager of the right type, and CheckCall then finds a Signature for each function
 * call, which tells what Kind of name each argument is. StoryNames answers whether such a name
 * exists, using the tables, the resources and the story's stage. Findings go to the log, where
 * LogPrefix adds the script's file, and the check carries on after each one. An AssetCheck at the
 * end runs this over the whole story table.
 */
#include "Scenes/story/ScriptCheck.h"

#include "Data/Language/Language.h"
#include "Data/Progress/Story.h"
#include "Data/data.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Clip.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Enum.h"
#include "Scenes/story/cutscene/story_cutscene_actor.h"
#include "Scenes/story/cutscene/story_manager_cutscene.h"
#include "Scenes/story/cutscene/story_manager_cutscene_portrait_controller.h"
#include "Scenes/story/dialogue/story_manager_dialogue.h"
#include "Scenes/story/dialogue/story_manager_dialogue_portrait_prefab.h"
#include "Scenes/story/story_element.h"
#include "Scenes/story/story_figure.h"

namespace {

namespace Resources = engine::Resources;

// What an argument names.
enum class Kind {
  // Holds the place of an argument that is not checked, so that the ones after it keep their
  // index. The names of the other kinds appear in the log messages.
  anything,
  talker,
  line,
  character,
  portrait,
  face,
  clip,
  emoticon,
  actor,
  animation,
  cut_begin,
  cut_end,
  trigger,
  music,
  ambient,
  sound,
};

// The arguments may be fewer than the command takes; those beyond the list go unchecked. With
// {"play_bgm", {music}}, only the first argument of a call is looked up.
struct Signature {
  std::string_view command;  // the start of its name
  std::vector<Kind> arguments;
  size_t count = 0;  // 0: however many it has
};

// The first that fits counts.
const Signature* SignatureOf(const ParsedFunction& call) {
  using enum Kind;
  // Order matters, as a command is matched by the start of its name. insert_portrait with four
  // arguments must come before the entry for any count: with four, the third is a face and the
  // fourth a clip, while with three the third is already the clip. An entry also covers longer
  // command names that begin the same way, so a new, more specific one belongs above it.
  static const Signature kSignatures[] = {
      {"print", {talker, line}},
      {"set_talker_icon", {talker}},
      {"insert_portrait", {anything, character, face, clip}, 4},
      {"insert_portrait", {anything, character, clip}},
      {"set_portrait_image", {anything, character}},
      {"set_portrait_face", {anything, face}},
      {"play_portrait_animation", {anything, clip}},
      {"add_portrait_animation", {anything, clip}},
      {"show_portrait", {portrait}},
      {"play_emoticon", {actor, emoticon}},
      {"stop_emoticon", {actor}},
      {"play_actor_anim", {actor, animation}},
      {"add_actor_anim", {actor, animation}},
      {"play_actor_fx", {actor}},
      {"actor_look", {actor}},
      {"wait_cut_begin", {cut_begin}},
      {"wait_cut_end", {cut_end}},
      {"director_play_clip", {trigger}},
      {"play_bgm", {music}},
      {"play_ambient", {ambient}},
      {"play_sfx", {sound}},
  };
  for (const Signature& signature : kSignatures) {
    const bool countFits = signature.count == 0 || signature.count == call.param_array.size();
    if (call.function_name.starts_with(signature.command) && countFits) return &signature;
  }
  return nullptr;
}

// Finds the call in a statement that is either a bare call or an assignment from one. Any other
// statement gives null and is skipped.
const ParsedFunction* CallOf(const Statement& statement) {
  if (const auto* call = dynamic_cast<const FunctionCallStatement*>(&statement)) return &call->function;
  const auto* assignment = dynamic_cast<const FunctionAssignmentStatement*>(&statement);
  return assignment ? &assignment->function : nullptr;
}

// A text that begins with "!!" counts as missing, and one language without it is enough to fail
// the code. An empty code passes, so a line may go without a talker.
bool IsWritten(std::string_view sheet, std::string_view code) {
  const auto& languages = data_language::LanguageCodeList;
  return code.empty() || std::none_of(languages.begin(), languages.end(), [&](std::string_view language) {
           return data_language::Get_element(sheet, code, language).starts_with("!!");
         });
}

bool IsFace(std::string_view face) {
  return std::find(story_figure::kFaces.begin(), story_figure::kFaces.end(), face) != story_figure::kFaces.end();
}

// A missing template fails. One without a story_figure passes as it is, while one with a figure
// needs a loaded rig and a default face from the known list.
bool IsPortrait(const Template* portrait) {
  const story_figure* figure = portrait ? portrait->Get<story_figure>() : nullptr;
  return portrait && (!figure || (figure->skeleton->GetRig() && IsFace(figure->face)));
}

// Puts the script's name before whatever is logged while it lives.
class LogPrefix {
 public:
  explicit LogPrefix(std::string file) {
    // The earlier sink is put back while the line is written, as logging from inside this one
    // would otherwise call it again without end. Afterwards this sink is installed anew. A text
    // "12: no sound" comes out as the file's name, a colon and then that text. The lambda keeps a
    // pointer to this object, which therefore must stay where it was made.
    before = engine::SetLogSink([this, file](engine::LogLevel level, std::string_view text) {
      engine::LogSink own = engine::SetLogSink(before);
      engine::Log(level, Concat(file, ":", text));
      engine::SetLogSink(std::move(own));
    });
  }
  // Restores the sink found at the start, so nested prefixes have to end in reverse order, as
  // locals do.
  ~LogPrefix() { engine::SetLogSink(before); }

 private:
  engine::LogSink before;
};

// One story with its stage, which answers whether a name is known.
class StoryNames {
 public:
  // Keeps references to the row and the stage, which must outlive this object. Without a
  // story_element or its animator the director stays null, and then no trigger or cut is found.
  StoryNames(const data_story_element& row, const Template& stage) : row(row), stage(stage) {
    const story_element* element = stage.Get<story_element>();
    if (element && element->animator) director = element->animator->Controller();
  }

  bool IsDialogue() const { return row.storyDirectionType == data_story_element::StoryDirectionType::Dialogue; }

  // The whole call comes along because some kinds need more than the name: an animation depends on
  // the actor in the first argument, and a cut is compared by its parsed number.
  bool Has(Kind kind, const std::string& name, const ParsedFunction& call) const {
    switch (kind) {
      case Kind::anything: return true;
      case Kind::talker: return IsWritten("character", name);
      case Kind::line: return IsWritten(row.storySheetName(), name);
      case Kind::character:
        return IsPortrait(Template::Load(Concat(story_manager_dialogue_portrait_prefab::kCharacterFolder, name)));
      case Kind::portrait: return IsPortrait(story_manager_cutscene_portrait_controller::LoadPortraitPrefab(name));
      case Kind::face: return IsFace(name);
      case Kind::clip: return KervoStory::DialogueResourceLoader::LoadAnimation(name);
      // "off" is a parameter of the balloon too, but it is the trigger that closes it and not an
      // emoticon.
      case Kind::emoticon: return name != "off" && Balloon()->ParameterNumber(name) >= 0;
      case Kind::actor: return IsDialogue() || Actor(name);  // A dialogue has slots in their place.
      case Kind::animation: return CanPlay(Actor(call.param_array[0]), name);
      case Kind::cut_begin: return Reports("OnCutBegin", call);
      case Kind::cut_end: return Reports("OnCutEnd", call);
      case Kind::trigger: return director && director->ParameterNumber(name) >= 0;
      case Kind::music:
        // Either part is enough: music may have only an intro or only a loop.
        return Resources::Exists("sound/bgm/" + name + "_intro.ogg") ||
               Resources::Exists("sound/bgm/" + name + "_loop.ogg");
      case Kind::ambient: return Resources::Exists("sound/ambient/" + name + ".ogg");
      case Kind::sound: return Resources::Exists("sound/sfx/" + name + ".flac");
    }
    return false;
  }

 private:
  static const engine::AnimatorController* Balloon() { return engine::AnimatorController::Load("town/emoticon"); }

  // Passes when there is nothing to compare with. An unknown actor is already reported for the
  // first argument, so a second message about its animation would add nothing. A skeleton without
  // a rig does fail.
  static bool CanPlay(const story_cutscene_actor* actor, std::string_view animation) {
    const auto* skeleton = actor ? actor->GetNode().GetBelow<engine::Skeleton>(Inactive::Include) : nullptr;
    return !skeleton || (skeleton->GetRig() && skeleton->GetRig()->FindAnimation(animation));
  }

  // Inactive actors are searched as well, since a stage may start with them hidden. If two share
  // an id, the first one found is used.
  const story_cutscene_actor* Actor(std::string_view id) const {
    for (const auto* actor : stage.Root().GetAllBelow<story_cutscene_actor>(Inactive::Include)) {
      if (actor->actor_id == id) return actor;
    }
    return nullptr;
  }

  // A wait is good if some clip in the director's first layer calls the event with the same
  // number. For a wait_cut_end on 2, there must be an OnCutEnd call whose first argument is 2. The
  // numbers are compared exactly, and states without a clip are passed over.
  bool Reports(std::string_view event, const ParsedFunction& wait) const {
    if (!director) return false;
    const auto isAwaited = [&](const engine::Clip::Call& call) {
      return call.method == event && call.arguments.at(0).As<float>() == wait.parsed_param_array[0].value.As<float>();
    };
    const auto& states = director->layers.front().states;
    return std::any_of(states.begin(), states.end(), [&](const auto& state) {
      return state.clip && std::any_of(state.clip->calls.begin(), state.clip->calls.end(), isAwaited);
    });
  }

  const data_story_element& row;
  const Template& stage;
  const engine::AnimatorController* director = nullptr;
};

// Logs each finding and goes on, so one call can give several messages.
void CheckCall(const ParsedFunction& call, int line, const StoryNames& names) {
  if (!call.methodInfo) return;  // The parser has said so.
  const bool isWait = call.function_name.find("wait") != std::string::npos;
  if (isWait && !call.shouldYield) LogError(line, ": ", call.function_name, " waits for nothing without yield");

  const Signature* signature = SignatureOf(call);
  // Stops at the shorter of the two lists: a print with one argument has only its talker checked.
  // Without a signature the loop does not run at all.
  for (size_t i = 0; signature && i < std::min(signature->arguments.size(), call.param_array.size()); ++i) {
    const Kind kind = signature->arguments[i];
    const std::string& name = call.param_array[i];
    // A variable gets its value only when the script runs, so its name says nothing here. Skipping
    // it also means that a cut's parsed number is read only where the script gives it directly.
    if (call.parsed_param_array[i].variable || names.Has(kind, name, call)) continue;
    const bool isText = kind == Kind::talker || kind == Kind::line;
    LogError(line, ": no ", engine::EnumName(kind), " \"", name, "\"", isText ? " in all four languages" : "");
  }
}

const engine::AssetCheck check("stories", [] {
  if (!data::IsLoaded()) return;
  for (const data_story_element* row : data::story().list()) CheckStoryScript(*row);
});

}  // namespace

void CheckStoryScript(const data_story_element& row) {
  const std::optional<std::string> script = row.textAsset();
  const Template* stage = row.story_element_prefab();
  if (!script || !stage) return;  // The tables' own check asks for these.

  // Made before the parser, so that what the parser logs carries the file's name as well.
  const LogPrefix prefix(Resources::DisplayName("text/story/" + row.name + ".txt"));
  const StoryNames names(row, *stage);
  // Cutscenes and dialogues have different managers, and the parser must get the one that would
  // run this script.
  std::unique_ptr<story_manager> host = Component::Make<story_manager_cutscene>();
  if (names.IsDialogue()) host = Component::Make<KervoStory::story_manager_dialogue>();
  // An exception ends the check of this script only. It is logged under the same prefix, and the
  // caller can go on to the next story.
  try {
    const KervoScriptParser parser(*host, *script);
    const std::vector<ScriptSource::Piece> pieces = ScriptSource::CutStatements(*script);
    for (const auto& statement : parser.statements) {
      if (const ParsedFunction* call = CallOf(*statement)) CheckCall(*call, pieces.at(call->lineNumber).line, names);
    }
  } catch (const std::exception& error) {
    LogError(" ", error.what());
  }
}
