#pragma once

#include "engine/type/enumeration.h"

// Enumerations of single controls that slots can hold. The nodes of those controls have them under
// their own names.
namespace Brumbold::Ui {

// What may be typed into a field: UiDataStorageNodeInput::ContentType.
enum class InputContentType {
  Standard = 0,
  Autocorrected = 1,
  IntegerNumber = 2,
  DecimalNumber = 3,
  Alphanumeric = 4,
  Name = 5,
  EmailAddress = 6,
  Password = 7,
  Pin = 8,
  Custom = 9
};
ENGINE_ENUMERATION(InputContentType, Standard, Autocorrected, IntegerNumber, DecimalNumber,
                   Alphanumeric, Name, EmailAddress, Password, Pin, Custom);

// How a button moves when it is clicked: UiDataStorageNodeButton::Animation.
enum class ButtonAnimation { None = 0, LightClick = 1 };
ENGINE_ENUMERATION(ButtonAnimation, None, LightClick);

}  // namespace Brumbold::Ui
