#include "framework/persistence/files/directory.h"

#include <filesystem>
#include <string>

#include "engine/base/errors.h"
#include "engine/platform/files.h"
#include "engine/text/text.h"

namespace Brumbold::Io::Directory {

namespace {

using Path::SystemPath;

bool Matches(std::u16string_view name, std::u16string_view pattern) {
  std::size_t position = 0;
  std::size_t next = 0;
  // `star` is the index of the latest "*" in the pattern. At first, this "*" matches no characters.
  // Whenever the rest of the name doesn't fit the pattern, the "*" matches one character more.
  // `retry` is the index in the name after these characters.
  std::size_t star = std::u16string_view::npos;
  std::size_t retry = 0;
  while (position < name.size()) {
    if (next < pattern.size() && pattern[next] == u'*') {
      star = next++;
      retry = position;
    } else if (next < pattern.size() &&
               (pattern[next] == u'?' || pattern[next] == name[position])) {
      ++next;
      ++position;
    } else if (star != std::u16string_view::npos) {
      next = star + 1;
      position = ++retry;
    } else {
      return false;
    }
  }
  return pattern.find_first_not_of(u'*', next) == std::u16string_view::npos;
}

using Entries = std::vector<std::filesystem::path> engine::FolderContents::*;

std::vector<SystemPath> Find(const SystemPath& path, Entries entries,
                             std::string_view searchPattern, SearchOption searchOption) {
  if (searchOption != SearchOption::AllDirectories &&
      searchOption != SearchOption::TopDirectoryOnly) {
    throw engine::InvalidOperationError("Unexpected search option");
  }
  const std::u16string pattern = engine::ToUtf16(searchPattern);
  std::vector<SystemPath> found;
  std::vector<std::filesystem::path> folders = {ToPlatform(path)};
  for (std::size_t index = 0; index < folders.size(); ++index) {
    const engine::FolderContents contents = engine::ListFolder(folders[index]);
    for (const std::filesystem::path& entry : contents.*entries) {
      if (Matches(engine::ToUtf16(entry.filename().string()), pattern)) {
        found.emplace_back(entry.string());
      }
    }
    if (searchOption == SearchOption::AllDirectories) {
      for (const std::filesystem::path& folder : contents.folders) {
        if (!std::filesystem::is_symlink(folder)) {
          folders.push_back(folder);
        }
      }
    }
  }
  return found;
}

}  // namespace

bool Exists(const SystemPath& path) {
  return engine::FolderExists(ToPlatform(path));
}

void EnsureExists(const SystemPath& path) {
  CreateDirectory(path);
}

void CreateDirectory(const SystemPath& path) {
  engine::CreateFolder(ToPlatform(path));
}

void Delete(const SystemPath& path, Contents contents) {
  engine::DeleteFolder(ToPlatform(path), contents == Contents::Delete
                                             ? engine::FolderDeletion::WithContents
                                             : engine::FolderDeletion::OnlyWhenEmpty);
}

std::vector<SystemPath> GetDirectories(const SystemPath& path, std::string_view searchPattern,
                                       SearchOption searchOption) {
  return Find(path, &engine::FolderContents::folders, searchPattern, searchOption);
}

std::vector<SystemPath> GetFiles(const SystemPath& path, std::string_view searchPattern,
                                 SearchOption searchOption) {
  return Find(path, &engine::FolderContents::files, searchPattern, searchOption);
}

}  // namespace Brumbold::Io::Directory
