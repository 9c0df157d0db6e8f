/*
 * Connects font assets to the faces that FontFaces owns: an asset read from a font file gets its
 * face at once, while one that names a file, or none, looks it up in GetFace and keeps the
 * pointer.
 */
#include "engine/fonts/font.h"

#include <utility>

#include "engine/assets/file_asset.h"
#include "engine/base/services.h"
#include "engine/fonts/font_faces.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

struct DefaultFont {
  Ref<Font> font;
};

Ref<DataAsset> ReadFont(std::string bytes, const std::filesystem::path& /*file*/) {
  // FindBold returns nullptr for this face, because its name contains neither "-Regular." nor
  // "Bold.".
  const FontFace& face = GetService<FontFaces>().Add("font file", std::move(bytes));
  const Ref<Font> font = CreateDataAsset<Font>();
  font->SetFace(face);
  return font;
}

const FileAssetRegistration ttfRegistration(".ttf", ReadFont);
const FileAssetRegistration otfRegistration(".otf", ReadFont);
const FileAssetRegistration ttcRegistration(".ttc", ReadFont);

}  // namespace

void Font::Describe(TypeBuilder<Font>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(Font, file_, nativeSize_);
}
ENGINE_REGISTER_TYPE(Font);

const Ref<Font>& Font::GetDefault() {
  Ref<Font>& font = GetService<DefaultFont>().font;
  if (!font) {
    // This font has no file name, so GetFace opens FontFaces::defaultName for it.
    font = CreateDataAsset<Font>();
  }
  return font;
}

const FontFace& Font::GetFace() const {
  if (face_ == nullptr) {
    face_ = &GetService<FontFaces>().Open(file_.empty() ? FontFaces::defaultName
                                                        : std::string_view(file_));
  }
  return *face_;
}

void Font::OnAfterLoad() {
  if (!file_.empty()) {
    GetFace();
  }
}

}  // namespace engine
