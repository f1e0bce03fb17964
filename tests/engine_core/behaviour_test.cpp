/*
 * Runs small behaviour trees given as text and compares the steps they take in each tick. A puppet
 * binds the tasks in the table below, and each tick's steps come back as a string such as "acef".
 * A test sets the answers of single steps to fail or to keep running and ticks again to see where
 * the tree goes on. The last test feeds in broken trees and reads the log.
 */
#include <gtest/gtest.h>

#include <map>

#include "Engine/Behaviour/Runner.h"
#include "Engine/Behaviour/Tree.h"
#include "support/LogCapture.h"

namespace behaviour_test {

using namespace engine::behaviour;

enum class Pace { Slow, Fast };

// Writes down the steps that it takes; each answers what the test has set, and success otherwise.
struct Puppet : Runner {
  // The text has to parse, as value() is taken without a check. The tree is a member and so is
  // ready before SetTree gets its address.
  explicit Puppet(std::string_view text) : tree(Tree::Parse(text, "trees/puppet").value()) { SetTree(&tree); }

  std::string Turn() {
    taken.clear();
    Tick();
    return taken;
  }

  Tree tree;
  std::map<std::string_view, Result> answers;
  std::string taken;
};

Result Take(Puppet& me, std::string_view step) {
  // The step is noted before it answers, so failed and running steps show up too.
  me.taken += step;
  return me.answers.contains(step) ? me.answers[step] : Result::Success;
}

// An entry names the inputs with their defaults and gives the function to run. The third part of
// Begin is called when the step starts, not when it resumes, and leaves a star.
const Tasks puppetTasks{
    {"Do(step)", Take},
    {"Begin(step)", Take, +[](Puppet& me) { me.taken += '*'; }},
    {"Vanish", +[](Puppet& me) { me.Rewind(); }},
    {"Count(into, by=1)", +[](Puppet&, float& into, float by) { into += by; }},
    {"Walk(pace, far=-0.5, backwards=false)",
     +[](Puppet& me, Pace pace, float far, bool backwards) { me.taken += engine::Concat(pace, far, backwards, " "); }},
};

TEST(BehaviourTree, TheFirstLineThatDoesNotFailWins) {
  // a fails and ends its line. c succeeds, which "!" turns into a failure, so e is next, and the
  // indented f belongs to e's line. That line wins and g is not tried.
  Puppet puppet("Do(a) Do(b)  # why\n\n!Do(c) Do(d)\nDo(e)\n  Do(f)\nDo(g)");
  puppet.answers["a"] = Result::Failure;
  EXPECT_EQ(puppet.Turn(), "acef");
  puppet.answers["c"] = Result::Failure;
  EXPECT_EQ(puppet.Turn(), "acd");
}

TEST(BehaviourTree, ARunningLineResumesAtItsStepUntilOneAboveTakesOver) {
  Puppet puppet("Do(a)\nDo(b) Begin(c) Do(d)\nDo(e)");
  puppet.answers = {{"a", Result::Failure}, {"c", Result::Running}};
  EXPECT_EQ(puppet.Turn(), "ab*c");
  // The line above is tried again in each tick, but b and the star are not repeated, since c goes
  // on where it was. After a has won once, the line starts over from b.
  EXPECT_EQ(puppet.Turn(), "ac");

  puppet.answers["a"] = Result::Success;
  EXPECT_EQ(puppet.Turn(), "a");
  puppet.answers["a"] = Result::Failure;
  EXPECT_EQ(puppet.Turn(), "ab*c");

  puppet.answers["c"] = Result::Failure;
  EXPECT_EQ(puppet.Turn(), "ace");
}

TEST(BehaviourTree, ATaskThatStopsItsOwnTreeEndsTheTick) {
  // Vanish rewinds the tree while it is being ticked, and neither b nor the next line may follow.
  EXPECT_EQ(Puppet("Do(a) !Vanish Do(b)\nDo(c)").Turn(), "a");
}

TEST(BehaviourTree, InputsGoByPlaceOrNameAndHaveDefaults) {
  // The pace is written as its number, 1 for Fast. The third call names its inputs out of order
  // and leaves out far, which stays -0.5.
  EXPECT_EQ(Puppet("Walk(Fast) Walk(Slow, 2) Walk(backwards = true, pace=Fast)").Turn(),
            "1-0.5false 02false 1-0.5true ");
}

TEST(BehaviourTree, EachRunnerHasItsOwnVariables) {
  // Count writes through a reference into the runner's variable: 10 + 2 = 12. Setting the tree
  // again brings back the declared 10.
  Puppet puppet("var other 7\nvar steps 10\nCount(steps, 2)");
  puppet.Turn();
  EXPECT_EQ(puppet.GetVariable("steps"), 12);
  puppet.SetVariable("steps", 0);
  puppet.Turn();
  EXPECT_EQ(puppet.GetVariable("steps"), 2);
  puppet.SetTree(&puppet.tree);
  EXPECT_EQ(puppet.GetVariable("steps"), 10);
}

TEST(BehaviourTree, ABrokenFileSaysWhereAndDoesNotLoad) {
  // The name given to Parse counts as well: it appears in the complaint as "puppet.tree:2" and
  // makes "use puppet" refer to the tree itself.
  const std::pair<const char*, const char*> cases[] = {
      {"Do(a)\nDance", "puppet.tree:2: there is no task \"Dance\""},
      {"Walk", "Walk needs its pace"},
      {"Walk(Quick)", "\"Quick\" is no pace"},
      {"Walk(Fast, near)", "\"near\" is no far"},
      {"Walk(Fast, 1, yes)", "\"yes\" is no backwards"},
      {"Walk(Fast, speed=1)", "has no use for \"speed\""},
      {"Vanish(now)", "has no use for \"now\""},
      {"Walk(Fast", "lacks its \")\""},
      {"Count(steps)", "\"steps\" is no into"},
      {"var steps", "a variable is declared as"},
      {"  Do(a)", "none for it to go on"},
      {"use nothing", "there is no tree \"trees/nothing\""},
      {"use puppet", "uses itself"},
  };
  for (const auto& [text, complaint] : cases) {
    LogCapture log;
    EXPECT_FALSE(Tree::Parse(text, "trees/puppet")) << text;
    EXPECT_TRUE(log.Has(complaint)) << log.Text();
  }
}

}  // namespace behaviour_test
