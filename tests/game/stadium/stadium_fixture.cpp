/*
 * Registers StadiumInitialiser once here, however many tests include the header.
 */
#include "tests/game/stadium/stadium_fixture.h"

namespace tests {

ENGINE_REGISTER_TYPE(StadiumInitialiser);

}  // namespace tests
