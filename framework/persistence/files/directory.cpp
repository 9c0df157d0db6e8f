#include "framework/persistence/files/directory.h"

#include <filesystem>
#include <string>

#include "engine/base/errors.h"
#include "engine/platform/files.h"
#include "engine/text/text.h"

namespace Brumbold::Io::Directory {

namespace {

using Path::SystemPath;

// Whether the whole name fits the pattern, in which "*" stands for any number of characters and "?"
// for a single one.
bool Matches(std::u16string_view name, std::u16string_view pattern) {
  if (pattern.empty()) {
    return name.empty();
  }
  const char16_t wanted = pattern.front();
  const std::u16string_view restOfPattern = pattern.substr(1);
  if (wanted == u'*') {
    // Try all numbers of characters. This is fast enough, because patterns have only a few "*".
    for (std::size_t length = 0; length <= name.size(); ++length) {
      if (Matches(name.substr(length), restOfPattern)) {
        return true;
      }
    }
    return false;
  }
  const bool firstMatches = !name.empty() && (wanted == u'?' || wanted == name.front());
  return firstMatches && Matches(name.substr(1), restOfPattern);
}

// Lists the folder and, with SearchOption::AllDirectories, all folders below it. Doesn't follow
// links to folders.
std::vector<engine::FolderContents> ListFolders(const SystemPath& path, SearchOption searchOption) {
  if (searchOption != SearchOption::AllDirectories &&
      searchOption != SearchOption::TopDirectoryOnly) {
    throw engine::InvalidOperationError("Unexpected search option");
  }
  std::vector<engine::FolderContents> listed;
  std::vector<std::filesystem::path> folders = {ToPlatform(path)};
  // Use an index, because the loop adds subfolders to the list.
  for (std::size_t index = 0; index < folders.size(); ++index) {
    listed.push_back(engine::ListFolder(folders[index]));
    if (searchOption == SearchOption::TopDirectoryOnly) {
      break;
    }
    for (const std::filesystem::path& subfolder : listed.back().folders) {
      if (!std::filesystem::is_symlink(subfolder)) {
        folders.push_back(subfolder);
      }
    }
  }
  return listed;
}

void AddMatches(std::vector<SystemPath>& found, const std::vector<std::filesystem::path>& entries,
                std::string_view searchPattern) {
  // In UTF-16, "?" matches one letter, even if it takes several bytes in UTF-8.
  const std::u16string pattern = engine::ToUtf16(searchPattern);
  for (const std::filesystem::path& entry : entries) {
    if (Matches(engine::ToUtf16(entry.filename().string()), pattern)) {
      found.emplace_back(entry.string());
    }
  }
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
  std::vector<SystemPath> found;
  for (const engine::FolderContents& contents : ListFolders(path, searchOption)) {
    AddMatches(found, contents.folders, searchPattern);
  }
  return found;
}

std::vector<SystemPath> GetFiles(const SystemPath& path, std::string_view searchPattern,
                                 SearchOption searchOption) {
  std::vector<SystemPath> found;
  for (const engine::FolderContents& contents : ListFolders(path, searchOption)) {
    AddMatches(found, contents.files, searchPattern);
  }
  return found;
}

}  // namespace Brumbold::Io::Directory
