#pragma once

#include <initializer_list>
#include <string_view>

#include "engine/text/text.h"
#include "framework/base/base_path.h"

namespace Brumbold::Io::Path {

// A path below another one. It may be empty.
class RelativePath final : public PathManipulation<RelativePath, BaseRelativePath> {
 public:
  explicit RelativePath(std::string_view text) : PathManipulation(text) {}
  // One folder or file name after the other.
  RelativePath(std::initializer_list<std::string_view> names)
      : RelativePath(engine::Join(names, "/")) {}
};

// A path as the engine's project writes it.
class EnginePath final : public PathManipulation<EnginePath, BaseRelativePath> {
 public:
  explicit EnginePath(std::string_view text) : PathManipulation(text) {}
};

}  // namespace Brumbold::Io::Path
