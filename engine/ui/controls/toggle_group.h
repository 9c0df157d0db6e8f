#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

class Toggle;

// Of the active toggles that name the group at most one is on, while the group is active itself.
// What was chosen meanwhile holds when it is so again.
class ToggleGroup final : public Component {
 public:
  static void Describe(TypeBuilder<ToggleGroup>& type);

  // Whether all may be off. Otherwise the first one is turned on when none is as the group appears.
  bool AllowsSwitchOff() const { return allowSwitchOff_; }
  void SetAllowsSwitchOff(bool allows) { allowSwitchOff_ = allows; }

  // Also where one has to be on otherwise.
  void TurnAllOff();

  void OnEnabled() override;
  void OnStart() override { KeepOne(); }

 private:
  friend class Toggle;
  void Add(Toggle& toggle);
  void Remove(Toggle& toggle);
  bool MayTurnOff(const Toggle& toggle) const;
  void TurnOthersOff(const Toggle& toggle);
  void KeepLatest();
  void KeepOne();
  Routine KeepOneOfThoseThatReturn();

  bool allowSwitchOff_ = false;
  std::vector<Ref<Toggle>> toggles_;
  // How often one of them was turned on, also a hidden one.
  int turns_ = 0;
};

}  // namespace engine
