#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "framework/persistence/save/save_game_manager.h"

namespace Template {

enum class UseStoredValue { No, Yes };

// A value that the remote configuration can change. What it was last set to is stored, so that the
// next run begins with it. Read it at the moment of use.
class IVariable {
 public:
  virtual ~IVariable() = default;

  // False, and nothing changes, when the text does not stand for a value.
  virtual bool Set(const std::string& stringValue) = 0;
  virtual std::string GetStringValue() const = 0;
  // Goes back to the default and forgets the stored value.
  virtual void Clear() = 0;
};

// Made for bool, std::int32_t, double, std::string, Brumbold::VersionNumber and glm::vec2. Texts
// are read the same way in every culture.
template <typename TVariable>
class Variable : public IVariable {
 public:
  static constexpr std::size_t maximumIdLength = 12;

  // An invalid-operation error when the id is too long for the remote configuration.
  Variable(const engine::Ref<Brumbold::SaveGameManager>& saves, std::string id,
           TVariable defaultValue, UseStoredValue useStoredValue);

  const std::string& GetId() const { return id_; }
  const TVariable& GetValue() const { return value_; }
  virtual bool Compare(const TVariable& value) const { return value_ == value; }

  engine::Event<>& ValueHasChanged() { return valueHasChanged_; }

  bool Set(const std::string& stringValue) override;
  std::string GetStringValue() const override;
  void Clear() override;

 private:
  std::string GetPlayerPreferencesKey() const { return "StoredExperiments" + id_; }
  void Change(TVariable value);

  engine::Ref<Brumbold::SaveGameManager> saves_;
  std::string id_;
  TVariable default_;
  TVariable value_;
  engine::EventSource<> valueHasChanged_;
};

// A pattern for whole names: "*" stands for any text and "?" for one character. An empty one
// matches nothing.
class WildcardVariable final : public Variable<std::string> {
 public:
  using Variable::Variable;

  bool Compare(const std::string& value) const override;
};

}  // namespace Template
