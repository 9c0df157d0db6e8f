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
// A node is in use from OnInitialise to OnShutdown. For a node from the panel's file, this is the
// time while the panel is open. A clone may be removed earlier. Overrides call the base's
// OnInitialise first, and the base's OnShutdown last.
//
// A clone copies the stored members of its template, including references to other nodes. If a
// class has members or values that refer to other nodes, it must override RemapReferences. The
// references of a clone then lead to the clones of those nodes, if they were cloned too.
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

  // Empty while the panel is not open.
  engine::Ref<UiManagerServices> GetManager() const;
  engine::Ref<UiDataStorageAsset> GetDataStorageAsset() const;
  // Call this only while the panel is open.
  const engine::Ref<Localisation::ILocalisationConverter>& GetLocalisationConverter() const;

  bool Matches(const UiDataStorageNode& other) const { return identifier == other.identifier; }

  // The number of animations that are currently playing and affect this node. Only animation nodes
  // may change it.
  int GetAnimatorReferenceCount() const { return animatorReferenceCount_; }
  void StartAnimator() { ++animatorReferenceCount_; }
  void StopAnimator() { --animatorReferenceCount_; }

  // Raised once, when the node shuts down.
  engine::Event<>& ShutdownEvent() { return shutdownEvent_; }

  // For a clone, `original` is its template. The clone's references have not been remapped yet.
  virtual void OnInitialise(const engine::Ref<UiDataStorageNode>& original);
  virtual void OnShutdown();
  // OnAddNode is called before the OnInitialise of a clone, and OnRemoveNode before its OnShutdown.
  // Neither is called for nodes from the panel's file.
  virtual void OnAddNode(ReferenceMap& /*referenceMap*/) {}
  virtual void OnRemoveNode() {}
  virtual void RemapReferences(const ReferenceMap& referenceMap);

  // A clone has the same identifier as its template.
  std::string identifier;
  // The animations that affect this node.
  std::vector<engine::Ref<UiDataStorageNodeAnimate>> animatorList;
  // Tells the clones of a template apart, because they all have the same identifier. Set by the
  // code that clones the node. A cloned cell (a group of nodes for one list element) also gives it
  // to the clones of its nodes.
  std::string customIdentifier;

 private:
  engine::EventSource<> shutdownEvent_;
  // The animation nodes with which this node has registered. A separate list, because animatorList
  // may change in the meantime.
  std::vector<engine::Ref<UiDataStorageNodeAnimate>> registeredAnimators_;
  int animatorReferenceCount_ = 0;
};

}  // namespace Brumbold::Ui
