/*
 * Converts between text and AES-CBC encrypted bytes, with the Base64 functions as thin wrappers
 * around the byte functions. The byte functions check their arguments in parameter order before
 * they call the engine, so the first empty one is reported.
 */
#include "framework/persistence/values/aes_helper.h"

#include "engine/base/errors.h"
#include "engine/platform/cryptography.h"
#include "engine/text/text.h"

namespace Brumbold::Cryptography::AesHelper {

namespace {

// An empty text is rejected like an empty key, so callers must handle "" themselves.
void Require(Bytes argument, const std::string& name) {
  if (argument.empty()) {
    throw engine::ArgumentError("Value cannot be null. Parameter name: " + name);
  }
}

constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

}  // namespace

std::vector<std::uint8_t> EncryptStringToBytes(std::string_view plainText, Bytes key,
                                               Bytes initialisationVector) {
  Require(engine::AsBytes(plainText), "plainText");
  Require(key, "key");
  Require(initialisationVector, "initialisationVector");
  return engine::EncryptAesCbc(key, initialisationVector, engine::AsBytes(plainText));
}

std::string DecryptStringFromBytes(Bytes encryptedBytes, Bytes key, Bytes initialisationVector) {
  Require(encryptedBytes, "encryptedBytes");
  Require(key, "key");
  Require(initialisationVector, "initialisationVector");
  const std::vector<std::uint8_t> decrypted =
      engine::DecryptAesCbc(key, initialisationVector, encryptedBytes);
  // This is only a view into the decrypted bytes, so the result must be copied into a string
  // before they are destroyed.
  std::string_view text = engine::AsText(decrypted);
  // The mark isn't part of the text. EncryptStringToBytes doesn't add one.
  if (text.starts_with(byteOrderMark)) {
    text.remove_prefix(byteOrderMark.size());
  }
  return std::string(text);
}

Base64String EncryptStringToBase64(std::string_view plainText, Bytes key,
                                   Bytes initialisationVector) {
  return Base64String::FromBytes(EncryptStringToBytes(plainText, key, initialisationVector));
}

// Malformed Base64 throws FormatError before the key and the initialisation vector are checked.
std::string DecryptStringFromBase64(const Base64String& base64String, Bytes key,
                                    Bytes initialisationVector) {
  return DecryptStringFromBytes(base64String.ToBytes(), key, initialisationVector);
}

}  // namespace Brumbold::Cryptography::AesHelper
