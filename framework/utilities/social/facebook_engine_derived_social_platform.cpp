/*
 * Holds the single throw behind the whole class, which keeps the error text in one place.
 */
#include "framework/utilities/social/facebook_engine_derived_social_platform.h"

#include "engine/base/errors.h"

namespace Brumbold {

void FacebookEngineDerivedSocialPlatform::ThrowNotSupported() {
  throw engine::NotImplementedError("Facebook keeps no scores and achievements.");
}

}  // namespace Brumbold
