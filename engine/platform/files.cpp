#include "engine/platform/files.h"

#include <fcntl.h>
#include <stdio.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <map>
#include <mutex>
#include <system_error>

#include "engine/text/text.h"

namespace engine {

namespace {

using std::filesystem::path;

[[noreturn]] void Fail(const path& where, int error) {
  const std::string message = where.string() + ": " + std::generic_category().message(error);
  // Look for a broken link in the path. Its target may only be missing for the moment, for example
  // on a disk that isn't mounted, so don't throw FileNotFoundError.
  std::error_code ignored;
  for (path part = where; part.has_relative_path() && !std::filesystem::exists(part, ignored);
       part = part.parent_path()) {
    std::error_code linkError;
    const path target = std::filesystem::read_symlink(part, linkError);
    if (!linkError) {
      throw FileError(message + " (broken link to " + target.string() + ")");
    }
  }
  if (error == ENOENT) {
    throw FileNotFoundError(message);
  }
  throw FileError(message);
}

void Check(const path& where, const std::error_code& error) {
  if (error) {
    Fail(where, error.value());
  }
}

class OpenFile {
 public:
  OpenFile(const path& where, int flags) : path_(where) {
    descriptor_ = open(where.c_str(), flags | O_CLOEXEC, 0666);
    if (descriptor_ < 0) {
      Fail(path_, errno);
    }
  }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;
  ~OpenFile() {
    if (descriptor_ >= 0) {
      close(descriptor_);
    }
  }

  int Get() const { return descriptor_; }

  template <typename Contents>
  Contents ReadAll() const {
    struct stat status = {};
    Check(fstat(descriptor_, &status));
    const auto fileSize = static_cast<std::size_t>(std::max<off_t>(status.st_size, 0));
    // Make the buffer one byte larger than the file. Otherwise it would have to grow just to find
    // out that the file has ended.
    Contents contents;
    contents.resize(fileSize + 1);
    std::size_t length = 0;
    while (true) {
      const ssize_t count = read(descriptor_, contents.data() + length, contents.size() - length);
      if (count == 0) {
        break;
      }
      if (count < 0) {
        ThrowUnlessInterrupted();
        continue;
      }
      length += static_cast<std::size_t>(count);
      if (length == contents.size()) {
        contents.resize(2 * length);
      }
    }
    contents.resize(length);
    return contents;
  }

  void Write(std::span<const std::uint8_t> contents) const {
    while (!contents.empty()) {
      const ssize_t count = write(descriptor_, contents.data(), contents.size());
      if (count < 0) {
        ThrowUnlessInterrupted();
        continue;
      }
      contents = contents.subspan(static_cast<std::size_t>(count));
    }
  }

  // Takes the result of a system function that returns 0 if it succeeds.
  void Check(int result) const {
    if (result != 0) {
      Fail(path_, errno);
    }
  }

  // Some file systems report a failed write only when the file is closed.
  void Close() {
    const int closing = descriptor_;
    // Even if closing fails, the destructor must not try it again.
    descriptor_ = -1;
    Check(close(closing));
  }

 private:
  // Call this after a failed read or write. If only a signal has interrupted it, try again.
  void ThrowUnlessInterrupted() const {
    if (errno != EINTR) {
      Fail(path_, errno);
    }
  }

  const path path_;
  int descriptor_ = -1;
};

void WriteAll(const path& where, int flags, std::span<const std::uint8_t> contents) {
  OpenFile file(where, O_WRONLY | O_CREAT | flags);
  file.Write(contents);
  file.Close();
}

path FolderOf(const path& where) {
  return where.has_parent_path() ? where.parent_path() : path(".");
}

// Makes sure that files which were created in the folder, or moved into it, are still there after a
// crash.
void SyncFolder(const path& where) {
  const OpenFile folder(where, O_RDONLY | O_DIRECTORY);
  // Some file systems don't need this and report EINVAL.
  if (fsync(folder.Get()) != 0 && errno != EINVAL) {
    Fail(where, errno);
  }
}

// Returns the mutex for replacing this file. ReplaceContents first writes the new contents to a
// temporary ".new" file, and two threads must not do that at the same time. Other processes can't
// interfere, because a FolderLock keeps them out of the folder.
std::mutex& GetWriteMutex(const path& where) {
  static std::mutex access;
  static std::map<path, std::mutex> mutexes;
  const std::lock_guard search(access);
  return mutexes[where];
}

bool ReplaceContents(const path& where, std::span<const std::uint8_t> contents,
                     FunctionRef<bool()> shouldReplace) {
  CreateFolder(FolderOf(where));
  path newFile = where;
  newFile += ".new";
  const OpenFile file(newFile, O_WRONLY | O_CREAT | O_TRUNC);
  try {
    file.Write(contents);
    // Wait until the contents are on the disk. Otherwise, a power failure could leave an incomplete
    // file in place of the old one.
    file.Check(fsync(file.Get()));
    // Ask only now, because the contents may have become outdated while they were written.
    if (!shouldReplace()) {
      unlink(newFile.c_str());
      return false;
    }
    ReplaceFile(newFile, where);
  } catch (...) {
    unlink(newFile.c_str());
    throw;
  }
  SyncFolder(FolderOf(where));
  return true;
}

}  // namespace

std::vector<std::uint8_t> ReadFileBytes(const path& where) {
  return OpenFile(where, O_RDONLY).ReadAll<std::vector<std::uint8_t>>();
}

std::string ReadFileText(const path& where) {
  return OpenFile(where, O_RDONLY).ReadAll<std::string>();
}

std::string TryReadFileText(const path& where) try {
  return ReadFileText(where);
} catch (const FileError&) {
  return {};
}

void WriteFile(const path& where, std::span<const std::uint8_t> contents) {
  WriteAll(where, O_TRUNC, contents);
}

void WriteFile(const path& where, std::string_view contents) {
  WriteFile(where, AsBytes(contents));
}

void AppendToFile(const path& where, std::string_view contents) {
  WriteAll(where, O_APPEND, AsBytes(contents));
}

bool WriteFileAtomically(const path& where, std::span<const std::uint8_t> contents,
                         FunctionRef<bool()> shouldReplace) {
  const std::lock_guard turn(GetWriteMutex(where));
  // If the player has replaced the file by a link, because they want it elsewhere, keep the link
  // and write to its target.
  std::error_code ignored;
  const path target = std::filesystem::canonical(where, ignored);
  const bool leadsToFile = std::filesystem::is_regular_file(target, ignored);
  return ReplaceContents(leadsToFile ? target : where, contents, shouldReplace);
}

void WriteFileAtomically(const path& where, std::span<const std::uint8_t> contents) {
  WriteFileAtomically(where, contents, [] { return true; });
}

void WriteFileAtomically(const path& where, std::string_view contents) {
  WriteFileAtomically(where, AsBytes(contents));
}

void SyncFile(const path& where) {
  const OpenFile file(where, O_RDONLY);
  file.Check(fsync(file.Get()));
}

bool FileExists(const path& where) {
  std::error_code ignored;
  const std::filesystem::file_status status = std::filesystem::status(where, ignored);
  return std::filesystem::exists(status) && !std::filesystem::is_directory(status);
}

bool FolderExists(const path& where) {
  std::error_code ignored;
  return std::filesystem::is_directory(where, ignored);
}

void MoveFile(const path& from, const path& to) {
  std::error_code ignored;
  // Unlike status, symlink_status also finds a broken link, which must not be replaced either.
  if (std::filesystem::exists(std::filesystem::symlink_status(to, ignored))) {
    Fail(to, EEXIST);
  }
  ReplaceFile(from, to);
}

void ReplaceFile(const path& from, const path& to) {
  if (rename(from.c_str(), to.c_str()) != 0) {
    const bool isTargetFolder = errno == EISDIR;
    Fail(isTargetFolder ? to : from, errno);
  }
}

void DeleteFile(const path& where) {
  if (unlink(where.c_str()) != 0 && errno != ENOENT) {
    Fail(where, errno);
  }
}

void CreateFolder(const path& where) {
  std::error_code error;
  std::filesystem::create_directories(where, error);
  Check(where, error);
}

void DeleteFolder(const path& where, FolderDeletion deletion) {
  if (deletion == FolderDeletion::OnlyWhenEmpty) {
    if (rmdir(where.c_str()) != 0) {
      Fail(where, errno);
    }
    return;
  }
  // remove_all would also delete a file, or a link to a folder.
  std::error_code error;
  if (!std::filesystem::is_directory(std::filesystem::symlink_status(where, error))) {
    Fail(where, error ? error.value() : ENOTDIR);
  }
  std::filesystem::remove_all(where, error);
  Check(where, error);
}

FolderContents ListFolder(const path& where) {
  FolderContents contents;
  // A range-based for loop would throw a filesystem_error instead of a FileError.
  std::error_code error;
  std::filesystem::directory_iterator entry(where, error);
  Check(where, error);
  while (entry != std::filesystem::directory_iterator()) {
    std::error_code ignored;
    std::vector<path>& list = entry->is_directory(ignored) ? contents.folders : contents.files;
    list.push_back(entry->path());
    entry.increment(error);
    Check(where, error);
  }
  std::sort(contents.files.begin(), contents.files.end());
  std::sort(contents.folders.begin(), contents.folders.end());
  return contents;
}

}  // namespace engine
