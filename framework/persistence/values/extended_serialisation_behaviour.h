#pragma once

#include "engine/type/type.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold {

// Base of components with special rules for how an editor stores their references to object
// templates (prefabs). The attributes below and ISerialisationControl define these rules. The
// running game doesn't use them.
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
