#pragma once

#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Does nothing. Kept because older scenes contain it.
class DeprecatedResolutionConverter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DeprecatedResolutionConverter>& type);
};

}  // namespace Brumbold::Ui
