#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/text/encoding.h"

namespace Brumbold {

// A string in Base64 encoding.
class Base64String {
 public:
  // Accepts any text. If it isn't valid Base64, ToBytes throws.
  static Base64String FromString(std::string text) { return Base64String(std::move(text)); }
  static Base64String FromBytes(std::span<const std::uint8_t> bytes) {
    return Base64String(engine::EncodeBase64(bytes));
  }

  const std::string& ToString() const { return text_; }
  // Throws FormatError if the text is malformed.
  std::vector<std::uint8_t> ToBytes() const { return engine::DecodeBase64(text_); }

 private:
  explicit Base64String(std::string text) : text_(std::move(text)) {}

  std::string text_;
};

}  // namespace Brumbold
