/*
 * Builds a "mailto:" URL and hands it to the system. SendEmail first trims and checks the address,
 * then escapes it less strictly than the subject and body.
 */
#include "framework/utilities/device/email_helper.h"

#include "engine/base/services.h"
#include "engine/platform/system_screens.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"

namespace Brumbold::Helper::EmailHelper {

namespace {

// Escapes characters that would end the e-mail address in a "mailto:" URL, or add headers to the
// message.
std::string EscapeAddress(std::string_view address) {
  std::string escaped;
  for (const char character : address) {
    // Where char is signed, bytes from 0x80 are negative and would count as control characters
    // without this cast.
    const auto code = static_cast<unsigned char>(character);
    const bool isControlCharacter = code < ' ' || code == 0x7f;
    // The percent sign is included so that an address can't bring its own escapes: "%0A" becomes
    // "%250A".
    const bool hasMeaningInUrls = std::string_view("%?&#").find(character) != std::string::npos;
    if (isControlCharacter || hasMeaningInUrls) {
      escaped += EscapeText({&character, 1});
    } else {
      escaped += character;
    }
  }
  return escaped;
}

}  // namespace

std::string EscapeText(std::string_view text) {
  // Relies on EscapeUrl writing a space as "+" and a real plus as "%2B", so that each "+" left
  // here stands for a space.
  return engine::Replace(engine::EscapeUrl(text), "+", "%20");
}

// A rough check only: "a@b" passes, while "a@", "@b" and "a@b." fail. The caller's string is
// trimmed even if the result is false.
bool ValidateAddress(std::string& address) {
  address = std::string(engine::Trim(address, " "));
  return address.find('@') != std::string::npos && !address.starts_with('@') &&
         !address.ends_with('@') && !address.ends_with('.');
}

bool SendEmail(std::string address, std::string_view subject, std::string_view body) {
  // This also removes spaces from both ends of the address.
  if (!ValidateAddress(address)) {
    return false;
  }
  engine::GetService<engine::SystemScreens>().OpenAddress("mailto:" + EscapeAddress(address) +
                                                          "?subject=" + EscapeText(subject) +
                                                          "&body=" + EscapeText(body));
  return true;
}

}  // namespace Brumbold::Helper::EmailHelper
