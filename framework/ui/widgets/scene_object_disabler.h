#pragma once

#include <memory>
#include <string>

#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Keeps its object inactive while any code holds a handle. Releasing the last handle activates the
// object, even if it was inactive from the start.
class SceneObjectDisabler final : public engine::Component {
 public:
  class Handle {
   public:
    explicit Handle(const engine::Ref<SceneObjectDisabler>& disabler) : disabler_(disabler) {}
    ~Handle();
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;

    // Releases the handle, as the destructor does. Throws an InvalidOperationError if called twice.
    void Dispose();

   private:
    engine::Ref<SceneObjectDisabler> disabler_;
    bool disposed_ = false;
  };

  static void Describe(engine::TypeBuilder<SceneObjectDisabler>& type);

  // UiPrefabController finds the disabler by this ID.
  const std::string& GetId() const { return id_; }

  [[nodiscard]] std::unique_ptr<Handle> Disable();
  bool Disabled() const { return handleCount_ > 0; }

 private:
  void Release();

  std::string id_;
  int handleCount_ = 0;
};

}  // namespace Brumbold::Ui
