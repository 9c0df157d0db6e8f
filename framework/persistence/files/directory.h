#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "framework/persistence/files/file.h"
#include "framework/persistence/files/system_path.h"

namespace Brumbold::Io {

// Functions for folders. They throw the errors of engine/platform/files.h, and may be used on any
// thread.
namespace Directory {

enum class SearchOption { AllDirectories = 0, TopDirectoryOnly = 1 };

bool Exists(const Path::SystemPath& path);
// EnsureExists and CreateDirectory create the folder and its missing parents. They do nothing if
// the folder exists.
void EnsureExists(const Path::SystemPath& path);
void CreateDirectory(const Path::SystemPath& path);

enum class Contents { MustBeEmpty, Delete };
void Delete(const Path::SystemPath& path, Contents contents = Contents::MustBeEmpty);

// In the pattern, "*" stands for any number of characters and "?" for a single one. The entries of
// a folder are sorted by name, and come before those of its subfolders. Links to folders are not
// followed.
std::vector<Path::SystemPath> GetDirectories(
    const Path::SystemPath& path, std::string_view searchPattern = "*",
    SearchOption searchOption = SearchOption::TopDirectoryOnly);
std::vector<Path::SystemPath> GetFiles(const Path::SystemPath& path,
                                       std::string_view searchPattern = "*",
                                       SearchOption searchOption = SearchOption::TopDirectoryOnly);

}  // namespace Directory

class DirectoryInfo final {
 public:
  explicit DirectoryInfo(Path::SystemPath path) : path_(std::move(path)) {}

  bool Exists() const { return Directory::Exists(path_); }
  FileAttributes GetAttributes() const { return File::GetAttributes(path_); }
  void SetAttributes(FileAttributes attributes) const { File::SetAttributes(path_, attributes); }

 private:
  Path::SystemPath path_;
};

}  // namespace Brumbold::Io
