#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/text/encoding.h"
#include "engine/text/text.h"

namespace Brumbold {

// Encrypts and decrypts messages with AES-GCM. An encrypted message consists of a payload that
// anyone can read, the nonce, the ciphertext and the tag.
class AesGcmHelper {
 public:
  using Bytes = std::vector<std::uint8_t>;

  // Sizes in bits.
  explicit AesGcmHelper(std::size_t keySize = 256, std::size_t macSize = 128,
                        std::size_t nonceSize = 128)
      : keySize_(keySize), macSize_(macSize), nonceSize_(nonceSize) {}

  const Bytes& GetKey() const { return key_; }
  // Throws ArgumentError if the key has the wrong size.
  void SetKey(Bytes key);
  void SetRandomKey();

  const Bytes& GetMessage() const { return message_; }
  void SetMessage(Bytes message) { message_ = std::move(message); }

  // If the nonce is empty, Encrypt generates a new one for each message, and Decrypt reads it from
  // the message. Set the nonce to decrypt a message that doesn't contain it.
  const Bytes& GetNonce() const { return nonce_; }
  void SetNonce(Bytes nonce) { nonce_ = std::move(nonce); }

  // The length of the readable payload in a message that is to be decrypted.
  std::size_t GetNonSecretPayloadLength() const { return nonSecretPayloadLength_; }
  void SetNonSecretPayloadLength(std::size_t length) { nonSecretPayloadLength_ = length; }

  std::string GetHexKey() const { return engine::EncodeHex(key_); }
  void SetHexKey(std::string_view text) { SetKey(engine::DecodeHex(text)); }
  std::string GetHexMessage() const { return engine::EncodeHex(message_); }
  void SetHexMessage(std::string_view text) { SetMessage(engine::DecodeHex(text)); }
  std::string GetHexNonce() const { return engine::EncodeHex(nonce_); }
  void SetHexNonce(std::string_view text) { SetNonce(engine::DecodeHex(text)); }

  std::string GetBase64Key() const { return engine::EncodeBase64(key_); }
  void SetBase64Key(std::string_view text) { SetKey(engine::DecodeBase64(text)); }
  std::string GetBase64Message() const { return engine::EncodeBase64(message_); }
  void SetBase64Message(std::string_view text) { SetMessage(engine::DecodeBase64(text)); }
  std::string GetBase64Nonce() const { return engine::EncodeBase64(nonce_); }
  void SetBase64Nonce(std::string_view text) { SetNonce(engine::DecodeBase64(text)); }

  std::string GetTextMessage() const { return std::string(engine::AsText(message_)); }
  void SetTextMessage(std::string_view text) { message_.assign(text.begin(), text.end()); }

  // Throws InvalidOperationError if there is no key or no message. Encrypt and Decrypt call this
  // first.
  void Check() const;

  // Encrypt and Decrypt replace the message with the result. If the message is too short, damaged
  // or encrypted with another key, Decrypt throws FormatError and keeps the message.
  void Encrypt(std::span<const std::uint8_t> nonSecretPayload = {});
  void Decrypt();

 private:
  std::size_t keySize_;
  std::size_t macSize_;
  std::size_t nonceSize_;
  Bytes key_;
  Bytes message_;
  Bytes nonce_;
  std::size_t nonSecretPayloadLength_ = 0;
};

}  // namespace Brumbold
