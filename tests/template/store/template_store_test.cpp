#include "template/store/template_iap_manager.h"
#include "template/store/template_store_manager.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace StoreTests {

// Balls cost 300 each, and only one can be selected. Badges have prices of their own, and any
// number of them can be selected.
class BallStore final : public TemplateStoreManager {
 public:
  ENGINE_BASES(BallStore, TemplateStoreManager);

  std::int32_t GetProductClassCost(ProductClass productClass) const override {
    return productClass == ProductClass::Basic ? 300 : individualCost;
  }
  std::string GetProductClassTitle(ProductClass) const override { return {}; }
  std::string GetProductClassSubtitle(ProductClass) const override { return {}; }
  std::string GetCombinedMenuSubtitle() const override { return {}; }
  std::string GetProductClassMenuSubtitle(ProductClass) const override { return {}; }
  bool IsProductClassAvailable(ProductClass productClass) const override {
    return productClass <= ProductClass::Premium;
  }
  bool UseCombinedButtonForProductClass(ProductClass) const override { return true; }
  SelectMode GetProductClassSelectMode(ProductClass productClass) const override {
    return productClass == ProductClass::Basic ? SelectMode::Single : SelectMode::Multiple;
  }
  PageMode GetProductClassPageMode(ProductClass) const override { return PageMode::Nine; }
  engine::Ref<engine::SceneObject> GetPurchaseEffectObject(ProductClass) const override {
    return {};
  }
  bool ShowPurchaseEffect(ProductClass) const override { return false; }
  std::int32_t GetDefaultCurrency() const override { return 1000; }
  std::int32_t GetRewardCurrency() const override { return 0; }

 protected:
  std::optional<ProductList> Activate() override {
    const auto make = [this](const char* id, ProductClass productClass, int cost,
                             Product::Ownership ownership = Product::Ownership::ToBuy) {
      return std::make_shared<Product>(
          *this, Product::Details{.id = id, .productClass = productClass, .individualCost = cost},
          ownership);
    };
    return ProductList{make("white", ProductClass::Basic, 0, Product::Ownership::PrePurchased),
                       make("red", ProductClass::Basic, 0),
                       make("blue", ProductClass::Basic, 0),
                       make("star", ProductClass::Premium, 50),
                       make("crown", ProductClass::Premium, 5000),
                       make("hidden", ProductClass::Special, 1)};
  }
};

class StoreTest : public tests::TemplateFixture {};

TEST_F(StoreTest, ProductsCostMoneyAndCanBeSelected) {
  auto& analytics = StartSession<tests::RecordingAnalyticsManager, BallStore>();
  BallStore& store = *initialiser_->GetManager<BallStore>();
  std::string changes;
  store.Listen<TemplateStoreManager::CurrencyChangeNotification>(
      store, [&changes](const TemplateStoreManager::CurrencyChangeNotification& change) {
        changes += std::to_string(change.from) + ">" + std::to_string(change.to) + " ";
      });
  const auto balls = store.GetProductMap().at(ProductClass::Basic);
  const auto badges = store.GetProductMap().at(ProductClass::Premium);
  EXPECT_FALSE(store.HasProductsOfClass(ProductClass::Special));
  EXPECT_EQ(store.GetSelectedProduct(ProductClass::Basic), balls[0]);
  EXPECT_EQ(store.GetAffordableProductCount(ProductClass::Basic), 2);
  EXPECT_EQ(store.GetAffordableProductCount(ProductClass::Premium), 1);
  EXPECT_EQ(store.GetCombinedProductClass(), ProductClass::Basic);

  store.AwardCurrency(0);
  balls[1]->Purchase();
  EXPECT_EQ(changes, "1000>700 ");
  EXPECT_EQ(store.GetProductsRemainingMap().at(ProductClass::Basic), 1);
  EXPECT_THROW(balls[1]->Purchase(), engine::InvalidOperationError);
  EXPECT_THROW(badges[1]->Purchase(), engine::InvalidOperationError);
  EXPECT_EQ(store.GetCurrency(), 700);
  analytics.Activate();
  const std::vector<std::string> logged = analytics.Take();
  EXPECT_TRUE(std::ranges::any_of(logged, [](const std::string& line) {
    return line.starts_with("Purchase") && line.find("Basic_Products_Left=1") != line.npos &&
           line.find("Coins=700") != line.npos;
  }));

  // Only one ball can be selected at a time, but any number of badges.
  balls[1]->SetSelected(true);
  EXPECT_EQ(store.GetSelectedProducts(ProductClass::Basic),
            TemplateStoreManager::ProductList{balls[1]});
  badges[0]->SetSelected(true);
  badges[1]->SetSelected(true);
  EXPECT_EQ(store.GetSelectedProducts(ProductClass::Premium), badges);
  EXPECT_THROW(store.GetSelectedProduct(ProductClass::Premium), engine::ArgumentError);
}

TEST_F(StoreTest, TheStoreOfThisGameSellsNothing) {
  StartSession<tests::RecordingAnalyticsManager, GameStoreManager>();
  GameStoreManager& store = *initialiser_->GetManager<GameStoreManager>();
  EXPECT_FALSE(store.IsAvailable());
  EXPECT_EQ(store.GetProductMap().size(), 4u);
  EXPECT_FALSE(store.ShowCombined());
  EXPECT_THROW(static_cast<void>(store.GetCurrency()), engine::NotImplementedError);
}

TEST_F(StoreTest, OwnedItemsEnableTheManagerAndDisableAdverts) {
  StartSession<tests::RecordingAnalyticsManager, TemplateIapManager>();
  TemplateIapManager& items = *initialiser_->GetManager<TemplateIapManager>();
  items.Initialise({.managerIap = "manager", .noInterstitialsOnPurchase = true});
  items.AddAlias("manager", "bundle");
  EXPECT_FALSE(items.HasPurchases());
  items.SetOwnedItems({});
  EXPECT_FALSE(items.IsNoInterstitialsMode());
  items.AddOwnedItem("bundle", 4.5);
  EXPECT_TRUE(items.IsManagerPurchased());
  EXPECT_TRUE(items.IsNoInterstitialsMode());
  EXPECT_FALSE(items.IsNoBannersMode());
  EXPECT_FALSE(items.IsNoAdsPurchased());
  EXPECT_EQ(items.GetTotalValue(), 4.5);

  int raised = 0;
  const engine::Subscription subscription =
      items.OnNoAdsPurchased().Subscribe([&raised] { ++raised; });
  items.Initialise({.noAdsIap = "quiet"});
  items.AddOwnedItem("quiet", 2);
  items.AddOwnedItem("other", 2);
  EXPECT_TRUE(items.IsNoAdsPurchased());
  EXPECT_EQ(raised, 1);
}

}  // namespace StoreTests
}  // namespace Template
