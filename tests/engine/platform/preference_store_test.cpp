#include "engine/platform/preference_store.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <bit>
#include <limits>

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
    GetService<ApplicationFacts>().persistentDataFolder = folder_.GetPath();
    GetService<Logger>().SetEnabled(false);
  }

  const tests::TemporaryFolder folder_;
  const std::filesystem::path file_ = folder_.GetPath() / "preferences.json";
  Services services_;
  ServicesScope scope_{services_};
};

TEST_F(PreferenceStoreTest, ValuesSurviveARestartUnchanged) {
  const std::string texts[] = {"", "Zoë \"Ñandú\" 棒球 ⚾\n", std::string("a\0b", 3), "cut \xe6\xa3",
                               "{\"json\":1}"};
  const float reals[] = {0.1f,
                         -0.0f,
                         5,
                         1e20f,
                         std::numeric_limits<float>::denorm_min(),
                         std::numeric_limits<float>::max(),
                         -std::numeric_limits<float>::infinity(),
                         std::bit_cast<float>(0x7fc01234u)};
  PreferenceStore first;
  for (const std::string& text : texts) {
    first.SetString("text " + std::to_string(&text - texts), text);
  }
  for (const float& real : reals) {
    first.SetFloat("real " + std::to_string(&real - reals), real);
  }
  first.SetInt("ключ\n", std::numeric_limits<std::int32_t>::min());
  first.Flush();

  PreferenceStore second;
  for (const std::string& text : texts) {
    EXPECT_EQ(second.GetString("text " + std::to_string(&text - texts), "?"), text);
  }
  for (const float& real : reals) {
    const float read = second.GetFloat("real " + std::to_string(&real - reals), 77);
    EXPECT_EQ(std::bit_cast<std::uint32_t>(read), std::bit_cast<std::uint32_t>(real)) << real;
  }
  EXPECT_EQ(second.GetInt("ключ\n"), std::numeric_limits<std::int32_t>::min());
  EXPECT_EQ(second.GetEntries().size(), std::size(texts) + std::size(reals) + 1);
}

TEST_F(PreferenceStoreTest, WrongTypeReadsAsTheDefault) {
  PreferenceStore store;
  store.SetInt("key", 1);
  EXPECT_EQ(store.GetFloat("key", 2.5f), 2.5f);
  EXPECT_EQ(store.GetString("key", "default"), "default");
  store.SetString("key", "1");
  EXPECT_EQ(store.GetInt("key", 7), 7);
  store.DeleteKey("key");
  EXPECT_FALSE(store.HasKey("key"));
  EXPECT_THROW(store.SetInt("\xff", 1), ArgumentError);
}

TEST_F(PreferenceStoreTest, WritesTheFileOnlyAfterAChange) {
  PreferenceStore store;
  store.Flush();
  EXPECT_FALSE(FileExists(file_));
  store.SetInt("key", 1);
  store.Flush();
  DeleteFile(file_);

  store.SetInt("key", 1);
  store.DeleteKey("other");
  store.Flush();
  EXPECT_FALSE(FileExists(file_));
  store.DeleteAll();
  store.Flush();
  EXPECT_TRUE(PreferenceStore().GetEntries().empty());
  EXPECT_TRUE(FileExists(file_));
}

TEST_F(PreferenceStoreTest, RetriesFailedWritesAtTheNextFlush) {
  const std::filesystem::path blockingFolder = file_.string() + ".new";
  PreferenceStore store;
  const auto flush = [&store] {
    store.FlushInBackground();
    GetService<ThreadPool>().WaitUntilIdle();
    return !store.HasFailed();
  };
  store.SetInt("key", 1);
  CreateFolder(blockingFolder);
  EXPECT_FALSE(flush());
  DeleteFolder(blockingFolder, FolderDeletion::OnlyWhenEmpty);
  EXPECT_TRUE(flush());
  EXPECT_EQ(PreferenceStore().GetInt("key"), 1);
}

TEST_F(PreferenceStoreTest, ReportsADamagedFileAndKeepsACopy) {
  const std::string damaged[] = {"{\"key\": 1", "[]", "", "{\"key\": 3000000000}",
                                 "{\"key\": \"private\xff\"}"};
  for (const std::string& contents : damaged) {
    WriteFile(file_, contents);
    PreferenceStore store;
    EXPECT_EQ(store.GetInt("key", 5), 5);
    const std::vector<std::string> reports = GetService<Logger>().TakeReportedExceptions();
    ASSERT_EQ(reports.size(), 1u) << contents;
    EXPECT_EQ(reports[0].find("private"), std::string::npos) << reports[0];
    store.SetInt("key", 6);
    store.Flush();
    EXPECT_EQ(PreferenceStore().GetInt("key"), 6);
  }
  for (std::size_t index = 0; index < std::size(damaged); ++index) {
    EXPECT_EQ(ReadFileText(file_.string() + ".unreadable" + std::to_string(index + 1)),
              damaged[index]);
  }
}

TEST_F(PreferenceStoreTest, NeverOverwritesAFileItCouldNotRead) {
  const std::string contents = "{\"key\": 1}";
  // A target that is missing, a file that gives an error when it is read, and a folder.
  for (const std::string target : {"away/preferences.json", "/proc/self/mem", "."}) {
    SCOPED_TRACE(target);
    std::filesystem::create_symlink(target, file_);
    PreferenceStore store;
    EXPECT_THROW(store.Load(), FileError);
    EXPECT_TRUE(std::filesystem::is_symlink(file_));

    // The file can be read again, but the store must still refuse to work, because other code may
    // have continued without the file's values.
    DeleteFile(file_);
    WriteFile(file_, contents);
    EXPECT_THROW(store.GetInt("key"), FileError);
    EXPECT_THROW(store.SetInt("key", 2), FileError);
    store.Flush();
    EXPECT_EQ(ReadFileText(file_), contents);
    EXPECT_EQ(PreferenceStore().GetInt("key"), 1);
    EXPECT_EQ(ListFolder(folder_.GetPath()).files, std::vector{file_});
    DeleteFile(file_);
  }
  EXPECT_TRUE(GetService<Logger>().TakeReportedExceptions().empty());
}

TEST_F(PreferenceStoreTest, ReplacesADamagedFileOnlyAfterCopyingIt) {
  WriteFile(file_, "damaged");
  const std::filesystem::path blockingFolder = file_.string() + ".unreadable1.new";
  CreateFolder(blockingFolder);
  PreferenceStore store;
  store.SetInt("key", 1);
  EXPECT_THROW(store.Flush(), FileError);
  EXPECT_TRUE(store.HasFailed());
  EXPECT_EQ(ReadFileText(file_), "damaged");
  DeleteFolder(blockingFolder, FolderDeletion::OnlyWhenEmpty);
  store.Flush();
  EXPECT_FALSE(store.HasFailed());
  EXPECT_EQ(ReadFileText(file_.string() + ".unreadable1"), "damaged");
  EXPECT_EQ(PreferenceStore().GetInt("key"), 1);
}

TEST_F(PreferenceStoreTest, InvalidEntryDoesNotAffectTheOthers) {
  for (const std::string odd :
       {"null", "true", "3000000000", "1e200", "[1]", "{}", R"({"base64": 1})",
        R"({"floatBits": 4294967296})", R"({"floatBits": -1})", R"({"floatBits": 1.5})"}) {
    SCOPED_TRACE(odd);
    const std::string contents = R"({"a": 1, "odd": )" + odd + R"(, "z": "end"})";
    WriteFile(file_, contents);
    // The first store ends without a flush.
    for (int start = 0; start < 2; ++start) {
      PreferenceStore store;
      EXPECT_EQ(store.GetInt("a"), 1);
      EXPECT_EQ(store.GetString("z"), "end");
      EXPECT_FALSE(store.HasKey("odd"));
      EXPECT_EQ(GetService<Logger>().TakeReportedExceptions().size(), 1u);
      if (start == 1) {
        store.Flush();
      }
    }
    EXPECT_EQ(PreferenceStore().GetEntries().size(), 2u);
    EXPECT_TRUE(GetService<Logger>().TakeReportedExceptions().empty());
    for (const char* const number : {"1", "2"}) {
      const std::string kept = file_.string() + ".unreadable" + number;
      EXPECT_EQ(ReadFileText(kept), contents);
      DeleteFile(kept);
    }
  }
}

TEST_F(PreferenceStoreTest, KeepsALinkToADamagedFile) {
  const std::filesystem::path kept = folder_.GetPath() / "elsewhere" / "kept.json";
  CreateFolder(kept.parent_path());
  std::filesystem::create_symlink(kept, file_);
  for (const std::string contents : {"", "{\"a\"", "{\"a\": null}"}) {
    WriteFile(kept, contents);
    PreferenceStore store;
    store.SetInt("key", 1);
    store.Flush();
    EXPECT_EQ(GetService<Logger>().TakeReportedExceptions().size(), 1u) << contents;
    EXPECT_TRUE(std::filesystem::is_symlink(file_)) << contents;
    EXPECT_NE(ReadFileText(kept).find("\"key\": 1"), std::string::npos) << contents;
  }
  EXPECT_EQ(ReadFileText(file_.string() + ".unreadable3"), "{\"a\": null}");
}

// The child process keeps writing two equal values until it is killed in the middle of a write.
TEST_F(PreferenceStoreTest, FileStaysCompleteWhenTheProcessIsKilled) {
  int lastSeen = 0;
  for (int flushes = 1; flushes <= 6; ++flushes) {
    int channel[2];
    ASSERT_EQ(pipe(channel), 0);
    const pid_t child = fork();
    ASSERT_GE(child, 0);
    if (child == 0) {
      PreferenceStore store;
      const std::string padding(100000, '.');
      for (int value = store.GetInt("first") + 1; write(channel[1], "", 1) == 1; ++value) {
        store.SetInt("first", value);
        store.SetString("middle", padding + std::to_string(value));
        store.SetInt("second", value);
        store.Flush();
      }
      _exit(0);
    }
    close(channel[1]);
    char signal = 0;
    for (int count = 0; count < flushes; ++count) {
      EXPECT_EQ(read(channel[0], &signal, 1), 1);
    }
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    close(channel[0]);

    PreferenceStore store;
    const int seen = store.GetInt("first");
    EXPECT_EQ(store.GetInt("second"), seen);
    // All flushes but the last one had finished.
    EXPECT_GE(seen, lastSeen + flushes - 1);
    lastSeen = seen;
  }
  EXPECT_TRUE(GetService<Logger>().TakeReportedExceptions().empty());
}

}  // namespace PreferenceStoreTests
}  // namespace engine
