/*
 * Reads behaviour trees from text and keeps them by path. A TreeReader goes through a file line by
 * line: "use" reads another file into the same tree at that place, "var" declares a variable, and
 * what else stands there is a line of steps, which indented lines continue. Steps are resolved at
 * once against the registered tasks and the variables declared so far, so a declaration must come
 * before its use. A single fault makes Parse give no tree, but reading goes on to log the others.
 */
#include "Engine/Behaviour/Tree.h"

#include <algorithm>
#include <map>

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Json.h"

namespace engine::behaviour {
namespace {

constexpr std::string_view kEnding = ".tree", kBlanks = " \t\r";

// Text of nothing but blanks comes out empty: the prefix takes all of it, and npos + 1 is 0.
std::string_view Trimmed(std::string_view text) {
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

// Takes what stands before the separator, and the separator, off the text.
std::string_view TakeUntil(std::string_view& text, char separator) {
  // Without a separator this takes the whole text and leaves it empty, which is what ends the
  // callers' loops.
  const std::string_view taken = text.substr(0, text.find(separator));
  text.remove_prefix(std::min(taken.size() + 1, text.size()));
  return taken;
}

// Blanks within brackets don't end a word.
std::string_view TakeWord(std::string_view& text) {
  size_t end = text.find_first_of(" \t(");
  // For "IsNear(tolerance = 2) Wait" the word ends behind the bracket and "Wait" is left. If the
  // ")" is missing, the word takes all the rest, and ReadStep reports it.
  if (end != text.npos && text[end] == '(') end = std::min(text.find(')'), text.size() - 1) + 1;
  const std::string_view word = text.substr(0, end);
  text = Trimmed(text.substr(word.size()));
  return word;
}

// "key=value", or just the one word.
struct Argument {
  std::string_view word;
  std::optional<std::string_view> value;
};

// Serves signatures and calls alike: "IsNear(tolerance=0.5)" gives the word "tolerance" with the
// value "0.5", while "IsNear(2)" gives the word "2" without a value. A name without brackets has
// no arguments.
std::vector<Argument> ArgumentsOf(std::string_view call) {
  TakeUntil(call, '(');
  std::vector<Argument> arguments;
  for (std::string_view list = Trimmed(TakeUntil(call, ')')); !list.empty();) {
    std::string_view item = TakeUntil(list, ',');
    const bool hasValue = item.find('=') != item.npos;
    Argument& argument = arguments.emplace_back(Argument{Trimmed(TakeUntil(item, '='))});
    if (hasValue) argument.value = Trimmed(item);
  }
  return arguments;
}

std::optional<float> NumberIn(std::string_view text) { return Json(std::string(text)).AsNumber(); }

// Goes on after a fault, so that one run shows them all.
class TreeReader {
 public:
  // Calls itself through Include, with files as the stack of places. Whether a line is open is
  // kept per file, so an included file can't continue a line of the one that uses it.
  void Read(std::string_view text, std::string_view path) {
    files.push_back({std::string(path)});
    bool lineIsOpen = false;
    while (!text.empty()) {
      ++files.back().line;
      std::string_view whole = TakeUntil(text, '\n');
      const std::string_view line = TakeUntil(whole, '#');
      // Skipped lines leave lineIsOpen as it was, so blank lines and comments may stand between a
      // line and its continuation.
      if (Trimmed(line).empty()) continue;
      const bool indented = kBlanks.find(line[0]) != kBlanks.npos;
      if (indented && !lineIsOpen) Fault("this line is indented, but there is none for it to go on");
      lineIsOpen = ReadLine(Trimmed(line), indented && lineIsOpen);
    }
    files.pop_back();
  }

  Tree tree;
  bool ok = true;

 private:
  struct Place {
    std::string path;
    int line = 0;
  };

  template <class... Parts>
  void Fault(const Parts&... parts) {
    ok = false;
    LogError(Resources::DisplayName(Concat(files.back().path, kEnding)), ":", files.back().line, ": ", parts...);
  }

  // Whether it was a line of steps.
  bool ReadLine(std::string_view line, bool goesOn) {
    std::string_view rest = line;
    const std::string_view first = TakeWord(rest);
    if (first == "use" || first == "var") {
      first == "use" ? Include(rest) : Declare(rest);
      return false;
    }
    if (!goesOn) tree.lines.emplace_back();
    while (!line.empty()) ReadStep(TakeWord(line));
    return true;
  }

  void Include(std::string_view name) {
    const std::string& own = files.back().path;
    // Relative to the folder of the file that uses it: "flee" within "a/b/hunt" means "a/b/flee".
    const std::string path = Concat(own.substr(0, own.rfind('/') + 1), name);
    // Only files still open are compared, so a file may be used twice in a row; if it declares
    // variables, though, the second time is a fault.
    if (std::any_of(files.begin(), files.end(), [&](const Place& open) { return open.path == path; })) {
      return Fault("\"", name, "\" uses itself");
    }
    const auto text = Resources::Read(Concat(path, kEnding));
    if (!text) return Fault("there is no tree \"", path, "\"");
    Read(*text, path);
  }

  void Declare(std::string_view rest) {
    const std::string_view name = TakeWord(rest);
    const auto value = NumberIn(rest);
    if (!value) return Fault("a variable is declared as \"var name 0\"");
    if (tree.IndexOfVariable(name) >= 0) return Fault("there is a variable \"", name, "\" already");
    tree.variables.push_back({std::string(name), *value});
  }

  // Takes the inputs and their defaults from the task's signature, lays the call's arguments over
  // them, and turns the results into numbers. A step with a fault is not added.
  void ReadStep(std::string_view call) {
    Tree::Step step{.inverted = call.starts_with('!')};
    if (step.inverted) call.remove_prefix(1);
    const std::string_view name = call.substr(0, call.find('('));
    step.task = Task::Named(name);
    if (!step.task) return Fault("there is no task \"", name, "\"");
    if (name != call && !call.ends_with(')')) return Fault(name, " lacks its \")\"");

    std::vector<Argument> inputs = ArgumentsOf(step.task->signature);
    size_t place = 0;
    for (const Argument& given : ArgumentsOf(call)) {
      if (given.value) {
        const auto named = [&](const Argument& input) { return input.word == given.word; };
        // A named argument also sets the place for those behind it. For inputs (a, b=1), the call
        // (b=2, 3) fails, as the 3 would be a third input. An unknown name gives the place past
        // the end and fails the same way.
        place = std::find_if(inputs.begin(), inputs.end(), named) - inputs.begin();
      }
      if (place >= inputs.size()) return Fault(step.task->signature, " has no use for \"", given.word, "\"");
      inputs[place++].value = given.value.value_or(given.word);
    }
    for (size_t i = 0; i < inputs.size(); ++i) {
      const auto& [input, text] = inputs[i];
      if (!text) return Fault(name, " needs its ", input);
      // Defaults are converted just like given values. The index is shared with kinds, so a
      // signature must name its inputs in the order of the function's parameters, and as many.
      const auto number = NumberFor(step.task->kinds[i], *text);
      if (!number) return Fault("\"", *text, "\" is no ", input, " for ", name);
      // Copies the text, because the views point into the file's contents, which don't outlive the
      // reading.
      step.inputs.push_back({*number, std::string(*text)});
    }
    tree.lines.back().push_back(std::move(step));
  }

  // Gives what Task::Read expects in Input::number: the number itself, 1 or 0 for a flag, the
  // value of an enum's entry, or a variable's index. Text just gets 0, as it is read from
  // Input::text. None means that the word doesn't fit the kind.
  std::optional<float> NumberFor(const Task::InputKind& kind, std::string_view text) const {
    using enum Task::InputKind::Type;
    if (kind.type == Number) return NumberIn(text);
    if (kind.type == Text && !text.empty()) return 0;
    if (kind.type == Flag && (text == "true" || text == "false")) return text == "true";
    if (kind.type == Variable && tree.IndexOfVariable(text) >= 0) return tree.IndexOfVariable(text);
    for (const EnumEntry& choice : kind.choices) {
      if (choice.name == text) return choice.value;
    }
    return {};
  }

  std::vector<Place> files;  // the one being read, after those that use it
};

// Loading is the whole check, since faults are logged on the way.
const AssetCheck treeCheck("behaviour trees", [] {
  for (const std::string& path : Resources::List("behaviortree", kEnding)) Tree::Load(path);
});

}  // namespace

// Failures are kept as well, so a missing or faulty file is read and logged once. The map never
// moves its entries, so the pointer holds for the rest of the program.
const Tree* Tree::Load(std::string_view path) {
  static std::map<std::string, std::optional<Tree>, std::less<>> loaded;
  auto found = loaded.find(path);
  if (found == loaded.end()) {
    const auto text = Resources::Read(Concat(path, kEnding));
    if (!text) LogError(path, kEnding, ": there is no such file");
    found = loaded.emplace(path, text ? Parse(*text, path) : std::nullopt).first;
  }
  return found->second ? &*found->second : nullptr;
}

std::optional<Tree> Tree::Parse(std::string_view text, std::string_view path) {
  TreeReader reader;
  reader.Read(text, path);
  if (!reader.ok) return {};
  return std::move(reader.tree);
}

// Gives -1 for an unknown name. The index is also the place in a Runner's values, which SetTree
// fills in the same order.
int Tree::IndexOfVariable(std::string_view name) const {
  for (size_t i = 0; i < variables.size(); ++i) {
    if (variables[i].name == name) return static_cast<int>(i);
  }
  return -1;
}

}  // namespace engine::behaviour
