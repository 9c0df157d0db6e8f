#pragma once

#include <filesystem>

namespace engine {

// Keeps other running copies of the application out of a folder, where the file system has locks.
// The system ends the lock with the process, however that ends; the file ".lock" stays, and means
// nothing by itself.
class FolderLock {
 public:
  // Creates a missing folder. Raises an InvalidOperationError when another one holds the lock.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

 private:
  int descriptor_ = -1;
};

}  // namespace engine
