/*
 * Checks the asynchronous requests of FileManager and the direct calls to File and Directory. A
 * request does its work on a worker thread and reports the outcome in a later frame. LogOutcome
 * writes that outcome to log_, which a test compares after FinishWork. A request can be cancelled
 * before its work starts or before its callback runs, so some tests block the workers, and others
 * wait for them without running a frame.
 */
#include "framework/persistence/files/file_manager.h"

#include <condition_variable>

#include "framework/persistence/files/directory.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::Io {
namespace FileManagerTests {

using Path::SystemPath;
using Strings = std::vector<std::string>;

class FileTest : public tests::ManagerFixture {
 protected:
  FileTest() { StartScene<FileManager>(); }

  // An empty name gives the test's own folder, as in ListFiles("").
  SystemPath GetPath(std::string_view name) const {
    return SystemPath(folder_.GetPath().string()).AppendRelativePath(name);
  }

  // Returns an operation that adds its name and its outcome to the log.
  template <typename... TData>
  DefaultAsynchronousOperation<TData...> LogOutcome(std::string name) {
    // TData is what the request delivers: nothing for a write, bytes for a read, an int for a JSON
    // file. The log ignores the value and keeps the outcome, so a request that reported twice
    // would leave two entries.
    DefaultAsynchronousOperation<TData...> operation(
        [this, name](const TData&...) { log_.push_back(name + " complete"); });
    operation.failedAction.Add([this, name](const auto&) { log_.push_back(name + " failed"); });
    operation.exceptionAction.Add(
        [this, name](const auto&) { log_.push_back(name + " exception"); });
    operation.cancelAction.Add([this, name] { log_.push_back(name + " cancelled"); });
    return operation;
  }

  // Empties the log as well, so that the next check sees only what came later.
  Strings TakeLog() { return std::exchange(log_, {}); }
  // For requests that run at the same time and can end in any order.
  Strings TakeSortedLog() {
    std::sort(log_.begin(), log_.end());
    return TakeLog();
  }

  Strings ListFiles(std::string_view folder, std::string_view pattern = "*",
                    Directory::SearchOption option = Directory::SearchOption::TopDirectoryOnly) {
    Strings names;
    for (const SystemPath& path : Directory::GetFiles(GetPath(folder), pattern, option)) {
      // Drops the folders, so "in/deep/d.txt" is listed as "d.txt".
      names.push_back(path.GetFilename());
    }
    return names;
  }

  // Keeps all worker threads busy until it is destroyed.
  class BusyWorkers {
   public:
    BusyWorkers() {
      // Each job blocks one thread. A single free thread would be enough to start the work that a
      // test wants to hold back.
      constexpr int moreJobsThanThreads = 16;
      for (int job = 0; job < moreJobsThanThreads; ++job) {
        engine::GetService<engine::ThreadPool>().Post([state = state_] {
          std::unique_lock lock(state->mutex);
          // Jobs that start after the notification find `free` set and don't wait at all. With 4
          // threads, for example, 12 of the 16 jobs would start that late.
          state->condition.wait(lock, [&state] { return state->free; });
        });
      }
    }
    ~BusyWorkers() {
      // Without the lock, a job could find `free` unset, miss the notification, and then wait
      // forever.
      const std::lock_guard lock(state_->mutex);
      state_->free = true;
      state_->condition.notify_all();
    }

   private:
    struct State {
      std::mutex mutex;
      std::condition_variable condition;
      bool free = false;
    };
    // The jobs share the state, because they may still use the mutex after the destructor has
    // returned.
    std::shared_ptr<State> state_ = std::make_shared<State>();
  };

  Strings log_;
};

TEST_F(FileTest, WritesAFileIntoANewFolder) {
  // Neither of the two folders exists, so the write has to create both.
  const SystemPath path = GetPath("new/folder/file.bin");
  Get<FileManager>().WriteFile(path, {1, 2, 3}, LogOutcome<>("write"));
  EXPECT_EQ(TakeLog(), Strings()) << "The callback must wait for the next frame.";
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings({"write complete"}));
  EXPECT_EQ(File::ReadAllBytes(path), FileManager::Bytes({1, 2, 3}));
  EXPECT_EQ(ListFiles("new/folder"), Strings({"file.bin"})) << "No temporary file may be left.";
}

TEST_F(FileTest, ReplacesTheOldContentsOfAFile) {
  const SystemPath path = GetPath("file.bin");
  // The write replaces 28 bytes with 2. If it only changed the start of the file, 26 old bytes
  // would follow the new ones.
  File::WriteAllText(path, "longer than the new contents");
  Get<FileManager>().WriteFile(path, {0, 255}, LogOutcome<>("overwrite"));
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings({"overwrite complete"}));
  EXPECT_EQ(File::ReadAllBytes(path), FileManager::Bytes({0, 255}));
}

TEST_F(FileTest, ReadsBytes) {
  // The smallest and the largest byte could get lost if the contents were handled as text.
  const FileManager::Bytes contents = {0, 255};
  File::WriteAllBytes(GetPath("file.bin"), contents);
  FileManager::Bytes read;
  // The callback runs during FinishWork, while the local variable still exists.
  Get<FileManager>().ReadFile(GetPath("file.bin"),
                              [&read](const FileManager::Bytes& bytes) { read = bytes; });
  FinishWork();
  EXPECT_EQ(read, contents);
}

TEST_F(FileTest, ReleasesFinishedRequests) {
  FileManager& files = Get<FileManager>();
  files.WriteFile(GetPath("file"), {1}, LogOutcome<>("write"));
  // No frame has run since the request, so it is still managed, however fast the worker is.
  EXPECT_EQ(files.GetManagedCount(), 1);
  FinishWork();
  EXPECT_EQ(files.GetManagedCount(), 0);
}

TEST_F(FileTest, StoresObjectsAsJson) {
  using Scores = std::map<std::string, int>;
  const SystemPath path = GetPath("scores.json");
  FileManager& files = Get<FileManager>();
  files.WriteJsonFile(path, Scores{{"home", 3}}, LogOutcome<>("write"));
  FinishWork();
  EXPECT_EQ(File::ReadAllText(path), R"({"home":3})");

  Scores read;
  // A lambda doesn't reveal the type to read, so it is given here. An operation such as
  // LogOutcome<int> makes that unnecessary.
  files.ReadJsonFile<Scores>(path, [&read](const Scores& scores) { read = scores; });
  FinishWork();
  EXPECT_EQ(read, Scores({{"home", 3}}));
}

TEST_F(FileTest, ReportsMissingFilesAsFailures) {
  FileManager& files = Get<FileManager>();
  files.ReadFile(GetPath("missing"), LogOutcome<FileManager::Bytes>("missing file"));
  // A missing folder is reported like a missing file, as a failure and not as an exception.
  files.ReadFile(GetPath("no/file"), LogOutcome<FileManager::Bytes>("missing folder"));
  FinishWork();
  EXPECT_EQ(TakeSortedLog(), Strings({"missing file failed", "missing folder failed"}));
}

TEST_F(FileTest, ReportsInvalidJsonAsAnException) {
  // The file can be read, but its text ends too early for JSON. The error comes from parsing, so
  // it is reported as an exception.
  File::WriteAllText(GetPath("broken.json"), "{");
  Get<FileManager>().ReadJsonFile(GetPath("broken.json"), LogOutcome<int>("broken"));
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings({"broken exception"}));
}

TEST_F(FileTest, ReportsFailedWritesAsExceptions) {
  File::WriteAllText(GetPath("file"), "old");
  Directory::CreateDirectory(GetPath("folder"));
  FileManager& files = Get<FileManager>();
  // No folder can be created below a file, and a file can't take the place of a folder. Both
  // requests must clean up after themselves.
  files.WriteFile(GetPath("file/below"), {1}, LogOutcome<>("below a file"));
  files.WriteFile(GetPath("folder"), {1}, LogOutcome<>("onto a folder"));
  FinishWork();
  EXPECT_EQ(TakeSortedLog(), Strings({"below a file exception", "onto a folder exception"}));
  // ListFiles leaves out folders, so "folder" is not in the list.
  EXPECT_EQ(ListFiles(""), Strings({"file"})) << "No temporary file may be left.";
}

TEST_F(FileTest, CanCancelAWriteBeforeItStarts) {
  const SystemPath path = GetPath("file");
  File::WriteAllText(path, "old");
  {
    const BusyWorkers busy;  // Keeps the write from starting.
    const FileManager::Handle handle =
        Get<FileManager>().WriteFile(path, {'n', 'e', 'w'}, LogOutcome<>("write"));
    EXPECT_TRUE(handle->Cancel());
    EXPECT_FALSE(handle->Cancel()) << "The write was already cancelled.";
    // Cancel calls the callback itself, so the entry is there before a frame runs.
    EXPECT_EQ(TakeLog(), Strings({"write cancelled"}));
  }
  // The workers are free again. If Cancel had only silenced the callback, the write would now
  // replace "old".
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings());
  EXPECT_EQ(File::ReadAllText(path), "old");
  EXPECT_EQ(ListFiles(""), Strings({"file"})) << "No temporary file may be left.";
}

TEST_F(FileTest, CanCancelAFinishedWriteBeforeItsCallback) {
  const SystemPath path = GetPath("file");
  const FileManager::Handle handle =
      Get<FileManager>().WriteFile(path, {'a'}, LogOutcome<>("write"));
  // Lets the worker finish but runs no frame, so the file is written while the outcome is still
  // unreported.
  engine::GetService<engine::ThreadPool>().WaitUntilIdle();
  EXPECT_TRUE(handle->Cancel());
  // This frame would have reported the write. The log must still contain nothing but the
  // cancellation.
  RunFrames(1);
  EXPECT_EQ(TakeLog(), Strings({"write cancelled"}));
  EXPECT_EQ(File::ReadAllText(path), "a") << "The file was written before the cancellation.";
}

TEST_F(FileTest, ACallbackCanCancelTheNextResult) {
  const SystemPath path = GetPath("file");
  File::WriteAllText(path, "a");
  FileManager& files = Get<FileManager>();
  FileManager::Handle second;
  // The callback runs in FinishWork, when `second` has its value. It needs the reference, as a
  // copy made here would still be empty.
  files.ReadFile(path, [&second](const auto&) { second->Cancel(); });
  // Finish the first read now, so that its callback runs before that of the second one.
  engine::GetService<engine::ThreadPool>().WaitUntilIdle();
  second = files.ReadFile(path, LogOutcome<FileManager::Bytes>("second"));
  // Both results can be due in the same frame, so a cancellation must take effect even while
  // results are being delivered.
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings({"second cancelled"}));
  EXPECT_FALSE(second->Cancel()) << "The read was already cancelled.";
}

TEST_F(FileTest, OnlyPersistentRequestsOutliveTheScene) {
  {
    const BusyWorkers busy;  // Keeps the writes from starting before the scene changes.
    FileManager& files = Get<FileManager>();
    files.WriteFile(GetPath("lost"), {'a'}, LogOutcome<>("ordinary"));
    files.WriteFile(GetPath("kept"), {'a'}, LogOutcome<>("persistent"), PersistDeactivate::Yes);
    // Cancels the ordinary write at once and takes the persistent one over into the new scene.
    StartScene<FileManager>();
    EXPECT_EQ(TakeLog(), Strings({"ordinary cancelled"}));
  }
  // The persistent write can start only now, in the second scene, and still reports to its
  // callback from the first one. "lost" was cancelled before it started, so that file doesn't
  // exist.
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings({"persistent complete"}));
  EXPECT_EQ(ListFiles(""), Strings({"kept"}));
}

TEST_F(FileTest, AShutdownCancelsPersistentRequests) {
  File::WriteAllText(GetPath("file"), "a");
  const BusyWorkers busy;  // Keeps the read from ending before the shutdown.
  // A persistent request needs a file manager in the next scene, too. The scene below has none, so
  // the read is cancelled.
  Get<FileManager>().ReadFile(GetPath("file"), LogOutcome<FileManager::Bytes>("persistent"),
                              PersistDeactivate::Yes);
  // Shut down the file manager by starting a scene without it.
  StartScene<>();
  EXPECT_EQ(TakeLog(), Strings({"persistent cancelled"}));
}

class FolderTest : public FileTest {
 protected:
  FolderTest() {
    // Two files lie at the top and one on each of two levels below. A search that goes too deep,
    // or not deep enough, gives a different list.
    for (const std::string_view name : {"a.txt", "b.png", "in/c.txt", "in/deep/d.txt"}) {
      Directory::EnsureExists(GetPath(name).GetDirectory());
      File::WriteAllText(GetPath(name), "text");
    }
  }
};

TEST_F(FolderTest, ListsFilesThatMatchAPattern) {
  EXPECT_EQ(ListFiles("", "*"), Strings({"a.txt", "b.png"}));
  EXPECT_EQ(ListFiles("", "*.txt"), Strings({"a.txt"}));
  EXPECT_EQ(ListFiles("", "?.txt"), Strings({"a.txt"}));
  // In "a.txt", the first star takes "a." and the second one "x", each followed by a "t".
  EXPECT_EQ(ListFiles("", "*t*t"), Strings({"a.txt"}));
  EXPECT_EQ(ListFiles("", "?"), Strings()) << "The pattern must match the whole name.";
}

TEST_F(FolderTest, CanListFilesInSubfolders) {
  // The order counts as well: the top folder comes first, then "in", then "in/deep".
  const Strings texts = {"a.txt", "c.txt", "d.txt"};
  EXPECT_EQ(ListFiles("", "?.txt", Directory::SearchOption::AllDirectories), texts);
  EXPECT_EQ(ListFiles("", "*t*t", Directory::SearchOption::AllDirectories), texts);
}

TEST_F(FolderTest, RefusesUnknownSearchOptions) {
  // An enumeration can hold a number that has no name, so the search has to check its option.
  constexpr Directory::SearchOption unknown{2};
  EXPECT_THROW(ListFiles("", "*", unknown), engine::InvalidOperationError);
}

TEST_F(FolderTest, ListsFolders) {
  // Lists the folder with its whole path and leaves out the file "in/c.txt".
  EXPECT_EQ(Directory::GetDirectories(GetPath("in")), std::vector({GetPath("in/deep")}));
}

TEST_F(FileTest, MoveAndCopyKeepAnExistingFile) {
  const SystemPath source = GetPath("source");
  const SystemPath target = GetPath("target");
  File::WriteAllText(source, "new");
  File::WriteAllText(target, "old");
  // On POSIX systems, a plain rename silently replaces the target, so Move has to rule that out.
  EXPECT_THROW(File::Move(source, target), engine::FileError);
  EXPECT_THROW(File::Copy(source, target), engine::FileError);
  EXPECT_EQ(File::ReadAllText(target), "old");
}

TEST_F(FileTest, RefusesToCopyAMissingFile) {
  File::WriteAllText(GetPath("target"), "old");
  // Copy would refuse the existing target as well, but the missing source decides which error is
  // thrown.
  EXPECT_THROW(File::Copy(GetPath("missing"), GetPath("target")), engine::FileNotFoundError);
}

TEST_F(FileTest, ReplaceKeepsABackupOfTheOldContents) {
  const SystemPath source = GetPath("source");
  const SystemPath target = GetPath("target");
  File::WriteAllText(source, "new");
  File::WriteAllText(target, "old");
  // The old target becomes the backup and the source becomes the target, so nothing is left at the
  // source.
  File::Replace(source, target, GetPath("backup"));
  EXPECT_EQ(File::ReadAllText(target), "new");
  EXPECT_EQ(File::ReadAllText(GetPath("backup")), "old");
  EXPECT_FALSE(File::Exists(source));
}

TEST_F(FileTest, CanMakeAFileReadOnlyAndWritableAgain) {
  const SystemPath path = GetPath("file");
  File::WriteAllText(path, "text");
  File::SetAttributes(path, FileAttributes::ReadOnly);
  EXPECT_EQ(File::GetAttributes(path), FileAttributes::ReadOnly);
  // The new value replaces the old one instead of being added to it, so Normal removes ReadOnly.
  File::SetAttributes(path, FileAttributes::Normal);
  EXPECT_EQ(File::GetAttributes(path), FileAttributes::Normal);
}

TEST_F(FileTest, RecognisesFolders) {
  EXPECT_EQ(DirectoryInfo(GetPath("")).GetAttributes(), FileAttributes::Directory);
}

TEST_F(FileTest, OpenWriteKeepsTheRestOfTheFile) {
  const SystemPath path = GetPath("file");
  // Each stream is a temporary object that closes at the end of its statement, so its text is in
  // the file before the next one opens it.
  File::CreateText(path) << "first";
  File::AppendText(path) << " second";
  // Writes from the start without emptying the file. Five letters replace five, and " second"
  // stays.
  File::OpenWrite(path) << "FIRST";
  EXPECT_EQ(File::ReadAllText(path), "FIRST second");
}

TEST_F(FileTest, OpenReadNeedsAnExistingFile) {
  const SystemPath path = GetPath("file");
  // A standard input stream would only set its error state here, which is easy to miss. OpenRead
  // throws.
  EXPECT_THROW(File::OpenRead(path), engine::FileNotFoundError);
  File::WriteAllText(path, "first second");
  std::string word;
  File::OpenRead(path) >> word;
  EXPECT_EQ(word, "first");
}

}  // namespace FileManagerTests
}  // namespace Brumbold::Io
