#pragma once

#include <string>
#include <vector>

#include "engine/pictures/texture.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/engine_behaviour.h"

// Components in a panel's scene that only an editor's tools use. The game ignores them.
namespace Brumbold::Ui {

// Tells the editor to pack the sprites of scenes and folders into one texture.
class UiSpriteAtlasUpdater final : public engine::Component {
 public:
  enum class FilterType { Sprites = 0, Folders = 1 };

  struct Folder {
    static void Describe(engine::TypeBuilder<Folder>& type);

    // The path below data/resources/.
    std::string folder;
    FilterType filterType = FilterType::Sprites;
    std::string filter;
  };

  static void Describe(engine::TypeBuilder<UiSpriteAtlasUpdater>& type);

  bool includeAllUiScenes = false;
  engine::Ref<engine::Texture> spriteAtlas;
  std::vector<Folder> folderList;
  // Sprites that these components already pack into their own textures are left out.
  std::vector<engine::Ref<UiSpriteAtlasUpdater>> exclusionList;
};
ENGINE_ENUMERATION(UiSpriteAtlasUpdater::FilterType, Sprites, Folders);

// Marks its scene to be included in the game's build.
class AddSceneToBuild final : public EngineBehaviour {
 public:
  ENGINE_BASES(AddSceneToBuild, EngineBehaviour);
};

}  // namespace Brumbold::Ui
