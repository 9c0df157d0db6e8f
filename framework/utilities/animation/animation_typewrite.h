#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace Brumbold {

// Reveals a text character by character, at most one per update.
class AnimationTypewrite {
 public:
  enum class State { Stop = 0, Play = 1 };

  // `letterPause` is the pause between two characters, in seconds. If it is negative, the whole
  // text appears immediately.
  AnimationTypewrite(std::string text, float letterPause);

  // The part of the text that has been revealed.
  std::string_view GetText() const { return std::string_view(fullText_).substr(0, revealed_); }
  const std::string& GetFullText() const { return fullText_; }
  bool IsComplete() const { return revealed_ == fullText_.size(); }
  State GetState() const { return state_; }
  // The total playing time in seconds. Rewinding does not reset it.
  float GetTotalDuration() const { return totalAnimationTime_; }

  void Play() { state_ = State::Play; }
  void Stop() { state_ = State::Stop; }
  void Rewind();
  // Starts again from the beginning, with a new text if one is given.
  void Restart(std::optional<std::string> text = std::nullopt);

  void Update(float dT);

 private:
  std::string fullText_;
  // The number of revealed bytes of the UTF-8 text. Never splits a character.
  std::size_t revealed_ = 0;
  State state_ = State::Stop;
  float characterPause_;
  float animationTime_ = 0;
  float totalAnimationTime_ = 0;
};

}  // namespace Brumbold
