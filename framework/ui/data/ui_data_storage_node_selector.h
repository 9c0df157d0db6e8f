#pragma once

#include <string>
#include <vector>

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// A data node that is in one of several named states. UI components show something different for
// each state, animate the changes between states, and report when a change starts and ends.
class UiDataStorageNodeSelector : public UiDataStorageNode {
 public:
  // Marks a member that holds one of a selector's states.
  struct StateAttribute {};

  static void Describe(engine::TypeBuilder<UiDataStorageNodeSelector>& type);

  virtual std::vector<std::string> GetStateStringList() const = 0;
  virtual const std::string& GetCurrentStateString() const = 0;
  // Most subclasses have a typed setter instead, and throw an InvalidOperationError here.
  virtual void SetCurrentStateString(const std::string& stateString) = 0;

  // Most subclasses call this whenever the state has been set, even to the same value.
  void StateSet() { stateSetAction_.Raise(); }
  engine::Event<>& StateSetAction() { return stateSetAction_; }

  // UI components call these functions to report their progress. Each raises the matching event.
  virtual void OnStateStarted(const std::string& stateString);
  virtual void OnStateComplete(const std::string& stateString);
  virtual void OnStateChangeStarted(const std::string& stateString);
  virtual void OnStateChangeEnded(const std::string& stateString);
  engine::Event<const std::string&>& StateStartedAction() { return stateStartedAction_; }
  engine::Event<const std::string&>& StateCompleteAction() { return stateCompleteAction_; }
  engine::Event<const std::string&>& StateChangeHasStarted() { return stateChangeHasStarted_; }
  engine::Event<const std::string&>& StateChangeHasEnded() { return stateChangeHasEnded_; }

  void RemapReferences(const ReferenceMap& referenceMap) override;

  // Other data nodes that belong to the selector, such as the texts to show in its states. A clone
  // of the selector refers to the clones of these nodes.
  std::vector<engine::Ref<UiDataStorageNode>> referenceList;

 private:
  engine::EventSource<> stateSetAction_;
  engine::EventSource<const std::string&> stateStartedAction_;
  engine::EventSource<const std::string&> stateCompleteAction_;
  engine::EventSource<const std::string&> stateChangeHasStarted_;
  engine::EventSource<const std::string&> stateChangeHasEnded_;
};

}  // namespace Brumbold::Ui
