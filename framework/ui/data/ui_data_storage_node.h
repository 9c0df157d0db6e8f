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

// A piece of what a panel shows: a text, an image, a list. The game writes into the slots of nodes,
// and populators bring their values into the components of the scene.
//
// A node lives from OnInitialise to OnShutdown: an authored one as long as its panel is open, a
// clone until it is removed or the panel closes. Overrides call the base's OnInitialise before, and
// its OnShutdown after their own work.
//
// A clone has the stored members of its template, and references that lead out of what was cloned
// with it stay as they are. A kind whose members or slots refer to other nodes overrides
// RemapReferences, so that they lead to the clones.
class UiDataStorageNode : public DataManagement::DataStorageNode,
                          public ExtendedSerialisationBehaviour::ISerialisationControl,
                          public DataValueKinds {
 public:
  // The answer of a callback that is called at each completion: whether it wants to hear of the
  // next.
  enum class ActionState { Continue = 0, Stop = 1 };

  using ReferenceMap = Ui::ReferenceMap;

  static void Describe(engine::TypeBuilder<UiDataStorageNode>& type);

  std::string GetDisplayName(int index, const List& nodeList) const override;
  std::string GetStorageIdentifier() const override { return identifier; }
  bool AllowTemplateReferences() const override;

  // Empty while the panel is not open.
  engine::Ref<UiManagerServices> GetManager() const;
  engine::Ref<UiDataStorageAsset> GetDataStorageAsset() const;
  // Only while the panel is open.
  const engine::Ref<Localisation::ILocalisationConverter>& GetLocalisationConverter() const;

  bool Matches(const UiDataStorageNode& other) const { return identifier == other.identifier; }

  // For animation nodes: how many of them are moving this node now.
  int GetAnimatorReferenceCount() const { return animatorReferenceCount_; }
  void StartAnimator() { ++animatorReferenceCount_; }
  void StopAnimator() { --animatorReferenceCount_; }

  // Raised once, when the node's life ends.
  engine::Event<>& ShutdownEvent() { return shutdownEvent_; }

  // With the template when the node is a clone. Its references still lead where the template's do.
  virtual void OnInitialise(const engine::Ref<UiDataStorageNode>& original);
  virtual void OnShutdown();
  // Only for clones: before OnInitialise and before OnShutdown.
  virtual void OnAddNode(ReferenceMap& /*referenceMap*/) {}
  virtual void OnRemoveNode() {}
  virtual void RemapReferences(const ReferenceMap& referenceMap);

  // Clones share that of their template.
  std::string identifier;
  // Those that move this node.
  std::vector<engine::Ref<UiDataStorageNodeAnimate>> animatorList;
  // Given to a clone by whoever made it; the clones of its components have the same.
  std::string customIdentifier;

 private:
  engine::EventSource<> shutdownEvent_;
  // The animation nodes that know this one. The list above may have changed since.
  std::vector<engine::Ref<UiDataStorageNodeAnimate>> registeredAnimators_;
  int animatorReferenceCount_ = 0;
};

}  // namespace Brumbold::Ui
