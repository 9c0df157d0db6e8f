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

// Saves screenshots in the folder "Screenshot" of the persistent data. Takes them one at a time, in
// the order of the requests, each in a later frame than the previous one.
class ScreenCaptureManager final : public Manager {
 public:
  ENGINE_BASES(ScreenCaptureManager, Manager);

  // Saves a screenshot as a JPEG, although ".png" is added to the name. If the name contains "..",
  // calls `onFailure` and returns nullptr.
  //
  // The returned handle can cancel the capture, but only while the file is being written. A
  // cancelled capture also calls `onFailure`.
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
    // The handle of the file operation.
    std::shared_ptr<IHandle> handle;
  };
  enum class Outcome { Written, Failed };

  // Takes the screenshot for the first capture in the queue.
  engine::Routine Execute();
  void WriteFrame();
  // Ends the first capture in the queue: calls its callback, then starts the next capture.
  void ProcessQueue(Outcome outcome);

  engine::Ref<Io::FileManager> fileManager_;
  std::deque<std::shared_ptr<CaptureOperation>> writeQueue_;
};

}  // namespace Brumbold
