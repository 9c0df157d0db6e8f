#pragma once

#include <string>

#include "engine/assets/data_asset.h"
#include "engine/type/enumeration.h"

namespace engine {

class FontFace;

enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldAndItalic = 3 };
ENGINE_ENUMERATION(FontStyle, Normal, Bold, Italic, BoldAndItalic);

// The font of a text. As a resource, it is a TTF or OTF file, or a JSON file that names one:
//
//   { "type": "Font", "file": "Title-Regular.ttf", "nativeSize": 24 }
//
// Characters that the font does not have are taken from fallback fonts.
class Font final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Font>& type);

  // Noto Sans.
  static const Ref<Font>& GetDefault();

  // The font size for which the font was designed.
  int GetNativeSize() const { return nativeSize_; }
  void SetNativeSize(int size) { nativeSize_ = size; }

  const FontFace& GetFace() const;
  void SetFace(const FontFace& face) { face_ = &face; }

  // Opens the font file now instead of at its first use. If the file name is wrong, the error then
  // occurs while the asset is being read, so the message also names the asset.
  void OnAfterLoad() override;

 private:
  std::string file_;
  int nativeSize_ = 16;
  mutable const FontFace* face_ = nullptr;
};

}  // namespace engine
