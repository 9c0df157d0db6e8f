/*
 * Registers the asset type with the engine and lists showDebugAdverts as its member, on top of
 * what engine::DataAsset describes.
 */
#include "template/game/basic_template_game_manager_asset.h"

#include "engine/type/type_builder.h"

namespace Template {

void BasicTemplateGameManagerAsset::Describe(
    engine::TypeBuilder<BasicTemplateGameManagerAsset>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(BasicTemplateGameManagerAsset, showDebugAdverts);
}
ENGINE_REGISTER_TYPE(BasicTemplateGameManagerAsset);

}  // namespace Template
