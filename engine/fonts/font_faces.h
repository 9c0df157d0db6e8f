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

// Finds and opens font files: first below data/resources/fonts, then in the system's folders. Get
// it with GetService<FontFaces>().
class FontFaces {
 public:
  static constexpr std::string_view defaultName = "NotoSans-Regular.ttf";

  FontFaces();

  // Takes the name of the file, without its folder. Throws FileError if there is no such font.
  const FontFace& Open(std::string_view name);
  // Adds a font from memory.
  const FontFace& Add(std::string name, std::string bytes);

  // Returns the bold font of the same family, or `face` itself if it is bold. Returns nullptr if
  // there is none.
  const FontFace* FindBold(const FontFace& face);
  // Returns a font that has this character, for texts whose own font doesn't have it; nullptr if
  // there is none.
  const FontFace* FindFallback(char32_t character);

 private:
  const FontFace* Find(std::string_view name);

  // The font files that can be opened, by name.
  std::map<std::string, std::filesystem::path, std::less<>> files_;
  // The results of earlier searches, including nullptr for fonts that were not found.
  std::map<std::string, const FontFace*, std::less<>> opened_;
  std::unordered_map<const FontFace*, const FontFace*> bold_;
  std::unordered_map<char32_t, const FontFace*> fallbacks_;
  std::vector<std::unique_ptr<const FontFace>> faces_;
};

}  // namespace engine
