#include "engine/platform/folder_lock.h"

#include <gtest/gtest.h>

#include <optional>

#include "engine/base/errors.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace FolderLockTests {

TEST(FolderLock, RefusesASecondLockOnAFolder) {
  const tests::TemporaryFolder folder;
  std::optional<FolderLock> first(folder.GetPath() / "new");
  EXPECT_THROW(FolderLock(folder.GetPath() / "new"), InvalidOperationError);
  const FolderLock other(folder.GetPath());
  first.reset();
  const FolderLock next(folder.GetPath() / "new");
}

}  // namespace FolderLockTests
}  // namespace engine
