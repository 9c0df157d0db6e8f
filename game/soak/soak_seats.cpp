/*
 * Registers SoakSeats with both of its bases: the engine component and the buildings controller.
 */
#include "game/soak/soak_seats.h"

#include "engine/type/type_builder.h"

namespace Game::Soak {

void SoakSeats::Describe(engine::TypeBuilder<SoakSeats>& type) {
  type.Base<engine::Component>();
  type.Base<IBuildingsController>();
}
ENGINE_REGISTER_TYPE(SoakSeats);

}  // namespace Game::Soak
