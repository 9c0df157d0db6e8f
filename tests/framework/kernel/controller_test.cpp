#include "framework/kernel/controller.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/type/type_builder.h"
#include "framework/collections/reference_count.h"
#include "framework/kernel/controller_group.h"
#include "tests/framework/manager_fixture.h"

namespace controller_test {

using namespace Brumbold::Pattern;

template <int number>
class Loader final : public BaseNotificationController<> {
 public:
  ENGINE_BASES(Loader, BaseNotificationController<>);

  using BaseNotificationController::SetInitialised;
  void OnInitialised() override { ++completions; }

  int completions = 0;
};

class ControllerTest : public tests::ManagerFixture {
 protected:
  ControllerTest() { StartScene<>(); }

  template <int number>
  engine::Ref<Loader<number>> Make() {
    return Loader<number>::template Create<Loader<number>>(initialiser_);
  }
};

TEST_F(ControllerTest, ReportsInitialisationOnceInTheNextFrame) {
  const auto loader = Make<1>();
  int notifiedCount = 0;
  const auto subscription = loader->OnInitialisationComplete().Subscribe([&](IController&) {
    ++notifiedCount;
    EXPECT_EQ(loader->completions, notifiedCount);
  });
  loader->SetInitialised(true);
  loader->SetInitialised(false);
  RunFrames(2);
  EXPECT_EQ(notifiedCount, 0);
  loader->SetInitialised(true);
  loader->SetInitialised(true);
  EXPECT_FALSE(loader->IsInitialised());
  RunFrames(2);
  EXPECT_TRUE(loader->IsInitialised());
  EXPECT_EQ(notifiedCount, 1);

  // After a reset, the controller can be initialised again, even if it was reset before it could
  // report.
  loader->Reset();
  EXPECT_FALSE(loader->IsInitialised());
  loader->SetInitialised(true);
  loader->Reset();
  loader->SetInitialised(true);
  RunFrames(2);
  EXPECT_EQ(notifiedCount, 2);

  // A listener may dispose of the controller.
  const auto last = Make<2>();
  last->OnInitialisationComplete().Add([&](IController& controller) { controller.Dispose(); });
  last->SetInitialised(true);
  RunFrames(2);
  EXPECT_FALSE(last->IsInitialised());
  EXPECT_EQ(last->completions, 1);
  EXPECT_THROW(last->SetInitialised(true), engine::InvalidOperationError);
}

TEST_F(ControllerTest, AGroupReportsOnceAllControllersAreInitialised) {
  int reports = 0;
  const auto group = ControllerGroup::Create([&] { ++reports; });
  const auto first = Make<1>();
  const auto second = Make<2>();
  group->RegisterController(first);
  group->RegisterController(second);
  EXPECT_THROW(group->RegisterController(Make<2>()), engine::DuplicateKeyError);
  EXPECT_THROW(group->UnregisterController(first), engine::InvalidOperationError);
  // The group also waits for a controller that is registered just before the group would report.
  first->SetInitialised(true);
  second->SetInitialised(true);
  RunFrames(1);
  const auto late = Make<3>();
  group->RegisterController(late);
  RunFrames(3);
  EXPECT_EQ(reports, 0);
  late->SetInitialised(true);
  RunFrames(3);
  EXPECT_EQ(reports, 1);
  group->UnregisterController(late);
  group->Reset();
  reports = 0;

  const auto finish = [&] {
    first->SetInitialised(true);
    RunFrames(3);
    EXPECT_FALSE(group->AllControllersInitialised());
    second->SetInitialised(true);
    RunFrames(3);
    EXPECT_TRUE(group->AllControllersInitialised());
  };
  finish();
  EXPECT_EQ(reports, 1);
  EXPECT_THROW(group->RegisterController(Make<3>()), engine::InvalidOperationError);
  int visited = 0;
  group->ForeachController<IController>([&](IController&) { ++visited; });
  EXPECT_EQ(visited, 2);
  EXPECT_THROW(group->ForeachController<Loader<1>>([](Loader<1>&) {}), engine::InvalidCastError);

  group->Reset();
  EXPECT_FALSE(group->AllControllersInitialised());
  finish();
  EXPECT_EQ(reports, 2);
  group->UnregisterController(first);
  group->Dispose();
  EXPECT_TRUE(first->IsInitialised());
  EXPECT_FALSE(second->IsInitialised());
}

TEST_F(ControllerTest, ReferenceCountRefusesAnExtraRelease) {
  ReferenceCount<std::string> count("data");
  count.Acquire();
  count.Acquire();
  count.Release();
  count.Release();
  EXPECT_EQ(count.GetReferenceCount(), 0);
  EXPECT_THROW(count.Release(), engine::InvalidOperationError);
  EXPECT_EQ(count.GetData(), "data");
}

}  // namespace controller_test
