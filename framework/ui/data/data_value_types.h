/*
 * Gathers the slot types of data nodes under short names. The aliases create no new classes, so
 * two names for the same template and argument are one type. LocalisationValue and the ShaderValue
 * aliases name classes derived from DataValue. The engine classes are only declared, because an
 * alias merely has to name them.
 */
#pragma once

#include <memory>
#include <vector>

#include "framework/ui/data/control_enumerations.h"
#include "framework/ui/data/data_value.h"
#include "framework/ui/data/localisation_value.h"

namespace engine {
class Font;
class Material;
class RectTransform;
class SceneObject;
class Sprite;
class Texture;
class VideoClip;
// A scoped enumeration without a stated underlying type uses int, so these declarations are
// complete types and a slot can store one by value. The definitions must keep int, or they
// conflict with these lines.
enum class AspectMode;
enum class FontStyle;
enum class InputContentType;
enum class TextAnchor;
enum class TextStyles;
}  // namespace engine

namespace Brumbold::Cache {
class CacheUrl;
}

namespace Brumbold::Ui {

// Held through std::shared_ptr, so a declaration is enough here. The source file that instantiates
// DataValue for it needs the full definition, because SetEmpty creates an object with
// std::make_shared.
struct RectTransformInset;

using SpriteArray = std::shared_ptr<std::vector<engine::Ref<engine::Sprite>>>;

// Short names for types of DataValue, such as FloatValue for DataValue<float>. UiDataStorageNode
// inherits them.
struct DataValueTypes {
  // Inside this struct the plain name DataValue means this alias, so the aliases need the Ui::
  // prefix to reach the template in the namespace.
  template <typename T>
  using DataValue = Ui::DataValue<T>;
  template <typename T>
  using ShaderValue = Ui::ShaderValue<T>;
  // EnumerationValue<engine::FontStyle> is the same type as FontStyleValue. Nothing checks that
  // the argument is an enumeration.
  template <typename TEnumeration>
  using EnumerationValue = Ui::DataValue<TEnumeration>;

  using BooleanValue = Ui::DataValue<bool>;
  using IntegerValue = Ui::DataValue<int>;
  using FloatValue = Ui::DataValue<float>;
  using ColourValue = Ui::DataValue<engine::Colour>;
  using RectangleValue = Ui::DataValue<engine::Rectangle>;
  using Vector3Value = Ui::DataValue<glm::vec3>;
  using StringValue = Ui::DataValue<std::string>;
  using LocalisationValue = Ui::LocalisationValue;
  using CacheUrlValue = Ui::DataValue<std::shared_ptr<Cache::CacheUrl>>;
  using TransformInsetValue = Ui::DataValue<std::shared_ptr<RectTransformInset>>;

  using SpriteValue = Ui::DataValue<engine::Ref<engine::Sprite>>;
  using SpriteArrayValue = Ui::DataValue<SpriteArray>;
  using TextureValue = Ui::DataValue<engine::Ref<engine::Texture>>;
  using MaterialValue = Ui::DataValue<engine::Ref<engine::Material>>;
  using PrefabValue = Ui::DataValue<engine::Ref<engine::SceneObject>>;
  using RectTransformValue = Ui::DataValue<engine::Ref<engine::RectTransform>>;
  // Bitmap texts and SDF texts use the same type of font.
  using FontValue = Ui::DataValue<engine::Ref<engine::Font>>;
  using SdfTextFontValue = FontValue;
  using VideoClipValue = Ui::DataValue<engine::Ref<engine::VideoClip>>;

  using RectTransformChild = Ui::RectTransformChild;
  using StringBoolPair = Ui::StringBoolPair;
  using StringIntPair = Ui::StringIntPair;
  using StringFloatPair = Ui::StringFloatPair;
  using RectTransformChildValue = Ui::DataValue<RectTransformChild>;
  using StringBoolPairValue = Ui::DataValue<StringBoolPair>;
  using StringIntPairValue = Ui::DataValue<StringIntPair>;
  using StringFloatPairValue = Ui::DataValue<StringFloatPair>;

  using FontStyleValue = Ui::DataValue<engine::FontStyle>;
  using SdfTextFontStyleValue = Ui::DataValue<engine::TextStyles>;
  using TextAnchorValue = Ui::DataValue<engine::TextAnchor>;
  using AspectModeValue = Ui::DataValue<engine::AspectMode>;
  using InputContentTypeValue = Ui::DataValue<engine::InputContentType>;
  using ButtonAnimationValue = Ui::DataValue<ButtonAnimation>;

  using ColourShaderValue = Ui::ShaderValue<engine::Colour>;
  using FloatShaderValue = Ui::ShaderValue<float>;
};

}  // namespace Brumbold::Ui
