#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/persistence/values/base64_string.h"

// Encrypts and decrypts strings with AES-CBC (see engine/platform/cryptography.h). If an argument
// is empty, throws ArgumentError with the name of that argument.
namespace Brumbold::Cryptography::AesHelper {

using Bytes = std::span<const std::uint8_t>;

std::vector<std::uint8_t> EncryptStringToBytes(std::string_view plainText, Bytes key,
                                               Bytes initialisationVector);
std::string DecryptStringFromBytes(Bytes encryptedBytes, Bytes key, Bytes initialisationVector);

Base64String EncryptStringToBase64(std::string_view plainText, Bytes key,
                                   Bytes initialisationVector);
std::string DecryptStringFromBase64(const Base64String& base64String, Bytes key,
                                    Bytes initialisationVector);

}  // namespace Brumbold::Cryptography::AesHelper
