#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>

#include "engine/scene/routine.h"
#include "framework/kernel/handle.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/files/file_manager.h"
#include "framework/persistence/files/system_path.h"

namespace Brumbold {

// Writes pictures of the screen into the folder "Screenshot" of the persistent data: one at a time,
// in the order in which they were asked for, each of a later frame than the one before.
class ScreenCaptureManager final : public Manager {
 public:
  ENGINE_BASES(ScreenCaptureManager, Manager);

  // The name may begin with folders; one that leads out of the folder fails. The file is a JPEG
  // picture in spite of its ending ".png", and takes the place of an earlier one.
  //
  // The capture can be cancelled while its file is being written; it then counts as failed. For a
  // name that fails there is no handle.
  std::shared_ptr<IHandle> CaptureScreenshot(
      std::string_view name, std::function<void(const Io::Path::SystemPath&)> onComplete = nullptr,
      std::function<void()> onFailure = nullptr);

  void OnRegister() override;

 private:
  struct CaptureOperation final : IHandle {
    CaptureOperation(const Io::Path::SystemPath& path,
                     std::function<void(const Io::Path::SystemPath&)> action,
                     std::function<void()> errorAction)
        : path(path), action(std::move(action)), errorAction(std::move(errorAction)) {}

    bool Cancel() override { return handle != nullptr && handle->Cancel(); }

    Io::Path::SystemPath path;
    std::function<void(const Io::Path::SystemPath&)> action;
    std::function<void()> errorAction;
    // Of the writing.
    std::shared_ptr<IHandle> handle;
  };
  enum class Outcome { Written, Failed };

  // Works on the first of the queue.
  engine::Routine Execute();
  void WriteFrame();
  // Tells the caller, then goes on with the next one.
  void ProcessQueue(Outcome outcome);

  engine::Ref<Io::FileManager> fileManager_;
  std::deque<std::shared_ptr<CaptureOperation>> writeQueue_;
};

}  // namespace Brumbold
