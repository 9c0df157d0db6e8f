#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/base/errors.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// The value that a UI component shows: the value in its data node or, if the node has none, the
// component's original value (the default). Create it in UiPopulator::Setup:
//
//   colour_ = ColourValue(imageData_, imageData_->colour, image_->GetColour());
//
// After the node is destroyed, GetValue returns the default.
template <typename T>
class ElementValue {
 public:
  ElementValue() = default;
  ElementValue(const engine::Ref<UiDataStorageNode>& node, DataValue<T>& slot, T defaultValue)
      : node_(node), slot_(&slot), default_(std::move(defaultValue)) {}

  const T& GetValue() const { return IsDataAssigned() ? slot_->GetValue() : default_; }
  const T& GetDefault() const { return default_; }

  // Returns whether the value has changed since the last call. Checks the data node's value if it
  // is set, otherwise the default.
  bool AcquireDataChanged() {
    return IsDataAssigned() ? slot_->AcquireChanged() : std::exchange(defaultChanged_, false);
  }

  // Sets the default. Call this when something else, such as an animation, has changed the
  // component. Does nothing while the data node has a value.
  void UpdateDefault(const T& defaultValue) {
    if (!IsDataAssigned() && !IsSameValue(default_, defaultValue)) {
      onDefaultChanged_.Raise(default_, defaultValue);
      default_ = defaultValue;
      defaultChanged_ = true;
    }
  }

  // The events of the data node's value. These functions throw a NullReferenceError if there is no
  // node.
  engine::Event<const T&, const T&>& OnDataValueChanged() const { return GetSlot().OnChanged(); }
  engine::Event<const T&, const T&>& OnDataValueAssigned() const { return GetSlot().OnAssigned(); }
  engine::Event<const T&>& OnDataValueSet() const { return GetSlot().OnSet(); }
  engine::Event<>& OnDataValueUnset() const { return GetSlot().OnUnset(); }

  // Raised with the old and the new default, while GetDefault still returns the old one.
  engine::Event<const T&, const T&>& OnDefaultChanged() { return onDefaultChanged_; }

 private:
  bool IsDataAssigned() const { return node_ && slot_->IsAssigned(); }
  DataValue<T>& GetSlot() const {
    if (!node_) {
      throw engine::NullReferenceError("The element value has no slot.");
    }
    return *slot_;
  }

  engine::Ref<UiDataStorageNode> node_;
  DataValue<T>* slot_ = nullptr;
  T default_ = GetDefaultValue<T>();
  bool defaultChanged_ = true;
  engine::EventSource<const T&, const T&> onDefaultChanged_;
};

// The translated text that a component shows. If the data node has no text, the component's
// original text is used as the translation key.
class LocalisationElementValue final
    : public ElementValue<std::shared_ptr<Localisation::LocalisationString>> {
 public:
  LocalisationElementValue() = default;
  LocalisationElementValue(const engine::Ref<UiDataStorageNode>& node, LocalisationValue& slot,
                           std::string authoredText)
      : ElementValue(node, slot,
                     std::make_shared<Localisation::LocalisationString>(slot.GetConverter(),
                                                                        std::move(authoredText))) {}
};

// Short names for the types of element values, such as FloatValue for ElementValue<float>.
// UiPopulator inherits them.
struct ElementValueTypes {
  template <typename T>
  using ElementValue = Ui::ElementValue<T>;
  template <typename TEnumeration>
  using EnumerationValue = Ui::ElementValue<TEnumeration>;

  using BooleanValue = Ui::ElementValue<bool>;
  using IntegerValue = Ui::ElementValue<int>;
  using FloatValue = Ui::ElementValue<float>;
  using ColourValue = Ui::ElementValue<engine::Colour>;
  using Vector3Value = Ui::ElementValue<glm::vec3>;
  using RectangleValue = Ui::ElementValue<engine::Rectangle>;
  using StringValue = Ui::ElementValue<std::string>;
  using LocalisationValue = LocalisationElementValue;
  using SpriteValue = Ui::ElementValue<engine::Ref<engine::Sprite>>;
  using SpriteArrayValue = Ui::ElementValue<SpriteArray>;
  using TextureValue = Ui::ElementValue<engine::Ref<engine::Texture>>;
  using MaterialValue = Ui::ElementValue<engine::Ref<engine::Material>>;
  using FontValue = Ui::ElementValue<engine::Ref<engine::Font>>;
  using SdfTextFontValue = FontValue;
  using PrefabValue = Ui::ElementValue<engine::Ref<engine::SceneObject>>;
  using RectTransformValue = Ui::ElementValue<engine::Ref<engine::RectTransform>>;
  using RectTransformChildValue = Ui::ElementValue<RectTransformChild>;
  using StringBoolPairValue = Ui::ElementValue<StringBoolPair>;
  using StringFloatPairValue = Ui::ElementValue<StringFloatPair>;
  using StringIntPairValue = Ui::ElementValue<StringIntPair>;
  using TransformInsetValue = Ui::ElementValue<std::shared_ptr<RectTransformInset>>;
  using VideoClipValue = Ui::ElementValue<engine::Ref<engine::VideoClip>>;
  using CacheUrlValue = Ui::ElementValue<std::shared_ptr<Cache::CacheUrl>>;
};

}  // namespace Brumbold::Ui
