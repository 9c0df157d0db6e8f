#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/ui/data/ui_data_storage_node_audio_clip.h"
#include "framework/ui/data/ui_data_storage_node_selector_enumeration.h"

namespace Brumbold::Ui {

enum class SelectorPhase { Started = 0, Complete = 1 };
ENGINE_ENUMERATION(SelectorPhase, Started, Complete);

// A selector that can play a sound when a change of state starts or is complete, and that calls
// callbacks on completion.
template <typename TEnumeration>
class UiDataStorageNodeSelectorAnimationEnumeration
    : public UiDataStorageNodeSelectorEnumeration<TEnumeration> {
 public:
  // A sound to play when a change of state starts or is complete. Derived classes load the sounds
  // from data files and return them from GetBaseAudioTriggers.
  struct BaseAudio {
    using Phase = SelectorPhase;

    Phase phase = Phase::Started;
    engine::Ref<UiDataStorageNodeAudioClip> clip;
    TEnumeration state{};
    // In seconds. Only derived classes use the delay: this class plays the sound immediately.
    float delay = 0;
  };
  using StateCompleteAction = std::function<UiDataStorageNode::ActionState(TEnumeration)>;

  ENGINE_BASES(UiDataStorageNodeSelectorAnimationEnumeration,
               UiDataStorageNodeSelectorEnumeration<TEnumeration>);

  virtual std::vector<BaseAudio> GetBaseAudioTriggers() const { return {}; }

  // Calls the callback whenever a change of state is complete, until the callback returns Stop.
  void AddStateCompleteAction(StateCompleteAction callback) {
    completeActionList_.push_back({++lastActionNumber_, std::move(callback)});
  }

  void OnStateStarted(const std::string& stateString) override {
    UiDataStorageNodeSelector::OnStateStarted(stateString);
    TriggerAudio(SelectorPhase::Started, this->GetState(stateString));
  }
  void OnStateComplete(const std::string& stateString) override {
    UiDataStorageNodeSelector::OnStateComplete(stateString);
    // Use a copy, because callbacks may add others, which must wait for the next completion.
    const std::vector<Action> actions = completeActionList_;
    const TEnumeration state = this->GetState(stateString);
    TriggerAudio(SelectorPhase::Complete, state);
    for (const Action& action : actions) {
      if (action.call(state) == UiDataStorageNode::ActionState::Stop) {
        std::erase_if(completeActionList_,
                      [&action](const Action& other) { return other.number == action.number; });
      }
    }
  }

  void OnShutdown() override {
    completeActionList_.clear();
    UiDataStorageNodeSelector::OnShutdown();
  }

 private:
  struct Action {
    // Identifies the action in completeActionList_, because functions can't be compared.
    int number;
    StateCompleteAction call;
  };

  void TriggerAudio(SelectorPhase phase, TEnumeration state) {
    for (const BaseAudio& trigger : GetBaseAudioTriggers()) {
      if (trigger.phase == phase && trigger.state == state) {
        TriggerAnimationAudio(trigger.clip, this->GetManager());
      }
    }
  }

  std::vector<Action> completeActionList_;
  int lastActionNumber_ = 0;
};

}  // namespace Brumbold::Ui
