/*
 * Registers AudioListener as a Component that describes no members of its own.
 */
#include "engine/audio_output.h"

#include "engine/type_builder.h"

namespace engine {

void AudioListener::Describe(TypeBuilder<AudioListener>& type) {
  type.Base<Component>();
}
ENGINE_REGISTER_TYPE(AudioListener);

}  // namespace engine
