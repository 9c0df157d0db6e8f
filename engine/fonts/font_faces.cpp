/*
 * Lists the font files of several folders by name once, in the constructor, and reads a file only
 * when a search first needs it. Open, FindBold and FindFallback look up names through Find, which
 * passes the file's bytes to Add. Add stores the face in `faces_`, which keeps it for as long as
 * this object exists.
 */
#include "engine/fonts/font_faces.h"

#include <system_error>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"

namespace engine {

namespace {

// The fallback fonts for the game's languages, then for symbols, in the order in which they are
// searched.
constexpr std::string_view fallbackNames[] = {
    FontFaces::defaultName,        "NotoSansArabic-Regular.ttf",     "NotoSansHebrew-Regular.ttf",
    "NotoSansThai-Regular.ttf",    "NotoSansDevanagari-Regular.ttf", "NotoSansCJK-Regular.ttc",
    "NotoSansSymbols-Regular.ttf", "NotoSansSymbols2-Regular.ttf",   "NotoSansMath-Regular.ttf"};

}  // namespace

FontFaces::FontFaces() {
  const std::filesystem::path folders[] = {
      GetService<ApplicationFacts>().authoredDataFolder / "resources" / "fonts",
      "/usr/local/share/fonts", "/usr/share/fonts"};
  for (const std::filesystem::path& folder : folders) {
    // Ignore folders that do not exist or cannot be read.
    std::error_code error;
    std::filesystem::recursive_directory_iterator entry(
        folder, std::filesystem::directory_options::skip_permission_denied, error);
    const std::filesystem::recursive_directory_iterator end;
    // An error while stepping ends the search of this folder only. The files found before it stay
    // listed.
    for (; !error && entry != end; entry.increment(error)) {
      const std::filesystem::path& path = entry->path();
      const std::string ending = path.extension().string();
      if (ending == ".ttf" || ending == ".otf" || ending == ".ttc") {
        // If several folders contain the same font, the first folder's is used.
        files_.emplace(path.filename().string(), path);
      }
    }
  }
}

const FontFace& FontFaces::Open(std::string_view name) {
  const FontFace* const face = Find(name);
  if (face == nullptr) {
    throw FileError("There is no font \"" + std::string(name) +
                    "\" (tools/prepare installs Noto).");
  }
  return *face;
}

const FontFace& FontFaces::Add(std::string name, std::string bytes) {
  // Each face has its own allocation, so references to it stay valid when the vector grows. Only
  // Find enters faces in `opened_`, so a face added directly is not found by its name.
  faces_.push_back(std::make_unique<const FontFace>(std::move(name), std::move(bytes)));
  return *faces_.back();
}

const FontFace* FontFaces::FindBold(const FontFace& face) {
  // The entry starts as nullptr, which remains the answer if no branch below finds a font. `known`
  // stays valid during the search, because Find does not change `bold_`.
  const auto [known, isNew] = bold_.try_emplace(&face, nullptr);
  if (isNew) {
    // Font files are named like "NotoSans-Regular.ttf" and "NotoSans-Bold.ttf".
    constexpr std::string_view regular = "-Regular.";
    std::string name = face.GetName();
    const std::size_t place = name.find(regular);
    if (name.find("Bold.") != std::string::npos) {
      known->second = &face;
    } else if (place != std::string::npos) {
      // In "NotoSans-Regular.ttf", `place` is 8 and the result is "NotoSans-Bold.ttf". The ending
      // is kept, so an .otf font only finds an .otf partner.
      known->second = Find(name.replace(place, regular.size(), "-Bold."));
    }
  }
  return known->second;
}

const FontFace* FontFaces::FindFallback(char32_t character) {
  const auto [known, isNew] = fallbacks_.try_emplace(character, nullptr);
  if (isNew) {
    // Fonts that are not installed are skipped. Those opened on the way to a match stay open, so
    // later characters can be checked without reading the files again.
    for (const std::string_view name : fallbackNames) {
      const FontFace* const face = Find(name);
      if (face != nullptr && face->HasCharacter(character)) {
        known->second = face;
        break;
      }
    }
  }
  return known->second;
}

const FontFace* FontFaces::Find(std::string_view name) {
  const auto known = opened_.find(name);
  if (known != opened_.end()) {
    return known->second;
  }
  // `files_` does not change after the constructor, so a missing name can be remembered as nullptr
  // for good.
  const auto file = files_.find(name);
  const FontFace* const face =
      file == files_.end() ? nullptr : &Add(file->first, ReadFileText(file->second));
  opened_.emplace(name, face);
  return face;
}

}  // namespace engine
