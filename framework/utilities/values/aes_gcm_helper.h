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

// Encrypts and decrypts one message after the other with AES in Galois/counter mode. An encrypted
// message is made of the payload, which anyone can read, the nonce, the cipher text and the tag.
class AesGcmHelper {
 public:
  using Bytes = std::vector<std::uint8_t>;

  // Sizes in bits.
  explicit AesGcmHelper(std::size_t keySize = 256, std::size_t macSize = 128,
                        std::size_t nonceSize = 128)
      : keySize_(keySize), macSize_(macSize), nonceSize_(nonceSize) {}

  const Bytes& GetKey() const { return key_; }
  // An argument error when the key has another size.
  void SetKey(Bytes key);
  void SetRandomKey();

  const Bytes& GetMessage() const { return message_; }
  void SetMessage(Bytes message) { message_ = std::move(message); }

  // Without one, each encryption makes its own, and decryption takes the message's.
  const Bytes& GetNonce() const { return nonce_; }
  void SetNonce(Bytes nonce) { nonce_ = std::move(nonce); }

  // How much of a message to decrypt is payload.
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

  // An invalid-operation error when the key or the message is missing; the two below ask it first.
  void Check() const;

  // Both replace the message. One that is too short or does not fit the key is a format error, and
  // stays as it was.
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
