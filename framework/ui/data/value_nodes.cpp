/*
 * Supplies the definitions behind the UI's data values and value nodes, almost entirely through
 * two macro lists: one goes through value types, the other through the node classes that
 * value_nodes.h declares. The lists are linked by the value types, since each node class in the
 * second holds a type from the first. A new kind of node therefore needs a line in the header and
 * one in the second list, plus one in the first if its value type is not there yet.
 */
#include "framework/ui/data/value_nodes.h"

#include "engine/pictures/material.h"
#include "engine/pictures/sprite.h"
#include "engine/pictures/texture.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/layout/aspect_ratio_fitter.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text_graphic.h"
#include "engine/world/video_clip.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/ui/data/data_value_definition.h"
#include "framework/ui/data/rect_transform_inset.h"

namespace Brumbold::Ui {

void UiDataStorageNodeValueBase::Describe(engine::TypeBuilder<UiDataStorageNodeValueBase>& type) {
  type.Base<UiDataStorageNode>();
  // Only `used` is listed. overridden_ stays out, so an override is runtime state that this
  // description doesn't mention.
  ENGINE_MEMBERS(UiDataStorageNodeValueBase, used);
}

// One line per distinct type, not per node: engine::Ref<engine::Font> stands here once, although
// two node classes below hold it. std::string and the shared LocalisationString have no node in
// the list below.
UI_DEFINE_DATA_VALUE(bool);
UI_DEFINE_DATA_VALUE(int);
UI_DEFINE_DATA_VALUE(float);
UI_DEFINE_DATA_VALUE(std::string);
UI_DEFINE_DATA_VALUE(engine::Colour);
UI_DEFINE_DATA_VALUE(engine::Rectangle);
UI_DEFINE_DATA_VALUE(glm::vec2);
UI_DEFINE_DATA_VALUE(glm::vec3);
UI_DEFINE_DATA_VALUE(std::shared_ptr<Localisation::LocalisationString>);
UI_DEFINE_DATA_VALUE(std::shared_ptr<Cache::CacheUrl>);
UI_DEFINE_DATA_VALUE(std::shared_ptr<RectTransformInset>);
UI_DEFINE_DATA_VALUE(engine::Ref<engine::Sprite>);
UI_DEFINE_DATA_VALUE(SpriteArray);
UI_DEFINE_DATA_VALUE(engine::Ref<engine::Texture>);
UI_DEFINE_DATA_VALUE(engine::Ref<engine::Material>);
UI_DEFINE_DATA_VALUE(engine::Ref<engine::SceneObject>);
UI_DEFINE_DATA_VALUE(engine::Ref<engine::RectTransform>);
UI_DEFINE_DATA_VALUE(engine::Ref<engine::Font>);
UI_DEFINE_DATA_VALUE(engine::Ref<engine::VideoClip>);
UI_DEFINE_DATA_VALUE(RectTransformChild);
UI_DEFINE_DATA_VALUE(StringBoolPair);
UI_DEFINE_DATA_VALUE(StringIntPair);
UI_DEFINE_DATA_VALUE(StringFloatPair);
UI_DEFINE_DATA_VALUE(engine::FontStyle);
UI_DEFINE_DATA_VALUE(engine::TextStyles);
UI_DEFINE_DATA_VALUE(engine::TextAnchor);
UI_DEFINE_DATA_VALUE(engine::AspectMode);
UI_DEFINE_DATA_VALUE(engine::InputContentType);
UI_DEFINE_DATA_VALUE(ButtonAnimation);

// Explicit instantiation generates the members of ShaderValue for these two arguments in this
// translation unit.
template class ShaderValue<engine::Colour>;
template class ShaderValue<float>;

// The class name is enough, because the base class can be read from the ValueNode alias that the
// class inherits. For UiDataStorageNodeIntegerValue the alias is UiDataStorageNodeValue<int>. For
// UiDataStorageNodeFontStyleValue it is UiDataStorageNodeEnumerationValue<engine::FontStyle>,
// since that template redeclares the alias and hides the inherited one.
UI_DEFINE_VALUE_NODE(UiDataStorageNodeBooleanValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeIntegerValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeFloatValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeColourValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeRectangleValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeVector2Value);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeVector3Value);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeCacheUrlValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeTransformInsetValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeSpriteValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeSpriteArrayValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeTextureValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeMaterialValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodePrefabValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeRectTransformValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeFontValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeSdfTextFontValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeVideoClipValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeRectTransformChildValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeStringBoolPairValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeStringIntPairValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeStringFloatPairValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeFontStyleValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeSdfTextFontStyleValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeTextAnchorValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeAspectModeValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeInputContentTypeValue);
UI_DEFINE_VALUE_NODE(UiDataStorageNodeButtonAnimationValue);

}  // namespace Brumbold::Ui
