/*
 * Holds a path as text together with its type, and takes it apart, compares it and joins it. The
 * constructor turns backslashes into slashes, so the other methods only look for slashes. Sub-path
 * tests compare part by part, while equality, order and hash use the whole string; all of them
 * ignore case. The methods work on the text alone and never look at the disk.
 */
#include "framework/base/base_path.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <random>
#include <span>

#include "engine/base/errors.h"
#include "engine/text/text.h"
#include "framework/base/relative_path.h"

namespace Brumbold::Io::Path {

namespace {

constexpr char linuxDirectorySeparator = '/';
constexpr char windowsDirectorySeparator = '\\';

// The returned parts point into `text`.
std::vector<std::string_view> SplitPath(std::string_view text) {
  // Because of this, "/a/b" and "a/b" give the same parts, and IsSubPath doesn't tell them apart.
  if (text.starts_with(linuxDirectorySeparator)) {
    text.remove_prefix(1);
  }
  return engine::Split(text, linuxDirectorySeparator);
}

bool IsCurrentFolder(const std::string& text) {
  return text.empty() || text == ".";
}

}  // namespace

BasePath::BasePath(const engine::Type& type, std::string_view text)
    : type_(&type), pathString_(ValidateAndFixupPathString(text)) {
}

std::string BasePath::ValidateAndFixupPathString(std::string_view text) {
  std::string fixed(text);
  if (fixed.find('\0') != std::string::npos) {
    // Replace the null characters, because the error message would end at the first one.
    std::replace(fixed.begin(), fixed.end(), '\0', '?');
    throw engine::ArgumentError("Path '" + fixed + "' has invalid path-characters.");
  }
  std::replace(fixed.begin(), fixed.end(), windowsDirectorySeparator, linuxDirectorySeparator);
  return fixed;
}

std::vector<std::string> BasePath::Split() const {
  const std::vector<std::string_view> parts = SplitPath(pathString_);
  // Copies the parts into strings of their own, so the result may outlive this path.
  return {parts.begin(), parts.end()};
}

std::string BasePath::GetFilename() const {
  // Without a separator, rfind returns npos, and npos + 1 is 0.
  return pathString_.substr(pathString_.rfind(linuxDirectorySeparator) + 1);
}

std::string BasePath::GetFilenameMinusExtension() const {
  const std::string filename = GetFilename();
  // Only the last extension goes: "a.tar.gz" becomes "a.tar". Without a dot, rfind returns npos
  // and substr keeps the whole name.
  return filename.substr(0, filename.rfind('.'));
}

std::string BasePath::GetExtension() const {
  const std::string filename = GetFilename();
  const std::size_t dot = filename.rfind('.');
  // The dot itself is left out. "name" and "name." both give an empty string.
  return dot == std::string::npos ? std::string() : filename.substr(dot + 1);
}

bool BasePath::Hidden() const {
  const std::string filename = GetFilename();
  // A path that ends with a separator has an empty filename, and calling front() on an empty
  // string is undefined.
  if (filename.empty()) {
    throw engine::InvalidOperationError("File name is empty");
  }
  return filename.front() == '.';
}

bool BasePath::IsSubPath(const BasePath& parentPath) const {
  const std::vector<std::string_view> parts = SplitPath(pathString_);
  const std::vector<std::string_view> parentParts = SplitPath(parentPath.pathString_);
  // The sizes must be compared first, because std::equal reads as many elements from `parts` as
  // `parentParts` has. A path is not a sub-path of itself. Since whole parts are compared,
  // "data2/x" is not below "data".
  return parentParts.size() < parts.size() && std::equal(parentParts.begin(), parentParts.end(),
                                                         parts.begin(), engine::EqualsIgnoringCase);
}

RelativePath BasePath::GetRelativePath(const BasePath& subPath) const {
  if (!subPath.IsSubPath(*this)) {
    throw engine::InvalidOperationError("SubPath: " + subPath.pathString_ +
                                        ": is not a sub-path of: " + pathString_);
  }
  // The sub-path begins with the parts of this path. Return the parts that follow.
  const std::vector<std::string_view> parts = SplitPath(subPath.pathString_);
  const std::size_t sharedParts = SplitPath(pathString_).size();
  // For "a/b" and the sub-path "a/b/c/d", two parts are skipped and "c/d" remains. The check above
  // guarantees that at least one part is left.
  return RelativePath(engine::Join(std::span(parts).subspan(sharedParts), "/"));
}

bool BasePath::operator==(const BasePath& other) const {
  if (type_ != other.type_) {
    throw engine::ArgumentError(
        "Cannot test whether paths are equal because they're of different types.");
  }
  return engine::EqualsIgnoringCase(pathString_, other.pathString_);
}

std::weak_ordering BasePath::operator<=>(const BasePath& other) const {
  if (type_ != other.type_) {
    throw engine::ArgumentError("Cannot compare path of type: " + type_->GetFullName() +
                                ": with path of type: " + other.type_->GetFullName());
  }
  // Comparing with 0 turns the result into an ordering. It is weak, because paths that differ only
  // in case are equivalent without being identical.
  return engine::CompareIgnoringCase(pathString_, other.pathString_) <=> 0;
}

std::size_t BasePath::Hash() const {
  // Must ignore case as operator== does, so that equal paths have equal hashes.
  return engine::HashIgnoringCase(pathString_);
}

std::string BasePath::ToString() const {
  return "[" + type_->GetFullName() + ": " + pathString_ + "]";
}

std::string BasePath::CombinePathStrings(const std::string& pathToAppend) const {
  // An empty path or "." adds nothing, so the other side is returned unchanged: "." and "a" give
  // "a", not "./a".
  if (IsCurrentFolder(pathString_)) {
    return pathToAppend;
  }
  if (IsCurrentFolder(pathToAppend)) {
    return pathString_;
  }
  return pathString_ + linuxDirectorySeparator + pathToAppend;
}

std::string BasePath::GetDirectoryString() const {
  const std::size_t separator = pathString_.rfind(linuxDirectorySeparator);
  return separator == std::string::npos ? std::string() : pathString_.substr(0, separator);
}

std::string BasePath::GetTemporaryPathString() const {
  // Starts at a random number, to avoid files that an earlier run left behind. Counts up from
  // there, so that no two threads get the same name.
  static std::atomic<std::uint32_t> next = std::random_device()();
  // The mask keeps the number between 0 and 2147483647, also when the counter wraps around.
  return pathString_ + "." + std::to_string(next++ & 0x7fffffff);
}

bool BaseRelativePath::HasParentParts() const {
  const std::vector<std::string> parts = Split();
  // Looks for a whole part, so "a/../b" counts, but "a..b" doesn't.
  return std::find(parts.begin(), parts.end(), "..") != parts.end();
}

}  // namespace Brumbold::Io::Path
