#include "engine/platform/folder_lock.h"

#include <gtest/gtest.h>

#include <optional>

#include "engine/base/errors.h"
#include "engine/platform/files.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace FolderLockTests {

TEST(FolderLock, OnlyOneHoldsAFolder) {
  const tests::TemporaryFolder folder;
  std::optional<FolderLock> first(folder.GetPath() / "new");
  EXPECT_THROW(FolderLock(folder.GetPath() / "new"), InvalidOperationError);
  const FolderLock other(folder.GetPath());
  first.reset();
  const FolderLock next(folder.GetPath() / "new");
}

TEST(FolderLock, TellsThatTheFolderIsAway) {
  const tests::TemporaryFolder folder;
  const FolderLock lock(folder.GetPath() / "drive");
  lock.RequireFolder();
  MoveFile(folder.GetPath() / "drive", folder.GetPath() / "away");
  EXPECT_THROW(lock.RequireFolder(), FileError);
  // Where it was mounted.
  CreateFolder(folder.GetPath() / "drive");
  EXPECT_THROW(lock.RequireFolder(), FileError);
}

}  // namespace FolderLockTests
}  // namespace engine
