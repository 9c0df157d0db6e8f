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
  // Empty when the game has none.
  static engine::Ref<TemplateConfiguration> GetInstance();

  int versionNumber = 1;
  // The advert platform shows these devices test adverts only.
  std::vector<std::string> adMobTestDevices;
};

}  // namespace Template
