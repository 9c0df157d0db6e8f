#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/function_ref.h"

namespace engine {

// Functions for whole files and folders, for use on any thread. Every failure throws a FileError
// whose message names the path and the reason.

// Thrown if nothing exists at the path. A broken link throws a plain FileError instead, because its
// target may only be missing for the moment, for example on a disk that isn't mounted.
class FileNotFoundError : public FileError {
 public:
  using FileError::FileError;
};

std::vector<std::uint8_t> ReadFileBytes(const std::filesystem::path& path);
std::string ReadFileText(const std::filesystem::path& path);
// Returns an empty string if the file can't be read for any reason. Don't use this to change a
// file: if reading fails, you would replace its old contents with the change alone.
std::string TryReadFileText(const std::filesystem::path& path);

// Creates the file or overwrites it in place. That isn't atomic: other readers may see half of the
// new contents, and a crash may leave only half of them.
void WriteFile(const std::filesystem::path& path, std::span<const std::uint8_t> contents);
void WriteFile(const std::filesystem::path& path, std::string_view contents);
void AppendToFile(const std::filesystem::path& path, std::string_view contents);

// Replaces the contents of the file atomically: after a crash, it holds either the old or the new
// contents. Returns when the new contents are safe on the disk. Creates missing folders.
//
// The new contents are first written to a second file, whose name ends in ".new". If the path is a
// link to a file, the link is kept. Other links are replaced.
void WriteFileAtomically(const std::filesystem::path& path, std::span<const std::uint8_t> contents);
void WriteFileAtomically(const std::filesystem::path& path, std::string_view contents);
// Writes the new contents to the disk, and then calls shouldReplace. If that returns false, the old
// contents stay. Returns the result of shouldReplace.
bool WriteFileAtomically(const std::filesystem::path& path, std::span<const std::uint8_t> contents,
                         FunctionRef<bool()> shouldReplace);

// Waits until everything that other code has written to the file is safe on the disk.
void SyncFile(const std::filesystem::path& path);

bool FileExists(const std::filesystem::path& path);
bool FolderExists(const std::filesystem::path& path);

// Moves a file or a folder within one file system. Fails if the target exists.
void MoveFile(const std::filesystem::path& from, const std::filesystem::path& to);
// Replaces the file `to` by the file `from` atomically.
void ReplaceFile(const std::filesystem::path& from, const std::filesystem::path& to);
// Does nothing if the file doesn't exist.
void DeleteFile(const std::filesystem::path& path);

// Creates the folder and its missing parent folders. Does nothing if the folder exists.
void CreateFolder(const std::filesystem::path& path);

enum class FolderDeletion { OnlyWhenEmpty, WithContents };
void DeleteFolder(const std::filesystem::path& path, FolderDeletion deletion);

struct FolderContents {
  // Full paths, sorted by name. A link to a file counts as a file, and a link to a folder as a
  // folder.
  std::vector<std::filesystem::path> files;
  std::vector<std::filesystem::path> folders;
};
FolderContents ListFolder(const std::filesystem::path& path);

}  // namespace engine
