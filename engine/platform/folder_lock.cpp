/*
 * Takes an exclusive flock on a ".lock" file in the folder without waiting, and holds it until
 * destruction.
 */
#include "engine/platform/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "engine/base/errors.h"
#include "engine/platform/files.h"

namespace engine {

FolderLock::FolderLock(const std::filesystem::path& folder) {
  CreateFolder(folder);
  const std::filesystem::path file = folder / ".lock";
  // Without O_CLOEXEC, a program started by this process would inherit the descriptor and could
  // keep the lock alive.
  descriptor_ = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
  if (descriptor_ < 0) {
    throw FileError(file.string() + ": " + std::generic_category().message(errno));
  }
  // Ignore other failures, because they mean that the file system has no locks.
  if (flock(descriptor_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    // The destructor doesn't run when the constructor throws.
    close(descriptor_);
    throw InvalidOperationError("The game is already running with the files in " + folder.string() +
                                ".");
  }
}

FolderLock::~FolderLock() {
  // This also releases the lock.
  close(descriptor_);
}

}  // namespace engine
