#include "framework/utilities/device/screen_capture_manager.h"

#include <vector>

#include "engine/pictures/screen_grabber.h"
#include "engine/platform/files.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_time.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace ScreenCaptureManagerTests {

using Strings = std::vector<std::string>;

// Records the frames in which a picture was requested. The first requests can fail.
class TestGrabber final : public engine::ScreenGrabber {
 public:
  std::optional<engine::PixelImage> Grab() override {
    frames.push_back(engine::GetService<engine::FrameTime>().frameCount);
    if (remainingFailures > 0) {
      --remainingFailures;
      return std::nullopt;
    }
    return ScreenGrabber::Grab();
  }

  std::vector<std::int64_t> frames;
  int remainingFailures = 0;
};

class ScreenCaptureTest : public tests::ManagerFixture {
 protected:
  ScreenCaptureTest() {
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 8;
    screen.height = 4;
    StartScene<ScreenCaptureManager>();
  }

  void Capture(const std::string& name) {
    Get<ScreenCaptureManager>().CaptureScreenshot(
        name,
        [this](const Io::Path::SystemPath& path) { captureResults_.push_back(path.GetFilename()); },
        [this, name] { captureResults_.push_back(name + " failed"); });
  }

  void FinishCaptures(int count) {
    for (int capture = 0; capture < count; ++capture) {
      RunFrames(1);
      FinishWork();
    }
  }

  std::filesystem::path GetFile(const std::string& name) {
    return folder_.GetPath() / "persistent/Data/Screenshot" / name;
  }

  TestGrabber& grabber_ = static_cast<TestGrabber&>(
      engine::Services::Current().Replace<engine::ScreenGrabber>(std::make_unique<TestGrabber>()));
  Strings captureResults_;
};

TEST_F(ScreenCaptureTest, CapturesOneScreenshotAfterAnother) {
  Capture("first");
  Capture("folder/second");
  Get<ScreenCaptureManager>().CaptureScreenshot("silent");
  FinishCaptures(3);
  // The silent capture has no callback that could report its result.
  EXPECT_EQ(captureResults_, Strings({"first.png", "second.png"}));
  // Only one picture is taken in each frame.
  ASSERT_EQ(grabber_.frames.size(), 3u);
  EXPECT_LT(grabber_.frames[0], grabber_.frames[1]);
  EXPECT_LT(grabber_.frames[1], grabber_.frames[2]);
  // In spite of their names, the files have the JPEG format.
  const std::string_view startOfJpegFiles = "\xff\xd8\xff";
  for (const char* const name : {"first.png", "folder/second.png", "silent.png"}) {
    EXPECT_TRUE(engine::ReadFileText(GetFile(name)).starts_with(startOfJpegFiles)) << name;
  }
}

TEST_F(ScreenCaptureTest, ContinuesAfterAFailedCapture) {
  grabber_.remainingFailures = 1;
  Capture("no picture");
  // The file cannot be written, because there is a folder in its place.
  engine::CreateFolder(GetFile("blocked.png"));
  Capture("blocked");
  Get<ScreenCaptureManager>().CaptureScreenshot(
      "throwing callback", [](const auto&) { throw engine::InvalidOperationError("Not mine"); });
  Capture("last");
  FinishCaptures(4);
  EXPECT_EQ(captureResults_, Strings({"no picture failed", "blocked failed", "last.png"}));
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The callback's exception must be reported.";
}

TEST_F(ScreenCaptureTest, CanBeCancelledWhileTheFileIsWritten) {
  bool failed = false;
  const std::shared_ptr<IHandle> first =
      Get<ScreenCaptureManager>().CaptureScreenshot("first", nullptr, [&failed] { failed = true; });
  Capture("second");
  EXPECT_FALSE(first->Cancel()) << "Cancel only works while the file is being written.";
  RunFrames(1);
  EXPECT_TRUE(first->Cancel());
  EXPECT_TRUE(failed);
  FinishCaptures(2);
  EXPECT_EQ(captureResults_, Strings({"second.png"}));
  EXPECT_FALSE(first->Cancel()) << "It has already been cancelled.";
}

TEST_F(ScreenCaptureTest, ReportsAFailureIfItsFolderCannotBeCreated) {
  // Put a file in the folder's place, because missing permissions would not stop the root user.
  engine::WriteFileAtomically(GetFile("first").parent_path(), "");
  StartScene<ScreenCaptureManager>();
  Capture("first");
  FinishCaptures(1);
  EXPECT_EQ(captureResults_, Strings({"first failed"}));
}

TEST_F(ScreenCaptureTest, RejectsNamesOutsideItsFolder) {
  Capture("../outside");
  Capture("a/../../../outside");
  FinishCaptures(1);
  EXPECT_EQ(captureResults_, Strings({"../outside failed", "a/../../../outside failed"}));
  EXPECT_TRUE(grabber_.frames.empty());
}

TEST_F(ScreenCaptureTest, CanBeShutDownDuringACapture) {
  Capture("first");
  Capture("second");
  RunFrames(1);
  // The new scene has no managers, so the screen capture manager shuts down. The first file is
  // still being written. When it is finished, nothing must use the destroyed manager. The
  // test has no expectations, because the sanitizer reports such a use.
  StartScene<>();
  FinishWork();
}

}  // namespace ScreenCaptureManagerTests
}  // namespace Brumbold
