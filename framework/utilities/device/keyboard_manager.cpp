#include "framework/utilities/device/keyboard_manager.h"

#include <utility>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

bool KeyboardManager::OpenKeyboard(engine::KeyboardOptions options,
                                   CompletionAction completionAction,
                                   CancelledAction cancelledAction) {
  if (keyboard_ != nullptr) {
    if (cancelledAction) {
      cancelledAction();
    }
    return false;
  }
  RegisterForUpdate(Execution::UpdateType::Update);
  keyboard_ = engine::GetService<engine::OnScreenKeyboard>().Open(std::move(options));
  onComplete_ = std::move(completionAction);
  onCancelled_ = std::move(cancelledAction);
  return true;
}

Execution::UpdateState KeyboardManager::OnUpdate() {
  const bool isDone = keyboard_->status == engine::KeyboardStatus::Done;
  const bool isCancelled = keyboard_->status == engine::KeyboardStatus::Cancelled;
  // A keyboard that has lost the focus stays open, because the player can return to it.
  if (!isDone && !isCancelled) {
    return Execution::UpdateState::Updating;
  }
  // Catch exceptions. Otherwise, a callback that throws would run again in every frame.
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [this, isDone, isCancelled] {
    if (isDone && onComplete_) {
      onComplete_(keyboard_->text);
    } else if (isCancelled && onCancelled_) {
      onCancelled_();
    }
  });
  keyboard_.reset();
  return Execution::UpdateState::Finished;
}

}  // namespace Brumbold
