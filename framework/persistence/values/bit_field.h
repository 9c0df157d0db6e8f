#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/type/value_storage.h"

namespace Brumbold {

// An array of bits. Bit 0 is the lowest bit of the first byte.
class BitField {
 public:
  static constexpr int bitsInByte = 8;

  BitField() = default;
  explicit BitField(int totalBitsAmount);
  static BitField FromInt(std::int32_t value);

  // operator[] and Set throw ArgumentOutOfRangeError if there is no bit with this index.
  bool operator[](int bitIndex) const;
  void Set(int bitIndex, bool value);

  // Throws InvalidOperationError if the field has more than 32 bits.
  std::int32_t ToInt() const;

  int MaxBits() const { return maxBits_; }

  bool operator==(const BitField&) const = default;

  // Returns binary digits, the highest bit first, padded with zeros to whole bytes.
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

// In JSON, a BitField is a string with one digit per bit, the highest bit first.
template <>
struct engine::ValueTraits<Brumbold::BitField> {
  static Json Write(const Brumbold::BitField& value, JsonContext& context);
  static void Read(Brumbold::BitField& value, const Json& json, JsonContext& context);
};
