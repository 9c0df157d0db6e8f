#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/world/renderer.h"

namespace Game {

// A board that shows a name. A building's sign shows the name of the building. On other signs, the
// text in the scene file is a localisation key, and the sign shows its translation.
class Sign final : public engine::Component {
 public:
  ENGINE_BASES(Sign, engine::Component);

  // Does nothing if the name is empty.
  void Refresh(const std::string& buildingName);

  void OnStart() override;

 private:
  void Show(const std::string& text);
  void Translate();

  engine::Ref<engine::TextRenderer> text_;
  std::string key_;
  engine::Subscription language_;
};

// A board with the name of the stadium.
class NameSign final : public engine::Component {
 public:
  ENGINE_BASES(NameSign, engine::Component);

  void SetName(const std::string& name);
};

}  // namespace Game
