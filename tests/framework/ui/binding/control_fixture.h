#pragma once

#include <string>

#include "tests/engine/ui/pointer_fixture.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace tests {

// A panel whose controls the test's fingers press.
class ControlFixture : public PointerFixtureOn<PopulatorFixture> {
 protected:
  ControlFixture() { StartEventSystem(); }

  // The children of a canvas that fills the screen. Places count from its centre.
  void ShowControls(const std::string& children) {
    Show(R"([ { "name": "Screen", "transform": { "type": "RectTransform" },
        "components": [ { "type": "Canvas" }, { "type": "CanvasRaycaster" } ],
        "children": [ )" +
         children + " ] } ]");
  }
};

}  // namespace tests
