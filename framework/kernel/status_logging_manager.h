#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "framework/kernel/debug_log_type.h"
#include "framework/kernel/manager.h"

namespace Brumbold {

namespace StatusManagement {

// Collects information about the game's state for crash reports.
class IStatusLogging {
 public:
  virtual ~IStatusLogging() = default;

  // Removes the key if `value` is std::nullopt.
  virtual void SetKeyValue(const std::string& key, const std::optional<std::string>& value) = 0;
  virtual void Log(const std::string& message) = 0;
  virtual void SetUserIdentifier(const std::string& userId) = 0;
  virtual void SetUsername(const std::string& username) = 0;
  virtual void SetUserEmailAddress(const std::string& emailAddress) = 0;
};

}  // namespace StatusManagement

// Stores the values without sending them anywhere, and drops messages.
class DummyStatusLogging final : public StatusManagement::IStatusLogging, public IDebugLogType {
 public:
  void SetKeyValue(const std::string& key, const std::optional<std::string>& value) override;
  void Log(const std::string& /*message*/) override {}
  void SetUserIdentifier(const std::string& userId) override { userIdentifier_ = userId; }
  void SetUsername(const std::string& username) override { username_ = username; }
  void SetUserEmailAddress(const std::string& emailAddress) override {
    userEmailAddress_ = emailAddress;
  }

  // Would log all values, but does nothing in this build.
  void Dump() const {}

  const std::map<std::string, std::string>& GetValues() const { return valuesByKey_; }
  const std::string& GetUserIdentifier() const { return userIdentifier_; }
  const std::string& GetUsername() const { return username_; }
  const std::string& GetUserEmailAddress() const { return userEmailAddress_; }

 private:
  std::map<std::string, std::string> valuesByKey_;
  std::string userIdentifier_;
  std::string username_;
  std::string userEmailAddress_;
};

// Passes information about the game's state on to handler_, for crash reports. Don't use the
// manager before OnActivate, which creates the handler. Only tests use this class.
class StatusLoggingManager : public Manager, public StatusManagement::IStatusLogging {
 public:
  ENGINE_BASES(StatusLoggingManager, Manager);

  void SetKeyValue(const std::string& key, const std::optional<std::string>& value) override {
    handler_->SetKeyValue(key, value);
  }
  void Log(const std::string& message) override { handler_->Log(message); }
  void SetUserIdentifier(const std::string& userId) override {
    handler_->SetUserIdentifier(userId);
  }
  void SetUsername(const std::string& username) override { handler_->SetUsername(username); }
  void SetUserEmailAddress(const std::string& emailAddress) override {
    handler_->SetUserEmailAddress(emailAddress);
  }
  const StatusManagement::IStatusLogging& GetHandler() const { return *handler_; }

  void OnActivate(bool firstActivation) override;

 private:
  std::unique_ptr<StatusManagement::IStatusLogging> handler_;
};

}  // namespace Brumbold
