#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace Brumbold {

// Reveals a text one character after the other, at most one in each update.
class AnimationTypewrite {
 public:
  enum class State { Stop = 0, Play = 1 };

  // The pause is the seconds for each character; a negative one reveals the whole text at once.
  AnimationTypewrite(std::string text, float letterPause);

  // What is revealed so far.
  std::string_view GetText() const { return std::string_view(fullText_).substr(0, revealed_); }
  const std::string& GetFullText() const { return fullText_; }
  bool IsComplete() const { return revealed_ == fullText_.size(); }
  State GetState() const { return state_; }
  // Seconds spent playing, rewinds included.
  float GetTotalDuration() const { return totalAnimationTime_; }

  void Play() { state_ = State::Play; }
  void Stop() { state_ = State::Stop; }
  void Rewind();
  // Rewinds and plays, with another text if one is given.
  void Restart(std::optional<std::string> text = std::nullopt);

  void Update(float dT);

 private:
  std::string fullText_;
  // In bytes, always at the end of a character.
  std::size_t revealed_ = 0;
  State state_ = State::Stop;
  float characterPause_;
  float animationTime_ = 0;
  float totalAnimationTime_ = 0;
};

}  // namespace Brumbold
