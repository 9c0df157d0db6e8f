#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// A node with a value that several other nodes can use by referring to it. Call Override to change
// the value for all of them. This doesn't raise an event.
class UiDataStorageNodeValueBase : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeValueBase>& type);

  // While this returns false, the DataValues that refer to this node use their own constants.
  virtual bool IsAssigned() const { return used || overridden_; }

  void CancelOverride() { overridden_ = false; }

  bool used = true;

 protected:
  bool overridden_ = false;
};

template <typename T>
class UiDataStorageNodeValue : public UiDataStorageNodeValueBase {
 public:
  using ValueType = T;
  // Tells the macro UI_DEFINE_VALUE_NODE the base class of a value node.
  using ValueNode = UiDataStorageNodeValue;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeValue>& type);

  virtual const T& GetValue() const { return value; }
  const T& GetAssignedValue() const { return overridden_ ? overrideValue_ : GetValue(); }

  void Override(const T& newValue) {
    overrideValue_ = newValue;
    overridden_ = true;
  }

  T value = GetDefaultValue<T>();

 protected:
  T overrideValue_ = GetDefaultValue<T>();
};

// The base class of value nodes that hold an enumeration.
template <typename T>
class UiDataStorageNodeEnumerationValue : public UiDataStorageNodeValue<T> {
 public:
  using ValueNode = UiDataStorageNodeEnumerationValue;

  ENGINE_BASES(UiDataStorageNodeEnumerationValue, UiDataStorageNodeValue<T>);
};

}  // namespace Brumbold::Ui
