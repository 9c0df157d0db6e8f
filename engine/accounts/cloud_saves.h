#pragma once

#include <atomic>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

enum class CloudSaveStatus { Success, NotSignedIn, Failed };

enum class CloudSaveStep { SignIn, Open, Read, Commit, List, Delete };

struct CloudSaveSlot {
  std::string name;
  // The description from the latest commit; empty if nothing has been committed yet.
  std::string description;
};

// Keeps saved games in local files, one for each slot. Used instead of an online service with cloud
// saves. Get it with GetService<CloudSaves>(), only on the main thread.
//
// Everything except SignIn fails until the player has signed in. Each callback runs once, in a
// later frame.
class CloudSaves {
 public:
  using Bytes = std::vector<std::uint8_t>;

  // Keeps the files in the folder "CloudSaves" of the persistent data folder.
  CloudSaves();

  std::filesystem::path folder;
  // The operations, such as Read or Commit, that always fail. Tests use this to check how the game
  // handles errors.
  std::set<CloudSaveStep> failing;

  void SignIn(std::function<void(bool succeeded)> onComplete);
  // Succeeds even if the slot does not exist yet, because Commit will create it.
  void Open(const std::string& name,
            std::function<void(CloudSaveStatus, const CloudSaveSlot&)> onComplete);
  // Passes no bytes to the callback if nothing has been committed to the slot yet.
  void Read(const CloudSaveSlot& slot,
            std::function<void(CloudSaveStatus, const Bytes&)> onComplete);
  void Commit(const CloudSaveSlot& slot, const std::string& description,
              std::span<const std::uint8_t> bytes, std::function<void(CloudSaveStatus)> onComplete);
  void List(std::function<void(CloudSaveStatus, const std::vector<CloudSaveSlot>&)> onComplete);
  void Delete(const CloudSaveSlot& slot, std::function<void(CloudSaveStatus)> onComplete = {});

  // Runs the next waiting callback now instead of in a later frame. Use this when the application
  // quits, because no more frames will run. Returns false if no callback is waiting.
  bool RunNextCallback() { return RunFirstCallback(*waitingCallbacks_); }

 private:
  // A call of Commit. The main thread shares it with the thread that writes the file.
  struct PendingCommit {
    // Writes the slot's file. Called on another thread.
    void Run(const std::filesystem::path& path, const CloudSaveSlot& slot, const Bytes& bytes);
    // Waits until the file is written, then returns whether this has succeeded. Logs the error if
    // it has failed.
    CloudSaveStatus WaitForStatus() const;

    std::atomic<bool> isDone = false;
    std::string errorText;
  };

  template <typename Work>
  CloudSaveStatus Try(CloudSaveStep step, Work&& work) const;
  std::filesystem::path GetPath(const std::string& name) const;

  using WaitingCallbacks = std::deque<std::function<void()>>;

  // Writes the slot's file on another thread, and then runs the next waiting callback on the main
  // thread.
  void WriteInBackground(const std::shared_ptr<PendingCommit>& pendingCommit,
                         const CloudSaveSlot& slot, Bytes bytes);
  static bool RunFirstCallback(WaitingCallbacks& waitingCallbacks);
  template <typename... Results>
  void QueueCallback(std::function<void(Results...)> onComplete, std::decay_t<Results>... results);

  bool signedIn_ = false;
  // The latest call of Commit; nullptr if there was none.
  std::shared_ptr<const PendingCommit> latestCommit_;
  // The callbacks that have not run yet, oldest request first. Shared with the PlatformQueue, which
  // may run them after this service has been destroyed.
  std::shared_ptr<WaitingCallbacks> waitingCallbacks_ = std::make_shared<WaitingCallbacks>();
};

}  // namespace engine
