#include "framework/utilities/values/aes_gcm_helper.h"

#include "engine/base/errors.h"
#include "engine/platform/cryptography.h"

namespace Brumbold {

void AesGcmHelper::SetKey(Bytes key) {
  if (key.size() != keySize_ / 8) {
    throw engine::ArgumentError("Key needs to be {" + std::to_string(keySize_) +
                                "} bits: Length: " + std::to_string(key.size() * 8));
  }
  key_ = std::move(key);
}

void AesGcmHelper::SetRandomKey() {
  SetKey(engine::GetRandomBytes(keySize_ / 8));
}

void AesGcmHelper::Check() const {
  if (key_.empty()) {
    throw engine::InvalidOperationError("No key set");
  }
  if (message_.empty()) {
    throw engine::InvalidOperationError("No message set");
  }
}

void AesGcmHelper::Encrypt(std::span<const std::uint8_t> nonSecretPayload) {
  // Throws if the key or the message is missing.
  Check();
  // nonceSize_ and macSize_ are in bits.
  // Don't store a generated nonce. Using it for a second message with the same key could reveal the
  // content of both messages.
  const Bytes nonce = nonce_.empty() ? engine::GetRandomBytes(nonceSize_ / 8) : nonce_;
  const Bytes encrypted =
      engine::EncryptAesGcm({key_, nonce, nonSecretPayload, macSize_ / 8}, message_);
  Bytes message(nonSecretPayload.begin(), nonSecretPayload.end());
  message.insert(message.end(), nonce.begin(), nonce.end());
  message.insert(message.end(), encrypted.begin(), encrypted.end());
  message_ = std::move(message);
}

void AesGcmHelper::Decrypt() {
  // Throws if the key or the message is missing.
  Check();
  // If a nonce has been set, the message doesn't contain one.
  // nonceSize_ and macSize_ are in bits.
  const std::size_t nonceLength = nonce_.empty() ? nonceSize_ / 8 : 0;
  const std::size_t overhead = nonceLength + macSize_ / 8;
  if (message_.size() < overhead || message_.size() - overhead < nonSecretPayloadLength_) {
    throw engine::FormatError("The encrypted message is too short");
  }
  const std::span<const std::uint8_t> message = message_;
  const auto payload = message.first(nonSecretPayloadLength_);
  const auto containedNonce = message.subspan(nonSecretPayloadLength_, nonceLength);
  const auto encrypted = message.subspan(nonSecretPayloadLength_ + nonceLength);
  const std::span<const std::uint8_t> nonce = nonce_.empty() ? containedNonce : nonce_;
  message_ = engine::DecryptAesGcm({key_, nonce, payload, macSize_ / 8}, encrypted);
}

}  // namespace Brumbold
