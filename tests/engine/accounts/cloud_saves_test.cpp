#include "engine/accounts/cloud_saves.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

#include "engine/base/logger.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/text/text.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace CloudSavesTests {

class CloudSavesTest : public testing::Test {
 protected:
  CloudSavesTest() {
    GetService<ApplicationFacts>().persistentDataFolder = folder_.GetPath();
    GetService<Logger>().SetEnabled(false);
  }

  bool SignIn(CloudSaves& saves) {
    std::optional<bool> answer;
    saves.SignIn([&answer](bool succeeded) { answer = succeeded; });
    return Take(answer);
  }
  CloudSaveStatus Commit(CloudSaves& saves, const std::string& name, const std::string& text) {
    std::optional<CloudSaveStatus> answer;
    saves.Commit({name, ""}, "about " + name, AsBytes(text),
                 [&answer](CloudSaveStatus status) { answer = status; });
    return Take(answer);
  }
  std::pair<CloudSaveStatus, CloudSaveSlot> Open(CloudSaves& saves, const std::string& name) {
    std::optional<std::pair<CloudSaveStatus, CloudSaveSlot>> answer;
    saves.Open(name, [&answer](CloudSaveStatus status, const CloudSaveSlot& slot) {
      answer = {status, slot};
    });
    return Take(answer);
  }
  std::pair<CloudSaveStatus, std::string> Read(CloudSaves& saves, const std::string& name) {
    std::optional<std::pair<CloudSaveStatus, std::string>> answer;
    saves.Read({name, ""}, [&answer](CloudSaveStatus status, const CloudSaves::Bytes& bytes) {
      answer = {status, std::string(AsText(bytes))};
    });
    return Take(answer);
  }
  std::vector<std::string> List(CloudSaves& saves) {
    std::optional<std::vector<std::string>> answer;
    saves.List([&answer](CloudSaveStatus, const std::vector<CloudSaveSlot>& slots) {
      answer.emplace();
      for (const CloudSaveSlot& slot : slots) {
        answer->push_back(slot.name);
      }
    });
    return Take(answer);
  }

  const tests::TemporaryFolder folder_;
  Services services_;
  ServicesScope scope_{services_};

 private:
  // Waits for the answer to a call. The answer must not arrive before the call has returned.
  template <typename Result>
  Result Take(std::optional<Result>& answer) {
    EXPECT_FALSE(answer.has_value());
    GetService<ThreadPool>().WaitUntilIdle();
    GetService<PlatformQueue>().Process(0);
    return answer.value();
  }
};

TEST_F(CloudSavesTest, SavesSurviveARestart) {
  // Some of these names are not valid as names of files.
  const std::string names[] = {"../a b", "SaveGame", "a+b/ñ"};
  const std::string text = std::string("{\"team\":\"Ñandú\"}\n") + '\0' + "\n";
  {
    CloudSaves saves;
    ASSERT_TRUE(SignIn(saves));
    EXPECT_EQ(Open(saves, names[0]).first, CloudSaveStatus::Success);
    EXPECT_EQ(Read(saves, names[0]), std::pair(CloudSaveStatus::Success, std::string()))
        << "A new slot must be empty.";
    for (const std::string& name : names) {
      EXPECT_EQ(Commit(saves, name, "old"), CloudSaveStatus::Success);
      EXPECT_EQ(Commit(saves, name, name + text), CloudSaveStatus::Success);
    }
  }
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  for (const std::string& name : names) {
    EXPECT_EQ(Open(saves, name).second.description, "about " + name);
    EXPECT_EQ(Read(saves, name).second, name + text);
  }
  EXPECT_EQ(ListFolder(saves.folder).files.size(), std::size(names));

  saves.Delete({names[0], ""});
  std::vector<std::string> left = List(saves);
  std::sort(left.begin(), left.end());
  EXPECT_EQ(left, (std::vector{names[1], names[2]}));
}

TEST_F(CloudSavesTest, FailsUntilThePlayerHasSignedIn) {
  CloudSaves saves;
  saves.failing = {CloudSaveStep::SignIn};
  EXPECT_FALSE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::NotSignedIn);
  saves.failing = {};
  ASSERT_TRUE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::Success);
}

TEST_F(CloudSavesTest, AFailedCommitKeepsTheOldSave) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::Success);
  saves.failing = {CloudSaveStep::Commit, CloudSaveStep::Open};
  EXPECT_EQ(Commit(saves, "slot", "other"), CloudSaveStatus::Failed);
  EXPECT_EQ(Open(saves, "slot").first, CloudSaveStatus::Failed);
  EXPECT_EQ(Read(saves, "slot"), std::pair(CloudSaveStatus::Success, std::string("text")));
}

TEST_F(CloudSavesTest, ReportsUnusableFilesAndFolders) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::Success);

  // Nothing can be saved if there is a file in place of the folder.
  const std::filesystem::path folder = saves.folder;
  saves.folder = folder_.GetPath() / "file";
  WriteFile(saves.folder, "");
  EXPECT_EQ(Commit(saves, "slot", "other"), CloudSaveStatus::Failed);
  saves.folder = folder;

  WriteFile(ListFolder(saves.folder).files.at(0), "damaged");
  EXPECT_EQ(Read(saves, "slot").first, CloudSaveStatus::Failed);
}

// A missing target may come back with its saved games, so it must not count as an empty slot.
TEST_F(CloudSavesTest, ReportsLinksWithoutATarget) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::Success);
  std::filesystem::create_symlink("away/other.save", saves.folder / "other.save");
  EXPECT_EQ(Open(saves, "other").first, CloudSaveStatus::Failed);
  EXPECT_EQ(Read(saves, "other").first, CloudSaveStatus::Failed);
  DeleteFolder(saves.folder, FolderDeletion::WithContents);
  std::filesystem::create_symlink("away", saves.folder);
  EXPECT_EQ(Open(saves, "slot").first, CloudSaveStatus::Failed);
}

}  // namespace CloudSavesTests
}  // namespace engine
