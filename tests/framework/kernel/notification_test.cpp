#include "framework/kernel/notification_manager.h"

#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "tests/application_fixture.h"

namespace Brumbold::NotificationManagement {
namespace NotificationTests {

class Hit : public BaseNotification {
 public:
  explicit Hit(int distance = 0) : distance(distance) {}
  const int distance;
};
class HomeRun final : public Hit {};

class Listener : public INotificationListener {};

class NotificationTest : public tests::ApplicationFixture {
 protected:
  NotificationTest() {
    StartEmptyScene();
    bus_ = engine::GetService<engine::Scenes>()
               .CreateObject("Bus")
               ->AddComponent<NotificationManager>();
  }

  void Listen(int index, int priority = 0) {
    bus_->Listen<Hit>(listeners_[index],
                      std::make_shared<NotificationTriggerAction<Hit>>(
                          [this, index](const Hit&) {
                            called_ += std::to_string(index);
                            if (const std::function<void(int)> onCalled = onCalled_) {
                              onCalled(index);
                            }
                          },
                          priority));
  }
  std::string Trigger(const Hit& hit = Hit()) {
    called_.clear();
    bus_->Trigger(hit);
    return called_;
  }

  engine::Ref<NotificationManager> bus_;
  Listener listeners_[6];
  std::string called_;
  std::function<void(int)> onCalled_;
};

TEST_F(NotificationTest, CallsListenersByPriorityInAFixedOrder) {
  for (int index = 1; index <= 5; ++index) {
    Listen(index);
  }
  EXPECT_EQ(Trigger(), "35421");
  for (int index = 1; index <= 5; ++index) {
    bus_->StopListener(listeners_[index]);
  }
  const int priorities[] = {0, 5, 0, -1, 5};
  for (int index = 1; index <= 5; ++index) {
    Listen(index, priorities[index - 1]);
  }
  EXPECT_EQ(Trigger(), "52314");
  EXPECT_EQ(Trigger(HomeRun()), "") << "Listeners for the base class must not be called.";
}

TEST_F(NotificationTest, ListenersMayChangeDuringADelivery) {
  Listen(1);
  Listen(2);
  ASSERT_EQ(Trigger(), "21");
  onCalled_ = [this](int index) {
    if (index == 2) {
      onCalled_ = nullptr;
      bus_->StopListener<Hit>(listeners_[1]);
      Listen(3);
    }
  };
  EXPECT_EQ(Trigger(), "2");
  EXPECT_EQ(Trigger(), "32");
  EXPECT_FALSE(bus_->IsListening<Hit>(listeners_[1]));

  onCalled_ = [](int) { throw engine::FormatError("broken"); };
  EXPECT_THROW(Trigger(), engine::FormatError);
  onCalled_ = nullptr;
  Listen(1);
  EXPECT_EQ(Trigger().size(), 3u) << "A listener that is added after the exception must be called.";
}

TEST_F(NotificationTest, PredicatesFilterAndASecondSubscriptionIsRefused) {
  int distance = 0;
  const auto listen = [&] {
    bus_->Listen<Hit>(
        listeners_[0], [&distance](const Hit& hit) { distance = hit.distance; },
        [](const Hit& hit) { return hit.distance > 100; });
  };
  listen();
  EXPECT_THROW(listen(), engine::DuplicateKeyError);
  bus_->Trigger(Hit(50));
  EXPECT_EQ(distance, 0);
  bus_->Trigger(Hit(120));
  EXPECT_EQ(distance, 120);
}

TEST_F(NotificationTest, CanDeliverToTheListenersOfABaseClass) {
  Listen(1);
  bus_->Trigger(typeid(Hit), HomeRun());
  EXPECT_EQ(called_, "1");
  EXPECT_THROW(bus_->Trigger(typeid(Hit), BaseNotification()), engine::InvalidCastError);
  EXPECT_EQ(called_, "1");
}

TEST_F(NotificationTest, DoesNotCallADestroyedListener) {
  int calls = 0;
  {
    const Listener shortLived;
    bus_->Listen<Hit>(shortLived, [&calls](const Hit&) { ++calls; });
  }
  bus_->Trigger(Hit());
  bus_->Trigger(Hit());
  EXPECT_EQ(calls, 0);
}

TEST_F(NotificationTest, ValidationErrorsDescribeTheMismatch) {
  const auto trigger = std::make_shared<NotificationTriggerAction<Hit>>([](const Hit&) {});
  bus_->Listen<Hit>(listeners_[1], trigger);
  bus_->ValidateMaps(typeid(Hit), listeners_[1], true, true);
  EXPECT_THROW(bus_->ValidateMaps(typeid(Hit), listeners_[2], true, true),
               engine::InvalidOperationError);
  EXPECT_THROW(bus_->ValidateListenerRemoval(listeners_[1]), engine::InvalidOperationError);
  NotificationManager::TriggerMap* const map = bus_->FindTriggerMap(typeid(Hit));
  ASSERT_NE(map, nullptr);
  EXPECT_EQ(map->GetListener(*trigger), ListenerIdentity(listeners_[1]));
  EXPECT_THROW(map->GetListener(NotificationTriggerAction<Hit>(nullptr)),
               engine::ArgumentOutOfRangeError);
  map->ValidateListener(listeners_[1], true);
  try {
    map->ValidateListener(listeners_[2], true);
    ADD_FAILURE();
  } catch (const engine::InvalidOperationError& error) {
    EXPECT_STREQ(error.what(),
                 "Listener mismatch in [TriggerMap] (expectedListener=True, "
                 "listenerPresent=False, listener=[Listener])");
  }

  bus_->StopListener(listeners_[1]);
  bus_->ValidateListenerRemoval(listeners_[1]);
  EXPECT_EQ(bus_->FindTriggerMap(typeid(Hit)), nullptr);
}

}  // namespace NotificationTests
}  // namespace Brumbold::NotificationManagement
