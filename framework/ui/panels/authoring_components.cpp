/*
 * Registers the editor's components with the type system. Folder is described separately, because
 * folderList holds values of that type.
 */
#include "framework/ui/panels/authoring_components.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiSpriteAtlasUpdater::Folder::Describe(engine::TypeBuilder<Folder>& type) {
  ENGINE_MEMBERS(Folder, folder, filterType, filter);
}

void UiSpriteAtlasUpdater::Describe(engine::TypeBuilder<UiSpriteAtlasUpdater>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(UiSpriteAtlasUpdater, includeAllUiScenes, spriteAtlas, folderList, exclusionList);
}

ENGINE_REGISTER_TYPE(UiSpriteAtlasUpdater);
// This class has no Describe here, because it names its base with ENGINE_BASES.
ENGINE_REGISTER_TYPE(AddSceneToBuild);

}  // namespace Brumbold::Ui
