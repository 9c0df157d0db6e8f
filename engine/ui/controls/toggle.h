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
  // Doesn't turn off the last toggle that is on in its group, unless the group allows all toggles
  // to be off.
  void SetOn(bool isOn);

  // Moves the toggle to another group, or to none.
  void SetGroup(const Ref<ToggleGroup>& group);
  const Ref<ToggleGroup>& GetGroup() const { return group_; }

  // Raised for every change, both by the player and by code.
  Event<bool>& ValueChanged() { return valueChanged_; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerClick(PointerEventData& data) override;

 private:
  friend class ToggleGroup;
  // Whether the toggle has a group and both are active.
  bool IsGrouped() const;
  void Change(bool isOn);
  void UpdateCheckmark() const;
  void RecordTurnOn();

  bool isOn_ = false;
  // The check mark, which is shown while the toggle is on.
  Ref<Graphic> graphic_;
  Ref<ToggleGroup> group_;
  // The group's `turnOnCount_` when this toggle was last turned on. The toggle with the highest
  // value is the one that was turned on last.
  int lastTurnOn_ = 0;
  EventSource<bool> valueChanged_;
};

}  // namespace engine
