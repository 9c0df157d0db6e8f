#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "framework/persistence/save/save_game_manager.h"

namespace Template {

enum class UseStoredValue { No, Yes };

// A value that the remote configuration can change. Set also stores the value, so that the next run
// can start with it. Don't keep a copy, because the value may change at any time.
class IVariable {
 public:
  virtual ~IVariable() = default;

  // Returns false, and changes nothing, if the text cannot be parsed.
  virtual bool Set(const std::string& stringValue) = 0;
  virtual std::string GetStringValue() const = 0;
  // Goes back to the default and deletes the stored value.
  virtual void Clear() = 0;
};

// A variable of type bool, std::int32_t, double, std::string, Brumbold::VersionNumber or glm::vec2.
// Parsing does not depend on the current culture.
template <typename TVariable>
class Variable : public IVariable {
 public:
  static constexpr std::size_t maximumIdLength = 12;

  // Throws InvalidOperationError if the ID is too long for the remote configuration.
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

// A wildcard pattern. Compare returns whether it matches the whole value: "*" matches any text, and
// "?" one character. An empty pattern matches nothing.
class WildcardVariable final : public Variable<std::string> {
 public:
  using Variable::Variable;

  bool Compare(const std::string& value) const override;
};

}  // namespace Template
