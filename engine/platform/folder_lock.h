#pragma once

#include <filesystem>

namespace engine {

// Keeps other running copies of the application out of a folder, if the file system supports locks.
// The system releases the lock when the process ends, even after a crash. The file ".lock" remains,
// but that doesn't mean that the folder is locked.
class FolderLock {
 public:
  // Creates the folder if necessary. Throws an InvalidOperationError if another copy holds the
  // lock.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

 private:
  int descriptor_ = -1;
};

}  // namespace engine
