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
  // As the last commit gave it; empty for a slot that holds nothing yet.
  std::string description;
};

// The player's saved games as a games service keeps them, one file per slot. A service; main thread
// only.
//
// Each call does its work at once, a commit in the background, and answers once, with a later
// frame. All but the sign-in fail until the player is signed in. There is only one copy of a slot,
// so it is always the newest.
class CloudSaves {
 public:
  using Bytes = std::vector<std::uint8_t>;

  // "CloudSaves" in the persistent data folder.
  CloudSaves();

  std::filesystem::path folder;
  // The steps that the service shall refuse.
  std::set<CloudSaveStep> failing;

  void SignIn(std::function<void(bool succeeded)> onComplete);
  // A slot need not exist to be opened.
  void Open(const std::string& name,
            std::function<void(CloudSaveStatus, const CloudSaveSlot&)> onComplete);
  // Gives no bytes for a slot that holds nothing.
  void Read(const CloudSaveSlot& slot,
            std::function<void(CloudSaveStatus, const Bytes&)> onComplete);
  void Commit(const CloudSaveSlot& slot, const std::string& description,
              std::span<const std::uint8_t> bytes, std::function<void(CloudSaveStatus)> onComplete);
  void List(std::function<void(CloudSaveStatus, const std::vector<CloudSaveSlot>&)> onComplete);
  void Delete(const CloudSaveSlot& slot, std::function<void(CloudSaveStatus)> onComplete = {});

  // Gives the next answer at once, for an application that ends and runs no further frame. False
  // when none is due.
  bool AnswerNow() { return AnswerFirst(*answers_); }

 private:
  // Shared with the thread that does it.
  struct Writing {
    // Waits until it is done.
    CloudSaveStatus GetStatus() const;

    std::atomic<bool> isDone = false;
    std::string problem;
  };

  template <typename Work>
  CloudSaveStatus Try(CloudSaveStep step, Work&& work) const;
  std::filesystem::path GetPath(const std::string& name) const;

  using Answers = std::deque<std::function<void()>>;

  static bool AnswerFirst(Answers& answers);
  template <typename... Results>
  void Answer(std::function<void(Results...)> onComplete, std::decay_t<Results>... results);

  bool signedIn_ = false;
  // Of the last commit, if there was one.
  std::shared_ptr<const Writing> writing_;
  // In the order of the calls. Frames that give them may outlast this service.
  std::shared_ptr<Answers> answers_ = std::make_shared<Answers>();
};

}  // namespace engine
