#pragma once

#include <string>
#include <string_view>

#include "engine/base/object.h"
#include "engine/base/ref.h"
#include "engine/type/type.h"

namespace engine {

// Authored or run-time data that scenes share. Loaded by name through the ResourceLibrary, or made
// by CreateDataAsset; both run the enabled hook, the first one after all members are in place.
class DataAsset : public Object {
 public:
  ENGINE_BASES(DataAsset, Object);

  // Rows and the like, which authored references name as "Resource#Part". They are made from the
  // asset's file before any member is read, so that references may lead anywhere and in circles.
  virtual void CreateParts(const Json& /*json*/) {}
  // Empty when there is none. Parts of different classes may share a name: the wanted class tells.
  virtual Ref<Object> FindPart(std::string_view /*name*/, const Type& /*wanted*/) const {
    return {};
  }

  // What stands for the asset where another class is wanted; empty for most.
  virtual Ref<Object> GetAs(const Type& /*wanted*/) { return {}; }

  // After the stored members have been read, before the enabled hook.
  virtual void OnAfterLoad() {}
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

 protected:
  void Dismantle() override;
};

// A file that is read as it is.
class TextAsset final : public DataAsset {
 public:
  ENGINE_BASES(TextAsset, DataAsset);

  std::string bytes;
};

Ref<DataAsset> CreateDataAsset(const Type& type);

template <typename Class>
Ref<Class> CreateDataAsset() {
  return CreateDataAsset(TypeOf<Class>()).template As<Class>();
}

}  // namespace engine
