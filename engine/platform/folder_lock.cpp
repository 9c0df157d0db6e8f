#include "engine/platform/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "engine/base/errors.h"
#include "engine/platform/files.h"

namespace engine {

FolderLock::FolderLock(const std::filesystem::path& folder) : file_(folder / ".lock") {
  CreateFolder(folder);
  descriptor_ = open(file_.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
  if (descriptor_ < 0) {
    throw FileError(file_.string() + ": " + std::generic_category().message(errno));
  }
  // Any other failure means that the file system has no locks.
  if (flock(descriptor_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    close(descriptor_);
    throw InvalidOperationError("The game is already running with the files in " + folder.string() +
                                ".");
  }
}

FolderLock::~FolderLock() {
  close(descriptor_);
}

void FolderLock::RequireFolder() const {
  if (!FileExists(file_)) {
    throw FileError(file_.parent_path().string() + ": The folder has gone.");
  }
}

}  // namespace engine
