#include "engine/platform/cryptography.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <limits>
#include <memory>

#include "engine/base/errors.h"

namespace engine {
namespace {

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;
using Bytes = std::vector<std::uint8_t>;
using ByteSpan = std::span<const std::uint8_t>;

constexpr std::size_t blockSize = 16;

void Require(int result) {
  if (result <= 0) {
    throw InvalidOperationError("The cryptography library failed");
  }
}

// Returns the size as an int, because OpenSSL uses int for sizes. The size of the output must fit
// into an int, too, and the output may be one block longer than the input.
int GetSize(ByteSpan bytes) {
  if (bytes.size() > static_cast<std::size_t>(std::numeric_limits<int>::max()) - blockSize) {
    throw ArgumentError("Too much data to encrypt or decrypt at once");
  }
  return static_cast<int>(bytes.size());
}

const EVP_CIPHER* ChooseCipher(ByteSpan key, const EVP_CIPHER* with128, const EVP_CIPHER* with192,
                               const EVP_CIPHER* with256) {
  switch (key.size()) {
    case 16:
      return with128;
    case 24:
      return with192;
    case 32:
      return with256;
    default:
      throw ArgumentError("An AES key has 16, 24 or 32 bytes");
  }
}

Context MakeContext() {
  Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  if (context == nullptr) {
    throw InvalidOperationError("The cryptography library failed");
  }
  return context;
}

enum class Direction { Decrypt = 0, Encrypt = 1 };

Context StartGcm(const AesGcmParameters& parameters, Direction direction) {
  if (parameters.nonce.empty()) {
    throw ArgumentError("The nonce must not be empty");
  }
  if (parameters.tagSize < 4 || parameters.tagSize > 16) {
    throw ArgumentError("An authentication tag has 4 to 16 bytes");
  }
  const EVP_CIPHER* const cipher =
      ChooseCipher(parameters.key, EVP_aes_128_gcm(), EVP_aes_192_gcm(), EVP_aes_256_gcm());
  Context context = MakeContext();
  EVP_CIPHER_CTX* const raw = context.get();
  const int encrypt = static_cast<int>(direction);
  // Set the key and the nonce in a second call, because OpenSSL must know the nonce's length first.
  Require(EVP_CipherInit_ex(raw, cipher, nullptr, nullptr, nullptr, encrypt));
  if (EVP_CIPHER_CTX_ctrl(raw, EVP_CTRL_AEAD_SET_IVLEN, GetSize(parameters.nonce), nullptr) <= 0) {
    throw ArgumentError("The nonce is too long");
  }
  Require(EVP_CipherInit_ex(raw, nullptr, nullptr, parameters.key.data(), parameters.nonce.data(),
                            encrypt));
  if (!parameters.associatedData.empty()) {
    // Without an output buffer, EVP_CipherUpdate treats the input as associated data.
    int written = 0;
    Require(EVP_CipherUpdate(raw, nullptr, &written, parameters.associatedData.data(),
                             GetSize(parameters.associatedData)));
  }
  return context;
}

Context StartCbc(ByteSpan key, ByteSpan initialisationVector, Direction direction) {
  if (initialisationVector.size() != blockSize) {
    throw ArgumentError("An AES initialisation vector has 16 bytes");
  }
  const EVP_CIPHER* const cipher =
      ChooseCipher(key, EVP_aes_128_cbc(), EVP_aes_192_cbc(), EVP_aes_256_cbc());
  Context context = MakeContext();
  Require(EVP_CipherInit_ex(context.get(), cipher, nullptr, key.data(), initialisationVector.data(),
                            static_cast<int>(direction)));
  return context;
}

// Encrypts or decrypts the data. Returns false if the padding or the authentication tag is wrong.
// Don't use the output in that case.
bool TransformBytes(EVP_CIPHER_CTX* context, ByteSpan input, Bytes& output) {
  // The padding may make the output up to one block longer than the input.
  output.resize(input.size() + blockSize);
  int written = 0;
  if (!input.empty()) {
    Require(EVP_CipherUpdate(context, output.data(), &written, input.data(), GetSize(input)));
  }
  int last = 0;
  if (EVP_CipherFinal_ex(context, output.data() + written, &last) <= 0) {
    return false;
  }
  output.resize(static_cast<std::size_t>(written + last));
  return true;
}

}  // namespace

std::array<std::uint8_t, 16> ComputeMd5(ByteSpan bytes) {
  std::array<std::uint8_t, 16> digest = {};
  Require(EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr));
  return digest;
}

Bytes GetRandomBytes(std::size_t count) {
  Bytes bytes(count);
  Require(RAND_bytes(bytes.data(), GetSize(bytes)));
  return bytes;
}

Bytes EncryptAesGcm(const AesGcmParameters& parameters, ByteSpan message) {
  const Context context = StartGcm(parameters, Direction::Encrypt);
  Bytes encrypted;
  Require(TransformBytes(context.get(), message, encrypted));
  // Append the authentication tag.
  encrypted.resize(message.size() + parameters.tagSize);
  std::uint8_t* const tag = encrypted.data() + message.size();
  Require(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_AEAD_GET_TAG,
                              static_cast<int>(parameters.tagSize), tag));
  return encrypted;
}

Bytes DecryptAesGcm(const AesGcmParameters& parameters, ByteSpan encrypted) {
  const Context context = StartGcm(parameters, Direction::Decrypt);
  if (encrypted.size() < parameters.tagSize) {
    throw FormatError("The encrypted message is shorter than its authentication tag");
  }
  const ByteSpan encryptedMessage = encrypted.first(encrypted.size() - parameters.tagSize);
  const ByteSpan tag = encrypted.last(parameters.tagSize);
  // OpenSSL takes a pointer to non-const data, so give it a copy.
  Bytes tagCopy(tag.begin(), tag.end());
  Require(
      EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_AEAD_SET_TAG, GetSize(tagCopy), tagCopy.data()));
  Bytes message;
  if (!TransformBytes(context.get(), encryptedMessage, message)) {
    throw FormatError("The authentication tag does not match the encrypted message");
  }
  return message;
}

Bytes EncryptAesCbc(ByteSpan key, ByteSpan initialisationVector, ByteSpan message) {
  const Context context = StartCbc(key, initialisationVector, Direction::Encrypt);
  Bytes encrypted;
  Require(TransformBytes(context.get(), message, encrypted));
  return encrypted;
}

Bytes DecryptAesCbc(ByteSpan key, ByteSpan initialisationVector, ByteSpan encrypted) {
  const Context context = StartCbc(key, initialisationVector, Direction::Decrypt);
  Bytes message;
  if (!TransformBytes(context.get(), encrypted, message)) {
    throw FormatError("The message cannot be decrypted with this key");
  }
  return message;
}

}  // namespace engine
