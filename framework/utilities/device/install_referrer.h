#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "engine/platform/install_referrer_service.h"
#include "engine/scene/component.h"
#include "engine/type/type.h"

namespace Brumbold {

// Finds out which link led to the installation of the game. Asks the app store, then keeps its
// response in the preferences, so that later starts don't have to ask again.
class InstallReferrer final : public engine::Component {
 public:
  ENGINE_BASES(InstallReferrer, engine::Component);

  // The app store's response when the game connects to it.
  enum class Response { Ok = 0, Unavailable = 1, NotSupported = 2 };

  // Data that a Facebook campaign added to the link that led to the installation.
  struct FacebookData {
    static void Describe(engine::TypeBuilder<FacebookData>& type);

    // Both members are hexadecimal texts, and `data` is encrypted.
    struct SourceData {
      static void Describe(engine::TypeBuilder<SourceData>& type);

      std::string data;
      std::string nonce;
    };

    struct DecodedData {
      static void Describe(engine::TypeBuilder<DecodedData>& type);

      std::string adId;
      std::string adObjectiveName;
      std::string adGroupId;
      std::string adGroupName;
      std::string campaignId;
      std::string campaignName;
      std::string campaignGroupId;
      std::string campaignGroupName;
      std::string accountId;
    };

    // Decrypts `source` into `decoded`, which stays unchanged if that fails.
    void Decode(std::string_view hexKey);

    SourceData source;
    std::optional<DecodedData> decoded;
  };

  struct Result {
    static void Describe(engine::TypeBuilder<Result>& type);

    // Fills `parameterMap` and `facebook` with the data from `referrerUrl`.
    void Decode();
    // Only fills `parameterMap`, with the parameters of this link.
    void DecodeReferrerUrl(std::string_view url);

    std::string referrerUrl;
    // Times in the app store's own format. The game only passes them on to analytics.
    std::int64_t referrerClickTime = 0;
    std::int64_t appInstallTime = 0;
    bool instantExperienceLaunched = false;

    std::map<std::string, std::string, std::less<>> parameterMap;
    std::optional<FacebookData> facebook;
  };

  // Creates an InstallReferrer in the active scene. Calls `onComplete` later, or never if the app
  // store does not answer.
  static void Activate(std::function<void(Result&)> onComplete);

  engine::Event<Result&>& HasCompleted() { return hasCompleted_; }

  void OnStart() override;

 private:
  void RequestFromStore();
  void OnMessage(engine::InstallReferrerMessage message, const std::string& text);
  void OnSetup(std::string_view code);
  void OnGet(const std::string& json);

  engine::EventSource<Result&> hasCompleted_;
};

}  // namespace Brumbold
