#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/data_asset.h"

namespace Template {

class TemplateConfiguration final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<TemplateConfiguration>& type);

  static constexpr std::string_view resourcePath = "configuration/templateconfiguration";
  // Returns an empty reference if the game has no such configuration.
  static engine::Ref<TemplateConfiguration> GetInstance();

  int versionNumber = 1;
  // Devices that should get test adverts instead of real ones. The advert platform ignores this
  // list.
  std::vector<std::string> adMobTestDevices;
};

}  // namespace Template
