/*
 * Runs CloudSaves on a real temporary folder and checks the status, slot or content that its calls
 * deliver. Answers arrive through callbacks, so the fixture's helpers start one call each and pass
 * an optional to Take, which finishes the background work and then runs the waiting callbacks.
 * That lets the tests read as if the calls were synchronous. Failures come either from the steps
 * listed in `failing` or from files and links that a test puts where the saves belong.
 */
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
  // The members are constructed before this body runs, so scope_ is already in place and these
  // settings go to this test's own services_.
  CloudSavesTest() {
    GetService<ApplicationFacts>().persistentDataFolder = folder_.GetPath();
    GetService<Logger>().SetEnabled(false);
  }

  bool SignIn(CloudSaves& saves) {
    std::optional<bool> answer;
    // The callback may hold a reference to this local variable because Take runs it before the
    // helper returns. The other helpers rely on this too.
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
      // An empty list is an answer as well. Without this line, Take would find no value when there
      // are no slots.
      answer.emplace();
      for (const CloudSaveSlot& slot : slots) {
        answer->push_back(slot.name);
      }
    });
    return Take(answer);
  }

  // The order matters: scope_ needs services_, and destruction runs in reverse, so the folder
  // outlives the services that work in it.
  const tests::TemporaryFolder folder_;
  Services services_;
  ServicesScope scope_{services_};

 private:
  // Waits for the answer to a call. The answer must not arrive before the call has returned.
  template <typename Result>
  Result Take(std::optional<Result>& answer) {
    EXPECT_FALSE(answer.has_value());
    // The pool must be idle first, so that finished work has queued its answer before the queue is
    // processed. If there is still none, value() throws and the test fails.
    GetService<ThreadPool>().WaitUntilIdle();
    GetService<PlatformQueue>().Process(0);
    return answer.value();
  }
};

// Not all of these names are valid as names of files.
constexpr const char* slotNames[] = {"../a b", "SaveGame", "a+b/ñ"};

TEST_F(CloudSavesTest, SavesSurviveARestart) {
  // The zero is appended as a single character because a literal would end there when it is
  // converted to a string. Content after a zero must survive too.
  const std::string text = std::string("{\"team\":\"Ñandú\"}\n") + '\0' + "\n";
  {
    // This object is destroyed at the end of the block, so the second one can only get the saves
    // from the disk.
    CloudSaves saves;
    ASSERT_TRUE(SignIn(saves));
    EXPECT_EQ(Open(saves, slotNames[0]).first, CloudSaveStatus::Success);
    EXPECT_EQ(Read(saves, slotNames[0]), std::pair(CloudSaveStatus::Success, std::string()))
        << "A new slot must be empty.";
    for (const std::string name : slotNames) {
      EXPECT_EQ(Commit(saves, name, "old"), CloudSaveStatus::Success);
      // Replaces the old save.
      EXPECT_EQ(Commit(saves, name, name + text), CloudSaveStatus::Success);
    }
  }
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  for (const std::string name : slotNames) {
    // The helper Commit has stored this description.
    EXPECT_EQ(Open(saves, name).second.description, "about " + name);
    EXPECT_EQ(Read(saves, name).second, name + text);
  }
  // Six commits to three slots must leave three files: replaced saves leave nothing behind, and no
  // two names share a file.
  EXPECT_EQ(ListFolder(saves.folder).files.size(), std::size(slotNames))
      << "Each slot must have exactly one file.";
}

TEST_F(CloudSavesTest, DeletesOnlyTheChosenSlot) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  for (const std::string name : slotNames) {
    EXPECT_EQ(Commit(saves, name, "text"), CloudSaveStatus::Success);
  }
  saves.Delete({slotNames[0], ""});
  std::vector<std::string> left = List(saves);
  // The test doesn't depend on the order of the list. Sorted by bytes, "SaveGame" comes before
  // "a+b/ñ", because capitals precede small letters.
  std::sort(left.begin(), left.end());
  EXPECT_EQ(left, (std::vector<std::string>{slotNames[1], slotNames[2]}));
}

TEST_F(CloudSavesTest, FailsUntilThePlayerHasSignedIn) {
  CloudSaves saves;
  saves.failing = {CloudSaveStep::SignIn};
  EXPECT_FALSE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::NotSignedIn);
  // A failed attempt must not be final: the same object can sign in later.
  saves.failing = {};
  ASSERT_TRUE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::Success);
}

TEST_F(CloudSavesTest, FailedOperationsKeepTheOldSave) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::Success);
  saves.failing = {CloudSaveStep::Commit, CloudSaveStep::Open};
  EXPECT_EQ(Commit(saves, "slot", "other"), CloudSaveStatus::Failed);
  EXPECT_EQ(Open(saves, "slot").first, CloudSaveStatus::Failed);
  // Reading is not among the failing steps, so it shows what the failed commit left on the disk.
  EXPECT_EQ(Read(saves, "slot"), std::pair(CloudSaveStatus::Success, std::string("text")));
}

TEST_F(CloudSavesTest, CommitFailsIfAFileIsInPlaceOfTheFolder) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  WriteFile(saves.folder, "");
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::Failed);
}

TEST_F(CloudSavesTest, ReadFailsIfTheFileIsDamaged) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  EXPECT_EQ(Commit(saves, "slot", "text"), CloudSaveStatus::Success);
  // Only one slot was committed, so the first file is its save. If there were none, at() would
  // throw.
  WriteFile(ListFolder(saves.folder).files.at(0), "damaged");
  EXPECT_EQ(Read(saves, "slot").first, CloudSaveStatus::Failed);
}

// The link's target may come back with the saved game, so this must not count as an empty slot.
TEST_F(CloudSavesTest, FailsIfTheFileIsABrokenLink) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  CreateFolder(saves.folder);
  // The target is relative to the link's own folder, where "away" doesn't exist. A check that
  // follows links would therefore report the file as missing, just like a new slot, which opens
  // with Success.
  std::filesystem::create_symlink("away/slot.save", saves.folder / "slot.save");
  EXPECT_EQ(Open(saves, "slot").first, CloudSaveStatus::Failed);
  EXPECT_EQ(Read(saves, "slot").first, CloudSaveStatus::Failed);
}

// The link's target may come back with all saved games.
TEST_F(CloudSavesTest, FailsIfTheFolderIsABrokenLink) {
  CloudSaves saves;
  ASSERT_TRUE(SignIn(saves));
  // Creating the link throws if the path is taken, so this needs a sign-in that doesn't create the
  // folder.
  std::filesystem::create_symlink("away", saves.folder);
  EXPECT_EQ(Open(saves, "slot").first, CloudSaveStatus::Failed);
}

}  // namespace CloudSavesTests
}  // namespace engine
