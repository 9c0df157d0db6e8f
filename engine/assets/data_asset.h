#pragma once

#include <string>
#include <string_view>

#include "engine/base/object.h"
#include "engine/base/ref.h"
#include "engine/type/type.h"

namespace engine {

// Data that scenes share. The ResourceLibrary loads it by name, or CreateDataAsset creates it.
class DataAsset : public Object {
 public:
  ENGINE_BASES(DataAsset, Object);

  // Creates the asset's parts, such as the rows of a table, which data files refer to as
  // "Resource#Part". Called before any member is read, so that the parts can refer to each other.
  virtual void CreateParts(const Json& /*json*/) {}
  // Returns the part with this name and class, or an empty reference. Parts of different classes
  // may have the same name.
  virtual Ref<Object> FindPart(std::string_view /*name*/, const Type& /*wanted*/) const {
    return {};
  }

  // Returns an object of the wanted class that represents this asset, like the sprite of a texture.
  // Most assets have none.
  virtual Ref<Object> GetAs(const Type& /*wanted*/) { return {}; }

  // Called after all members have been read, before OnEnabled.
  virtual void OnAfterLoad() {}
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

 protected:
  void PrepareForDestruction() override;
};

// The plain bytes of a resource file. Used for file types that have no class of their own.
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
