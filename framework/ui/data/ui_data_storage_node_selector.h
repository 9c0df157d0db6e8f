#pragma once

#include <string>
#include <vector>

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// A node whose state is one text out of a list. Populators show something else for each of the
// states, move from one to the next, and report how far they are.
class UiDataStorageNodeSelector : public UiDataStorageNode {
 public:
  // On a member that holds one of a selector's states.
  struct StateAttribute {};

  static void Describe(engine::TypeBuilder<UiDataStorageNodeSelector>& type);

  virtual std::vector<std::string> GetStateStringList() const = 0;
  virtual const std::string& GetCurrentStateString() const = 0;
  // Most kinds have typed ways to set their state and refuse this one with an invalid-operation
  // error.
  virtual void SetCurrentStateString(const std::string& stateString) = 0;

  // Code has set the state, perhaps to the same one.
  void StateSet() { stateSetAction_.Raise(); }
  engine::Event<>& StateSetAction() { return stateSetAction_; }

  // For the populators, and the events that they raise.
  virtual void OnStateStarted(const std::string& stateString);
  virtual void OnStateComplete(const std::string& stateString);
  virtual void OnStateChangeStarted(const std::string& stateString);
  virtual void OnStateChangeEnded(const std::string& stateString);
  engine::Event<const std::string&>& StateStartedAction() { return stateStartedAction_; }
  engine::Event<const std::string&>& StateCompleteAction() { return stateCompleteAction_; }
  engine::Event<const std::string&>& StateChangeHasStarted() { return stateChangeHasStarted_; }
  engine::Event<const std::string&>& StateChangeHasEnded() { return stateChangeHasEnded_; }

  void RemapReferences(const ReferenceMap& referenceMap) override;

  // The nodes that are shown for the states.
  std::vector<engine::Ref<UiDataStorageNode>> referenceList;

 private:
  engine::EventSource<> stateSetAction_;
  engine::EventSource<const std::string&> stateStartedAction_;
  engine::EventSource<const std::string&> stateCompleteAction_;
  engine::EventSource<const std::string&> stateChangeHasStarted_;
  engine::EventSource<const std::string&> stateChangeHasEnded_;
};

}  // namespace Brumbold::Ui
