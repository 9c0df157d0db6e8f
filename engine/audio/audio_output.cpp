#include "engine/audio/audio_output.h"

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(AudioListener);

}  // namespace engine
