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

// Finds out which link led to the installation. The store is asked until it has answered once; its
// answer is kept in the preference store and delivered at every later start.
class InstallReferrer final : public engine::Component {
 public:
  ENGINE_BASES(InstallReferrer, engine::Component);

  // The codes of the store's set-up.
  enum class Response { Ok = 0, Unavailable = 1, NotSupported = 2 };

  // What a social network's campaign added to the link.
  struct FacebookData {
    static void Describe(engine::TypeBuilder<FacebookData>& type);

    // Both as hexadecimal text; the data is encrypted.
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

    // Decrypts the source. Whatever fails leaves the decoded data as it was.
    void Decode(std::string_view hexKey);

    SourceData source;
    std::optional<DecodedData> decoded;
  };

  struct Result {
    static void Describe(engine::TypeBuilder<Result>& type);

    // Both read the link's parameters; the first one also the campaign data among them.
    void Decode();
    void DecodeReferrerUrl(std::string_view url);

    std::string referrerUrl;
    // Both as the store reports them.
    std::int64_t referrerClickTime = 0;
    std::int64_t appInstallTime = 0;
    bool instantExperienceLaunched = false;

    std::map<std::string, std::string, std::less<>> parameterMap;
    std::optional<FacebookData> facebook;
  };

  // Calls back with a later frame, in the active scene; never when the store does not answer.
  static void Activate(std::function<void(Result&)> onComplete);

  engine::Event<Result&>& HasCompleted() { return hasCompleted_; }

  void OnStart() override;

 private:
  void AskStore();
  void OnMessage(engine::InstallReferrerMessage message, const std::string& text);
  void OnSetup(std::string_view code);
  void OnGet(const std::string& json);

  engine::EventSource<Result&> hasCompleted_;
};

}  // namespace Brumbold
