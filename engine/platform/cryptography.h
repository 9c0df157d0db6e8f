#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// Use MD5 only for checksums and for the names of cached files, because it isn't secure.
std::array<std::uint8_t, 16> ComputeMd5(std::span<const std::uint8_t> bytes);

// Returns bytes from the system's secure random number generator.
std::vector<std::uint8_t> GetRandomBytes(std::size_t count);

// The functions below encrypt with AES. Keys have 16, 24 or 32 bytes; wrong sizes throw an
// ArgumentError. Data that can't be decrypted throws a FormatError.

struct AesGcmParameters {
  std::span<const std::uint8_t> key;
  // Any size except 0. Never encrypt twice with the same nonce and the same key.
  std::span<const std::uint8_t> nonce;
  // Additional data that the authentication tag protects, but that isn't part of the message.
  std::span<const std::uint8_t> associatedData = {};
  // 4 to 16 bytes.
  std::size_t tagSize = 16;
};

// EncryptAesGcm puts an authentication tag after the encrypted message. DecryptAesGcm checks it.
std::vector<std::uint8_t> EncryptAesGcm(const AesGcmParameters& parameters,
                                        std::span<const std::uint8_t> message);
std::vector<std::uint8_t> DecryptAesGcm(const AesGcmParameters& parameters,
                                        std::span<const std::uint8_t> encrypted);

// Cipher-block chaining with PKCS #7 padding; the initialisation vector has 16 bytes.
std::vector<std::uint8_t> EncryptAesCbc(std::span<const std::uint8_t> key,
                                        std::span<const std::uint8_t> initialisationVector,
                                        std::span<const std::uint8_t> message);
std::vector<std::uint8_t> DecryptAesCbc(std::span<const std::uint8_t> key,
                                        std::span<const std::uint8_t> initialisationVector,
                                        std::span<const std::uint8_t> encrypted);

}  // namespace engine
