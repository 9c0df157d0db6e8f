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

// Files by their typed path. Failures are the errors of engine/platform/files.h. May be used on any
// thread.
namespace File {

std::vector<std::uint8_t> ReadAllBytes(const Path::SystemPath& path);
std::string ReadAllText(const Path::SystemPath& path);

// Create the file, or overwrite it in place.
void WriteAllBytes(const Path::SystemPath& path, std::span<const std::uint8_t> bytes);
void WriteAllText(const Path::SystemPath& path, std::string_view text);
void AppendAllText(const Path::SystemPath& path, std::string_view text);

// The streams raise std::ios_base::failure for what goes wrong after the opening.
std::ifstream OpenRead(const Path::SystemPath& path);
// Keeps what the file holds and starts writing over it from its beginning.
std::fstream OpenWrite(const Path::SystemPath& path);
std::ofstream AppendText(const Path::SystemPath& path);
std::ofstream CreateText(const Path::SystemPath& path);

bool Exists(const Path::SystemPath& path);
// Nothing happens when there is no such file.
void Delete(const Path::SystemPath& path);

// Fails when the destination exists.
void Move(const Path::SystemPath& sourcePath, const Path::SystemPath& destinationPath);

// The source takes the place of an existing destination, whose old contents become the backup when
// a path for one is given.
void Replace(const Path::SystemPath& sourcePath, const Path::SystemPath& destinationPath,
             const std::optional<Path::SystemPath>& destinationBackupPath = std::nullopt);

enum class Overwrite { No, Yes };
void Copy(const Path::SystemPath& sourcePath, const Path::SystemPath& destinationPath,
          Overwrite overwrite = Overwrite::No);

// Of the flags, the file system keeps only ReadOnly; Hidden follows from the name.
FileAttributes GetAttributes(const Path::SystemPath& path);
void SetAttributes(const Path::SystemPath& path, FileAttributes attributes);

}  // namespace File

}  // namespace Brumbold::Io
