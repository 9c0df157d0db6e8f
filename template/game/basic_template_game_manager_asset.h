#pragma once

#include "engine/assets/data_asset.h"

namespace Template {

// A game manager's settings from a data file, such as "ManagerAssets/idlegamemanager" for
// IdleGameManager.
class BasicTemplateGameManagerAsset final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<BasicTemplateGameManagerAsset>& type);

  // Whether to simulate adverts outside the editor, too.
  bool showDebugAdverts = false;
};

}  // namespace Template
