#pragma once

#include "engine/assets/data_asset.h"

namespace Template {

// A game manager's settings from a data file, such as "ManagerAssets/idlegamemanager" for
// IdleGameManager.
class BasicTemplateGameManagerAsset final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<BasicTemplateGameManagerAsset>& type);

  // Whether to simulate adverts even when the game does not run inside an editor.
  bool showDebugAdverts = false;
};

}  // namespace Template
