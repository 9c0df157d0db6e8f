#pragma once

#include "engine/base/services.h"
#include "engine/platform/screen.h"

namespace Brumbold::Ui {

// A square screen counts as portrait.
inline bool IsScreenLandscape() {
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  return screen.width > screen.height;
}

}  // namespace Brumbold::Ui
