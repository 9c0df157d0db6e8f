#pragma once

#include <glm/vec2.hpp>
#include <map>
#include <string>

#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

// A position in a scroll view's content to which a ScrollViewSelector can scroll.
class IUiLocator {
 public:
  virtual ~IUiLocator() = default;

  virtual const std::string& GetId() const = 0;
  // In the local space of the scroll view's content.
  virtual glm::vec2 GetPosition() const = 0;
  // Whether the view can scroll to this position now.
  virtual bool IsActive() const = 0;
};

using UiLocatorMap = std::map<std::string, engine::Ref<IUiLocator>>;

// Provides locators that are created while the game runs, such as those of list elements.
class IUiLocatorContainer {
 public:
  virtual ~IUiLocatorContainer() = default;

  virtual UiLocatorMap GetLocators() const = 0;
};

class ScrollViewLocator final : public EngineBehaviour, public IUiLocator {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewLocator>& type);

  const std::string& GetId() const override { return locatorId_; }
  glm::vec2 GetPosition() const override;
  bool IsActive() const override { return IsActiveAndEnabled(); }

 private:
  std::string locatorId_;
  // Whether to use pivot_, from (0, 0) to (1, 1), instead of the element's own pivot.
  bool overridePivot_ = false;
  glm::vec2 pivot_{0.5f, 0.5f};
};

}  // namespace Brumbold::Ui
