/*
 * Converts the slots of data nodes to JSON and back. A slot can hold a constant, a reference to a
 * value node, or both, and the caller passes callbacks that convert the constant. ReadParts tells
 * the written forms apart by their JSON type: null is an empty slot, an object has named parts,
 * and anything else is a bare constant.
 */
#include "framework/ui/data/data_value.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/reference_map.h"
#include "framework/ui/data/ui_data_storage_node_value.h"

namespace Brumbold::Ui {

namespace {

// Stored data contains these names. After a change, ReadParts would reject older data, because it
// throws on unknown names.
constexpr const char* constantKey = "value";
constexpr const char* referenceKey = "reference";
constexpr const char* shaderNameKey = "shaderName";

}  // namespace

void DataValueBase::RemapReference(const ReferenceMap& referenceMap) {
  referenceMap.TryRemap(referenceValue_);
}

bool DataValueBase::HasAssignedReference() const {
  // Pointing to a node isn't enough: that node must itself be assigned.
  return referenceValue_ && referenceValue_->IsAssigned();
}

void DataValueBase::ThrowUnassigned() {
  throw engine::InvalidOperationError(
      "Value has not been set. Either use the element's default value or check the value of "
      "'Assigned' to see is a value is set");
}

// For example, a slot with only the constant 5 becomes 5, one that also has a reference becomes an
// object with "reference" and "value", and an empty one becomes null.
engine::Json DataValueBase::WriteParts(engine::JsonContext& context,
                                       const engine::Type& referenceType,
                                       engine::FunctionRef<engine::Json()> writeConstant,
                                       const std::string* shaderName) const {
  engine::Json parts = engine::Json::object();
  if (shaderName != nullptr) {
    parts[shaderNameKey] = *shaderName;
  }
  if (referenceValue_) {
    parts[referenceKey] = context.WriteReference(referenceValue_, referenceType);
  }
  if (constantValueSet_) {
    engine::Json constant = writeConstant();
    // Write only the constant if there is nothing else, unless ReadParts would mistake it for an
    // object with parts or for an empty slot.
    if (parts.empty() && !constant.is_object() && !constant.is_null()) {
      return constant;
    }
    // A constant that is an object ends up here even if it is alone: {"x": 1} is written as
    // {"value": {"x": 1}}, because ReadParts would reject x as an unknown part.
    parts[constantKey] = std::move(constant);
  }
  return parts.empty() ? engine::Json(nullptr) : parts;
}

void DataValueBase::ReadParts(const engine::Json& json, engine::JsonContext& context,
                              const engine::Type& referenceType,
                              engine::FunctionRef<void(const engine::Json&)> readConstant,
                              std::string* shaderName) {
  // Nothing is reset for an empty slot, so the members keep the values they had before.
  if (json.is_null()) {
    return;
  }
  if (!json.is_object()) {
    readConstant(json);
    // Set after the read, so that a constant whose conversion throws doesn't count as set.
    constantValueSet_ = true;
    return;
  }
  for (const auto& part : json.items()) {
    const std::string& name = part.key();
    const engine::Json& value = part.value();
    // ReadPart adds the name to the message of an error.
    context.ReadPart(name, [&] {
      if (name == constantKey) {
        readConstant(value);
        constantValueSet_ = true;
      } else if (name == referenceKey) {
        referenceValue_ =
            value.is_null()
                ? engine::Ref<UiDataStorageNodeValueBase>()
                : context.ReadReference(value, referenceType).As<UiDataStorageNodeValueBase>();
      } else if (name == shaderNameKey && shaderName != nullptr) {
        engine::ReadValue(*shaderName, value, context);
      } else {
        // Also reached by a shader name if the caller passed no shaderName.
        throw engine::FormatError("unknown member of a slot");
      }
    });
  }
}

// Copies only the flag and the reference. The caller has to copy the constant itself, or the flag
// would announce a value that wasn't copied.
void DataValueBase::CopyParts(const DataValueBase& source, engine::CopyContext& context) {
  constantValueSet_ = source.constantValueSet_;
  engine::CopyValue(referenceValue_, source.referenceValue_, context);
}

}  // namespace Brumbold::Ui
