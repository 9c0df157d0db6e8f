#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/platform/on_screen_keyboard.h"
#include "framework/kernel/manager.h"

namespace Brumbold {

// Lets the player enter text on the device's keyboard, one text at a time.
class KeyboardManager final : public Manager {
 public:
  ENGINE_BASES(KeyboardManager, Manager);

  using CompletionAction = std::function<void(const std::string& text)>;
  using CancelledAction = std::function<void()>;

  // If a keyboard is already open, calls `cancelledAction` immediately and returns false. A
  // keyboard counts as open until its callback has returned. Both callbacks may be empty.
  bool OpenKeyboard(engine::KeyboardOptions options, CompletionAction completionAction,
                    CancelledAction cancelledAction);

  Execution::UpdateState OnUpdate() override;

 private:
  std::shared_ptr<const engine::KeyboardEntry> keyboard_;
  CompletionAction onComplete_;
  CancelledAction onCancelled_;
};

}  // namespace Brumbold
