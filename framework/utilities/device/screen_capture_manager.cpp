#include "framework/utilities/device/screen_capture_manager.h"

#include <optional>
#include <string>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/pictures/screen_grabber.h"
#include "engine/type/type_builder.h"
#include "framework/base/relative_path.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/files/directory.h"

namespace Brumbold {

namespace {

Io::Path::SystemPath GetFolder() {
  return Io::Path::SystemPath::PersistentDataPath().AppendRelativePath("Screenshot");
}

}  // namespace

void ScreenCaptureManager::OnRegister() {
  Manager::OnRegister();
  fileManager_ = GetInitialiser()->AcquireManager<Io::FileManager>();
}

std::shared_ptr<IHandle> ScreenCaptureManager::CaptureScreenshot(
    std::string_view name, std::function<void(const Io::Path::SystemPath&)> onComplete,
    std::function<void()> onFailure) {
  const Io::Path::RelativePath file(std::string(name) + ".png");
  // Don't write files outside of the screenshot folder.
  if (file.HasParentParts()) {
    if (onFailure) {
      onFailure();
    }
    return nullptr;
  }
  const auto operation = std::make_shared<CaptureOperation>(
      GetFolder().Append(file), std::move(onComplete), std::move(onFailure));
  writeQueue_.push_back(operation);
  // If other captures are waiting, ProcessQueue starts this one after them.
  if (writeQueue_.size() == 1) {
    StartRoutine(Execute());
  }
  return operation;
}

engine::Routine ScreenCaptureManager::Execute() {
  co_await engine::EndOfFrame();
  try {
    // Returns before the file is written. Its callbacks then call ProcessQueue.
    WriteFrame();
  } catch (const engine::Error&) {
    ProcessQueue(Outcome::Failed);
  }
}

void ScreenCaptureManager::WriteFrame() {
  const std::optional<engine::PixelImage> image =
      engine::GetService<engine::ScreenGrabber>().Grab();
  if (!image) {
    throw engine::InvalidOperationError("The screenshot could not be taken.");
  }
  Io::Directory::EnsureExists(GetFolder());
  const auto report = [self = engine::Ref<ScreenCaptureManager>(this)](Outcome outcome) {
    if (self) {
      self->ProcessQueue(outcome);
    }
  };
  DefaultAsynchronousOperation<> operation = [report] { report(Outcome::Written); };
  operation.failedAction.Add([report](const auto&) { report(Outcome::Failed); });
  operation.exceptionAction.Add([report](const auto&) { report(Outcome::Failed); });
  operation.cancelAction.Add([report] { report(Outcome::Failed); });
  CaptureOperation& capture = *writeQueue_.front();
  capture.handle = fileManager_->WriteFile(capture.path, engine::EncodeJpeg(*image), operation,
                                           PersistDeactivate::Yes);
}

void ScreenCaptureManager::ProcessQueue(Outcome outcome) {
  // Keep the capture in the queue while its callback runs, so that screenshots requested by the
  // callback have to wait.
  const CaptureOperation& finished = *writeQueue_.front();
  engine::CatchAndLog(this, [&finished, outcome] {
    if (outcome == Outcome::Written && finished.action) {
      finished.action(finished.path);
    } else if (outcome == Outcome::Failed && finished.errorAction) {
      finished.errorAction();
    }
  });
  writeQueue_.pop_front();
  if (!writeQueue_.empty()) {
    StartRoutine(Execute());
  }
}

}  // namespace Brumbold
