#include "engine/accounts/cloud_saves.h"

#include <algorithm>
#include <exception>
#include <optional>
#include <utility>

#include "engine/base/logger.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/type/json.h"

namespace engine {

namespace {

constexpr const char* extension = ".save";

// A slot's file starts with one line of JSON (name and description). The saved bytes follow.
struct SlotFile {
  CloudSaveSlot slot;
  CloudSaves::Bytes bytes;
};

SlotFile ReadSlotFile(const std::filesystem::path& path) {
  SlotFile file;
  file.bytes = ReadFileBytes(path);
  // The first line is the header. It is not part of the saved bytes.
  const auto headerEnd = std::find(file.bytes.begin(), file.bytes.end(), '\n');
  const Json header = ParseJson(AsText({file.bytes.begin(), headerEnd}));
  file.slot.name = header.at("name").get<std::string>();
  file.slot.description = header.at("description").get<std::string>();
  const bool hasLineBreak = headerEnd != file.bytes.end();
  file.bytes.erase(file.bytes.begin(), hasLineBreak ? headerEnd + 1 : headerEnd);
  return file;
}

// Returns std::nullopt if the file does not exist. Throws all other errors, because an unreadable
// file may still hold a saved game, which must not be overwritten.
std::optional<SlotFile> FindSlotFile(const std::filesystem::path& path) {
  try {
    return ReadSlotFile(path);
  } catch (const FileNotFoundError&) {
    return std::nullopt;
  }
}

// Returns an empty list if the folder does not exist, because the first saved game creates it.
std::vector<std::filesystem::path> ListSlotFiles(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files;
  try {
    files = ListFolder(folder).files;
  } catch (const FileNotFoundError&) {
    return {};
  }
  std::erase_if(files,
                [](const std::filesystem::path& file) { return file.extension() != extension; });
  return files;
}

void WriteSlotFile(const std::filesystem::path& path, const CloudSaveSlot& slot,
                   std::span<const std::uint8_t> bytes) {
  const nlohmann::json header = {{"name", slot.name}, {"description", slot.description}};
  std::string contents = header.dump() + "\n";
  contents += AsText(bytes);
  WriteFileAtomically(path, contents);
}

}  // namespace

CloudSaves::CloudSaves()
    : folder(GetService<ApplicationFacts>().persistentDataFolder / "CloudSaves") {
}

void CloudSaves::SignIn(std::function<void(bool)> onComplete) {
  signedIn_ = !failing.contains(CloudSaveStep::SignIn);
  QueueCallback(std::move(onComplete), signedIn_);
}

void CloudSaves::Open(const std::string& name,
                      std::function<void(CloudSaveStatus, const CloudSaveSlot&)> onComplete) {
  CloudSaveSlot slot = {name, ""};
  const CloudSaveStatus status = Try(CloudSaveStep::Open, [&] {
    // A slot without a file is new, which is no error.
    if (const std::optional<SlotFile> file = FindSlotFile(GetPath(name))) {
      slot = file->slot;
    }
  });
  QueueCallback(std::move(onComplete), status, slot);
}

void CloudSaves::Read(const CloudSaveSlot& slot,
                      std::function<void(CloudSaveStatus, const Bytes&)> onComplete) {
  Bytes bytes;
  const CloudSaveStatus status = Try(CloudSaveStep::Read, [&] {
    // A slot without a file is new, which is no error.
    if (std::optional<SlotFile> file = FindSlotFile(GetPath(slot.name))) {
      bytes = std::move(file->bytes);
    }
  });
  QueueCallback(std::move(onComplete), status, std::move(bytes));
}

void CloudSaves::Commit(const CloudSaveSlot& slot, const std::string& description,
                        std::span<const std::uint8_t> bytes,
                        std::function<void(CloudSaveStatus)> onComplete) {
  // Only check whether saving is possible. WriteInBackground writes the file.
  const CloudSaveStatus status = Try(CloudSaveStep::Commit, [] {});
  if (status != CloudSaveStatus::Success) {
    QueueCallback(std::move(onComplete), status);
    return;
  }
  const auto pendingCommit = std::make_shared<PendingCommit>();
  latestCommit_ = pendingCommit;
  // Add the callback before the file is written, so that all callbacks run in the order of their
  // requests.
  waitingCallbacks_->push_back([pendingCommit, onComplete = std::move(onComplete)] {
    // Call this even if there is no callback, because it logs the error.
    const CloudSaveStatus finalStatus = pendingCommit->WaitForStatus();
    if (onComplete) {
      onComplete(finalStatus);
    }
  });
  WriteInBackground(pendingCommit, {slot.name, description}, Bytes(bytes.begin(), bytes.end()));
}

void CloudSaves::WriteInBackground(const std::shared_ptr<PendingCommit>& pendingCommit,
                                   const CloudSaveSlot& slot, Bytes bytes) {
  PlatformQueue& queue = GetService<PlatformQueue>();
  const PlatformQueue::Place place = queue.Reserve();
  GetService<ThreadPool>().Post([&queue, place, waitingCallbacks = waitingCallbacks_, pendingCommit,
                                 path = GetPath(slot.name), slot,
                                 bytes = std::move(bytes)]() mutable {
    pendingCommit->Run(path, slot, bytes);
    // Each call in the queue runs the first callback, so this may be the callback of another
    // request.
    //
    // Move `waitingCallbacks` instead of copying it. Otherwise this thread could be the last to
    // hold the callbacks, which must be destroyed on the main thread.
    queue.PostAt(place, [waitingCallbacks = std::move(waitingCallbacks)] {
      RunFirstCallback(*waitingCallbacks);
    });
  });
}

void CloudSaves::PendingCommit::Run(const std::filesystem::path& path, const CloudSaveSlot& slot,
                                    const Bytes& bytes) {
  try {
    WriteSlotFile(path, slot, bytes);
  } catch (const std::exception& error) {
    errorText = error.what();
  }
  isDone = true;
}

CloudSaveStatus CloudSaves::PendingCommit::WaitForStatus() const {
  if (!isDone) {
    GetService<ThreadPool>().WaitUntilIdle();
  }
  if (errorText.empty()) {
    return CloudSaveStatus::Success;
  }
  GetService<Logger>().Log(LogType::Warning, "CloudSaves", errorText);
  return CloudSaveStatus::Failed;
}

void CloudSaves::List(
    std::function<void(CloudSaveStatus, const std::vector<CloudSaveSlot>&)> onComplete) {
  std::vector<CloudSaveSlot> slots;
  const CloudSaveStatus status = Try(CloudSaveStep::List, [&] {
    for (const std::filesystem::path& path : ListSlotFiles(folder)) {
      slots.push_back(ReadSlotFile(path).slot);
    }
  });
  QueueCallback(std::move(onComplete), status, std::move(slots));
}

void CloudSaves::Delete(const CloudSaveSlot& slot,
                        std::function<void(CloudSaveStatus)> onComplete) {
  const CloudSaveStatus status =
      Try(CloudSaveStep::Delete, [&] { DeleteFile(GetPath(slot.name)); });
  QueueCallback(std::move(onComplete), status);
}

bool CloudSaves::RunFirstCallback(WaitingCallbacks& waitingCallbacks) {
  if (waitingCallbacks.empty()) {
    return false;
  }
  const std::function<void()> callback = std::move(waitingCallbacks.front());
  waitingCallbacks.pop_front();
  CatchAndLog(nullptr, callback);
  return true;
}

template <typename... Results>
void CloudSaves::QueueCallback(std::function<void(Results...)> onComplete,
                               std::decay_t<Results>... results) {
  if (onComplete) {
    waitingCallbacks_->push_back([onComplete = std::move(onComplete),
                                  ... results = std::move(results)] { onComplete(results...); });
    GetService<PlatformQueue>().Post(
        [waitingCallbacks = waitingCallbacks_] { RunFirstCallback(*waitingCallbacks); });
  }
}

// Runs `work` and returns whether it has succeeded. Logs file errors, because the returned status
// does not describe them.
template <typename Work>
CloudSaveStatus CloudSaves::Try(CloudSaveStep step, Work&& work) const {
  if (!signedIn_) {
    return CloudSaveStatus::NotSignedIn;
  }
  if (failing.contains(step)) {
    return CloudSaveStatus::Failed;  // A test simulates an error.
  }
  // Finish writing first, because `work` may need the file.
  if (latestCommit_ != nullptr && !latestCommit_->isDone) {
    GetService<ThreadPool>().WaitUntilIdle();
  }
  try {
    work();
    return CloudSaveStatus::Success;
  } catch (const std::exception& error) {
    GetService<Logger>().Log(LogType::Warning, "CloudSaves", error.what());
    return CloudSaveStatus::Failed;
  }
}

std::filesystem::path CloudSaves::GetPath(const std::string& name) const {
  return folder / (EscapeUrl(name) + extension);
}

}  // namespace engine
