#pragma once

#include <initializer_list>
#include <string_view>

#include "engine/text/text.h"
#include "framework/base/base_path.h"

namespace Brumbold::Io::Path {

// A path relative to some folder. It may be empty.
class RelativePath final : public PathManipulation<RelativePath, BaseRelativePath> {
 public:
  explicit RelativePath(std::string_view text) : PathManipulation(text) {}
  RelativePath(std::initializer_list<std::string_view> names)
      : RelativePath(engine::Join(names, "/")) {}
};

// A relative path in the form that the engine uses, with "/" on every platform.
class EnginePath final : public PathManipulation<EnginePath, BaseRelativePath> {
 public:
  explicit EnginePath(std::string_view text) : PathManipulation(text) {}
};

}  // namespace Brumbold::Io::Path
