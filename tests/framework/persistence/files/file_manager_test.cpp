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

  SystemPath GetPath(std::string_view name) const {
    return SystemPath(folder_.GetPath().string()).AppendRelativePath(name);
  }

  // Records how an operation ends.
  template <typename... TData>
  DefaultAsynchronousOperation<TData...> RecordStep(std::string name) {
    DefaultAsynchronousOperation<TData...> operation(
        [this, name](const TData&...) { log_.push_back(name + " complete"); });
    operation.failedAction.Add([this, name](const auto&) { log_.push_back(name + " failed"); });
    operation.exceptionAction.Add(
        [this, name](const auto&) { log_.push_back(name + " exception"); });
    operation.cancelAction.Add([this, name] { log_.push_back(name + " cancelled"); });
    return operation;
  }

  std::vector<std::string> TakeLog() { return std::exchange(log_, {}); }

  std::vector<std::string> ListNames(std::string_view folder) const {
    Strings names;
    for (const SystemPath& path : Directory::GetFiles(GetPath(folder))) {
      names.push_back(path.GetFilename());
    }
    return names;
  }

  // Keeps all worker threads busy until it is destroyed.
  class BusyWorkers {
   public:
    BusyWorkers() {
      for (int job = 0; job < 16; ++job) {
        engine::GetService<engine::ThreadPool>().Post([state = state_] {
          std::unique_lock lock(state->mutex);
          state->condition.wait(lock, [&state] { return state->free; });
        });
      }
    }
    ~BusyWorkers() {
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
    std::shared_ptr<State> state_ = std::make_shared<State>();
  };

  Strings log_;
};

TEST_F(FileTest, WritesAndReadsBytes) {
  const SystemPath path = GetPath("new/folder/file.bin");
  FileManager& files = Get<FileManager>();
  files.WriteFile(path, {1, 2, 3}, RecordStep<>("write"));
  EXPECT_EQ(TakeLog(), Strings());
  FinishWork();
  files.WriteFile(path, {0, 255}, RecordStep<>("overwrite"));
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings({"write complete", "overwrite complete"}));
  EXPECT_EQ(ListNames("new/folder"), Strings({"file.bin"}));

  FileManager::Bytes read;
  files.ReadFile(path, [&read](const FileManager::Bytes& bytes) { read = bytes; });
  FinishWork();
  EXPECT_EQ(read, FileManager::Bytes({0, 255}));
  EXPECT_EQ(files.GetManagedCount(), 0);
}

TEST_F(FileTest, StoresObjectsAsJson) {
  using Scores = std::map<std::string, int>;
  const SystemPath path = GetPath("scores.json");
  FileManager& files = Get<FileManager>();
  files.WriteJsonFile(path, Scores{{"home", 3}}, RecordStep<>("write"));
  FinishWork();
  EXPECT_EQ(File::ReadAllText(path), R"({"home":3})");

  Scores read;
  files.ReadJsonFile<Scores>(path, [&read](const Scores& scores) { read = scores; });
  FinishWork();
  EXPECT_EQ(read, Scores({{"home", 3}}));
}

TEST_F(FileTest, ReportsReadAndWriteFailures) {
  File::WriteAllText(GetPath("broken.json"), "{");
  File::WriteAllText(GetPath("file"), "old");
  Directory::CreateDirectory(GetPath("folder"));
  FileManager& files = Get<FileManager>();
  files.ReadFile(GetPath("missing"), RecordStep<FileManager::Bytes>("missing file"));
  files.ReadFile(GetPath("no/file"), RecordStep<FileManager::Bytes>("missing folder"));
  files.ReadJsonFile(GetPath("broken.json"), RecordStep<int>("broken"));
  FinishWork();
  std::sort(log_.begin(), log_.end());
  EXPECT_EQ(TakeLog(),
            Strings({"broken exception", "missing file failed", "missing folder failed"}));

  files.WriteFile(GetPath("file/below"), {1}, RecordStep<>("below a file"));
  files.WriteFile(GetPath("folder"), {1}, RecordStep<>("onto a folder"));
  FinishWork();
  std::sort(log_.begin(), log_.end());
  EXPECT_EQ(TakeLog(), Strings({"below a file exception", "onto a folder exception"}));
  EXPECT_EQ(ListNames(""), Strings({"broken.json", "file"}));
}

TEST_F(FileTest, CanCancelAWriteBeforeItStarts) {
  const SystemPath path = GetPath("file");
  File::WriteAllText(path, "old");
  {
    const BusyWorkers busy;
    const FileManager::Handle handle =
        Get<FileManager>().WriteFile(path, {'n', 'e', 'w'}, RecordStep<>("write"));
    EXPECT_TRUE(handle->Cancel());
    EXPECT_FALSE(handle->Cancel());
    EXPECT_EQ(TakeLog(), Strings({"write cancelled"}));
  }
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings());
  EXPECT_EQ(File::ReadAllText(path), "old");
  EXPECT_EQ(ListNames(""), Strings({"file"}));
}

TEST_F(FileTest, CanCancelBeforeTheResultIsDelivered) {
  const SystemPath path = GetPath("file");
  FileManager& files = Get<FileManager>();
  const FileManager::Handle written = files.WriteFile(path, {'a'}, RecordStep<>("write"));
  engine::GetService<engine::ThreadPool>().WaitUntilIdle();
  EXPECT_TRUE(written->Cancel());
  RunFrames(1);
  EXPECT_EQ(TakeLog(), Strings({"write cancelled"}));
  EXPECT_EQ(File::ReadAllText(path), "a");

  // The callback of the first result cancels the second one.
  FileManager::Handle second;
  files.ReadFile(path, [&second](const auto&) { second->Cancel(); });
  engine::GetService<engine::ThreadPool>().WaitUntilIdle();
  second = files.ReadFile(path, RecordStep<FileManager::Bytes>("second"));
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings({"second cancelled"}));
  EXPECT_FALSE(second->Cancel());
}

TEST_F(FileTest, OnlyPersistentRequestsOutliveTheScene) {
  const SystemPath path = GetPath("kept");
  {
    const BusyWorkers busy;
    FileManager& files = Get<FileManager>();
    files.WriteFile(GetPath("lost"), {'a'}, RecordStep<>("ordinary"));
    files.WriteFile(path, {'a'}, RecordStep<>("persistent"), PersistDeactivate::Yes);
    StartScene<FileManager>();
    EXPECT_EQ(TakeLog(), Strings({"ordinary cancelled"}));
  }
  FinishWork();
  EXPECT_EQ(TakeLog(), Strings({"persistent complete"}));
  EXPECT_EQ(ListNames(""), Strings({"kept"}));

  const BusyWorkers busy;
  Get<FileManager>().ReadFile(path, RecordStep<FileManager::Bytes>("persistent"),
                              PersistDeactivate::Yes);
  StartScene<>();
  EXPECT_EQ(TakeLog(), Strings({"persistent cancelled"}));
}

TEST_F(FileTest, ListsFolders) {
  for (const std::string_view name : {"a.txt", "b.png", "in/c.txt", "in/deep/d.txt"}) {
    Directory::EnsureExists(GetPath(name).GetDirectory());
    File::WriteAllText(GetPath(name), "text");
  }
  const auto find = [this](std::string_view pattern, Directory::SearchOption option) {
    Strings names;
    for (const SystemPath& path : Directory::GetFiles(GetPath(""), pattern, option)) {
      names.push_back(path.GetFilename());
    }
    return names;
  };
  EXPECT_EQ(find("*.txt", Directory::SearchOption::TopDirectoryOnly), Strings({"a.txt"}));
  EXPECT_EQ(find("?.txt", Directory::SearchOption{0}), Strings({"a.txt", "c.txt", "d.txt"}));
  EXPECT_EQ(find("*t*t", Directory::SearchOption{0}), Strings({"a.txt", "c.txt", "d.txt"}));
  EXPECT_THROW(find("*", Directory::SearchOption{2}), engine::InvalidOperationError);
  EXPECT_EQ(Directory::GetDirectories(GetPath("in")).front(), GetPath("in/deep"));
}

TEST_F(FileTest, CopiesAndReplacesFiles) {
  const SystemPath source = GetPath("source");
  const SystemPath target = GetPath("target");
  File::WriteAllText(source, "new");
  File::WriteAllText(target, "old");
  EXPECT_THROW(File::Move(source, target), engine::FileError);
  EXPECT_THROW(File::Copy(source, target), engine::FileError);
  EXPECT_THROW(File::Copy(GetPath("none"), target), engine::FileNotFoundError);
  File::Replace(source, target, GetPath("backup"));
  EXPECT_EQ(File::ReadAllText(target), "new");
  EXPECT_EQ(File::ReadAllText(GetPath("backup")), "old");
  EXPECT_FALSE(File::Exists(source));

  File::SetAttributes(target, FileAttributes::ReadOnly);
  EXPECT_EQ(File::GetAttributes(target), FileAttributes::ReadOnly);
  File::SetAttributes(target, FileAttributes::Normal);
  EXPECT_EQ(File::GetAttributes(target), FileAttributes::Normal);
  EXPECT_EQ(DirectoryInfo(GetPath("")).GetAttributes(), FileAttributes::Directory);
}

TEST_F(FileTest, OpensStreams) {
  const SystemPath path = GetPath("file");
  EXPECT_THROW(File::OpenRead(path), engine::FileNotFoundError);
  File::CreateText(path) << "first";
  File::AppendText(path) << " second";
  File::OpenWrite(path) << "FIRST";
  std::string word;
  File::OpenRead(path) >> word;
  EXPECT_EQ(word, "FIRST");
  EXPECT_EQ(File::ReadAllText(path), "FIRST second");
}

}  // namespace FileManagerTests
}  // namespace Brumbold::Io
