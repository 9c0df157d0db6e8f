/*
 * Declares a small class for each kind of value node by macro. The base template supplies the
 * value, the `used` switch and the override, so a class adds nothing but its own Describe, which
 * hides the inherited one. The macros are undefined at the end, so they don't leak into files that
 * include this header.
 */
#pragma once

#include "framework/ui/data/ui_data_storage_node_value.h"

// Value nodes that have no members besides their value. All others have files of their own.
namespace Brumbold::Ui {

// The base is variadic, because the preprocessor would split a template argument list such as
// `A<B, C>` at its comma. UI_VALUE_NODE(UiDataStorageNodeIntegerValue, int) becomes a class
// derived from UiDataStorageNodeValue<int>. The semicolon after each use ends the class.
#define UI_NODE(Class, ...)                                 \
  class Class : public __VA_ARGS__ {                        \
   public:                                                  \
    static void Describe(engine::TypeBuilder<Class>& type); \
  }
#define UI_VALUE_NODE(Class, ...) UI_NODE(Class, UiDataStorageNodeValue<__VA_ARGS__>)
// The extra base adds no data. It redeclares ValueNode, so that the definition macro names the
// enumeration template as the base.
#define UI_ENUMERATION_VALUE_NODE(Class, ...) \
  UI_NODE(Class, UiDataStorageNodeEnumerationValue<__VA_ARGS__>)

UI_VALUE_NODE(UiDataStorageNodeBooleanValue, bool);
UI_VALUE_NODE(UiDataStorageNodeIntegerValue, int);
UI_VALUE_NODE(UiDataStorageNodeFloatValue, float);
UI_VALUE_NODE(UiDataStorageNodeColourValue, engine::Colour);
UI_VALUE_NODE(UiDataStorageNodeRectangleValue, engine::Rectangle);
UI_VALUE_NODE(UiDataStorageNodeVector2Value, glm::vec2);
UI_VALUE_NODE(UiDataStorageNodeVector3Value, glm::vec3);
// Override copies the pointer, not the object, so a later change to the object shows through all
// its holders.
UI_VALUE_NODE(UiDataStorageNodeCacheUrlValue, std::shared_ptr<Cache::CacheUrl>);
UI_VALUE_NODE(UiDataStorageNodeTransformInsetValue, std::shared_ptr<RectTransformInset>);

UI_VALUE_NODE(UiDataStorageNodeSpriteValue, engine::Ref<engine::Sprite>);
UI_VALUE_NODE(UiDataStorageNodeSpriteArrayValue, SpriteArray);
UI_VALUE_NODE(UiDataStorageNodeTextureValue, engine::Ref<engine::Texture>);
UI_VALUE_NODE(UiDataStorageNodeMaterialValue, engine::Ref<engine::Material>);
UI_VALUE_NODE(UiDataStorageNodePrefabValue, engine::Ref<engine::SceneObject>);
UI_VALUE_NODE(UiDataStorageNodeRectTransformValue, engine::Ref<engine::RectTransform>);
UI_VALUE_NODE(UiDataStorageNodeFontValue, engine::Ref<engine::Font>);
// Holds the same type as the node above, but as a separate class, so a cast by node type tells
// them apart.
UI_VALUE_NODE(UiDataStorageNodeSdfTextFontValue, engine::Ref<engine::Font>);
UI_VALUE_NODE(UiDataStorageNodeVideoClipValue, engine::Ref<engine::VideoClip>);

UI_VALUE_NODE(UiDataStorageNodeRectTransformChildValue, RectTransformChild);
UI_VALUE_NODE(UiDataStorageNodeStringBoolPairValue, StringBoolPair);
UI_VALUE_NODE(UiDataStorageNodeStringIntPairValue, StringIntPair);
UI_VALUE_NODE(UiDataStorageNodeStringFloatPairValue, StringFloatPair);

UI_ENUMERATION_VALUE_NODE(UiDataStorageNodeFontStyleValue, engine::FontStyle);
UI_ENUMERATION_VALUE_NODE(UiDataStorageNodeSdfTextFontStyleValue, engine::TextStyles);
UI_ENUMERATION_VALUE_NODE(UiDataStorageNodeTextAnchorValue, engine::TextAnchor);
UI_ENUMERATION_VALUE_NODE(UiDataStorageNodeAspectModeValue, engine::AspectMode);
UI_ENUMERATION_VALUE_NODE(UiDataStorageNodeButtonAnimationValue, ButtonAnimation);
UI_VALUE_NODE(UiDataStorageNodeInputContentTypeValue, engine::InputContentType);

#undef UI_ENUMERATION_VALUE_NODE
#undef UI_VALUE_NODE
#undef UI_NODE

}  // namespace Brumbold::Ui
