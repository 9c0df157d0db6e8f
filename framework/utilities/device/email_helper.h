#pragma once

#include <string>
#include <string_view>

namespace Brumbold::Helper::EmailHelper {

// Escapes a text for use in a URL. A space becomes "%20".
std::string EscapeText(std::string_view text);

// Removes spaces from both ends, then returns whether the text looks like an e-mail address.
bool ValidateAddress(std::string& address);

// Opens the player's mail program with the message. Returns false, and does nothing, if the address
// is invalid. Main thread only.
bool SendEmail(std::string address, std::string_view subject, std::string_view body);

}  // namespace Brumbold::Helper::EmailHelper
