#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/type/value_storage.h"

namespace Brumbold {

// A row of bits of any width, stored with the lowest bit of the first byte first.
class BitField {
 public:
  static constexpr int bitsInByte = 8;

  BitField() = default;
  explicit BitField(int totalBitsAmount);
  static BitField FromInt(std::int32_t value);

  // An index outside the width is an argument-out-of-range error.
  bool operator[](int bitIndex) const;
  void Set(int bitIndex, bool value);

  // An invalid-operation error when the field is wider than 32 bits.
  std::int32_t ToInt() const;

  int MaxBits() const { return maxBits_; }

  bool operator==(const BitField&) const = default;

  // From the highest bit to the lowest, in whole bytes.
  std::string ToString() const;

 private:
  friend struct std::hash<BitField>;

  void CheckIndex(int bitIndex) const;

  int maxBits_ = 0;
  std::vector<std::uint8_t> bytesArray_;
};

}  // namespace Brumbold

template <>
struct std::hash<Brumbold::BitField> {
  std::size_t operator()(const Brumbold::BitField& bitField) const;
};

// As text: one digit for each bit of the width, the highest first.
template <>
struct engine::ValueTraits<Brumbold::BitField> {
  static Json Write(const Brumbold::BitField& value, JsonContext& context);
  static void Read(Brumbold::BitField& value, const Json& json, JsonContext& context);
};
