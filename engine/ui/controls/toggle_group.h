#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

class Toggle;

// Makes sure that at most one of its active toggles is on. While the group itself is inactive,
// several toggles can be on. When it becomes active again, only the toggle that was turned on last
// stays on.
class ToggleGroup final : public Component {
 public:
  static void Describe(TypeBuilder<ToggleGroup>& type);

  // Whether all toggles may be off at the same time. Otherwise, if all are off when the group
  // becomes active, it turns on the first one.
  bool AllowsSwitchOff() const { return allowSwitchOff_; }
  void SetAllowsSwitchOff(bool allows) { allowSwitchOff_ = allows; }

  // Works even if the group does not allow all toggles to be off.
  void TurnAllOff();

  void OnEnabled() override;
  void OnStart() override { EnsureOneOn(); }

 private:
  friend class Toggle;
  void Add(Toggle& toggle);
  void Remove(Toggle& toggle);
  // Whether the group allows all toggles to be off, or another one is on.
  bool MayTurnOff(const Toggle& toggle) const;
  void TurnOthersOff(const Toggle& toggle);
  void TurnOffAllButLatest();
  void EnsureOneOn();
  Routine EnsureOneOnAtEndOfFrame();

  bool allowSwitchOff_ = false;
  std::vector<Ref<Toggle>> toggles_;
  // Counts how often toggles of this group were turned on, to know which was turned on last.
  int turnOnCount_ = 0;
};

}  // namespace engine
