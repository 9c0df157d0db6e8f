/*
 * Checks that a folder can be locked only once at a time, even within one process, and again after
 * its release.
 */
#include "engine/platform/folder_lock.h"

#include <gtest/gtest.h>

#include <optional>

#include "engine/base/errors.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace FolderLockTests {

TEST(FolderLock, RefusesASecondLockOnAFolder) {
  const tests::TemporaryFolder root;
  const std::filesystem::path folder = root.GetPath() / "new";
  // The optional allows the lock to be released before the test ends.
  std::optional<FolderLock> lock(folder);
  EXPECT_THROW(FolderLock{folder}, InvalidOperationError);
  EXPECT_NO_THROW(FolderLock{root.GetPath()}) << "Another folder must stay free.";
  lock.reset();
  EXPECT_NO_THROW(FolderLock{folder}) << "The first lock has been released.";
}

}  // namespace FolderLockTests
}  // namespace engine
