/*
 * Stores bits in bytes, lowest bit first, and converts them to and from integers, binary text and
 * JSON. Indexed access goes through CheckIndex and then uses ByteOf and MaskOf to find the bit.
 * Set refuses indexes beyond the size, so the spare bits of the last byte stay zero; comparison,
 * hashing and ToInt use whole bytes and rely on this.
 */
#include "framework/persistence/values/bit_field.h"

#include <algorithm>
#include <bitset>

#include "engine/base/errors.h"
#include "engine/text/text.h"
#include "engine/type/type.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

namespace {

constexpr int bitsInInt = 32;

std::size_t ByteOf(int bitIndex) {
  return static_cast<std::size_t>(bitIndex / BitField::bitsInByte);
}
// Bit 10 is in byte 10 / 8 = 1 with the mask 1 << 2 = 4. The index must be checked first, because
// a negative one would give a negative shift.
int MaskOf(int bitIndex) {
  return 1 << (bitIndex % BitField::bitsInByte);
}

}  // namespace

// Rounds up to whole bytes: 8 bits need ByteOf(7) + 1 = 1 byte, 9 bits need ByteOf(8) + 1 = 2. A
// size of zero or less gives no bytes and no valid index.
BitField::BitField(int totalBitsAmount)
    : maxBits_(totalBitsAmount),
      bytesArray_(totalBitsAmount > 0 ? ByteOf(totalBitsAmount - 1) + 1 : 0) {
}

BitField BitField::FromInt(std::int32_t value) {
  BitField field(bitsInInt);
  // The first byte contains the lowest bits.
  for (std::size_t index = 0; index < field.bytesArray_.size(); ++index) {
    // The cast to unsigned makes the shift fill with zeros. The cast to a byte then keeps the
    // lowest 8 bits: 258 is stored as 2, 1, 0, 0.
    field.bytesArray_[index] =
        static_cast<std::uint8_t>(static_cast<std::uint32_t>(value) >> (bitsInByte * index));
  }
  return field;
}

bool BitField::operator[](int bitIndex) const {
  CheckIndex(bitIndex);
  return (bytesArray_[ByteOf(bitIndex)] & MaskOf(bitIndex)) != 0;
}

void BitField::Set(int bitIndex, bool value) {
  CheckIndex(bitIndex);
  const int mask = MaskOf(bitIndex);
  std::uint8_t& byte = bytesArray_[ByteOf(bitIndex)];
  byte = static_cast<std::uint8_t>(value ? byte | mask : byte & ~mask);
}

std::int32_t BitField::ToInt() const {
  if (maxBits_ > bitsInInt) {
    throw engine::InvalidOperationError(
        "By doing this you will lose the precision! Int is 32bit, and your bitfield mask is: " +
        std::to_string(maxBits_));
  }
  // The first byte contains the lowest bits.
  std::uint32_t value = 0;
  for (std::size_t index = 0; index < bytesArray_.size(); ++index) {
    value |= std::uint32_t{bytesArray_[index]} << (bitsInByte * index);
  }
  return static_cast<std::int32_t>(value);
}

// Starts with the last byte, because it contains the highest bits. A field of 10 bits gives 16
// digits here, but 10 in JSON.
std::string BitField::ToString() const {
  std::string text;
  for (auto byte = bytesArray_.rbegin(); byte != bytesArray_.rend(); ++byte) {
    text += std::bitset<bitsInByte>(*byte).to_string();
  }
  return text;
}

// Compares with the number of bits, not of bytes: a field of 10 bits has two bytes, but refuses
// bits 10 to 15.
void BitField::CheckIndex(int bitIndex) const {
  if (bitIndex < 0 || bitIndex >= maxBits_) {
    throw engine::ArgumentOutOfRangeError(
        "The bit [" + std::to_string(bitIndex) +
        "] is out of range. Max bit: " + std::to_string(maxBits_));
  }
}

}  // namespace Brumbold

std::size_t std::hash<Brumbold::BitField>::operator()(const Brumbold::BitField& bitField) const {
  const std::size_t bytes = std::hash<std::string_view>()(engine::AsText(bitField.bytesArray_));
  // Equality also compares the size, so fields of 5 and 8 zero bits differ although their bytes
  // are the same. Mixing in the size helps to tell them apart.
  return bytes ^ static_cast<std::size_t>(bitField.maxBits_);
}

engine::Json engine::ValueTraits<Brumbold::BitField>::Write(const Brumbold::BitField& value,
                                                            JsonContext& /*context*/) {
  std::string digits;
  // Leading zeros are kept, because Read takes the size of the field from the number of digits.
  for (int index = value.MaxBits() - 1; index >= 0; --index) {
    digits += value[index] ? '1' : '0';
  }
  return digits;
}

void engine::ValueTraits<Brumbold::BitField>::Read(Brumbold::BitField& value, const Json& json,
                                                   JsonContext& context) {
  const auto digits = ReadValue<std::string>(json, context);
  if (digits.find_first_not_of("01") != std::string::npos) {
    throw FormatError("A bit field must only contain the digits 0 and 1.");
  }
  // "0101" gives a field of 4 bits in which bits 0 and 2 are set. An empty string gives a field
  // without bits.
  Brumbold::BitField read(static_cast<int>(digits.size()));
  for (std::size_t index = 0; index < digits.size(); ++index) {
    // The first digit is the highest bit.
    const std::size_t bitIndex = digits.size() - 1 - index;
    read.Set(static_cast<int>(bitIndex), digits[index] == '1');
  }
  // Assigned only at the end, so that malformed input leaves the old value unchanged.
  value = read;
}
