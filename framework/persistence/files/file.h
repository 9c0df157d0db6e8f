#pragma once

#include <cstdint>
#include <fstream>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/type/enumeration.h"
#include "framework/persistence/files/system_path.h"

namespace Brumbold::Io {

enum class FileAttributes {
  ReadOnly = 1,
  Hidden = 2,
  System = 4,
  Directory = 16,
  Archive = 32,
  Device = 64,
  Normal = 128,
  Temporary = 256,
  SparseFile = 512,
  ReparsePoint = 1024,
  Compressed = 2048,
  Offline = 4096,
  NotContentIndexed = 8192,
  Encrypted = 16384
};
ENGINE_FLAGS(FileAttributes, ReadOnly, Hidden, System, Directory, Archive, Device, Normal,
             Temporary, SparseFile, ReparsePoint, Compressed, Offline, NotContentIndexed,
             Encrypted);

// Functions for files. They throw the errors of engine/platform/files.h, and may be used on any
// thread.
namespace File {

std::vector<std::uint8_t> ReadAllBytes(const Path::SystemPath& path);
std::string ReadAllText(const Path::SystemPath& path);

// These functions create a missing file. WriteAllBytes and WriteAllText overwrite an existing file
// in place, so a crash can leave it incomplete.
void WriteAllBytes(const Path::SystemPath& path, std::span<const std::uint8_t> bytes);
void WriteAllText(const Path::SystemPath& path, std::string_view text);
void AppendAllText(const Path::SystemPath& path, std::string_view text);

// The streams throw std::ios_base::failure for errors after the file was opened.
std::ifstream OpenRead(const Path::SystemPath& path);
// Keeps the content of an existing file. Writing starts at the beginning and overwrites the old
// bytes.
std::fstream OpenWrite(const Path::SystemPath& path);
std::ofstream AppendText(const Path::SystemPath& path);
std::ofstream CreateText(const Path::SystemPath& path);

bool Exists(const Path::SystemPath& path);
// Does nothing if the file doesn't exist.
void Delete(const Path::SystemPath& path);

// Fails if the destination exists.
void Move(const Path::SystemPath& sourcePath, const Path::SystemPath& destinationPath);

// Moves the source over an existing destination. If there is a backup path, the old content of the
// destination is kept there.
void Replace(const Path::SystemPath& sourcePath, const Path::SystemPath& destinationPath,
             const std::optional<Path::SystemPath>& destinationBackupPath = std::nullopt);

enum class Overwrite { No, Yes };
void Copy(const Path::SystemPath& sourcePath, const Path::SystemPath& destinationPath,
          Overwrite overwrite = Overwrite::No);

// SetAttributes can only change ReadOnly. GetAttributes reports Hidden if the file's name begins
// with a dot.
FileAttributes GetAttributes(const Path::SystemPath& path);
void SetAttributes(const Path::SystemPath& path, FileAttributes attributes);

}  // namespace File

}  // namespace Brumbold::Io
