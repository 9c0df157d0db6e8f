#pragma once

#include <optional>
#include <string>

#include "framework/ui/binding/ui_selector_populator.h"

namespace Template {

// Offers the player a rewarded video, with a button that moves across the screen.
class UiRandomAdvertPopulator : public Brumbold::Ui::UiPopulator {
 public:
  ENGINE_BASES(UiRandomAdvertPopulator, Brumbold::Ui::UiPopulator);

  virtual void Show() = 0;
  virtual void Hide() = 0;
};

// Shows the offer of a rewarded video while a selector (a node of the UI data) is in a certain
// state, and hides it otherwise.
class UiSelectorPopulatorRandomAdvert final : public Brumbold::Ui::UiSelectorPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiSelectorPopulatorRandomAdvert>& type);

  void Dereference(const std::unordered_set<engine::Ref<engine::SceneObject>>&,
                   const std::unordered_set<engine::Ref<engine::Component>>&) override {}

 protected:
  void Refresh() override;

 private:
  std::string onState_;
  engine::Ref<UiRandomAdvertPopulator> randomAdvert_;
  std::optional<std::string> previousState_;
};

}  // namespace Template
