#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/fonts/font_face.h"

namespace engine {

// The font files that are there: those below data/resources/fonts, then the system's. A service.
class FontFaces {
 public:
  static constexpr std::string_view defaultName = "NotoSans-Regular.ttf";

  FontFaces();

  // By the file's name, without a folder. A file error when there is no such font.
  const FontFace& Open(std::string_view name);
  // A font that is no file of its own.
  const FontFace& Add(std::string name, std::string bytes);

  // The bold font of the same family, which may be the given one; nullptr when there is none.
  const FontFace* FindBold(const FontFace& face);
  // A font that has a character which another one lacks; nullptr when none has it.
  const FontFace* FindFallback(char32_t character);

 private:
  const FontFace* Find(std::string_view name);

  std::map<std::string, std::filesystem::path, std::less<>> files_;
  std::map<std::string, const FontFace*, std::less<>> opened_;
  std::unordered_map<const FontFace*, const FontFace*> bold_;
  std::unordered_map<char32_t, const FontFace*> fallbacks_;
  std::vector<std::unique_ptr<const FontFace>> faces_;
};

}  // namespace engine
