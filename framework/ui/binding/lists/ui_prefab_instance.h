#pragma once

#include <string>

#include "engine/scene/component.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodePrefab;

// Base class for a component on a prefab's root object that needs to know the prefab's data node.
class UiPrefabInstance : public engine::Component {
 public:
  ENGINE_BASES(UiPrefabInstance, engine::Component);

  void Initialise(const engine::Ref<UiDataStorageNodePrefab>& prefabData);

  const engine::Ref<UiDataStorageNodePrefab>& GetData() const { return data_; }
  engine::Ref<UiManagerServices> GetManager() const;
  // Returns the current time in seconds since 1970-01-01 UTC.
  double GetRealEpochSeconds() const;
  // Formats a text with UiDataStorageNodePrefab::Format.
  std::string Format(const std::string& originalText) const;

 protected:
  // Called by Initialise. GetData already returns the prefab's data node.
  virtual void OnInitialise() {}

 private:
  engine::Ref<UiDataStorageNodePrefab> data_;
};

}  // namespace Brumbold::Ui
