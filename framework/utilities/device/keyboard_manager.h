#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/platform/on_screen_keyboard.h"
#include "framework/kernel/manager.h"

namespace Brumbold {

// Lets the player enter one text at a time on the device's keyboard.
class KeyboardManager final : public Manager {
 public:
  ENGINE_BASES(KeyboardManager, Manager);

  using CompletionAction = std::function<void(const std::string& text)>;
  using CancelledAction = std::function<void()>;

  // Both actions may be empty. While a keyboard is open, also from inside its actions, a further
  // request is refused: its own cancelled action runs at once and the result is false.
  bool OpenKeyboard(engine::KeyboardOptions options, CompletionAction completionAction,
                    CancelledAction cancelledAction);

  Execution::UpdateState OnUpdate() override;

 private:
  std::shared_ptr<const engine::KeyboardEntry> keyboard_;
  CompletionAction onComplete_;
  CancelledAction onCancelled_;
};

}  // namespace Brumbold
