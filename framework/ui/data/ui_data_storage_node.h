#pragma once

#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/type/type.h"
#include "framework/persistence/tables/data_storage_node.h"
#include "framework/persistence/values/extended_serialisation_behaviour.h"
#include "framework/ui/data/data_value_types.h"
#include "framework/ui/data/reference_map.h"

namespace Brumbold::Ui {

class UiDataStorageAsset;
class UiDataStorageNodeAnimate;
class UiManagerServices;

// The data of something that a panel shows, such as a text, an image or a list. The game sets the
// values of nodes, and UI components called populators show them.
//
// Nodes are loaded with their panel. Each new element of a list gets clones of them.
class UiDataStorageNode : public DataManagement::DataStorageNode,
                          public ExtendedSerialisationBehaviour::ISerialisationControl,
                          public DataValueTypes {
 public:
  // Returned by completion callbacks. Continue means that the callback should be called again at
  // the next completion.
  enum class ActionState { Continue = 0, Stop = 1 };

  using ReferenceMap = Ui::ReferenceMap;

  static void Describe(engine::TypeBuilder<UiDataStorageNode>& type);

  std::string GetDisplayName(int index, const List& nodeList) const override;
  std::string GetStorageIdentifier() const override { return identifier; }
  bool AllowTemplateReferences() const override;

  // Empty while the node's panel is not open.
  engine::Ref<UiManagerServices> GetManager() const;
  engine::Ref<UiDataStorageAsset> GetDataStorageAsset() const;
  // Call this only while the node's panel is open, because the converter belongs to the panel's
  // manager.
  const engine::Ref<Localisation::ILocalisationConverter>& GetLocalisationConverter() const;

  bool Matches(const UiDataStorageNode& other) const { return identifier == other.identifier; }

  // The number of animations that are currently playing and affect this node. Only animation nodes
  // may call StartAnimator and StopAnimator, which change this number.
  int GetAnimatorReferenceCount() const { return animatorReferenceCount_; }
  void StartAnimator() { ++animatorReferenceCount_; }
  void StopAnimator() { --animatorReferenceCount_; }

  // Raised once, when the node shuts down.
  engine::Event<>& ShutdownEvent() { return shutdownEvent_; }

  // Called when the panel opens or, for a clone, when it is created. `original` is the node that
  // was cloned, otherwise empty. Overrides call the base class first.
  virtual void OnInitialise(const engine::Ref<UiDataStorageNode>& original);
  // Overrides call the base class last.
  virtual void OnShutdown();
  // Only called for clones: OnAddNode before OnInitialise, and OnRemoveNode before OnShutdown.
  virtual void OnAddNode(ReferenceMap& /*referenceMap*/) {}
  virtual void OnRemoveNode() {}
  // Called for each clone, after OnInitialise. If other nodes were cloned too, replaces references
  // to these nodes by references to their clones. Override this in each class that refers to other
  // nodes.
  virtual void RemapReferences(const ReferenceMap& referenceMap);

  // A clone has the same identifier as the node that it was cloned from.
  std::string identifier;
  // The animations that affect this node.
  std::vector<engine::Ref<UiDataStorageNodeAnimate>> animatorList;
  // Tells which list element this clone belongs to, because all clones of a node have the same
  // `identifier`. Set by the code that creates the list element.
  std::string customIdentifier;

 private:
  engine::EventSource<> shutdownEvent_;
  // The animation nodes with which this node has registered. OnShutdown unregisters from these,
  // because animatorList may have changed since.
  std::vector<engine::Ref<UiDataStorageNodeAnimate>> registeredAnimators_;
  int animatorReferenceCount_ = 0;
};

}  // namespace Brumbold::Ui
