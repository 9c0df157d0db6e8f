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

// Base of the path types. Each type says where its paths start, so that different kinds of paths
// can't be mixed up. A path can't be changed, and has "/" between its parts.
class BasePath {
 public:
  struct Manipulator {
    // Call this only where a function needs a plain string.
    static const std::string& GetAsString(const BasePath& path) { return path.pathString_; }
  };

  // Splits the path at each "/", ignoring a leading one. Two separators in a row give an empty
  // part.
  std::vector<std::string> Split() const;

  std::string GetFilename() const;
  std::string GetFilenameMinusExtension() const;
  // Returns the extension without its dot.
  std::string GetExtension() const;
  // Whether the file name begins with a dot.
  bool Hidden() const;

  // Whether this path is below parentPath. A path isn't below itself.
  bool IsSubPath(const BasePath& parentPath) const;
  // Returns the path from this path to subPath. Throws InvalidOperationError if subPath isn't below
  // this path.
  RelativePath GetRelativePath(const BasePath& subPath) const;

  // Paths are compared and hashed case-insensitively. Comparing paths of different types throws
  // ArgumentError.
  bool operator==(const BasePath& other) const;
  std::weak_ordering operator<=>(const BasePath& other) const;
  std::size_t Hash() const;

  // Returns the path together with the full name of its type, for messages.
  std::string ToString() const;

 protected:
  // Throws ArgumentError if the text contains a null character.
  BasePath(const engine::Type& type, std::string_view text);
  ~BasePath() = default;
  BasePath(const BasePath&) = default;
  BasePath& operator=(const BasePath&) = default;

  static std::string ValidateAndFixupPathString(std::string_view text);

  std::string CombinePathStrings(const std::string& pathToAppend) const;
  // Returns the part before the last "/", or an empty string if the path has no "/".
  std::string GetDirectoryString() const;
  std::string GetTemporaryPathString() const;

 private:
  const engine::Type* type_;
  std::string pathString_;
};

// A path that can be appended to another one.
class BaseRelativePath : public BasePath {
 public:
  // Whether the path contains "..", so that it may lead out of the folder that it is appended to.
  // Check this for every path that comes from outside the program.
  bool HasParentParts() const;

 protected:
  using BasePath::BasePath;
};

// Operations that return a new path of the same type.
template <typename TPath, typename TBase>
class PathManipulation : public TBase {
 public:
  // Joins the two paths. If pathToAppend contains "..", the result may not be below this path.
  TPath Append(const BaseRelativePath& pathToAppend) const {
    return TPath(this->CombinePathStrings(BasePath::Manipulator::GetAsString(pathToAppend)));
  }
  TPath AppendRelativePath(std::string_view pathStringToAppend) const {
    return TPath(this->CombinePathStrings(this->ValidateAndFixupPathString(pathStringToAppend)));
  }

  // Returns a path for a temporary file in the same folder. Each call returns a different name.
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
