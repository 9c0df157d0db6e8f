#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/errors.h"
#include "engine/platform/battery.h"

namespace engine {

enum class InternetReachability { None = 0, CarrierNetwork = 1, LocalNetwork = 2 };

enum class DeviceFact {
  Country,
  Language,
  OsVersion,
  // Android's activity, which is needed to read the package's name and version.
  Activity,
  PackageName,
  VersionCode,
  ProcessId,
  Model,
  Battery,
  SecureId,
  LaunchIntentData,
  InstalledPackages,
  InternetReachability
};

struct AdvertisingId {
  std::string id;
  bool trackingEnabled = false;
  std::string errorText;
};

// Information about the device. Get it with GetService<DeviceFacts>(), only on the main thread.
//
// Every getter may throw an InvalidOperationError, because reading a fact can fail on a real phone.
// GetOr returns a fallback instead.
class DeviceFacts {
 public:
  // The values that the getters return. Set them before the application starts.
  struct Values {
    std::string country = "US";
    std::string language = "en";
    std::string osVersion = "13";
    std::int64_t versionCode = 1;
    std::string model = "Desktop";
    Battery battery;
    std::string secureId = "0000000000000001";
    std::string launchIntentData;
    std::set<std::string, std::less<>> installedPackages;
    InternetReachability internetReachability = InternetReachability::LocalNetwork;
    bool advertisingIdSupported = true;
    AdvertisingId advertisingId;
  };
  Values values;
  // The facts whose getters throw an error. Tests use this to check how the game handles errors.
  std::set<DeviceFact> failing;

  // Replaces the model, the system's version and the battery with those of this computer, as far as
  // Linux provides them. Don't call this for runs that must repeat exactly.
  void ReadMachine(const std::filesystem::path& root = "/");

  template <typename Value>
  std::decay_t<Value> GetOr(Value (DeviceFacts::*getter)() const,
                            std::type_identity_t<std::decay_t<Value>> fallback) const {
    try {
      return (this->*getter)();
    } catch (const InvalidOperationError&) {
      return fallback;
    }
  }

  const std::string& GetCountry() const { return Read(DeviceFact::Country, values.country); }
  const std::string& GetLanguage() const { return Read(DeviceFact::Language, values.language); }
  const std::string& GetOsVersion() const { return Read(DeviceFact::OsVersion, values.osVersion); }

  // The application's identifier.
  const std::string& GetPackageName() const;
  // Android's version code. Its upper 32 bits hold the major version.
  std::int64_t GetVersionCode() const;
  int GetProcessId() const;

  const std::string& GetModel() const { return Read(DeviceFact::Model, values.model); }
  Battery GetBattery() const;
  const std::string& GetSecureId() const { return Read(DeviceFact::SecureId, values.secureId); }

  // The link that started the application, or an empty string.
  const std::string& GetLaunchIntentData() const {
    return Read(DeviceFact::LaunchIntentData, values.launchIntentData);
  }
  bool IsPackageInstalled(std::string_view packageName) const {
    return Read(DeviceFact::InstalledPackages, values.installedPackages).contains(packageName);
  }
  InternetReachability GetInternetReachability() const {
    return Read(DeviceFact::InternetReachability, values.internetReachability);
  }

  // Returns whether the device has an advertising ID. If so, onAnswer is called in a later frame.
  bool RequestAdvertisingId(std::function<void(const AdvertisingId&)> onAnswer) const;

 private:
  void Check(DeviceFact fact) const;

  template <typename Value>
  const Value& Read(DeviceFact fact, const Value& value) const {
    Check(fact);
    return value;
  }

  // The folder in which Linux lists batteries. Empty until ReadMachine is called.
  std::filesystem::path powerSupplies_;
};

}  // namespace engine
