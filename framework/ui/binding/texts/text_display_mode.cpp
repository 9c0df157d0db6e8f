/*
 * Converts a text to the letter case of a display mode, using the rules of the current culture.
 */
#include "framework/ui/binding/texts/text_display_mode.h"

#include "engine/base/errors.h"
#include "engine/text/culture.h"

namespace Brumbold::Ui {

std::string ModeFormat(std::string text, TextDisplayMode mode) {
  switch (mode) {
    case TextDisplayMode::AsIs:
      return text;
    case TextDisplayMode::UpperCase:
      return engine::Culture::GetCurrent().ToUpper(text);
    case TextDisplayMode::LowerCase:
      return engine::Culture::GetCurrent().ToLower(text);
  }
  // Reached only with a value that isn't an enumerator, such as 3. A new mode needs its own case
  // above.
  throw engine::InvalidOperationError("Unsupported display mode: " +
                                      engine::GetEnumerationName(mode));
}

}  // namespace Brumbold::Ui
