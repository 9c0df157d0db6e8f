#include "framework/utilities/animation/animation_typewrite.h"

#include <utility>

#include "framework/base/text_extensions.h"

namespace Brumbold {

AnimationTypewrite::AnimationTypewrite(std::string text, float letterPause)
    : fullText_(std::move(text)), characterPause_(letterPause) {
  Rewind();
  // The first time, the text starts with a pause. After a rewind, it starts without one.
  animationTime_ = 0;
}

void AnimationTypewrite::Rewind() {
  state_ = State::Stop;
  animationTime_ = characterPause_;
  revealed_ = characterPause_ < 0 ? fullText_.size() : 0;
}

void AnimationTypewrite::Restart(std::optional<std::string> text) {
  if (text) {
    fullText_ = std::move(*text);
  }
  Rewind();
  Play();
}

void AnimationTypewrite::Update(float dT) {
  if (IsComplete() || state_ != State::Play) {
    return;
  }
  // Reveal only one character per update, even if a long frame has lasted for several pauses.
  if (animationTime_ > characterPause_) {
    animationTime_ -= characterPause_;
    revealed_ += ExtensionMethods::CharacterAt(fullText_, revealed_).size();
  }
  animationTime_ += dT;
  totalAnimationTime_ += dT;
}

}  // namespace Brumbold
