#pragma once

#include <type_traits>

#include "engine/type/type_builder.h"
#include "framework/ui/data/data_value.h"
#include "framework/ui/data/ui_data_storage_node_value.h"

// Defines the functions of the templates DataValue and UiDataStorageNodeValue. Instantiate both
// templates once for each new type of value, in a source file:
//
//   UI_DEFINE_DATA_VALUE(Money);
namespace Brumbold::Ui {

namespace internal {

template <typename T>
struct EmptyValue {
  static T Make() { return T{}; }
};
// Makes an empty object instead of a null pointer, so that UI components can read the value without
// a check.
template <typename T>
struct EmptyValue<std::shared_ptr<T>> {
  static std::shared_ptr<T> Make() { return std::make_shared<T>(); }
};

}  // namespace internal

template <typename T>
void DataValue<T>::SetValue(const T& value) {
  const bool wasSet = std::exchange(currentValueSet_, true);
  Assign(value, wasSet ? WriteKind::Overwrite : WriteKind::SetOrUnset);
  if (!wasSet && events_ != nullptr) {
    events_->set.Raise(value);
  }
}

template <typename T>
void DataValue<T>::SetEmpty() {
  SetValue(internal::EmptyValue<T>::Make());
}

template <typename T>
void DataValue<T>::Unset() {
  if (!currentValueSet_) {
    return;
  }
  // Clear currentValueSet_ after this, so that GetValue returns the default value while the events
  // report it.
  Assign(GetDefaultValue<T>(), WriteKind::SetOrUnset);
  currentValueSet_ = false;
  if (events_ != nullptr) {
    events_->unset.Raise();
  }
}

template <typename T>
void DataValue<T>::Assign(const T& value, WriteKind kind) {
  const bool isNewOrRemovedText = std::is_same_v<T, std::string> && kind == WriteKind::SetOrUnset;
  const bool hasChanged = isNewOrRemovedText || !IsSameValue(currentValue_, value);
  if (events_ == nullptr) {
    currentValue_ = value;
    changed_ |= hasChanged;
    return;
  }
  // Copy both values, because the handlers may set the value again.
  const T newValue = value;
  const T oldValue = std::exchange(currentValue_, newValue);
  events_->assigned.Raise(oldValue, newValue);
  if (hasChanged) {
    changed_ = true;
    events_->changed.Raise(oldValue, newValue);
  }
}

template <typename T>
const T& DataValue<T>::GetFallbackValue() const {
  if (HasAssignedReference()) {
    return static_cast<const UiDataStorageNodeValue<T>&>(*referenceValue_).GetAssignedValue();
  }
  if (!constantValueSet_) {
    ThrowUnassigned();
  }
  return constantValue_;
}

template <typename T>
engine::Ref<UiDataStorageNodeValue<T>> DataValue<T>::GetReference() const {
  return referenceValue_.template As<UiDataStorageNodeValue<T>>();
}

template <typename T>
engine::Json DataValue<T>::Write(engine::JsonContext& context) const {
  return WriteWithShader(context, nullptr);
}

template <typename T>
engine::Json DataValue<T>::WriteWithShader(engine::JsonContext& context,
                                           const std::string* shaderName) const {
  return WriteParts(
      context, engine::TypeOf<UiDataStorageNodeValue<T>>(),
      [&] { return engine::WriteValue(constantValue_, context); }, shaderName);
}

template <typename T>
void DataValue<T>::Read(const engine::Json& json, engine::JsonContext& context) {
  ReadWithShader(json, context, nullptr);
}

template <typename T>
void DataValue<T>::ReadWithShader(const engine::Json& json, engine::JsonContext& context,
                                  std::string* shaderName) {
  ReadParts(
      json, context, engine::TypeOf<UiDataStorageNodeValue<T>>(),
      [&](const engine::Json& constant) { engine::ReadValue(constantValue_, constant, context); },
      shaderName);
}

template <typename T>
void DataValue<T>::Copy(const DataValue& source, engine::CopyContext& context) {
  CopyParts(source, context);
  engine::CopyValue(constantValue_, source.constantValue_, context);
}

template <typename T>
engine::Json ShaderValue<T>::Write(engine::JsonContext& context) const {
  return this->WriteWithShader(context, &shaderName_);
}

template <typename T>
void ShaderValue<T>::Read(const engine::Json& json, engine::JsonContext& context) {
  this->ReadWithShader(json, context, &shaderName_);
}

template <typename T>
void ShaderValue<T>::Copy(const ShaderValue& source, engine::CopyContext& context) {
  DataValue<T>::Copy(source, context);
  shaderName_ = source.shaderName_;
}

template <typename T>
void UiDataStorageNodeValue<T>::Describe(engine::TypeBuilder<UiDataStorageNodeValue>& type) {
  type.template Base<UiDataStorageNodeValueBase>();
  ENGINE_MEMBERS(UiDataStorageNodeValue, value);
}

}  // namespace Brumbold::Ui

// Instantiates DataValue and UiDataStorageNodeValue for a type. Use this inside the namespace
// Brumbold::Ui.
#define UI_DEFINE_DATA_VALUE(...)        \
  template class DataValue<__VA_ARGS__>; \
  template class UiDataStorageNodeValue<__VA_ARGS__>

// Registers a class that value_nodes.h declares, so that data files can use it.
#define UI_DEFINE_VALUE_NODE(Class)                        \
  void Class::Describe(engine::TypeBuilder<Class>& type) { \
    type.Base<Class::ValueNode>();                         \
  }                                                        \
  ENGINE_REGISTER_TYPE(Class)
