#pragma once

#include "engine/base/event.h"
#include "engine/ui/controls/selectable.h"

namespace engine {

class ToggleGroup;

// A switch that the player turns on and off.
class Toggle : public Selectable, public IPointerClickHandler {
 public:
  static void Describe(TypeBuilder<Toggle>& type);

  bool IsOn() const { return isOn_; }
  // The last one of a group that is on stays so unless the group lets it.
  void SetOn(bool isOn);

  // The group that it belongs to from now on; empty for none.
  void SetGroup(const Ref<ToggleGroup>& group);
  const Ref<ToggleGroup>& GetGroup() const { return group_; }

  // Raised for every change, whoever makes it.
  Event<bool>& ValueChanged() { return valueChanged_; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerClick(PointerEventData& data) override;

 private:
  friend class ToggleGroup;
  // Whether the group minds what it does.
  bool IsGrouped() const;
  void Change(bool isOn);
  void ShowMark() const;
  void NoteTurn();

  bool isOn_ = false;
  // The mark that is seen while the toggle is on.
  Ref<Graphic> graphic_;
  Ref<ToggleGroup> group_;
  // Of its group's, when it was turned on last.
  int turn_ = 0;
  EventSource<bool> valueChanged_;
};

}  // namespace engine
