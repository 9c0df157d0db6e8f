#pragma once

#include <string>

#include "engine/scene/component.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodePrefab;

// The base of what stands on the root of an object template and wants to know the node that it is
// shown for.
class UiPrefabInstance : public engine::Component {
 public:
  ENGINE_BASES(UiPrefabInstance, engine::Component);

  void Initialise(const engine::Ref<UiDataStorageNodePrefab>& prefabData);

  const engine::Ref<UiDataStorageNodePrefab>& GetData() const { return data_; }
  engine::Ref<UiManagerServices> GetManager() const;
  // On that manager's clock.
  double GetRealEpochSeconds() const;
  // As the node formats its own texts.
  std::string Format(const std::string& originalText) const;

 protected:
  // The node is known.
  virtual void OnInitialise() {}

 private:
  engine::Ref<UiDataStorageNodePrefab> data_;
};

}  // namespace Brumbold::Ui
