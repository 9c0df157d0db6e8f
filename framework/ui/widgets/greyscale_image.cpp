#include "framework/ui/widgets/greyscale_image.h"

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void GreyscaleImage::Describe(engine::TypeBuilder<GreyscaleImage>& type) {
  type.Base<Image>();
}
ENGINE_REGISTER_TYPE(GreyscaleImage);

engine::Ref<engine::Material> GreyscaleImage::GetDefaultMaterial() const {
  // All greyscale images share this material, because the library caches it.
  return engine::GetService<engine::ResourceLibrary>().Load<engine::Material>(
      "material_ui_defaultgreyscale");
}

}  // namespace Brumbold::Ui
