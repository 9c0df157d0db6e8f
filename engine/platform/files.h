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

// Whole files and folders. Every failure is a FileError whose message names the path and the
// reason. All of it may be called from any thread.

// There is nothing at the path. A link that leads nowhere is another error: what it leads to may be
// in a folder that comes back.
class FileNotFoundError : public FileError {
 public:
  using FileError::FileError;
};

std::vector<std::uint8_t> ReadFileBytes(const std::filesystem::path& path);
std::string ReadFileText(const std::filesystem::path& path);
// Empty when it cannot be read, for whatever reason: for nothing that is written again later.
std::string TryReadFileText(const std::filesystem::path& path);

// Creates the file or overwrites it in place: a reader, or a crash, may meet half of it.
void WriteFile(const std::filesystem::path& path, std::span<const std::uint8_t> contents);
void WriteFile(const std::filesystem::path& path, std::string_view contents);
void AppendToFile(const std::filesystem::path& path, std::string_view contents);

// Gives the file its new contents at one stroke, and returns once they are safe on the disk: after
// a crash it holds either the old ones or the new ones, which first go to a file beside it, named
// ".new" at the end. Missing folders are created. A link to a file stays; one to nothing, or to a
// device, is replaced.
void WriteFileAtomically(const std::filesystem::path& path, std::span<const std::uint8_t> contents);
void WriteFileAtomically(const std::filesystem::path& path, std::string_view contents);
// Asks, with the new contents safe beside the old ones, whether they are still wanted. Returns the
// answer; after a no the old contents stay.
bool WriteFileAtomically(const std::filesystem::path& path, std::span<const std::uint8_t> contents,
                         FunctionRef<bool()> isWanted);

// Returns once what other means have written to the file is safe on the disk.
void SyncFile(const std::filesystem::path& path);

bool FileExists(const std::filesystem::path& path);
bool FolderExists(const std::filesystem::path& path);

// Moves a file or a folder within one file system; fails when the target exists.
void MoveFile(const std::filesystem::path& from, const std::filesystem::path& to);
// Moves a file over another one, at one stroke.
void ReplaceFile(const std::filesystem::path& from, const std::filesystem::path& to);
// Nothing happens when there is no such file.
void DeleteFile(const std::filesystem::path& path);

// With all missing parents; nothing happens when it exists.
void CreateFolder(const std::filesystem::path& path);

enum class FolderDeletion { OnlyWhenEmpty, WithContents };
void DeleteFolder(const std::filesystem::path& path, FolderDeletion deletion);

struct FolderContents {
  // Full paths, sorted by name. Links count as what they lead to.
  std::vector<std::filesystem::path> files;
  std::vector<std::filesystem::path> folders;
};
FolderContents ListFolder(const std::filesystem::path& path);

}  // namespace engine
