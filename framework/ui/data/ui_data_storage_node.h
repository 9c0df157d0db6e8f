#pragma once

#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/type/type.h"
#include "framework/persistence/tables/data_storage_node.h"
#include "framework/persistence/values/extended_serialisation_behaviour.h"
#include "framework/ui/data/data_value_kinds.h"
#include "framework/ui/data/reference_map.h"

namespace Brumbold::Ui {

class UiDataStorageAsset;
class UiDataStorageNodeAnimate;
class UiManagerServices;

// The data of something that a panel shows, such as a text, an image or a list. The game writes to
// the slots of nodes, and populators copy their values to the components of the scene.
//
// A node is in use from OnInitialise to OnShutdown: an authored node while its panel is open, a
// clone until it is removed or the panel closes. Overrides call the base's OnInitialise first, and
// the base's OnShutdown last.
//
// A clone copies the stored members of its template, including references to other nodes. Classes
// whose members or slots refer to other nodes override RemapReferences, so that references to nodes
// that were cloned too lead to their clones.
class UiDataStorageNode : public DataManagement::DataStorageNode,
                          public ExtendedSerialisationBehaviour::ISerialisationControl,
                          public DataValueKinds {
 public:
  // What a completion callback returns: whether it should be called again at the next completion.
  enum class ActionState { Continue = 0, Stop = 1 };

  using ReferenceMap = Ui::ReferenceMap;

  static void Describe(engine::TypeBuilder<UiDataStorageNode>& type);

  std::string GetDisplayName(int index, const List& nodeList) const override;
  std::string GetStorageIdentifier() const override { return identifier; }
  bool AllowTemplateReferences() const override;

  // Empty while the panel is not open.
  engine::Ref<UiManagerServices> GetManager() const;
  engine::Ref<UiDataStorageAsset> GetDataStorageAsset() const;
  // Call this only while the panel is open.
  const engine::Ref<Localisation::ILocalisationConverter>& GetLocalisationConverter() const;

  bool Matches(const UiDataStorageNode& other) const { return identifier == other.identifier; }

  // How many animation nodes are currently moving this node. Only animation nodes change this
  // number.
  int GetAnimatorReferenceCount() const { return animatorReferenceCount_; }
  void StartAnimator() { ++animatorReferenceCount_; }
  void StopAnimator() { --animatorReferenceCount_; }

  // Raised once, when the node shuts down.
  engine::Event<>& ShutdownEvent() { return shutdownEvent_; }

  // For a clone, `original` is its template. The clone's references have not been remapped yet.
  virtual void OnInitialise(const engine::Ref<UiDataStorageNode>& original);
  virtual void OnShutdown();
  // Called only for clones, before OnInitialise and before OnShutdown.
  virtual void OnAddNode(ReferenceMap& /*referenceMap*/) {}
  virtual void OnRemoveNode() {}
  virtual void RemapReferences(const ReferenceMap& referenceMap);

  // A clone has the same identifier as its template.
  std::string identifier;
  // The animations that can move this node.
  std::vector<engine::Ref<UiDataStorageNodeAnimate>> animatorList;
  // Chosen by the code that clones a node, and passed on to the clones of its components.
  std::string customIdentifier;

 private:
  engine::EventSource<> shutdownEvent_;
  // The animation nodes with which this node has registered. Remembered here because animatorList
  // may change.
  std::vector<engine::Ref<UiDataStorageNodeAnimate>> registeredAnimators_;
  int animatorReferenceCount_ = 0;
};

}  // namespace Brumbold::Ui
