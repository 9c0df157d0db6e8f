/*
 * Gives the rest of the framework file access by SystemPath. Each function converts its paths with
 * ToPlatform and hands them to the engine's file functions, the standard streams or
 * std::filesystem. The engine's functions raise their own errors, while failures of the standard
 * library go through Throw, so that callers see engine error types for them as well. Attributes
 * aren't stored anywhere: they are worked out from the file's type, permissions and name on each
 * call.
 */
#include "framework/persistence/files/file.h"

#include <cerrno>
#include <filesystem>
#include <system_error>

#include "engine/base/errors.h"
#include "engine/platform/files.h"

namespace Brumbold::Io::File {

namespace {

using Path::SystemPath;

// A missing file gets its own error type, because callers such as FileManager::Read treat it
// differently from other failures.
[[noreturn]] void Throw(const std::error_code& error, const std::string& place) {
  const std::string message = place + ": " + error.message();
  if (error == std::errc::no_such_file_or_directory) {
    throw engine::FileNotFoundError(message);
  }
  throw engine::FileError(message);
}

void ThrowIfFailed(const std::error_code& error, const SystemPath& path) {
  if (error) {
    Throw(error, SystemPath::Manipulator::GetAsString(path));
  }
}

template <typename Stream>
Stream Open(const SystemPath& path, std::ios_base::openmode mode) {
  // Binary mode keeps the bytes as they are, where a platform would otherwise translate line
  // endings.
  Stream stream(ToPlatform(path), mode | std::ios_base::binary);
  if (!stream.is_open()) {
    Throw(std::error_code(errno, std::generic_category()),
          SystemPath::Manipulator::GetAsString(path));
  }
  // Only badbit throws. Reaching the end of the file or failing to parse a value sets other bits,
  // which the caller has to test.
  stream.exceptions(std::ios_base::badbit);
  return stream;
}

constexpr std::filesystem::perms writePermissions = std::filesystem::perms::owner_write |
                                                    std::filesystem::perms::group_write |
                                                    std::filesystem::perms::others_write;

bool HasFlag(FileAttributes attributes, FileAttributes flag) {
  return (static_cast<int>(attributes) & static_cast<int>(flag)) != 0;
}

}  // namespace

std::vector<std::uint8_t> ReadAllBytes(const SystemPath& path) {
  return engine::ReadFileBytes(ToPlatform(path));
}

std::string ReadAllText(const SystemPath& path) {
  return engine::ReadFileText(ToPlatform(path));
}

void WriteAllBytes(const SystemPath& path, std::span<const std::uint8_t> bytes) {
  engine::WriteFile(ToPlatform(path), bytes);
}

void WriteAllText(const SystemPath& path, std::string_view text) {
  engine::WriteFile(ToPlatform(path), text);
}

void AppendAllText(const SystemPath& path, std::string_view text) {
  engine::AppendToFile(ToPlatform(path), text);
}

std::ifstream OpenRead(const SystemPath& path) {
  return Open<std::ifstream>(path, std::ios_base::in);
}

// Opening doesn't truncate, so writing "abc" over "12345" leaves "abc45".
std::fstream OpenWrite(const SystemPath& path) {
  // Create the file if it is missing, because opening a stream for reading and writing doesn't.
  AppendAllText(path, {});
  return Open<std::fstream>(path, std::ios_base::in | std::ios_base::out);
}

std::ofstream AppendText(const SystemPath& path) {
  return Open<std::ofstream>(path, std::ios_base::app);
}

// The old content is lost as soon as the stream opens, even if nothing is written.
std::ofstream CreateText(const SystemPath& path) {
  return Open<std::ofstream>(path, std::ios_base::trunc);
}

bool Exists(const SystemPath& path) {
  return engine::FileExists(ToPlatform(path));
}

void Delete(const SystemPath& path) {
  engine::DeleteFile(ToPlatform(path));
}

void Move(const SystemPath& sourcePath, const SystemPath& destinationPath) {
  engine::MoveFile(ToPlatform(sourcePath), ToPlatform(destinationPath));
}

void Replace(const SystemPath& sourcePath, const SystemPath& destinationPath,
             const std::optional<SystemPath>& destinationBackupPath) {
  // The backup has to come first, because the replacement discards the old content. It overwrites
  // an earlier backup. If the copy throws, the source and the destination are still unchanged.
  if (destinationBackupPath) {
    Copy(destinationPath, *destinationBackupPath, Overwrite::Yes);
  }
  engine::ReplaceFile(ToPlatform(sourcePath), ToPlatform(destinationPath));
}

void Copy(const SystemPath& sourcePath, const SystemPath& destinationPath, Overwrite overwrite) {
  const std::filesystem::copy_options options =
      overwrite == Overwrite::Yes ? std::filesystem::copy_options::overwrite_existing
                                  : std::filesystem::copy_options::none;
  std::error_code error;
  // With copy_options::none, an existing destination is reported as an error. The error code
  // overload avoids a std::filesystem exception, so Throw can name both paths.
  std::filesystem::copy_file(ToPlatform(sourcePath), ToPlatform(destinationPath), options, error);
  if (error) {
    Throw(error, SystemPath::Manipulator::GetAsString(sourcePath) + " to " +
                     SystemPath::Manipulator::GetAsString(destinationPath));
  }
}

FileAttributes GetAttributes(const SystemPath& path) {
  std::error_code error;
  // Describes the entry itself, not what it points to, so a link can be recognised even if it is
  // broken.
  const std::filesystem::file_status link =
      std::filesystem::symlink_status(ToPlatform(path), error);
  ThrowIfFailed(error, path);
  // Ignore errors here, because the target of a broken link doesn't exist.
  const std::filesystem::file_status target = std::filesystem::status(ToPlatform(path), error);
  // One write permission of owner, group or others is enough. This doesn't tell whether the
  // current process may write.
  const bool isWritable = (target.permissions() & writePermissions) != std::filesystem::perms::none;

  int flags = 0;
  const auto addFlagIf = [&flags](bool condition, FileAttributes flag) {
    if (condition) {
      flags |= static_cast<int>(flag);
    }
  };
  addFlagIf(std::filesystem::is_symlink(link), FileAttributes::ReparsePoint);
  addFlagIf(std::filesystem::is_directory(target), FileAttributes::Directory);
  addFlagIf(std::filesystem::exists(target) && !isWritable, FileAttributes::ReadOnly);
  addFlagIf(path.GetFilename().starts_with('.'), FileAttributes::Hidden);
  // Normal is only reported alone. A read-only folder named ".data" gives 16 + 1 + 2 = 19.
  return flags == 0 ? FileAttributes::Normal : static_cast<FileAttributes>(flags);
}

// The absence of ReadOnly counts as a request too: passing Hidden or Normal makes a read-only file
// writable.
void SetAttributes(const SystemPath& path, FileAttributes attributes) {
  // Ignore all other attributes, because they follow from the file's type and name.
  const bool isReadOnly = HasFlag(GetAttributes(path), FileAttributes::ReadOnly);
  const bool shouldBeReadOnly = HasFlag(attributes, FileAttributes::ReadOnly);
  // Returning early leaves the exact permissions alone. A file that its group may write, for
  // example, keeps that permission when it is already writable as requested.
  if (isReadOnly == shouldBeReadOnly) {
    return;
  }
  std::error_code error;
  if (shouldBeReadOnly) {
    // All three write permissions must go, because GetAttributes reports ReadOnly only when none
    // is left. The permissions for reading and executing stay. For a link, this changes the
    // target, which is also where GetAttributes looks.
    std::filesystem::permissions(ToPlatform(path), writePermissions,
                                 std::filesystem::perm_options::remove, error);
  } else {
    // Only the owner may write again, because it is unknown whether others could write before.
    std::filesystem::permissions(ToPlatform(path), std::filesystem::perms::owner_write,
                                 std::filesystem::perm_options::add, error);
  }
  ThrowIfFailed(error, path);
}

}  // namespace Brumbold::Io::File
