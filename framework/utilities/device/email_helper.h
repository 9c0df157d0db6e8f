#pragma once

#include <string>
#include <string_view>

namespace Brumbold::Helper::EmailHelper {

// For a part of a URL; a space becomes "%20".
std::string EscapeText(std::string_view text);

// Whether the text looks like an address. Takes the spaces off its ends first.
bool ValidateAddress(std::string& address);

// Opens the player's mail program with the message. Returns false, and does nothing, when the
// address is not valid. Main thread only.
bool SendEmail(std::string address, std::string_view subject, std::string_view body);

}  // namespace Brumbold::Helper::EmailHelper
