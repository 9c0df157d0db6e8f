#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <utility>

#include "engine/base/event.h"
#include "engine/base/function_ref.h"
#include "engine/type/value_storage.h"
#include "framework/ui/data/data_value_comparison.h"

namespace engine {
class CopyContext;
class JsonContext;
class Type;
}  // namespace engine

namespace Brumbold::Ui {

class ReferenceMap;
class UiDataStorageNodeValueBase;
template <typename T>
class UiDataStorageNodeValue;

// The part of DataValue that does not depend on the value's type.
class DataValueBase {
 public:
  // Whether GetValue can return a value.
  bool IsAssigned() const {
    return currentValueSet_ || constantValueSet_ || HasAssignedReference();
  }

  // Returns whether SetValue, SetEmpty or Unset has changed the value since the last call. The
  // first call returns true.
  bool AcquireChanged() { return std::exchange(changed_, false); }

  void RemapReference(const ReferenceMap& referenceMap);

 protected:
  DataValueBase() = default;
  DataValueBase(DataValueBase&&) noexcept = default;
  DataValueBase& operator=(DataValueBase&&) noexcept = default;
  ~DataValueBase() = default;

  bool HasAssignedReference() const;
  [[noreturn]] static void ThrowUnassigned();

  engine::Json WriteParts(engine::JsonContext& context, const engine::Type& referenceType,
                          engine::FunctionRef<engine::Json()> writeConstant,
                          const std::string* shaderName) const;
  void ReadParts(const engine::Json& json, engine::JsonContext& context,
                 const engine::Type& referenceType,
                 engine::FunctionRef<void(const engine::Json&)> readConstant,
                 std::string* shaderName);
  void CopyParts(const DataValueBase& source, engine::CopyContext& context);

  engine::Ref<UiDataStorageNodeValueBase> referenceValue_;
  bool constantValueSet_ = false;
  bool currentValueSet_ = false;
  bool changed_ = true;
};

// A slot: one value of a data node, such as its colour. GetValue returns the first of these that is
// set:
//
// - the value that code has set
// - the value of another node, which the data file refers to
// - the constant in the data file
//
// In data files, a slot is either just its constant or an object:
//
//   "colour": [1, 1, 1, 1]
//   "colour": { "reference": "#Highlight", "value": [1, 1, 1, 1] }
//
// Don't move a slot while an ElementValue points to it.
template <typename T>
class DataValue : public DataValueBase {
 public:
  using ValueType = T;

  DataValue() = default;

  // Throws an InvalidOperationError if IsAssigned returns false.
  const T& GetValue() const { return currentValueSet_ ? currentValue_ : GetFallbackValue(); }
  // If T is a std::shared_ptr, set a new object for each change, because changes inside the old one
  // are not noticed.
  void SetValue(const T& value);
  // Sets an empty value. IsAssigned still returns true.
  void SetEmpty();
  // Removes the value set by code, so that the value from the data file applies again.
  void Unset();

  engine::Ref<UiDataStorageNodeValue<T>> GetReference() const;

  // Raised with the old and the new value when code sets or removes the value. Changes of a
  // referenced node's value are not reported.
  engine::Event<const T&, const T&>& OnAssigned() { return GetEvents().assigned; }
  // Like OnAssigned, but not raised if the old and the new value are equal.
  engine::Event<const T&, const T&>& OnChanged() { return GetEvents().changed; }
  // Raised after OnAssigned and OnChanged when code sets the value for the first time, or again
  // after Unset.
  engine::Event<const T&>& OnSet() { return GetEvents().set; }
  // Raised after OnAssigned and OnChanged when Unset removes the value.
  engine::Event<>& OnUnset() { return GetEvents().unset; }

  engine::Json Write(engine::JsonContext& context) const;
  void Read(const engine::Json& json, engine::JsonContext& context);
  // Copies what the data file specifies. Doesn't copy the listeners or a value that code has set.
  void Copy(const DataValue& source, engine::CopyContext& context);

 protected:
  engine::Json WriteWithShader(engine::JsonContext& context, const std::string* shaderName) const;
  void ReadWithShader(const engine::Json& json, engine::JsonContext& context,
                      std::string* shaderName);

  T currentValue_ = GetDefaultValue<T>();
  T constantValue_ = GetDefaultValue<T>();

 private:
  // Allocated on first use, because most values have no listeners.
  struct Events {
    engine::EventSource<const T&, const T&> assigned;
    engine::EventSource<const T&, const T&> changed;
    engine::EventSource<const T&> set;
    engine::EventSource<> unset;
  };

  Events& GetEvents() {
    if (events_ == nullptr) {
      events_ = std::make_unique<Events>();
    }
    return *events_;
  }
  const T& GetFallbackValue() const;
  // Overwrite means that code replaces a value that it has set before. SetOrUnset means that code
  // sets the value for the first time, or removes it. For strings, SetOrUnset always raises
  // OnChanged, because even an empty string replaces the text from the data file.
  enum class WriteKind { Overwrite, SetOrUnset };
  void Assign(const T& value, WriteKind kind);
  std::unique_ptr<Events> events_;
};

// A DataValue that sets one property of a material.
template <typename T>
class ShaderValue final : public DataValue<T> {
 public:
  const std::string& GetShaderName() const { return shaderName_; }

  engine::Json Write(engine::JsonContext& context) const;
  void Read(const engine::Json& json, engine::JsonContext& context);
  void Copy(const ShaderValue& source, engine::CopyContext& context);

 private:
  std::string shaderName_;
};

template <typename Slot>
concept AnyDataValue = std::derived_from<Slot, DataValueBase>;

}  // namespace Brumbold::Ui

namespace engine {

template <Brumbold::Ui::AnyDataValue Slot>
struct ValueTraits<Slot> {
  static std::string GetName() { return "slot"; }
  static auto Write(const Slot& value, JsonContext& context) { return value.Write(context); }
  static void Read(Slot& value, const Json& json, JsonContext& context) {
    value.Read(json, context);
  }
  static void Copy(Slot& target, const Slot& source, CopyContext& context) {
    target.Copy(source, context);
  }
};

}  // namespace engine
