#pragma once

#include <string>

namespace Game {

// A service that asks the player to rate the game in the store. Only for the main thread.
class RatePrompt {
 public:
  struct Texts {
    std::string title;
    std::string message;
    std::string rate;
    std::string postpone;
    // The text of the button to reject the request. Empty if there is no such button.
    std::string reject;
  };

  // Call this before the first use.
  void Configure(std::string storeLink, Texts texts) {
    storeLink_ = std::move(storeLink);
    texts_ = std::move(texts);
  }
  const std::string& GetStoreLink() const { return storeLink_; }
  const Texts& GetTexts() const { return texts_; }

  // Shows a screen which says that this platform has no store to rate the game in.
  void ForceShow();

 private:
  std::string storeLink_;
  Texts texts_;
};

}  // namespace Game
