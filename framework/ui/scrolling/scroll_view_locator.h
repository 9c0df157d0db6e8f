#pragma once

#include <glm/vec2.hpp>
#include <map>
#include <string>

#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

// A place in the content of a scroll view that a selector can scroll to.
class IUiLocator {
 public:
  virtual ~IUiLocator() = default;

  virtual const std::string& GetId() const = 0;
  // In the content's space.
  virtual glm::vec2 GetPosition() const = 0;
  // Whether the place can be scrolled to now.
  virtual bool IsActive() const = 0;
};

using UiLocatorMap = std::map<std::string, engine::Ref<IUiLocator>>;

// What makes places while the game runs: lists and containers of cells.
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
  // Names a point of the element, from (0, 0) to (1, 1), in place of its own pivot.
  bool overridePivot_ = false;
  glm::vec2 pivot_{0.5f, 0.5f};
};

}  // namespace Brumbold::Ui
