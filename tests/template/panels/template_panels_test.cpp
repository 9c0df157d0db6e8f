#include "template/panels/template_panels.h"

#include <algorithm>

#include "engine/base/object_heap.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/screen.h"
#include "engine/platform/system_screens.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/controls/ui_data_storage_node_switch.h"
#include "framework/ui/binding/controls/ui_data_storage_node_text_entry_button.h"
#include "framework/ui/binding/layout/drawing_order_nodes.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "template/adverts/advert_manager.h"
#include "template/panels/panel_host.h"
#include "template/panels/template_ui_manager.h"
#include "tests/framework/manager_fixture.h"

namespace Template {
namespace TemplatePanelsTests {

using Brumbold::Ui::UiDataStorageNodeButton;
using Brumbold::Ui::UiDataStorageNodeSwitch;
using engine::Ref;
using Cover = IGamePanels::Cover;

// An advert manager that only stores the device's advertising identifier.
class TestAdvertManager final : public Brumbold::Utilities::Adverts::AdvertManager {
 public:
  ENGINE_BASES(TestAdvertManager, AdvertManager);

  Brumbold::VersionNumber GetTransparencyTrackingVersion() const override { return {}; }

 protected:
  using IAdvertPlatform = Brumbold::Utilities::Adverts::IAdvertPlatform;
  std::shared_ptr<IAdvertPlatform> CreatePlatform(std::function<void(bool)>) override { return {}; }
  void DetachPlatform(IAdvertPlatform&) override {}
};

class TestGame final : public IPanelHost {
 public:
  bool IsBannerVisible() const override { return false; }
  engine::Event<bool>& BannerVisibilityHasChanged() override { return bannerChanged; }
  bool IsShowingSimulatedAdverts() const override { return false; }
  bool IsGdprApplicable() const override { return gdpr; }
  bool IsCcpaApplicable() const override { return !gdpr; }
  bool HasAcceptedGdprAnalytics() override { return analytics; }
  void SetAcceptedGdprAnalytics(bool accepted) override { analytics = accepted; }
  bool IsGdprAgeConfirmed() override { return age; }
  void SetGdprAgeConfirmed(bool confirmed) override { age = confirmed; }
  bool HasAcceptedGdprAds() override { return ads; }
  void SetAcceptedGdprAds(bool accepted) override { ads = accepted; }
  bool HasCompletedGdpr() override { return completed; }
  void SetCompletedGdpr(bool value) override { completed = value; }
  bool IsCcpaDoNotSell() override { return doNotSell; }
  void SetCcpaDoNotSell(bool value) override { doNotSell = value; }
  void UpdateGdpr() override { updates += "gdpr "; }
  void UpdateCcpa() override { updates += "ccpa "; }

  bool gdpr = true;
  bool analytics = true;
  bool age = true;
  bool ads = true;
  bool completed = false;
  bool doNotSell = false;
  std::string updates;
  engine::EventSource<bool> bannerChanged;
};

// The game's own panels, with a fake game that only stores the player's choices.
class TemplatePanelsTest : public tests::ManagerFixture {
 protected:
  TemplatePanelsTest() {
    engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
    facts.authoredDataFolder = std::filesystem::absolute("data");
    facts.version = "1.2";
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 1080;
    screen.height = 1920;
  }

  void Start() {
    StartScene<Brumbold::SceneManager, Brumbold::AssetManagement::AssetManager,
               Brumbold::Cache::CacheManager, Brumbold::SaveGameManager, TestAdvertManager,
               TemplateUiManager>();
    panels_.emplace(game_,
                    TemplatePanels::Managers{.ui = &Get<TemplateUiManager>(),
                                             .adverts = &Get<TestAdvertManager>(),
                                             .saves = &Get<Brumbold::SaveGameManager>()},
                    "data@stadium.example");
  }
  void StartAndLoad() {
    Start();
    panels_->Load(nullptr);
    RunFrames(5);
  }

  template <typename TData>
  Ref<TData> GetData(const std::string& panel) const {
    return Get<TemplateUiManager>().GetPanelByName(panel)->template GetPanelData<TData>();
  }

  Ref<UiDataPanelGdpr> OpenConsent(GdprMode mode) {
    panels_->OpenConsent(
        mode, [this] { opened_ += "opened "; }, [this] { opened_ += "failed "; });
    RunFrames(10);
    EXPECT_EQ(std::exchange(opened_, {}), "opened ");
    EXPECT_TRUE(panels_->IsConsentOpen());
    return GetData<UiDataPanelGdpr>("uiscene_gdpr");
  }
  // Runs a frame after the press, because only one button reacts per frame.
  void Press(const Ref<UiDataStorageNodeButton>& button) {
    button->OnPressed(nullptr);
    RunFrames(1);
  }
  static void Toggle(const Ref<UiDataStorageNodeSwitch>& button) { button->OnPressed(nullptr); }

  TestGame game_;
  std::optional<TemplatePanels> panels_;
  std::string opened_;
};

TEST_F(TemplatePanelsTest, PanelsStayInvisibleWhileTheyLoad) {
  Start();
  panels_->Load(nullptr);
  for (int frame = 0; frame < 5; ++frame) {
    RunFrames(1);
    for (const Ref<engine::Canvas>& canvas : engine::Canvas::FindAllInOrder()) {
      for (const engine::CanvasItem& item : canvas->GetItems()) {
        EXPECT_EQ(item.graphic->GetColour().alpha * item.groupAlpha, 0)
            << item.graphic->GetName() << " in frame " << frame;
      }
    }
  }
  EXPECT_TRUE(Get<TemplateUiManager>().TryGetPanelByName("uiscene_busy"));
}

TEST_F(TemplatePanelsTest, BusyScreenStaysUntilTheLastRelease) {
  Start();
  // The game may be busy before the panel has loaded.
  IGamePanels::BusyBlocker first = panels_->SetBusy(Cover::Solid, "Travelling");
  panels_->Load(nullptr);
  RunFrames(5);
  const auto data = GetData<UiDataPanelBusy>("uiscene_busy");
  const auto describe = [&data] {
    return (data->rootCanvas->disabled.GetValue() ? "hidden " : "shown ") +
           std::to_string(data->backgroundImage->colour.GetValue().alpha).substr(0, 3) + " " +
           (data->messageText->text.IsAssigned() ? data->messageText->text.GetValue()->GetKey()
                                                 : "-");
  };
  EXPECT_EQ(describe(), "shown 1.0 Travelling");

  IGamePanels::BusyBlocker second = panels_->SetBusy(Cover::Transparent, "");
  first.reset();
  EXPECT_EQ(describe(), "shown 1.0 Travelling");
  second.reset();
  EXPECT_EQ(describe(), "hidden 0.5 -");
  EXPECT_FALSE(panels_->IsBusy());

  first = panels_->SetBusy(Cover::Transparent, "");
  EXPECT_EQ(describe(), "shown 0.5 ");
  // The panels may be destroyed while somebody still holds a blocker.
  panels_.reset();
}

TEST_F(TemplatePanelsTest, BannerBackgroundFollowsTheBanner) {
  StartAndLoad();
  const auto data = GetData<UiDataPanelOverlay>("uiscene_overlay");
  EXPECT_FALSE(data->bannerEnable->enabledSelf.GetValue());
  game_.bannerChanged.Raise(true);
  EXPECT_TRUE(data->bannerEnable->enabledSelf.GetValue());

  panels_->SetBannerBackgroundVisible(true);
  panels_->SetBannerBackgroundColour(engine::white);
  EXPECT_FALSE(data->bannerBackgroundImage->disabled.GetValue());
  panels_->SetBannerBackgroundColour({});
  EXPECT_FALSE(data->bannerBackgroundImage->colour.IsAssigned());
}

class ChangelogTest : public TemplatePanelsTest {
 protected:
  // Replaces the game's changelog.
  void SetRows(const std::string& rows) {
    // Copy the other files of the game.
    const std::filesystem::path data = folder_.GetPath() / "data";
    std::filesystem::copy("data", data, std::filesystem::copy_options::recursive);
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder = data;
    WriteData("resources/tables/metadata_changelog.json",
              R"({ "type": "MetaDataStorageChangelogAsset", "mapEntryList": [
                   { "key": "MetaDataStorageNodeChangelog", "value": [ )" +
                  rows + " ] } ] }");
  }
};

TEST_F(ChangelogTest, ShowsNewChangesOnceAndNewestFirst) {
  SetRows(R"({ "version": "1.0", "changes": "a" }, { "version": "1.2", "changes": "c" },
             { "version": "1.1", "changes": "b" }, { "version": "1.3", "changes": "d" },
             { "version": "soon", "changes": "e" })");
  StartAndLoad();
  Get<Brumbold::SaveGameManager>().SetVersionNumber(TemplatePanels::changelogVersionNumberKey,
                                                    Brumbold::VersionNumber("1.0"));
  EXPECT_TRUE(panels_->IsChangelogAvailable());
  std::string log;
  panels_->ShowChangelog([&] {
    log += "read ";
    // Closing the changelog must not close the message that opens here.
    panels_->ShowMessage("Thanks", "for reading", "OK");
  });
  const auto data = GetData<UiDataPanelOverlay>("uiscene_overlay");
  EXPECT_EQ(data->messageBodyText->text.GetValue(),
            "<size=75%><alpha=#7f>v1.2<alpha=#ff></size><br>c<br><br>"
            "<size=75%><alpha=#7f>v1.1<alpha=#ff></size><br>b<br><br>");
  EXPECT_EQ(panels_->GetChangelogVersionNumber(), Brumbold::VersionNumber("1.0"));

  Press(data->messageButton);
  EXPECT_EQ(log, "read ");
  EXPECT_EQ(panels_->GetChangelogVersionNumber(), Brumbold::VersionNumber("1.2"));
  EXPECT_TRUE(data->messageEnable->enabledSelf.GetValue());
  EXPECT_EQ(data->messageBodyText->text.GetValue(), "for reading");
  Press(data->messageButton);
  EXPECT_FALSE(data->messageEnable->enabledSelf.GetValue());

  EXPECT_FALSE(panels_->IsChangelogAvailable());
  panels_->ShowChangelog([&] { log += "nothing "; });
  EXPECT_EQ(log, "read nothing ");
  EXPECT_FALSE(data->messageEnable->enabledSelf.GetValue());
}

TEST_F(TemplatePanelsTest, ConsentIsStoredWhenThePanelCloses) {
  StartAndLoad();
  Get<TestAdvertManager>().SetIdentifier("id", true);
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::BasicWelcome);
  Press(data->rejectButton);
  EXPECT_EQ(data->modeSelector->GetCurrentState(), GdprMode::BasicConfirm);
  EXPECT_FALSE(game_.completed);
  Press(data->settingsButton);
  Toggle(data->analyticsSwitch);
  EXPECT_TRUE(game_.analytics);
  RunFrames(10);

  Press(data->acceptButton);
  // After a refusal, only what the player switches on is accepted.
  EXPECT_TRUE(game_.analytics);
  EXPECT_FALSE(game_.ads);
  EXPECT_TRUE(game_.completed);
  EXPECT_EQ(game_.updates, "gdpr ");
  // The panel slides out before it closes.
  EXPECT_TRUE(panels_->IsConsentOpen());
  RunFrames(10);
  EXPECT_FALSE(panels_->IsConsentOpen());
  EXPECT_FALSE(Get<TemplateUiManager>().TryGetPanelByName("uiscene_gdpr"));

  // The panel can be opened again.
  game_.gdpr = false;
  const Ref<UiDataPanelGdpr> again = OpenConsent(GdprMode::CcpaSettings);
  Press(again->informationButton);
  Press(again->backButton);
  EXPECT_EQ(again->modeSelector->GetCurrentState(), GdprMode::CcpaSettings);
  Toggle(again->ccpaAllowSaleSwitch);
  Press(again->closeButton);
  EXPECT_TRUE(game_.doNotSell);
  EXPECT_EQ(game_.updates, "gdpr ccpa gdpr ");
}

TEST_F(TemplatePanelsTest, RefusalDeclinesEverythingButKeepsEarlierChoices) {
  StartAndLoad();
  Get<TestAdvertManager>().SetIdentifier("id", true);
  for (const bool hasChosen : {false, true}) {
    game_.analytics = game_.ads = true;
    game_.completed = hasChosen;
    const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::BasicWelcome);
    Press(data->rejectButton);
    Press(data->settingsButton);
    Press(data->informationButton);
    Press(data->backButton);
    EXPECT_EQ(game_.completed, hasChosen);
    Press(data->closeButton);
    EXPECT_EQ(game_.analytics, hasChosen);
    EXPECT_EQ(game_.ads, hasChosen);
    RunFrames(10);
  }
}

TEST_F(TemplatePanelsTest, AClosedConsentPanelLeavesNoObjectsBehind) {
  StartAndLoad();
  const auto countAfterClosing = [this] {
    Press(OpenConsent(GdprMode::BasicWelcome)->acceptButton);
    RunFrames(15);
    return engine::GetService<engine::ObjectHeap>().GetObjectCount();
  };
  const std::size_t before = countAfterClosing();
  for (int round = 0; round < 20; ++round) {
    EXPECT_EQ(countAfterClosing(), before);
  }
}

TEST_F(TemplatePanelsTest, TapsCannotKeepAClosingPanelOpen) {
  StartAndLoad();
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::BasicWelcome);
  Press(data->acceptButton);
  Press(data->informationButton);
  Press(data->acceptButton);
  EXPECT_EQ(game_.updates, "gdpr ");
  RunFrames(10);
  EXPECT_FALSE(panels_->IsConsentOpen());
}

TEST_F(TemplatePanelsTest, AConsentPanelThatCannotOpenIsReported) {
  engine::GetService<engine::ApplicationFacts>().authoredDataFolder = folder_.GetPath();
  Start();
  panels_->OpenConsent(
      GdprMode::BasicWelcome, [this] { opened_ += "opened "; }, [this] { opened_ += "failed "; });
  RunFrames(5);
  EXPECT_EQ(opened_, "failed ");
  EXPECT_FALSE(panels_->IsConsentOpen());
  TakeExceptions();
}

TEST_F(TemplatePanelsTest, ConsentNeedsTheAgeConfirmation) {
  game_.age = false;
  StartAndLoad();
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::BasicWelcome);
  EXPECT_FALSE(data->ageSwitch->state.GetValue());
  EXPECT_FALSE(data->acceptButton->pressEnabled.GetValue());
  Toggle(data->ageSwitch);
  EXPECT_TRUE(game_.age);
  EXPECT_TRUE(data->acceptButton->pressEnabled.GetValue());
}

TEST_F(TemplatePanelsTest, PersonalAdvertsNeedAgeConfirmationAndTracking) {
  StartAndLoad();
  TestAdvertManager& adverts = Get<TestAdvertManager>();
  adverts.SetIdentifier("id-1", true);
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::Settings);
  const auto describe = [&data] {
    std::string text;
    for (const auto& [node, name] :
         {std::pair<Ref<Brumbold::Ui::UiDataStorageNodeInteractable>, const char*>(
              data->acceptButton, "accept "),
          {data->adsSwitch, "ads "},
          {data->accessButton, "access "}}) {
      text += node->pressEnabled.GetValue() ? name : "";
    }
    return text + (data->idfaText->text.IsAssigned() ? data->idfaText->text.GetValue() : "-");
  };
  EXPECT_EQ(describe(), "accept ads access id-1");
  Toggle(data->ageSwitch);
  EXPECT_FALSE(game_.age);
  EXPECT_EQ(describe(), "access id-1");

  Get<TemplateUiManager>().OnPause(true);
  EXPECT_EQ(describe(), "-");
  Press(data->accessButton);
  adverts.SetIdentifier("", false);
  EXPECT_EQ(describe(), "ads ");
  EXPECT_FALSE(data->adsSwitch->state.GetValue());
  // Without an advertising identifier, the player has no data to request, so the panel only shows
  // information.
  EXPECT_EQ(data->modeSelector->GetCurrentState(), GdprMode::Information);
  RunFrames(10);
  EXPECT_FALSE(engine::GetService<engine::Scenes>().FindActiveObject("Identified"));

  // The player first has to allow tracking in the device's settings.
  Toggle(data->adsSwitch);
  EXPECT_EQ(engine::GetService<engine::SystemScreens>().settings.Take().size(), 1u);
}

TEST_F(TemplatePanelsTest, DataRequestsAreSentByMail) {
  StartAndLoad();
  Get<TestAdvertManager>().SetIdentifier("id&1", true);
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::Information);
  EXPECT_TRUE(engine::GetService<engine::Scenes>().FindActiveObject("Identified"));
  Press(data->forgetButton);
  EXPECT_EQ(data->modeSelector->GetCurrentState(), GdprMode::Access);
  EXPECT_EQ(data->accessTitleText->text.GetValue()->GetKey(), data->deleteTitle);
  const auto type = [](const auto& button, const char* text) {
    button->OnChanged(text, Brumbold::Ui::UiDataStorageNodeTextEntryButton::Secrecy::Open);
  };
  const auto canSend = [&data] { return data->sendButton->pressEnabled.GetValue(); };
  type(data->emailButton, " fan@club.example  ");
  EXPECT_FALSE(canSend());
  type(data->nameButton, "A Fan");
  EXPECT_TRUE(canSend());
  type(data->emailButton, "fan@club.");
  EXPECT_FALSE(canSend());
  type(data->emailButton, " fan@club.example  ");

  engine::GetService<engine::SystemScreens>().addresses.Take();
  Press(data->sendButton);
  const auto mails = engine::GetService<engine::SystemScreens>().addresses.Take();
  ASSERT_EQ(mails.size(), 1u);
  EXPECT_TRUE(mails[0].starts_with("mailto:data@stadium.example?subject=Delete%20my%20data%20"))
      << mails[0];
  EXPECT_NE(mails[0].find("email%3A%20fan%40club.example%0A"), std::string::npos) << mails[0];
  EXPECT_EQ(mails[0].find("id&1"), std::string::npos);
  EXPECT_EQ(data->modeSelector->GetCurrentState(), GdprMode::Information);
}

}  // namespace TemplatePanelsTests
}  // namespace Template
