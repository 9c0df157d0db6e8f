/*
 * Registers StadiumInitialiser, the component type that the fixture names in Stadium.json.
 */
#include "tests/game/stadium/small_stadium_fixture.h"

namespace tests {

ENGINE_REGISTER_TYPE(StadiumInitialiser);

}  // namespace tests
