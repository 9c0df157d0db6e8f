#pragma once

#include "engine/type/type.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold {

// The base of components whose references to object templates an editor stores by rules of its own.
// The marks below and ISerialisationControl steer that; the running game does nothing with them.
class ExtendedSerialisationBehaviour : public EngineBehaviour {
 public:
  class ISerialisationControl {
   public:
    virtual bool AllowTemplateReferences() const = 0;

   protected:
    ~ISerialisationControl() = default;
  };

  struct ExtendedAttribute {};
  struct IgnoreTemplateSerialisationAttribute : ExtendedAttribute {};
  struct NullTemplateSerialisationAttribute : ExtendedAttribute {};

  static void Describe(engine::TypeBuilder<ExtendedSerialisationBehaviour>& type) {
    type.Base<EngineBehaviour>();
  }
};

}  // namespace Brumbold
