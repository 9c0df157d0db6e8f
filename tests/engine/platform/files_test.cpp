/*
 * Checks writing, reading, moving, listing and deleting on real files, with a new temporary folder
 * for each test. Much of it is about WriteFileAtomically: readers see either the old or the new
 * contents, failed and cancelled writes leave no extra file, and links to regular files stay
 * links. Failures arrive as FileError, or as FileNotFoundError when something missing is read,
 * moved or listed.
 */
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
  // This needs folder_, which must therefore be declared first. The folders "a" and "b" don't
  // exist at the start, so a write has to create them.
  const std::filesystem::path file_ = folder_.GetPath() / "a" / "b" / "file";
};

TEST_F(Files, ReadsContentsBackUnchanged) {
  // The length is given because the text contains a null byte, at which the constructor would
  // otherwise stop. The 13 bytes include the literal's closing null.
  const std::string specialBytes("line\r\n\0\xff end", 13);
  WriteFileAtomically(file_, specialBytes);
  EXPECT_EQ(ReadFileText(file_), specialBytes);
  WriteFile(file_, "");
  EXPECT_TRUE(ReadFileBytes(file_).empty());
}

TEST_F(Files, OverwritesOrAppends) {
  const std::filesystem::path file = folder_.GetPath() / "file";
  WriteFile(file, "long contents");
  // The second text is shorter on purpose: without truncation the file would read "shortcontents".
  WriteFile(file, "short");
  EXPECT_EQ(ReadFileText(file), "short");
  AppendToFile(file, "er");
  EXPECT_EQ(ReadFileText(file), "shorter");
}

TEST_F(Files, ConcurrentAtomicWritesNeverMixContents) {
  // The texts differ in letter and in length, so that a mixed or incomplete file equals neither of
  // them.
  const std::string texts[] = {std::string(200000, 'a'), std::string(100000, 'b')};
  // The file must exist before the loop below reads it, as the threads may not have written
  // anything yet.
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
  // The threads use texts and file_, so they must end before the test does. Listing the folder
  // earlier could also catch a temporary file still in use.
  for (std::thread& writer : writers) {
    writer.join();
  }
  EXPECT_EQ(ListFolder(file_.parent_path()).files, std::vector{file_})
      << "No temporary file may be left.";
}

TEST_F(Files, FailedAtomicWriteLeavesNoTemporaryFile) {
  // Writing fails because a file can't replace a folder.
  CreateFolder(file_);
  EXPECT_THROW(WriteFileAtomically(file_, "new"), FileError);
  EXPECT_TRUE(FolderExists(file_));
  EXPECT_TRUE(ListFolder(file_.parent_path()).files.empty());
}

TEST_F(Files, AtomicWriteReplacesTheTemporaryFileOfAKilledProcess) {
  const std::filesystem::path file = folder_.GetPath() / "file";
  // "file.new" plays the file left behind. If it were reused without being emptied, the rest of
  // its longer text would follow "new".
  WriteFile(folder_.GetPath() / "file.new", "much longer than the new contents");
  WriteFileAtomically(file, "new");
  EXPECT_EQ(ReadFileText(file), "new");
}

TEST_F(Files, AtomicWriteKeepsLinksToFiles) {
  // "first" is a link to "folder/second", "folder" one to "shared", and "second" one to the file.
  const std::filesystem::path root = folder_.GetPath();
  CreateFolder(root / "shared" / "inner");
  WriteFile(root / "shared" / "inner" / "file", "old");
  // Targets are relative to the folder that contains the link. The path goes from "first" through
  // "folder/second", which is "shared/second", to "shared/inner/file".
  std::filesystem::create_directory_symlink("shared", root / "folder");
  std::filesystem::create_symlink("folder/second", root / "first");
  std::filesystem::create_symlink("inner/file", root / "shared" / "second");

  WriteFileAtomically(root / "first", "new");
  EXPECT_TRUE(std::filesystem::is_symlink(root / "first"));
  EXPECT_TRUE(std::filesystem::is_symlink(root / "shared" / "second"));
  EXPECT_EQ(ReadFileText(root / "shared" / "inner" / "file"), "new");
  // A link to a file is listed as a file, while "folder" and "shared" are not.
  EXPECT_EQ(ListFolder(root).files, std::vector{root / "first"}) << "No other file may be left.";
}

TEST_F(Files, AtomicWriteReplacesLinksThatLeadToNoRegularFile) {
  const std::filesystem::path root = folder_.GetPath();
  // Opening a pipe for writing normally blocks until someone reads it, so a write that followed
  // the link would hang.
  ASSERT_EQ(mkfifo((root / "pipe").c_str(), 0600), 0);
  const std::filesystem::path link = root / "link";
  // The link leads to a missing file, to itself, and to a pipe.
  for (const char* const target : {"none/file", "link", "pipe"}) {
    std::filesystem::create_symlink(target, link);
    WriteFileAtomically(link, "new");
    EXPECT_EQ(ReadFileText(link), "new") << target;
    EXPECT_FALSE(std::filesystem::is_symlink(link)) << target;
    // The next round creates a link of the same name, which fails while the old one exists.
    DeleteFile(link);
  }
  EXPECT_TRUE(std::filesystem::is_fifo(root / "pipe")) << "The link's target must stay.";
}

TEST_F(Files, CancelledWriteLeavesNoTrace) {
  const std::filesystem::path file = folder_.GetPath() / "file";
  WriteFile(file, "old");
  // This is called before the file is replaced. It returns false to cancel that.
  const auto cancel = [this] {
    // Writing another file here must not disturb the cancelled write.
    WriteFileAtomically(folder_.GetPath() / "other", "new");
    DeleteFile(folder_.GetPath() / "other");
    return false;
  };
  // Cancelling is reported by the result false, not by an exception.
  EXPECT_FALSE(WriteFileAtomically(file, AsBytes("new"), cancel));
  EXPECT_EQ(ReadFileText(file), "old");
  EXPECT_EQ(ListFolder(folder_.GetPath()).files, std::vector{file});
}

TEST_F(Files, OnlyReplaceFileOverwritesAnExistingFile) {
  const std::filesystem::path one = folder_.GetPath() / "one";
  const std::filesystem::path two = folder_.GetPath() / "two";
  WriteFile(one, "1");
  WriteFile(two, "2");
  EXPECT_THROW(MoveFile(one, two), FileError);
  EXPECT_EQ(ReadFileText(two), "2");
  // This also shows that the refused move has left its source in place.
  ReplaceFile(one, two);
  EXPECT_EQ(ReadFileText(two), "1");
  EXPECT_FALSE(FileExists(one));
}

TEST_F(Files, DeletesAFullFolderOnlyOnRequest) {
  const std::filesystem::path full = folder_.GetPath() / "full";
  // An empty folder inside is enough to make the outer one count as full.
  CreateFolder(full / "inner");
  EXPECT_THROW(DeleteFolder(full, FolderDeletion::OnlyWhenEmpty), FileError);
  EXPECT_EQ(ListFolder(folder_.GetPath()).folders, std::vector{full});
  DeleteFolder(full, FolderDeletion::WithContents);
  EXPECT_TRUE(ListFolder(folder_.GetPath()).folders.empty());
}

TEST_F(Files, MissingFileCanBeDeletedButNotMoved) {
  const std::filesystem::path file = folder_.GetPath() / "file";
  WriteFile(file, "");
  DeleteFile(file);
  EXPECT_FALSE(FileExists(file));
  // Deleting is only about the file being gone afterwards, so a missing file is no error. A move
  // needs its source.
  EXPECT_NO_THROW(DeleteFile(file));
  EXPECT_THROW(MoveFile(file, folder_.GetPath() / "other"), FileNotFoundError);
}

TEST_F(Files, ErrorsNameThePathAndTheReason) {
  try {
    ReadFileText(file_);
    FAIL() << "The file does not exist.";
  } catch (const FileNotFoundError& error) {
    // The right side is a std::string, so the characters are compared and not the pointers.
    EXPECT_EQ(error.what(), file_.string() + ": No such file or directory");
  }
}

TEST_F(Files, FoldersCannotBeReadAsFiles) {
  // Linux lets a folder be opened for reading and fails only when bytes are read, so errors of the
  // reading itself must be reported too.
  EXPECT_THROW(ReadFileBytes(folder_.GetPath()), FileError);
}

TEST_F(Files, MissingFolderCannotBeListed) {
  EXPECT_THROW(ListFolder(file_), FileNotFoundError);
}

}  // namespace FilesTests
}  // namespace engine
