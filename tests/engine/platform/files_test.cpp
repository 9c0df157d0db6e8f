#include "engine/platform/files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <thread>
#include <vector>

#include "engine/text/text.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace FilesTests {

class Files : public testing::Test {
 protected:
  const tests::TemporaryFolder folder_;
  const std::filesystem::path file_ = folder_.GetPath() / "a" / "b" / "file";
};

TEST_F(Files, ReadsContentsBackUnchanged) {
  const std::string odd("line\r\n\0\xff end", 13);
  WriteFileAtomically(file_, odd);
  EXPECT_EQ(ReadFileText(file_), odd);

  WriteFile(file_, "long contents");
  WriteFile(file_, "short");
  AppendToFile(file_, "er");
  EXPECT_EQ(ReadFileText(file_), "shorter");

  WriteFile(file_, "");
  EXPECT_TRUE(ReadFileBytes(file_).empty());
}

TEST_F(Files, ConcurrentAtomicWritesNeverMixContents) {
  const std::string texts[] = {std::string(200000, 'a'), std::string(100000, 'b')};
  WriteFileAtomically(file_, texts[0]);
  std::vector<std::thread> writers;
  for (const std::string& text : texts) {
    writers.emplace_back([this, &text] {
      for (int round = 0; round < 20; ++round) {
        WriteFileAtomically(file_, text);
      }
    });
  }
  for (int round = 0; round < 100; ++round) {
    const std::string seen = ReadFileText(file_);
    EXPECT_TRUE(seen == texts[0] || seen == texts[1]) << seen.size();
  }
  for (std::thread& writer : writers) {
    writer.join();
  }
  EXPECT_EQ(ListFolder(file_.parent_path()).files, std::vector{file_});
}

TEST_F(Files, FailedWriteKeepsTheOldContents) {
  // A file cannot replace a folder.
  CreateFolder(file_);
  EXPECT_THROW(WriteFileAtomically(file_, "new"), FileError);
  EXPECT_TRUE(FolderExists(file_));
  EXPECT_TRUE(ListFolder(file_.parent_path()).files.empty());

  // A temporary file that a killed process has left behind is overwritten.
  const std::filesystem::path other = folder_.GetPath() / "other";
  WriteFile(folder_.GetPath() / "other.new", "much longer than the new contents");
  WriteFileAtomically(other, "new");
  EXPECT_EQ(ReadFileText(other), "new");
}

TEST_F(Files, AtomicWriteKeepsLinksToFiles) {
  const std::filesystem::path root = folder_.GetPath();
  CreateFolder(root / "shared" / "inner");
  WriteFile(root / "shared" / "inner" / "file", "old");
  std::filesystem::create_directory_symlink("shared", root / "folder");
  std::filesystem::create_symlink("folder/second", root / "first");
  std::filesystem::create_symlink("inner/file", root / "shared" / "second");
  WriteFileAtomically(root / "first", "new");
  EXPECT_TRUE(std::filesystem::is_symlink(root / "first"));
  EXPECT_TRUE(std::filesystem::is_symlink(root / "shared" / "second"));
  EXPECT_EQ(ReadFileText(root / "shared" / "inner" / "file"), "new");
  EXPECT_TRUE(ListFolder(root).files == std::vector{root / "first"});

  // A link that does not lead to a file is replaced. What it leads to, such as a pipe, stays.
  ASSERT_EQ(mkfifo((root / "pipe").c_str(), 0600), 0);
  for (const char* const target : {"none/file", "link", "pipe"}) {
    const std::filesystem::path link = root / "link";
    std::filesystem::create_symlink(target, link);
    WriteFileAtomically(link, "new");
    EXPECT_EQ(ReadFileText(link), "new") << target;
    EXPECT_FALSE(std::filesystem::is_symlink(link)) << target;
    DeleteFile(link);
  }
  EXPECT_TRUE(std::filesystem::is_fifo(root / "pipe"));
}

TEST_F(Files, CancelledWriteLeavesNoTrace) {
  const std::filesystem::path file = folder_.GetPath() / "file";
  WriteFile(file, "old");
  EXPECT_FALSE(WriteFileAtomically(file, AsBytes("new"), [this] {
    // The callback may write other files.
    WriteFileAtomically(folder_.GetPath() / "other", "new");
    DeleteFile(folder_.GetPath() / "other");
    return false;
  }));
  EXPECT_EQ(ReadFileText(file), "old");
  EXPECT_EQ(ListFolder(folder_.GetPath()).files, std::vector{file});
}

TEST_F(Files, MoveAndDeleteProtectExistingContents) {
  const std::filesystem::path one = folder_.GetPath() / "one";
  const std::filesystem::path two = folder_.GetPath() / "two";
  WriteFile(one, "1");
  WriteFile(two, "2");
  EXPECT_THROW(MoveFile(one, two), FileError);
  EXPECT_EQ(ReadFileText(two), "2");
  ReplaceFile(one, two);
  EXPECT_EQ(ReadFileText(two), "1");
  EXPECT_FALSE(FileExists(one));

  CreateFolder(folder_.GetPath() / "full" / "inner");
  EXPECT_THROW(DeleteFolder(folder_.GetPath() / "full", FolderDeletion::OnlyWhenEmpty), FileError);
  EXPECT_EQ(ListFolder(folder_.GetPath()).folders.size(), 1u);
  DeleteFolder(folder_.GetPath() / "full", FolderDeletion::WithContents);
  EXPECT_TRUE(ListFolder(folder_.GetPath()).folders.empty());

  DeleteFile(two);
  DeleteFile(two);
  EXPECT_THROW(MoveFile(one, two), FileNotFoundError);
}

TEST_F(Files, ErrorsNameThePathAndTheReason) {
  try {
    ReadFileText(file_);
    FAIL();
  } catch (const FileNotFoundError& error) {
    EXPECT_EQ(error.what(), file_.string() + ": No such file or directory");
  }
  EXPECT_THROW(ReadFileBytes(folder_.GetPath()), FileError);
  EXPECT_THROW(ListFolder(file_), FileNotFoundError);
}

}  // namespace FilesTests
}  // namespace engine
