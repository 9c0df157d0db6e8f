/*
 * Splits a URI from left to right into scheme, authority, path, query and fragment, each cut off
 * the front of the remaining text. The parts are stored in the form in which they are written out,
 * with their delimiters where they have any, so ToString merely joins them. Path, query, fragment
 * and user information pass through Encode, while scheme and host are checked and put in lower
 * case. Errors leave the constructor as FormatError, which TryParse turns into nullopt.
 */
#include "engine/text/uri.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/text/encoding.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace engine {
namespace {

[[noreturn]] void ThrowInvalid(std::string_view reason) {
  throw FormatError("Invalid URI: " + std::string(reason));
}

bool IsLetter(char character) {
  return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
}
bool IsHexDigit(char character) {
  return IsDigit(character) || (character >= 'a' && character <= 'f') ||
         (character >= 'A' && character <= 'F');
}

// Control characters, blanks and the printable ASCII characters that no part of a URI may hold.
bool IsForbidden(char character) {
  // Without the cast, bytes from 0x80 up would be negative where char is signed, and would count
  // as control characters.
  return static_cast<unsigned char>(character) <= ' ' || character == 0x7f ||
         std::string_view("\"<>\\^`{|}").find(character) != std::string_view::npos;
}

// Percent-encodes the characters that this part of a URI must not contain. Existing escapes stay.
std::string Encode(std::string_view part) {
  std::string encoded;
  encoded.reserve(part.size());
  for (std::size_t index = 0; index < part.size(); ++index) {
    const char character = part[index];
    // A percent sign counts as an escape if two hex digits follow: "%2F" stays, but "50%" becomes
    // "50%25". Encoding a result again therefore changes nothing.
    const bool isEscape = character == '%' && index + 2 < part.size() &&
                          IsHexDigit(part[index + 1]) && IsHexDigit(part[index + 2]);
    const bool isAscii = static_cast<unsigned char>(character) < 0x80;
    // A raw "#" would start the fragment when the URI is parsed again, so SetQuery("a#b") stores
    // "?a%23b".
    if (IsForbidden(character) || !isAscii || character == '#' || (character == '%' && !isEscape)) {
      encoded += '%';
      // Works byte by byte, so a character of two UTF-8 bytes becomes two escapes.
      encoded += EncodeHex(AsBytes(part.substr(index, 1)), HexCase::Upper);
    } else {
      encoded += character;
    }
  }
  return encoded;
}

// Removes the text before the first delimiter from `text`, and returns the removed part.
std::string_view TakeUntil(std::string_view& text, std::string_view delimiters) {
  // The delimiter stays at the front of `text`, where callers test for it. Without a delimiter,
  // everything is taken and `text` becomes empty.
  const std::string_view taken = text.substr(0, text.find_first_of(delimiters));
  text.remove_prefix(taken.size());
  return taken;
}

}  // namespace

Uri::Uri(std::string_view text) {
  text = Trim(text);
  // Stopping at "/", "?" and "#" too keeps a later colon from ending the scheme: "a/b:c" is
  // rejected.
  const std::string_view scheme = TakeUntil(text, ":/?#");
  const bool isScheme = !scheme.empty() && IsLetter(scheme.front()) &&
                        std::all_of(scheme.begin(), scheme.end(), [](char character) {
                          return IsLetter(character) || IsDigit(character) || character == '+' ||
                                 character == '-' || character == '.';
                        });
  if (!isScheme || !text.starts_with(':')) {
    ThrowInvalid("The text does not begin with a scheme.");
  }
  scheme_ = ToLower(scheme);
  text.remove_prefix(1);

  if (text.starts_with("//")) {
    text.remove_prefix(2);
    hasAuthority_ = true;
    ReadAuthority(TakeUntil(text, "/?#"));
  }
  if (host_.empty() && (scheme_ == "http" || scheme_ == "https")) {
    ThrowInvalid("The host is missing.");
  }

  path_ = Encode(TakeUntil(text, "?#"));
  if (text.starts_with('?')) {
    // "?" is no delimiter here, so further question marks belong to the query.
    SetQuery(TakeUntil(text, "#").substr(1));
  }
  if (text.starts_with('#')) {
    fragment_ = '#' + Encode(text.substr(1));
  }
}

void Uri::ReadAuthority(std::string_view authority) {
  // The last "@" counts, so "a@b@host" has the user information "a@b@" and the host "host".
  if (const std::size_t at = authority.rfind('@'); at != std::string_view::npos) {
    userInformation_ = Encode(authority.substr(0, at + 1));
    authority.remove_prefix(at + 1);
  }
  // An IPv6 address in brackets contains colons, so look for the port after the closing bracket.
  const std::size_t portSearchStart = authority.starts_with('[') ? authority.find(']') : 0;
  if (portSearchStart == std::string_view::npos) {
    ThrowInvalid("The host has no closing bracket.");
  }
  const std::size_t hostEnd = authority.find(':', portSearchStart);
  const std::string_view host = authority.substr(0, hostEnd);
  // The host isn't passed through Encode, so these characters are an error here, and so are
  // escapes.
  if (std::any_of(host.begin(), host.end(),
                  [](char character) { return IsForbidden(character) || character == '%'; })) {
    ThrowInvalid("The host contains invalid characters.");
  }
  host_ = ToLower(host);

  // The port may be missing after the colon, as in "http://host:/".
  const bool hasPort = hostEnd != std::string_view::npos && hostEnd + 1 < authority.size();
  if (hasPort) {
    const std::string_view port = authority.substr(hostEnd + 1);
    port_ = TryParseInteger<std::uint16_t>(port);
    // TryParseInteger also accepts a sign or white space before the number.
    if (!port_ || !IsDigit(port.front())) {
      ThrowInvalid("The port is not a number from 0 to 65535.");
    }
  }
}

std::optional<Uri> Uri::TryParse(std::string_view text) {
  try {
    return Uri(text);
  } catch (const FormatError&) {
    return std::nullopt;
  }
}

void Uri::SetQuery(std::string_view query) {
  query_ = query.empty() ? std::string() : '?' + Encode(query);
}

std::optional<std::string_view> Uri::FindQueryValue(std::string_view name) const {
  if (query_.empty()) {
    return std::nullopt;
  }
  // The result is a view into query_, so it becomes invalid when the query changes or the Uri is
  // destroyed.
  for (std::string_view part : Split(std::string_view(query_).substr(1), '&')) {
    // Requiring "=" right after the name keeps "id" from matching "idx=5". The name is compared
    // with the escaped text, so it must be escaped in the same way.
    if (part.starts_with(name) && part.substr(name.size()).starts_with('=')) {
      return part.substr(name.size() + 1);
    }
  }
  return std::nullopt;
}

std::string Uri::ToString() const {
  std::string text = scheme_ + ':';
  if (hasAuthority_) {
    text += "//" + userInformation_ + host_;
    if (port_) {
      text += ':' + std::to_string(*port_);
    }
  }
  return text + path_ + query_ + fragment_;
}

}  // namespace engine
