/*
 * Checks a store that keeps each key in a file of its own, against odd keys, damaged values, a
 * full or stalled disk and a process killed while saving. A setter changes the value that a getter
 * returns, and Flush reports whether the values have reached the disk. New contents go through a
 * file ending in .new, and the last good value lies beside the current one in a file ending in
 * .good. Each test works in a temporary home of its own; the last one checks which web addresses
 * the device opens.
 */
#include "Engine/Platform/Preferences.h"
#include "support/LogCapture.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "support/TemporaryHome.h"

namespace engine {
namespace {

class PreferencesTest : public testing::Test {
 protected:
  std::string File(const std::string& name) const { return home.Path() + "/preferences/" + name; }

  TemporaryHome home;
};

TEST_F(PreferencesTest, KeepsValuesInFilesOnlyTheOwnerReads) {
  // Two Korean letters of three bytes, a zero byte and a line break make 8. The length must be
  // given, or the string would end at the zero byte.
  const std::string bytes("한글\0\n", 8);
  Preferences::SetString("token", bytes);
  Preferences::SetInt("day", -7);
  Preferences::Flush();

  EXPECT_EQ(Preferences::GetString("token"), bytes);
  EXPECT_EQ(Preferences::GetInt("day"), -7);
  // A value that is no number yields the fallback, as an absent key would.
  EXPECT_EQ(Preferences::GetInt("token", 5), 5);
  EXPECT_EQ(Preferences::GetString("absent"), "");
  struct stat status;
  ASSERT_EQ(stat(File("token").c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 0777, 0600u);
}

TEST_F(PreferencesTest, NoKeyLeavesTheFolderOrMeetsAnother) {
  Preferences::SetString("save", "mine");
  Preferences::KeepAsGood("save");
  // These keys would climb out of the folder, hit the file that holds the good value of "save", or
  // name no file at all. Each must still work as a key without touching anything else.
  for (const char* key : {"../outside", "save.good", "..", ""}) Preferences::SetString(key, "theirs");
  Preferences::Delete("");

  EXPECT_EQ(files::List(home.Path()), std::vector<std::string>{"preferences"});
  EXPECT_EQ(Preferences::LastGood("save"), "mine");
  EXPECT_EQ(Preferences::GetString("../outside"), "theirs");
}

TEST_F(PreferencesTest, LastGoodValueComesBackAndTheDamagedOneIsKept) {
  Preferences::SetString("save", "sound");
  // Nothing has been kept as good yet, so there is nothing to go back to.
  EXPECT_FALSE(Preferences::RestoreLastGood("save"));
  Preferences::KeepAsGood("save");
  Preferences::SetString("save", "damag");

  EXPECT_TRUE(Preferences::RestoreLastGood("save"));
  EXPECT_EQ(Preferences::GetString("save"), "sound");
  EXPECT_TRUE(Preferences::Flush());
  // The replaced value is put aside under its own name, so a restore loses nothing.
  EXPECT_EQ(files::Read(File("save.damaged")), "damag");

  Preferences::Delete("save");
  EXPECT_FALSE(Preferences::Has("save"));
  // Delete takes the good value along; otherwise a deleted save could come back through a restore.
  EXPECT_FALSE(Preferences::LastGood("save"));
}

TEST_F(PreferencesTest, WhatIsSetAsideIncludesALastGoodValueThatDiffers) {
  Preferences::SetString("save", "sound");
  Preferences::KeepAsGood("save");
  EXPECT_TRUE(Preferences::SetAside("save"));
  // The good value equals the one set aside, so a single copy is enough and save.good stays where
  // it is.
  EXPECT_EQ(files::List(home.Path() + "/preferences"), (std::vector<std::string>{"save.good", "save.kept-1"}));

  Preferences::SetString("save", "damag");
  EXPECT_TRUE(Preferences::SetAside("save"));
  // This time "damag" and "sound" differ, so both are kept. Each name counts for itself: the value
  // is at its second copy, the good one at its first.
  EXPECT_EQ(files::Read(File("save.kept-2")), "damag");
  EXPECT_EQ(files::Read(File("save.good.kept-1")), "sound");
}

TEST_F(PreferencesTest, AFileThatCannotBeReadIsNamedUnlessItWasSetAside) {
  EXPECT_EQ(Device::UnreadableFile(), std::nullopt);
  Preferences::SetString("save", "here");
  Preferences::Flush();
  // A link that points to itself cannot be opened by anyone, not even by root, whom file
  // permissions would not stop.
  for (const char* name : {"save.kept-1", "save.damaged"}) std::filesystem::create_symlink(name, File(name));
  EXPECT_EQ(Device::UnreadableFile(), std::nullopt);
  // Whatever else lies there is nobody's business, and a pipe is not waited for.
  std::filesystem::create_symlink("notes", home.Path() + "/notes");
  // Opening a pipe for reading normally blocks until somebody writes, so a careless read would
  // hang the test here.
  ASSERT_EQ(mkfifo(File("pipe").c_str(), 0600), 0);
  EXPECT_EQ(Device::UnreadableFile(), std::nullopt);
  EXPECT_EQ(Preferences::GetString("pipe"), "");
  std::filesystem::create_symlink("account", File("account"));
  EXPECT_EQ(Device::UnreadableFile(), File("account"));
}

TEST_F(PreferencesTest, AFullDiskLeavesTheOldValueAndFlushCatchesUp) {
  LogCapture log;
  log.Allow("Cannot write");
  Preferences::SetString("save", "old");
  Preferences::Flush();
  const std::string large(1 << 20, 'x');
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  // The limit is 512 KiB for a value of 1 MiB, so the write breaks off in the middle as on a full
  // disk.
  const rlimit full = {large.size() / 2, before.rlim_max};
  // Going over the limit raises SIGXFSZ, which would end the process; when it is ignored, the
  // write fails with an error instead.
  signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &full);
  Preferences::SetString("save", large);
  const bool written = Preferences::Flush();
  // The limit holds for the whole process, so it is lifted before anything is checked.
  setrlimit(RLIMIT_FSIZE, &before);

  EXPECT_FALSE(written);
  EXPECT_EQ(files::Read(File("save")), "old");
  // The store keeps the new value in memory after the failed write, which lets the next Flush
  // write it.
  EXPECT_TRUE(Preferences::GetString("save") == large);
  EXPECT_TRUE(Preferences::Flush());
  EXPECT_TRUE(files::Read(File("save")) == large);
}

// A pipe that nobody reads holds up whoever writes to it, as a stalled disk does.
TEST_F(PreferencesTest, AStalledDiskGetsOnlyTheNewestValue) {
  LogCapture log;
  log.Allow("Cannot write");
  Preferences::SetString("other", "");
  Preferences::Flush();
  // The pipes take the place of the temporary files. The write of "other" then blocks until the
  // test reads, and the three values for "save" pile up behind it.
  for (const char* name : {"other.new", "save.new"}) ASSERT_EQ(mkfifo(File(name).c_str(), 0600), 0);
  Preferences::SetString("other", "stalled");
  for (const char* value : {"1", "2", "3"}) Preferences::SetString("save", value);

  // Opening the pipe lets the waiting writer go on, and reading lasts until the writer closes its
  // end.
  const auto readPipe = [this](const char* name) {
    return std::string(std::istreambuf_iterator(std::ifstream(File(name)).rdbuf()), {});
  };
  EXPECT_EQ(readPipe("other.new"), "stalled");
  // Values 1 and 2 were replaced while they waited, so only 3 is ever written.
  EXPECT_EQ(readPipe("save.new"), "3");
  Preferences::Flush();  // What went into a pipe is not on a disk.
  EXPECT_TRUE(Preferences::Flush());
  EXPECT_EQ(files::Read(File("save")), "3");
}

// Each generation has its own letter and length, so a cut or mixed value is none of them.
std::string Generation(int number) { return std::string(300'000 + number % 26 * 1000, 'a' + number % 26); }

// Runs in the forked child and saves one generation after another until it is killed. The sign
// goes out after the first full save, so the parent never kills a child that has not begun. _exit
// leaves without the cleanup that belongs to the parent.
[[noreturn]] void SaveUntilKilled(int firstGeneration, int startedPipe) {
  for (int number = firstGeneration;; ++number) {
    Preferences::SetString("save", Generation(number));
    Preferences::KeepAsGood("save");
    Preferences::Flush();
    if (number == firstGeneration && write(startedPipe, "!", 1) != 1) _exit(1);
  }
}

// KILLS=1000 runs the long loop.
TEST_F(PreferencesTest, AKillInTheMiddleOfSavingLeavesAWholeValue) {
  const int kills = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 50;
  // Both values exist before the first kill, so an empty one later on is a loss and not a late
  // start.
  Preferences::SetString("save", Generation(0));
  Preferences::KeepAsGood("save");
  Preferences::Flush();
  int started[2];
  ASSERT_EQ(pipe(started), 0);

  int halfWritten = 0;
  for (int round = 1; round <= kills; ++round) {
    const pid_t saver = fork();
    ASSERT_GE(saver, 0);
    if (saver == 0) SaveUntilKilled(round, started[1]);
    char sign;
    EXPECT_EQ(read(started[0], &sign, 1), 1);
    // The delay wanders through 0 to 30 ms, so kills fall at different points of a save: round 1
    // waits 1370 microseconds, round 22 waits 30140 - 30000 = 140.
    usleep(round * 1370 % 30000);
    kill(saver, SIGKILL);
    // The child must be gone before its files are looked at.
    waitpid(saver, nullptr, 0);

    for (const std::string& value : {Preferences::GetString("save"), Preferences::LastGood("save").value_or("")}) {
      // The first letter tells which generation to compare with: 'd' stands for 3, so the value
      // must be 303,000 letters d and nothing else.
      ASSERT_TRUE(!value.empty() && value == Generation(value[0] - 'a')) << "after kill " << round;
    }
    // A temporary file left behind shows that the kill came during a write. Removing it keeps the
    // next round from counting it again.
    halfWritten += (unlink(File("save.new").c_str()) == 0) + (unlink(File("save.good.new").c_str()) == 0);
  }
  close(started[0]);
  close(started[1]);
  std::printf("%d of %d kills came while a file was being written\n", halfWritten, kills);
}

TEST(DeviceTest, OpensOnlyPlainWebAddresses) {
  EXPECT_TRUE(Device::OpenAddress("https://example.org/help?uid=a1&language=ko"));
  for (const char* address :
       {"file:///etc/passwd", "--help", "javascript:1", "https://", "http://a b", "http://a\nb"}) {
    EXPECT_FALSE(Device::OpenAddress(address)) << address;
  }
  // A refused address must not replace the last one that was opened.
  EXPECT_EQ(Device::LastOpenedAddress(), "https://example.org/help?uid=a1&language=ko");
}

}  // namespace
}  // namespace engine
