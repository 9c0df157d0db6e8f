#include "engine/scene/component.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

// Stores a setting for the scene editor. Does nothing in the running game.
class DirectoryDuplicator final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DirectoryDuplicator>& type) {
    type.Base<engine::Component>();
    ENGINE_MEMBERS(DirectoryDuplicator, duplicateSelf_);
  }

 private:
  bool duplicateSelf_ = false;
};
ENGINE_REGISTER_TYPE(DirectoryDuplicator);

}  // namespace Brumbold
