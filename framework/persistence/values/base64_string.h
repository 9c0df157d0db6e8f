#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/text/encoding.h"

namespace Brumbold {

// A text that is known to be Base64.
class Base64String {
 public:
  // The text is taken as it is; ToBytes finds out whether it is well formed.
  static Base64String FromString(std::string text) { return Base64String(std::move(text)); }
  static Base64String FromBytes(std::span<const std::uint8_t> bytes) {
    return Base64String(engine::EncodeBase64(bytes));
  }

  const std::string& ToString() const { return text_; }
  // A format error when the text is malformed.
  std::vector<std::uint8_t> ToBytes() const { return engine::DecodeBase64(text_); }

 private:
  explicit Base64String(std::string text) : text_(std::move(text)) {}

  std::string text_;
};

}  // namespace Brumbold
