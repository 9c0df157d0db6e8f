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
using Words = std::vector<std::string>;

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
  void UpdateGdpr() override { updates.push_back("gdpr"); }
  void UpdateCcpa() override { updates.push_back("ccpa"); }

  bool gdpr = true;
  bool analytics = true;
  bool age = true;
  bool ads = true;
  bool completed = false;
  bool doNotSell = false;
  // The privacy choices that have taken effect, in this order.
  Words updates;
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

  // Gives the device an advertising identifier. Without one, the consent panel turns personal
  // adverts off.
  void AllowTracking(const std::string& identifier = "id") const {
    Get<TestAdvertManager>().SetIdentifier(identifier, true);
  }
  void RequestConsentPanel(GdprMode mode) {
    consentResults_.clear();
    panels_->OpenConsent(
        mode, [this] { consentResults_.push_back("opened"); },
        [this] { consentResults_.push_back("failed"); });
  }
  Ref<UiDataPanelGdpr> OpenConsent(GdprMode mode) {
    RequestConsentPanel(mode);
    RunFrames(10);
    EXPECT_EQ(consentResults_, Words{"opened"});
    EXPECT_TRUE(panels_->IsConsentOpen());
    return GetData<UiDataPanelGdpr>("uiscene_gdpr");
  }
  // Refuses everything, looks at the settings, and closes the panel.
  void RefuseAndCloseSettings() {
    const bool wasCompleted = game_.completed;
    const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::BasicWelcome);
    Press(data->rejectButton);
    Press(data->settingsButton);
    // Visiting another page must not change the switches.
    Press(data->informationButton);
    Press(data->backButton);
    EXPECT_EQ(game_.completed, wasCompleted) << "Nothing should be stored before the panel closes.";
    Press(data->closeButton);
  }
  // Runs a frame after the press, because only one button reacts per frame.
  void Press(const Ref<UiDataStorageNodeButton>& button) {
    button->OnPressed(nullptr);
    RunFrames(1);
  }
  static void Toggle(const Ref<UiDataStorageNodeSwitch>& button) { button->OnPressed(nullptr); }
  // Enters a text into a field of the consent panel.
  static void Type(const Ref<Brumbold::Ui::UiDataStorageNodeTextEntryButton>& field,
                   const char* text) {
    field->OnChanged(text, Brumbold::Ui::UiDataStorageNodeTextEntryButton::Secrecy::Open);
  }

  TestGame game_;
  std::optional<TemplatePanels> panels_;
  // Which callbacks of OpenConsent have run: "opened" or "failed".
  Words consentResults_;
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
  EXPECT_TRUE(Get<TemplateUiManager>().TryGetPanelByName("uiscene_busy"))
      << "The panels have not loaded.";
}

TEST_F(TemplatePanelsTest, BusyScreenStaysUntilTheLastRelease) {
  Start();
  // The game may be busy before the panel has loaded.
  IGamePanels::BusyBlocker first = panels_->SetBusy(Cover::Solid, "Travelling");
  panels_->Load(nullptr);
  RunFrames(5);
  const auto data = GetData<UiDataPanelBusy>("uiscene_busy");
  constexpr float solid = 1;
  constexpr float transparent = 0.5f;
  const auto getOpacity = [&data] { return data->backgroundImage->colour.GetValue().alpha; };
  const auto expectShown = [&](float opacity, const std::string& message) {
    EXPECT_FALSE(data->rootCanvas->disabled.GetValue());
    EXPECT_EQ(getOpacity(), opacity);
    ASSERT_TRUE(data->messageText->text.IsAssigned());
    EXPECT_EQ(data->messageText->text.GetValue()->GetKey(), message);
  };
  expectShown(solid, "Travelling");

  // The first blocker's cover and message stay until the second blocker is released too.
  IGamePanels::BusyBlocker second = panels_->SetBusy(Cover::Transparent, "");
  first.reset();
  expectShown(solid, "Travelling");
  second.reset();
  EXPECT_TRUE(data->rootCanvas->disabled.GetValue());
  EXPECT_EQ(getOpacity(), transparent);
  EXPECT_FALSE(data->messageText->text.IsAssigned());
  EXPECT_FALSE(panels_->IsBusy());

  // A new blocker starts without the old cover and message.
  first = panels_->SetBusy(Cover::Transparent, "");
  expectShown(transparent, "");
}

TEST_F(TemplatePanelsTest, ABusyBlockerMayOutliveThePanels) {
  StartAndLoad();
  IGamePanels::BusyBlocker blocker = panels_->SetBusy(Cover::Transparent, "");
  panels_.reset();
  // Must not use the destroyed panels.
  blocker.reset();
}

TEST_F(TemplatePanelsTest, SpaceForTheBannerAppearsTogetherWithTheBanner) {
  StartAndLoad();
  const auto data = GetData<UiDataPanelOverlay>("uiscene_overlay");
  EXPECT_FALSE(data->bannerEnable->enabledSelf.GetValue());
  const bool isBannerVisible = true;
  game_.bannerChanged.Raise(isBannerVisible);
  EXPECT_TRUE(data->bannerEnable->enabledSelf.GetValue());
}

TEST_F(TemplatePanelsTest, TheBannerBackgroundCanBeShownAndColoured) {
  StartAndLoad();
  const auto data = GetData<UiDataPanelOverlay>("uiscene_overlay");
  EXPECT_TRUE(data->bannerBackgroundImage->disabled.GetValue());
  panels_->SetBannerBackgroundVisible(true);
  panels_->SetBannerBackgroundColour(engine::white);
  EXPECT_FALSE(data->bannerBackgroundImage->disabled.GetValue());
  EXPECT_TRUE(data->bannerBackgroundImage->colour.IsAssigned());
  // Without a colour, the background gets the colour from the data files.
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
  // Starts version 1.2 of the game. The player has seen the changes until version 1.0.
  void StartAfterVersion10() {
    StartAndLoad();
    Get<Brumbold::SaveGameManager>().SetVersionNumber(TemplatePanels::changelogVersionNumberKey,
                                                      Brumbold::VersionNumber("1.0"));
  }
};

TEST_F(ChangelogTest, ShowsOnlyNewChangesAndTheNewestFirst) {
  SetRows(R"({ "version": "1.0", "changes": "a" }, { "version": "1.2", "changes": "c" },
             { "version": "1.1", "changes": "b" }, { "version": "1.3", "changes": "d" })");
  // This is version 1.2 of the game, so only 1.1 and 1.2 are new for the player.
  StartAfterVersion10();
  EXPECT_TRUE(panels_->IsChangelogAvailable());
  panels_->ShowChangelog(nullptr);
  const auto data = GetData<UiDataPanelOverlay>("uiscene_overlay");
  EXPECT_EQ(data->messageBodyText->text.GetValue(),
            "<size=75%><alpha=#7f>v1.2<alpha=#ff></size><br>c<br><br>"
            "<size=75%><alpha=#7f>v1.1<alpha=#ff></size><br>b<br><br>");
}

TEST_F(ChangelogTest, ChangesAreShownOnce) {
  SetRows(R"({ "version": "1.2", "changes": "c" })");
  StartAfterVersion10();
  int timesClosed = 0;
  panels_->ShowChangelog([&] { ++timesClosed; });
  EXPECT_EQ(panels_->GetChangelogVersionNumber(), Brumbold::VersionNumber("1.0"))
      << "The changes count as seen before the player has closed them.";
  const auto data = GetData<UiDataPanelOverlay>("uiscene_overlay");
  Press(data->messageButton);
  EXPECT_EQ(timesClosed, 1);
  EXPECT_EQ(panels_->GetChangelogVersionNumber(), Brumbold::VersionNumber("1.2"));

  // Without new changes, ShowChangelog runs the callback immediately and shows nothing.
  EXPECT_FALSE(panels_->IsChangelogAvailable());
  int timesSkipped = 0;
  panels_->ShowChangelog([&] { ++timesSkipped; });
  EXPECT_EQ(timesSkipped, 1);
  EXPECT_EQ(timesClosed, 1);
  EXPECT_FALSE(data->messageEnable->enabledSelf.GetValue());
}

TEST_F(ChangelogTest, ClosingTheChangelogDoesNotCloseTheNextMessage) {
  SetRows(R"({ "version": "1.2", "changes": "c" })");
  StartAfterVersion10();
  panels_->ShowChangelog([this] { panels_->ShowMessage("Thanks", "for reading", "OK"); });
  const auto data = GetData<UiDataPanelOverlay>("uiscene_overlay");
  Press(data->messageButton);
  EXPECT_TRUE(data->messageEnable->enabledSelf.GetValue());
  EXPECT_EQ(data->messageBodyText->text.GetValue(), "for reading");
  Press(data->messageButton);
  EXPECT_FALSE(data->messageEnable->enabledSelf.GetValue());
}

TEST_F(TemplatePanelsTest, ConsentIsStoredWhenThePanelCloses) {
  StartAndLoad();
  AllowTracking();
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::BasicWelcome);
  Press(data->rejectButton);
  EXPECT_EQ(data->modeSelector->GetCurrentState(), GdprMode::BasicConfirm);
  EXPECT_FALSE(game_.completed);
  // After a refusal, both switches are off. The player turns only analytics on again.
  Press(data->settingsButton);
  Toggle(data->analyticsSwitch);
  EXPECT_TRUE(game_.analytics);
  EXPECT_TRUE(game_.ads) << "The refusal should not be stored until the panel closes.";
  // The switches must keep their values while the panel stays open.
  RunFrames(10);

  Press(data->acceptButton);
  EXPECT_TRUE(game_.analytics);
  EXPECT_FALSE(game_.ads);
  EXPECT_TRUE(game_.completed);
  EXPECT_EQ(game_.updates, Words{"gdpr"});
  // The panel slides out before it closes.
  EXPECT_TRUE(panels_->IsConsentOpen());
  RunFrames(10);
  EXPECT_FALSE(panels_->IsConsentOpen());
  EXPECT_FALSE(Get<TemplateUiManager>().TryGetPanelByName("uiscene_gdpr"));
}

TEST_F(TemplatePanelsTest, PlayersUnderTheCcpaCanForbidTheSaleOfTheirData) {
  // Where the GDPR does not apply, TestGame applies the CCPA.
  game_.gdpr = false;
  StartAndLoad();
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::CcpaSettings);
  Press(data->informationButton);
  Press(data->backButton);
  EXPECT_EQ(data->modeSelector->GetCurrentState(), GdprMode::CcpaSettings);
  EXPECT_FALSE(game_.doNotSell);
  Toggle(data->ccpaAllowSaleSwitch);
  Press(data->closeButton);
  // The closed panel notifies the game about the choices under both laws.
  EXPECT_TRUE(game_.doNotSell);
  EXPECT_EQ(game_.updates, (Words{"ccpa", "gdpr"}));
}

TEST_F(TemplatePanelsTest, SettingsAfterTheFirstRefusalDeclineEverything) {
  StartAndLoad();
  AllowTracking();
  // The game assumes consent until the player has completed the panel.
  game_.analytics = true;
  game_.ads = true;
  game_.completed = false;
  RefuseAndCloseSettings();
  EXPECT_FALSE(game_.analytics);
  EXPECT_FALSE(game_.ads);
}

TEST_F(TemplatePanelsTest, SettingsAfterALaterRefusalShowTheSavedChoices) {
  StartAndLoad();
  AllowTracking();
  // The player has accepted everything earlier.
  game_.analytics = true;
  game_.ads = true;
  game_.completed = true;
  // The player refuses, but then closes the settings without changing a switch.
  RefuseAndCloseSettings();
  EXPECT_TRUE(game_.analytics);
  EXPECT_TRUE(game_.ads);
}

TEST_F(TemplatePanelsTest, AClosedConsentPanelLeavesNoObjectsBehind) {
  StartAndLoad();
  const auto countAfterClosing = [this] {
    Press(OpenConsent(GdprMode::BasicWelcome)->acceptButton);
    // Let the panel slide out and close.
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
  // The panel is sliding out now, but the player can still reach its buttons.
  Press(data->informationButton);
  Press(data->acceptButton);
  EXPECT_EQ(game_.updates, Words{"gdpr"}) << "The choices were stored twice.";
  RunFrames(10);
  EXPECT_FALSE(panels_->IsConsentOpen());
}

TEST_F(TemplatePanelsTest, AConsentPanelThatCannotOpenIsReported) {
  // The panel's data files are missing in this folder.
  engine::GetService<engine::ApplicationFacts>().authoredDataFolder = folder_.GetPath();
  Start();
  RequestConsentPanel(GdprMode::BasicWelcome);
  RunFrames(5);
  EXPECT_EQ(consentResults_, Words{"failed"});
  EXPECT_FALSE(panels_->IsConsentOpen());
  // Remove the reports of the missing files, because they would fail the test.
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
  AllowTracking("id-1");
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::Settings);
  const auto getEnabledControls = [&data] {
    Words enabled;
    if (data->acceptButton->pressEnabled.GetValue()) {
      enabled.push_back("accept");
    }
    if (data->adsSwitch->pressEnabled.GetValue()) {
      enabled.push_back("adverts");
    }
    if (data->accessButton->pressEnabled.GetValue()) {
      enabled.push_back("access my data");
    }
    return enabled;
  };
  EXPECT_EQ(getEnabledControls(), (Words{"accept", "adverts", "access my data"}));
  EXPECT_EQ(data->idfaText->text.GetValue(), "id-1");

  // The player takes the age confirmation back.
  Toggle(data->ageSwitch);
  EXPECT_FALSE(game_.age);
  EXPECT_EQ(getEnabledControls(), Words{"access my data"});
  EXPECT_EQ(data->idfaText->text.GetValue(), "id-1");

  // While the game is paused, the player can forbid tracking in the device's settings.
  Get<TemplateUiManager>().OnPause(true);
  EXPECT_EQ(getEnabledControls(), Words());
  EXPECT_FALSE(data->idfaText->text.IsAssigned());
  Press(data->accessButton);
  Get<TestAdvertManager>().SetIdentifier("", false);
  EXPECT_EQ(getEnabledControls(), Words{"adverts"});
  EXPECT_EQ(data->idfaText->text.GetValue(), "");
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

TEST_F(TemplatePanelsTest, DataRequestsNeedANameAndAValidAddress) {
  StartAndLoad();
  AllowTracking();
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::Information);
  Press(data->forgetButton);
  const auto canSend = [&data] { return data->sendButton->pressEnabled.GetValue(); };
  Type(data->emailButton, " fan@club.example  ");
  EXPECT_FALSE(canSend()) << "The name is missing.";
  Type(data->nameButton, "A Fan");
  EXPECT_TRUE(canSend());
  Type(data->emailButton, "fan@club.");
  EXPECT_FALSE(canSend()) << "The address is invalid.";
}

TEST_F(TemplatePanelsTest, DataRequestsAreSentByMail) {
  StartAndLoad();
  AllowTracking("id&1");
  const Ref<UiDataPanelGdpr> data = OpenConsent(GdprMode::Information);
  EXPECT_TRUE(engine::GetService<engine::Scenes>().FindActiveObject("Identified"))
      << "The panel should show the advertising identifier.";
  Press(data->forgetButton);
  EXPECT_EQ(data->modeSelector->GetCurrentState(), GdprMode::Access);
  EXPECT_EQ(data->accessTitleText->text.GetValue()->GetKey(), data->deleteTitle);
  Type(data->nameButton, "A Fan");
  Type(data->emailButton, " fan@club.example  ");
  Press(data->sendButton);
  const auto mails = engine::GetService<engine::SystemScreens>().addresses.Take();
  ASSERT_EQ(mails.size(), 1u);
  EXPECT_TRUE(mails[0].starts_with("mailto:data@stadium.example?subject=Delete%20my%20data%20"))
      << mails[0];
  // The mail contains the address without the surrounding spaces.
  EXPECT_NE(mails[0].find("email%3A%20fan%40club.example%0A"), std::string::npos) << mails[0];
  EXPECT_NE(mails[0].find("id%261"), std::string::npos) << "lacks the escaped identifier";
  EXPECT_EQ(mails[0].find("id&1"), std::string::npos) << "The & is not escaped: " << mails[0];
  EXPECT_EQ(data->modeSelector->GetCurrentState(), GdprMode::Information);
}

}  // namespace TemplatePanelsTests
}  // namespace Template
