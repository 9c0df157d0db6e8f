#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/scene_object.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/manager.h"
#include "framework/kernel/notification.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Template {

enum class ProductClass { Basic = 0, Premium = 1, Special = 2, Environment = 3 };
ENGINE_ENUMERATION(ProductClass, Basic, Premium, Special, Environment);

// How many owned products of a class can be selected.
enum class SelectMode { None = 0, Single = 1, Multiple = 2 };
ENGINE_ENUMERATION(SelectMode, None, Single, Multiple);

// How many products a page of the store has.
enum class PageMode { Nine = 0, Four = 1 };
ENGINE_ENUMERATION(PageMode, Nine, Four);

// A store for products that change how the game looks. It has its own currency. Games derive from
// this class and supply the products.
class TemplateStoreManager : public Brumbold::Manager {
 public:
  static void Describe(engine::TypeBuilder<TemplateStoreManager>& type);

  class Product;
  using ProductReference = std::shared_ptr<Product>;
  using ProductList = std::vector<ProductReference>;

  struct CurrencyChangeNotification final : Brumbold::NotificationManagement::BaseNotification {
    CurrencyChangeNotification(TemplateStoreManager& store, std::int32_t before, std::int32_t after)
        : manager(store), from(before), to(after) {}

    TemplateStoreManager& manager;
    std::int32_t from;
    std::int32_t to;
  };

  static constexpr std::string_view currencyKey = "StoreManager_Currency";
  // GetProductClassCost returns this if each product of the class has its own price. Otherwise, all
  // products of the class have the same price.
  static constexpr std::int32_t individualCost = 0;

  virtual std::int32_t GetProductClassCost(ProductClass productClass) const = 0;
  virtual std::string GetProductClassTitle(ProductClass productClass) const = 0;
  virtual std::string GetProductClassSubtitle(ProductClass productClass) const = 0;
  virtual std::string GetCombinedMenuSubtitle() const = 0;
  virtual std::string GetProductClassMenuSubtitle(ProductClass productClass) const = 0;
  virtual bool IsProductClassAvailable(ProductClass productClass) const = 0;
  // Whether the class shares a menu button with others instead of having its own.
  virtual bool UseCombinedButtonForProductClass(ProductClass productClass) const = 0;
  virtual SelectMode GetProductClassSelectMode(ProductClass productClass) const = 0;
  virtual PageMode GetProductClassPageMode(ProductClass productClass) const = 0;
  virtual engine::Ref<engine::SceneObject> GetPurchaseEffectObject(
      ProductClass productClass) const = 0;
  virtual bool ShowPurchaseEffect(ProductClass productClass) const = 0;
  // The currency that a new player starts with.
  virtual std::int32_t GetDefaultCurrency() const = 0;
  virtual std::int32_t GetRewardCurrency() const = 0;

  std::int32_t GetCurrency() const;
  // Clamps the new balance to the range of std::int32_t.
  void AwardCurrency(std::int32_t amount);

  // Whether there is anything to sell.
  bool IsAvailable() { return !GetProductList().empty(); }
  // The products of each class, in the order of the catalogue. Every class has an entry.
  const std::map<ProductClass, ProductList>& GetProductMap();
  // How many products of each class the player does not own yet. Classes without products have no
  // entry.
  const std::map<ProductClass, std::int32_t>& GetProductsRemainingMap();
  bool HasProductsOfClass(ProductClass productClass);
  bool ShowProductClass(ProductClass productClass);
  bool ShowCombined();
  // Some product classes share one menu button. Returns the most expensive of these classes that
  // the player can afford, or the most expensive one if they cannot afford any. Throws
  // InvalidOperationError if none of them has a price.
  ProductClass GetCombinedProductClass();
  void ForEachCombined(const std::function<void(ProductClass)>& action);
  bool ProductClassHasIndividualCost(ProductClass productClass) const {
    return GetProductClassCost(productClass) == individualCost;
  }
  bool IsProductClassAffordable(ProductClass productClass) const {
    return GetCurrency() >= GetProductClassCost(productClass);
  }
  std::int32_t GetAffordableProductCount(ProductClass productClass);
  // Returns nullptr if no product is selected. Throws ArgumentError unless the product class has
  // SelectMode::Single.
  ProductReference GetSelectedProduct(ProductClass productClass);
  // Throws ArgumentError if products of this class cannot be selected.
  ProductList GetSelectedProducts(ProductClass productClass);

  void OnInitialise() override;

 protected:
  // Returns the catalogue, or nothing if the game has no store. Called again each time the
  // catalogue is needed, until there is one.
  virtual std::optional<ProductList> Activate() = 0;

 private:
  Brumbold::SaveGameManager& GetSaveGameManager() const;
  void SetCurrency(std::int32_t currency);
  const ProductList& GetProductList();
  void EnsureSelections();

  std::optional<ProductList> cachedProductList_;
  std::optional<std::map<ProductClass, ProductList>> cachedProductMap_;
  std::optional<std::map<ProductClass, std::int32_t>> cachedProductsRemainingMap_;
};

class TemplateStoreManager::Product {
 public:
  struct Details {
    std::string id;
    std::string name;
    engine::Ref<engine::Sprite> icon;
    engine::Ref<engine::Sprite> previewIcon;
    ProductClass productClass = ProductClass::Basic;
    // The price of this product. Only used if each product of its class has its own price.
    std::int32_t individualCost = 0;
  };
  enum class Ownership { ToBuy, PrePurchased };

  Product(TemplateStoreManager& manager, Details details, Ownership ownership = Ownership::ToBuy);

  const Details& GetDetails() const { return details_; }
  std::int32_t GetCost() const;
  bool IsSelectable() const;
  bool IsAvailable() const;
  bool IsAffordable() const { return manager_->GetCurrency() >= GetCost(); }

  // Throws InvalidOperationError, and changes nothing, if the player already owns the product or
  // cannot afford it, or if it is not available.
  void Purchase();
  bool IsPurchased() const;
  // Throws InvalidOperationError for false, because purchases are final.
  void SetPurchased(bool purchased);
  bool IsSelected() const;
  void SetSelected(bool selected);

 private:
  std::string GetPurchasedKey() const { return "StoreManager_Purchased_" + details_.id; }
  std::string GetSelectedKey() const { return "StoreManager_Selected_" + details_.id; }

  engine::Ref<TemplateStoreManager> manager_;
  Details details_;
};

// Tells listeners that the store's offers have changed. Nothing publishes this notification yet.
struct NotificationStoreChange final : Brumbold::NotificationManagement::BaseNotification {};

// This game's store, which sells nothing. Its functions about products throw NotImplementedError.
class GameStoreManager final : public TemplateStoreManager {
 public:
  ENGINE_BASES(GameStoreManager, TemplateStoreManager);

  std::int32_t GetProductClassCost(ProductClass productClass) const override;
  std::string GetProductClassTitle(ProductClass productClass) const override;
  std::string GetProductClassSubtitle(ProductClass productClass) const override;
  std::string GetCombinedMenuSubtitle() const override;
  std::string GetProductClassMenuSubtitle(ProductClass productClass) const override;
  bool IsProductClassAvailable(ProductClass productClass) const override;
  bool UseCombinedButtonForProductClass(ProductClass productClass) const override;
  SelectMode GetProductClassSelectMode(ProductClass productClass) const override;
  PageMode GetProductClassPageMode(ProductClass productClass) const override;
  engine::Ref<engine::SceneObject> GetPurchaseEffectObject(
      ProductClass productClass) const override;
  bool ShowPurchaseEffect(ProductClass productClass) const override;
  std::int32_t GetDefaultCurrency() const override;
  std::int32_t GetRewardCurrency() const override;

 protected:
  std::optional<ProductList> Activate() override { return std::nullopt; }
};

// The store's graphics, from a data file.
class GameStoreAsset final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<GameStoreAsset>& type);

  engine::Ref<engine::Sprite> defaultIcon;
  engine::Ref<engine::SceneObject> purchaseEffectObject;
};

}  // namespace Template
