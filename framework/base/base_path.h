#pragma once

#include <compare>
#include <concepts>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/type/type.h"

namespace Brumbold::Io::Path {

class RelativePath;

// The base of the typed paths: immutable texts with "/" between their parts. The type says what the
// text means; the bare text is handed out only at the call that needs it, by Manipulator.
//
// Paths of one type compare and hash without regard to letter case. Comparing paths of different
// types is an argument error.
class BasePath {
 public:
  struct Manipulator {
    static const std::string& GetAsString(const BasePath& path) { return path.pathString_; }
  };

  // Without a leading separator; parts between two separators in a row are empty.
  std::vector<std::string> Split() const;

  std::string GetFilename() const;
  std::string GetFilenameMinusExtension() const;
  // Without the dot.
  std::string GetExtension() const;
  // Whether the file name begins with a dot.
  bool Hidden() const;

  // Whether this path lies below the parent. It does not lie below itself.
  bool IsSubPath(const BasePath& parentPath) const;
  // The way down from here. Any other path is an invalid-operation error.
  RelativePath GetRelativePath(const BasePath& subPath) const;

  bool operator==(const BasePath& other) const;
  std::weak_ordering operator<=>(const BasePath& other) const;
  std::size_t Hash() const;

  // With the type's full name, for messages.
  std::string ToString() const;

 protected:
  // Raises an argument error for a text that no path can have.
  BasePath(const engine::Type& type, std::string_view text);
  ~BasePath() = default;
  BasePath(const BasePath&) = default;
  BasePath& operator=(const BasePath&) = default;

  static std::string ValidateAndFixupPathString(std::string_view text);

  std::string CombinePathStrings(const std::string& pathToAppend) const;
  // Empty when there is no separator.
  std::string GetDirectoryString() const;
  std::string GetTemporaryPathString() const;

 private:
  const engine::Type* type_;
  std::string pathString_;
};

// A path that can be appended to another one.
class BaseRelativePath : public BasePath {
 public:
  // Whether it may lead out of the folder that it is appended to. Ask this of every path that is
  // made from outside text.
  bool HasParentParts() const;

 protected:
  using BasePath::BasePath;
};

// The operations that give a new path of the same type.
template <typename TPath, typename TBase>
class PathManipulation : public TBase {
 public:
  // Joins the texts; a ".." in the second one is not resolved here.
  TPath Append(const BaseRelativePath& pathToAppend) const {
    return TPath(this->CombinePathStrings(BasePath::Manipulator::GetAsString(pathToAppend)));
  }
  TPath AppendRelativePath(std::string_view pathStringToAppend) const {
    return TPath(this->CombinePathStrings(this->ValidateAndFixupPathString(pathStringToAppend)));
  }

  // A sibling with a name of its own, different in every call.
  TPath CreateTemporary() const { return TPath(this->GetTemporaryPathString()); }
  TPath GetDirectory() const { return TPath(this->GetDirectoryString()); }

 protected:
  explicit PathManipulation(std::string_view text) : TBase(engine::TypeOf<TPath>(), text) {}
};

}  // namespace Brumbold::Io::Path

template <std::derived_from<Brumbold::Io::Path::BasePath> TPath>
struct std::hash<TPath> {
  std::size_t operator()(const TPath& path) const { return path.Hash(); }
};
