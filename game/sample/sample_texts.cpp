#include "engine/type/type_builder.h"
#include "framework/persistence/tables/localisation_data_storage.h"

namespace Game::Sample {

// The texts of the sample.
class SampleTexts final : public Brumbold::DataManagement::LocalisationDataStorageNode {
 public:
  ENGINE_BASES(SampleTexts, LocalisationDataStorageNode);
};
ENGINE_REGISTER_TYPE(SampleTexts);

}  // namespace Game::Sample
