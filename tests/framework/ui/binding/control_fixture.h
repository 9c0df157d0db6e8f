#pragma once

#include <string>

#include "tests/engine/ui/pointer_fixture.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace tests {

// A panel whose controls a test can press.
class ControlFixture : public PointerFixtureOn<PopulatorFixture> {
 protected:
  ControlFixture() { StartEventSystem(); }

  // Shows these objects on a canvas that fills the screen. Positions are relative to its centre.
  void ShowControls(const std::string& children) {
    Show(R"([ { "name": "Screen", "transform": { "type": "RectTransform" },
        "components": [ { "type": "Canvas" }, { "type": "CanvasRaycaster" } ],
        "children": [ )" +
         children + " ] } ]");
  }
};

}  // namespace tests
