#pragma once

#include "engine/assets/data_asset.h"

namespace Template {

// What an author can set of a game manager: "ManagerAssets/idlegamemanager" for the
// IdleGameManager.
class BasicTemplateGameManagerAsset final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<BasicTemplateGameManagerAsset>& type);

  // Simulated adverts outside the editor, too.
  bool showDebugAdverts = false;
};

}  // namespace Template
