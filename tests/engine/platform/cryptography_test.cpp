/*
 * Checks the MD5, AES-GCM, AES-CBC and random functions against known results and against the
 * errors they must raise. Known inputs pass through DecodeHex, the function and EncodeHex, so that
 * a failure shows readable text. Encrypted data that is damaged, cut or used with the wrong key
 * must give FormatError, while keys, nonces, vectors or tag sizes that can't be used at all must
 * give ArgumentError. The handwritten AES-GCM tests share one key and one nonce.
 */
#include "engine/platform/cryptography.h"

#include <gtest/gtest.h>

#include <array>

#include "engine/base/errors.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"

namespace engine {
namespace CryptographyTests {

TEST(Cryptography, ComputesMd5Hashes) {
  EXPECT_EQ(EncodeHex(ComputeMd5({})), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(EncodeHex(ComputeMd5(AsBytes("abc"))), "900150983cd24fb0d6963f7d28e17f72");
}

// Published test vectors for 256-bit keys: one with the usual nonce of 12 bytes, one with 60 bytes.
const struct GcmVector {
  // All fields are hexadecimal text. The encrypted text is the ciphertext followed by the tag of
  // 16 bytes: the 16 message bytes of the first vector become 32 bytes, the 60 bytes of the second
  // one 76.
  const char* key;
  const char* nonce;
  const char* associatedData;
  const char* message;
  const char* encrypted;
} gcmVectors[] = {{"0000000000000000000000000000000000000000000000000000000000000000",
                   "000000000000000000000000", "", "00000000000000000000000000000000",
                   "cea7403d4d606b6e074ec5d3baf39d18d0d1c8a799996bf0265b98b5d48ab919"},
                  {"feffe9928665731c6d6a8f9467308308feffe9928665731c6d6a8f9467308308",
                   "9313225df88406e555909c5aff5269aa6a7a9538534f7da1e4c303d2a318a728"
                   "c3c0c95156809539fcf0e2429a6b525416aedbf5a0de6a57a637b39b",
                   "feedfacedeadbeeffeedfacedeadbeefabaddad2",
                   "d9313225f88406e5a55909c5aff5269a86a7a9531534f7da2e4c303d8a318a72"
                   "1c3c0c95956809532fcf0e2449a6b525b16aedf5aa0de657ba637b39",
                   "5a8def2f0c9e53f1f75d7853659e2a20eeb2b22aafde6419a058ab4f6f746bf4"
                   "0fc0c3b780f244452da3ebf1c5d82cdea2418997200ef82e44ae7e3f"
                   "a44a8266ee1c8eb0c8b5d4cf5ae9f19a"}};

TEST(Cryptography, AesGcmMatchesPublishedVectors) {
  for (const GcmVector& vector : gcmVectors) {
    // Named variables keep the decoded bytes alive for both calls below.
    const auto key = DecodeHex(vector.key);
    const auto nonce = DecodeHex(vector.nonce);
    const auto associatedData = DecodeHex(vector.associatedData);
    const AesGcmParameters parameters = {key, nonce, associatedData};
    EXPECT_EQ(EncodeHex(EncryptAesGcm(parameters, DecodeHex(vector.message))), vector.encrypted);
    EXPECT_EQ(EncodeHex(DecryptAesGcm(parameters, DecodeHex(vector.encrypted))), vector.message);
  }
}

// The bytes after the first one are zero. The first byte alone makes this key differ from otherKey
// below.
constexpr std::array<std::uint8_t, 32> gcmKey = {1};
constexpr std::array<std::uint8_t, 16> gcmNonce = {3};

TEST(Cryptography, AesGcmRejectsTamperedData) {
  const AesGcmParameters parameters = {gcmKey, gcmNonce, AsBytes("head")};
  const std::vector<std::uint8_t> encrypted = EncryptAesGcm(parameters, AsBytes("message"));
  // Covers the ciphertext and the tag: 7 bytes of message and 16 of tag make 23 positions.
  for (std::size_t index = 0; index < encrypted.size(); ++index) {
    std::vector<std::uint8_t> changed = encrypted;
    // Flipping a bit changes the byte whatever its value is. A fixed value could happen to be the
    // one already there.
    changed[index] ^= 1;
    EXPECT_THROW(DecryptAesGcm(parameters, changed), FormatError) << index;
  }

  // The unchanged data with another key, with other associated data, and shorter than a tag.
  constexpr std::array<std::uint8_t, 32> otherKey = {2};
  EXPECT_THROW(DecryptAesGcm({otherKey, gcmNonce, AsBytes("head")}, encrypted), FormatError);
  EXPECT_THROW(DecryptAesGcm({gcmKey, gcmNonce, AsBytes("tail")}, encrypted), FormatError);
  // With 15 bytes there isn't even room for the tag, so the length must be checked before the tag
  // is split off.
  const auto shorterThanTag = std::span(encrypted).first(parameters.tagSize - 1);
  EXPECT_THROW(DecryptAesGcm(parameters, shorterThanTag), FormatError);
}

TEST(Cryptography, AesGcmAcceptsAnEmptyMessage) {
  const AesGcmParameters parameters = {gcmKey, gcmNonce};
  // Encrypting nothing still yields a tag. Data of exactly that length is therefore valid, unlike
  // the data one byte shorter in the test above.
  EXPECT_TRUE(DecryptAesGcm(parameters, EncryptAesGcm(parameters, {})).empty());
}

TEST(Cryptography, AesGcmRejectsInvalidParameters) {
  // The data is longer than a tag, so its length can't be what the calls below complain about.
  const auto data = AsBytes("long enough for an authentication tag");
  // AES has keys of 16, 24 or 32 bytes, so 31 bytes fit none of them.
  const auto incompleteKey = std::span(gcmKey).first(31);
  EXPECT_THROW(DecryptAesGcm({.key = incompleteKey, .nonce = gcmNonce}, data), ArgumentError);
  EXPECT_THROW(DecryptAesGcm({.key = gcmKey, .nonce = {}}, data), ArgumentError);
  EXPECT_THROW(DecryptAesGcm({.key = gcmKey, .nonce = gcmNonce, .tagSize = 0}, data),
               ArgumentError);
  // The nonce has an upper limit as well: the 60 bytes of the published vector are accepted,
  // 100000 are not.
  const std::vector<std::uint8_t> hugeNonce(100000);
  EXPECT_THROW(EncryptAesGcm({.key = gcmKey, .nonce = hugeNonce}, data), ArgumentError);
}

TEST(Cryptography, AesCbcEncryptsAndDecryptsPaddedBlocks) {
  // The first block of a published test vector.
  const auto key = DecodeHex("2b7e151628aed2a6abf7158809cf4f3c");
  const auto initialisationVector = DecodeHex("000102030405060708090a0b0c0d0e0f");
  const auto message = DecodeHex("6bc1bee22e409f96e93d7e117393172a");
  const std::string encryptedMessage = "7649abac8119b246cee98e9b12e9197d";

  const std::vector<std::uint8_t> encrypted = EncryptAesCbc(key, initialisationVector, message);
  EXPECT_EQ(encrypted.size(), 32u) << "A full block must be followed by a whole block of padding.";
  // Only the first 16 bytes are compared, because the published block says nothing about the
  // padding that follows it.
  EXPECT_TRUE(EncodeHex(encrypted).starts_with(encryptedMessage)) << EncodeHex(encrypted);
  EXPECT_EQ(DecryptAesCbc(key, initialisationVector, encrypted), message);
}

TEST(Cryptography, AesCbcRejectsIncompleteData) {
  constexpr std::array<std::uint8_t, 16> key = {1};
  constexpr std::array<std::uint8_t, 16> initialisationVector = {2};
  const std::vector<std::uint8_t> encrypted =
      EncryptAesCbc(key, initialisationVector, AsBytes("exactly 16 bytes"));
  ASSERT_EQ(encrypted.size(), 32u) << "The message must be followed by a whole block of padding.";
  // What remains is a whole block that decrypts to the message alone. Its end is no valid padding,
  // and only this tells that something is missing.
  const auto withoutPadding = std::span(encrypted).first(16);
  EXPECT_THROW(DecryptAesCbc(key, initialisationVector, withoutPadding), FormatError);
  // 31 bytes are no multiple of the block size of 16.
  const auto withIncompleteBlock = std::span(encrypted).first(31);
  EXPECT_THROW(DecryptAesCbc(key, initialisationVector, withIncompleteBlock), FormatError);
  // Padding makes even the shortest result one block long, so empty data can't come from
  // EncryptAesCbc.
  EXPECT_THROW(DecryptAesCbc(key, initialisationVector, {}), FormatError);
}

TEST(Cryptography, AesCbcRejectsInvalidSizesOfKeyAndVector) {
  constexpr std::array<std::uint8_t, 16> key = {};
  constexpr std::array<std::uint8_t, 16> initialisationVector = {};
  // The vector must be exactly one block of 16 bytes long.
  EXPECT_THROW(EncryptAesCbc(key, std::span(initialisationVector).first(15), AsBytes("message")),
               ArgumentError);
  EXPECT_THROW(EncryptAesCbc({}, initialisationVector, AsBytes("message")), ArgumentError);
}

TEST(Cryptography, RandomBytesDiffer) {
  EXPECT_EQ(GetRandomBytes(16).size(), 16u);
  // Two equal results of 16 random bytes are practically impossible, so a failure here means that
  // the generator repeats itself.
  EXPECT_NE(GetRandomBytes(16), GetRandomBytes(16));
}

}  // namespace CryptographyTests
}  // namespace engine
