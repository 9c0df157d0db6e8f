#pragma once

#include <string>
#include <vector>

#include "engine/pictures/texture.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/engine_behaviour.h"

// What the tools of an editor read in a panel's scene. The game does nothing with it.
namespace Brumbold::Ui {

// Has the sprites of scenes and folders packed into one picture.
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
  // What these take is left out.
  std::vector<engine::Ref<UiSpriteAtlasUpdater>> exclusionList;
};
ENGINE_ENUMERATION(UiSpriteAtlasUpdater::FilterType, Sprites, Folders);

// Has its scene delivered with the game.
class AddSceneToBuild final : public EngineBehaviour {
 public:
  ENGINE_BASES(AddSceneToBuild, EngineBehaviour);
};

}  // namespace Brumbold::Ui
