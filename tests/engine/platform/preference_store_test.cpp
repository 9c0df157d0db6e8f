/*
 * Checks that a store of keys and values in a JSON file gives back what was saved, and how it
 * behaves when the file is damaged, unreadable or blocked, or when the process is killed while
 * writing. The fixture gives each test its own folder and services, and a second PreferenceStore
 * on the same folder plays the part of a restart. Changes must be flushed before the next store
 * can see them. Problems appear as exceptions, through HasFailed, or as reports in the Logger, and
 * the tests check which of these is used.
 */
#include "engine/platform/preference_store.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <bit>
#include <limits>
#include <map>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace PreferenceStoreTests {

class PreferenceStoreTest : public testing::Test {
 protected:
  PreferenceStoreTest() {
    // The tests never pass a path to the store. It finds its file through this folder, so the
    // folder must be set before a store is used.
    GetService<ApplicationFacts>().persistentDataFolder = folder_.GetPath();
    GetService<Logger>().SetEnabled(false);
  }

  // Makes atomic writes to the file fail, because a folder has the name of their temporary file.
  static void BlockWritesTo(const std::filesystem::path& file) {
    CreateFolder(file.string() + ".new");
  }
  static void AllowWritesTo(const std::filesystem::path& file) {
    DeleteFolder(file.string() + ".new", FolderDeletion::OnlyWhenEmpty);
  }

  // The path of the first, second or later copy that the store has made of a damaged file.
  std::filesystem::path GetDamagedCopy(std::size_t number) const {
    // The numbers start at 1, so the first copy is "preferences.json.unreadable1".
    return file_.string() + ".unreadable" + std::to_string(number);
  }

  // The order of these members matters: file_ is built from folder_, and scope_ refers to
  // services_. They are destroyed in reverse order, so the folder goes last.
  const tests::TemporaryFolder folder_;
  const std::filesystem::path file_ = folder_.GetPath() / "preferences.json";
  Services services_;
  ServicesScope scope_{services_};
};

TEST_F(PreferenceStoreTest, ValuesSurviveARestartUnchanged) {
  // The text with the zero byte needs its explicit length of 3, because a plain literal would be
  // cut after "a". The invalid text ends with the first two bytes of a character that takes three.
  const std::map<std::string, std::string> texts = {{"empty text", ""},
                                                    {"Unicode", "Zoë \"Ñandú\" 棒球 ⚾\n"},
                                                    {"zero byte", std::string("a\0b", 3)},
                                                    {"invalid UTF-8", "cut \xe6\xa3"},
                                                    {"JSON", "{\"json\":1}"}};
  // JSON has no numbers for infinity and NaN, so the store needs another form for them. The NaN
  // also has extra bits set, which must not be lost.
  const std::map<std::string, float> reals = {
      {"fraction", 0.1f},
      {"negative zero", -0.0f},
      {"whole number", 5},
      {"large number", 1e20f},
      {"smallest number", std::numeric_limits<float>::denorm_min()},
      {"largest number", std::numeric_limits<float>::max()},
      {"infinity", -std::numeric_limits<float>::infinity()},
      {"NaN", std::bit_cast<float>(0x7fc01234u)}};
  const std::string integerKey = "ключ\n";
  const std::int32_t integer = std::numeric_limits<std::int32_t>::min();
  PreferenceStore first;
  for (const auto& [key, text] : texts) {
    first.SetString(key, text);
  }
  for (const auto& [key, real] : reals) {
    first.SetFloat(key, real);
  }
  first.SetInt(integerKey, integer);
  first.Flush();

  PreferenceStore second;
  for (const auto& [key, text] : texts) {
    // None of the saved texts is "default", so a missing key can't pass unnoticed.
    EXPECT_EQ(second.GetString(key, "default"), text) << key;
  }
  for (const auto& [key, real] : reals) {
    // Compare the bits, because NaN isn't equal to itself, and -0 is equal to 0.
    const float read = second.GetFloat(key, 77);
    EXPECT_EQ(std::bit_cast<std::uint32_t>(read), std::bit_cast<std::uint32_t>(real)) << key;
  }
  EXPECT_EQ(second.GetInt(integerKey), integer);
  // The 1 is the entry with the integer.
  EXPECT_EQ(second.GetEntries().size(), texts.size() + reals.size() + 1);
}

TEST_F(PreferenceStoreTest, ValueOfAnotherTypeReadsAsTheDefault) {
  PreferenceStore store;
  store.SetInt("key", 1);
  // The integer 1 isn't converted to 1.0, and further down the text "1" isn't parsed as a number.
  // A wrong type counts as a missing value.
  EXPECT_EQ(store.GetFloat("key", 2.5f), 2.5f);
  EXPECT_EQ(store.GetString("key", "default"), "default");
  store.SetString("key", "1");
  EXPECT_EQ(store.GetInt("key", 7), 7);
}

TEST_F(PreferenceStoreTest, DeletesKeys) {
  PreferenceStore store;
  store.SetInt("key", 1);
  EXPECT_TRUE(store.HasKey("key"));
  store.DeleteKey("key");
  EXPECT_FALSE(store.HasKey("key"));
}

TEST_F(PreferenceStoreTest, RejectsKeysThatAreNotUtf8) {
  // The byte 0xff never occurs in UTF-8. Texts with invalid bytes are accepted as values, but not
  // as keys.
  EXPECT_THROW(PreferenceStore().SetInt("\xff", 1), ArgumentError);
}

TEST_F(PreferenceStoreTest, WritesTheFileOnlyAfterAChange) {
  PreferenceStore store;
  store.Flush();
  EXPECT_FALSE(FileExists(file_));
  store.SetInt("key", 1);
  store.Flush();
  EXPECT_TRUE(FileExists(file_));

  // These calls change nothing, so the deleted file isn't written again.
  DeleteFile(file_);
  // The key already has this value, and "other" doesn't exist, so neither call may mark the store
  // as changed.
  store.SetInt("key", 1);
  store.DeleteKey("other");
  store.Flush();
  EXPECT_FALSE(FileExists(file_));

  store.DeleteAll();
  store.Flush();
  EXPECT_TRUE(FileExists(file_));
  EXPECT_TRUE(PreferenceStore().GetEntries().empty());
}

TEST_F(PreferenceStoreTest, RetriesFailedWritesAtTheNextFlush) {
  PreferenceStore store;
  store.SetInt("key", 1);
  BlockWritesTo(file_);
  store.FlushInBackground();
  // The write runs on another thread, so its result can only be checked once the pool is idle. Its
  // failure doesn't reach the caller as an exception, only through HasFailed.
  GetService<ThreadPool>().WaitUntilIdle();
  EXPECT_TRUE(store.HasFailed());

  AllowWritesTo(file_);
  // No value has changed since the failed write. This flush only writes because the store still
  // regards the old change as unsaved.
  store.FlushInBackground();
  GetService<ThreadPool>().WaitUntilIdle();
  EXPECT_FALSE(store.HasFailed());
  EXPECT_EQ(PreferenceStore().GetInt("key"), 1);
}

TEST_F(PreferenceStoreTest, ReportsADamagedFileAndKeepsACopy) {
  // An incomplete object, an array, an empty file, a number that fits no int, and invalid UTF-8.
  const std::string damaged[] = {"{\"key\": 1", "[]", "", "{\"key\": 3000000000}",
                                 "{\"key\": \"private\xff\"}"};
  for (const std::string& contents : damaged) {
    WriteFile(file_, contents);
    PreferenceStore store;
    // A damaged file doesn't make reading fail. The store acts as if it were empty and reports the
    // problem to the logger.
    EXPECT_EQ(store.GetInt("key", 5), 5);
    const std::vector<std::string> reports = GetService<Logger>().TakeReportedExceptions();
    // Each round expects exactly one report, because taking the reports also removes them.
    ASSERT_EQ(reports.size(), 1u) << contents;
    EXPECT_EQ(reports[0].find("private"), std::string::npos)
        << "The report must not quote the player's data: " << reports[0];
    // The next flush replaces the damaged file.
    store.SetInt("key", 6);
    store.Flush();
    EXPECT_EQ(PreferenceStore().GetInt("key"), 6);
  }
  // A later copy must not replace an earlier one, so all five are still there: damaged[0] in copy
  // 1, up to damaged[4] in copy 5.
  for (std::size_t index = 0; index < std::size(damaged); ++index) {
    EXPECT_EQ(ReadFileText(GetDamagedCopy(index + 1)), damaged[index]);
  }
}

TEST_F(PreferenceStoreTest, NeverOverwritesAFileItCouldNotRead) {
  const std::string contents = "{\"key\": 1}";
  const std::string missingFile = "away/preferences.json";
  // On Linux this file can be opened, but reading from its start fails, because nothing is mapped
  // at address 0.
  const std::string fileWithReadError = "/proc/self/mem";
  // A link to "." leads to the folder that contains the link, so the store finds a folder where it
  // expects a file.
  const std::string folder = ".";
  for (const std::string& target : {missingFile, fileWithReadError, folder}) {
    SCOPED_TRACE(target);
    std::filesystem::create_symlink(target, file_);
    PreferenceStore store;
    EXPECT_THROW(store.Load(), FileError);
    // The failed load must leave the link alone instead of putting a new file in its place.
    EXPECT_TRUE(std::filesystem::is_symlink(file_));

    // The file can be read again, but the store must still refuse to work, because other code may
    // have continued without the file's values.
    DeleteFile(file_);
    WriteFile(file_, contents);
    EXPECT_THROW(store.GetInt("key"), FileError);
    EXPECT_THROW(store.SetInt("key", 2), FileError);
    // Does nothing and doesn't throw, because the store has no values that it could write. Writing
    // here would replace the player's values with an empty set.
    store.Flush();
    EXPECT_EQ(ReadFileText(file_), contents);
    EXPECT_EQ(PreferenceStore().GetInt("key"), 1);
    EXPECT_EQ(ListFolder(folder_.GetPath()).files, std::vector{file_})
        << "No copy of the unreadable file may be made.";
    DeleteFile(file_);
  }
  // These errors reach the caller as exceptions, so they aren't reported to the logger as well.
  EXPECT_TRUE(GetService<Logger>().TakeReportedExceptions().empty());
}

TEST_F(PreferenceStoreTest, ReplacesADamagedFileOnlyAfterCopyingIt) {
  WriteFile(file_, "damaged");
  // Only the copy is blocked. The preferences file itself could be written, so the failure below
  // must come from the missing copy.
  BlockWritesTo(GetDamagedCopy(1));
  PreferenceStore store;
  store.SetInt("key", 1);
  EXPECT_THROW(store.Flush(), FileError);
  EXPECT_TRUE(store.HasFailed());
  // Until the copy exists, this file is the only one with the player's data, so the flush must
  // give up before touching it.
  EXPECT_EQ(ReadFileText(file_), "damaged");

  AllowWritesTo(GetDamagedCopy(1));
  store.Flush();
  EXPECT_FALSE(store.HasFailed());
  EXPECT_EQ(ReadFileText(GetDamagedCopy(1)), "damaged");
  EXPECT_EQ(PreferenceStore().GetInt("key"), 1);
}

TEST_F(PreferenceStoreTest, InvalidEntryDoesNotAffectTheOthers) {
  // The valid entries stand before and after the invalid one, which shows that loading continues
  // past it. One invalid entry leads to one report.
  const auto expectOtherEntries = [](PreferenceStore& store) {
    EXPECT_EQ(store.GetInt("a"), 1);
    EXPECT_EQ(store.GetString("z"), "end");
    EXPECT_FALSE(store.HasKey("invalid"));
    EXPECT_EQ(GetService<Logger>().TakeReportedExceptions().size(), 1u);
  };
  // Some of these have the right form but are out of range: 3000000000 is above the int limit of
  // 2147483647, 1e200 is too large for a float, and 4294967296 is 2^32, one more than 32 bits can
  // hold.
  for (const std::string value :
       {"null", "true", "3000000000", "1e200", "[1]", "{}", R"({"base64": 1})",
        R"({"floatBits": 4294967296})", R"({"floatBits": -1})", R"({"floatBits": 1.5})"}) {
    SCOPED_TRACE(value);
    const std::string contents = R"({"a": 1, "invalid": )" + value + R"(, "z": "end"})";
    WriteFile(file_, contents);
    PreferenceStore first;
    expectOtherEntries(first);
    // Without a flush, the damaged file is still there after a restart.
    PreferenceStore second;
    expectOtherEntries(second);
    // No value was set in this store. The flush writes all the same, because loading has dropped
    // an entry that the file still contains.
    second.Flush();
    // The flush has written a file with only the two valid entries.
    EXPECT_EQ(PreferenceStore().GetEntries().size(), 2u);
    EXPECT_TRUE(GetService<Logger>().TakeReportedExceptions().empty());
    // Both stores have kept a copy of the damaged file.
    for (const std::size_t number : {1u, 2u}) {
      // The first store was never flushed, so its copy must have been made without waiting for a
      // flush.
      EXPECT_EQ(ReadFileText(GetDamagedCopy(number)), contents);
      // Frees the numbers 1 and 2 for the next value in the loop.
      DeleteFile(GetDamagedCopy(number));
    }
  }
}

TEST_F(PreferenceStoreTest, ReplacesADamagedFileButKeepsTheLinkToIt) {
  const std::filesystem::path target = folder_.GetPath() / "elsewhere" / "target.json";
  CreateFolder(target.parent_path());
  // Renaming a new file over this path would replace the link and leave the target with its old
  // contents. The store must write to the target instead.
  std::filesystem::create_symlink(target, file_);
  const std::string damaged[] = {"", "{\"a\"", "{\"a\": null}"};
  for (const std::string& contents : damaged) {
    WriteFile(target, contents);
    PreferenceStore store;
    store.SetInt("key", 1);
    store.Flush();
    EXPECT_EQ(GetService<Logger>().TakeReportedExceptions().size(), 1u) << contents;
    EXPECT_TRUE(std::filesystem::is_symlink(file_)) << contents;
    EXPECT_NE(ReadFileText(target).find("\"key\": 1"), std::string::npos) << contents;
  }
  // The copies lie next to the link, not next to its target. The third round made the third copy.
  EXPECT_EQ(ReadFileText(GetDamagedCopy(3)), damaged[2]);
}

// Increases two equal values until the process is killed. Sends a byte through the pipe before each
// flush.
[[noreturn]] void KeepFlushing(int pipeEnd) {
  PreferenceStore store;
  // Makes the file about 100 kB, so that writing it takes long enough for the process to be killed
  // in the middle.
  const std::string padding(100000, '.');
  int value = store.GetInt("first");
  // The byte is sent before the value changes. When the parent receives byte n, the child has
  // therefore finished n - 1 flushes.
  while (write(pipeEnd, "", 1) == 1) {
    ++value;
    store.SetInt("first", value);
    store.SetString("middle", padding + std::to_string(value));
    store.SetInt("second", value);
    store.Flush();
  }
  // Ends the child at once, without the exit handlers and static destructors that it has inherited
  // from the test process. Returning would continue the test in the child.
  _exit(0);
}

// Runs KeepFlushing in a child process, and kills that process during its last flush.
void FlushAndKill(int flushes) {
  int channel[2];
  ASSERT_EQ(pipe(channel), 0);
  const pid_t child = fork();
  ASSERT_GE(child, 0);
  if (child == 0) {
    KeepFlushing(channel[1]);
  }
  // The parent must close its own writing end. Otherwise read would wait forever if the child
  // ended early, instead of returning 0.
  close(channel[1]);
  char signal = 0;
  for (int count = 0; count < flushes; ++count) {
    EXPECT_EQ(read(channel[0], &signal, 1), 1);
  }
  kill(child, SIGKILL);
  // Waits until the child is really gone, so that it can't change the file while the test reads
  // it.
  waitpid(child, nullptr, 0);
  close(channel[0]);
}

TEST_F(PreferenceStoreTest, FileStaysCompleteWhenTheProcessIsKilled) {
  int lastSeen = 0;
  for (int flushes = 1; flushes <= 6; ++flushes) {
    // Before each flush, the killed process increases both "first" and "second" by 1.
    ASSERT_NO_FATAL_FAILURE(FlushAndKill(flushes));
    PreferenceStore store;
    const int seen = store.GetInt("first");
    EXPECT_EQ(store.GetInt("second"), seen) << "Both values must come from the same flush.";
    const int finishedFlushes = flushes - 1;
    // The last flush may or may not have taken effect, and the child may even get further before
    // the signal arrives, so this is only a lower limit. With flushes = 3 and lastSeen = 1, the
    // value must be at least 3.
    EXPECT_GE(seen, lastSeen + finishedFlushes);
    lastSeen = seen;
  }
  // A half-written file would have been reported as damaged by one of the stores.
  EXPECT_TRUE(GetService<Logger>().TakeReportedExceptions().empty());
}

}  // namespace PreferenceStoreTests
}  // namespace engine
