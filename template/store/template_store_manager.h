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

// How owned products of a class are selected.
enum class SelectMode { None = 0, Single = 1, Multiple = 2 };
ENGINE_ENUMERATION(SelectMode, None, Single, Multiple);

// How many products a page of the store has.
enum class PageMode { Nine = 0, Four = 1 };
ENGINE_ENUMERATION(PageMode, Nine, Four);

// Sells products that change how the game looks, for a currency of its own. A game derives from it
// and supplies the catalogue.
//
// All products of a class have one price, or each its own where the class costs 0.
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
  // The class cost that means that each product has its own.
  static constexpr std::int32_t individualCost = 0;

  virtual std::int32_t GetProductClassCost(ProductClass productClass) const = 0;
  virtual std::string GetProductClassTitle(ProductClass productClass) const = 0;
  virtual std::string GetProductClassSubtitle(ProductClass productClass) const = 0;
  virtual std::string GetCombinedMenuSubtitle() const = 0;
  virtual std::string GetProductClassMenuSubtitle(ProductClass productClass) const = 0;
  virtual bool IsProductClassAvailable(ProductClass productClass) const = 0;
  // Several classes share one button of the menu, instead of a button each.
  virtual bool UseCombinedButtonForProductClass(ProductClass productClass) const = 0;
  virtual SelectMode GetProductClassSelectMode(ProductClass productClass) const = 0;
  virtual PageMode GetProductClassPageMode(ProductClass productClass) const = 0;
  virtual engine::Ref<engine::SceneObject> GetPurchaseEffectObject(
      ProductClass productClass) const = 0;
  virtual bool ShowPurchaseEffect(ProductClass productClass) const = 0;
  // What a new player has.
  virtual std::int32_t GetDefaultCurrency() const = 0;
  virtual std::int32_t GetRewardCurrency() const = 0;

  std::int32_t GetCurrency() const;
  // Stops at the largest and the smallest number.
  void AwardCurrency(std::int32_t amount);

  // Whether there is anything to sell.
  bool IsAvailable() { return !GetProductList().empty(); }
  // In the order of the catalogue. Every class has an entry.
  const std::map<ProductClass, ProductList>& GetProductMap();
  // How many products the player does not own yet, for classes with products.
  const std::map<ProductClass, std::int32_t>& GetProductsRemainingMap();
  bool HasProductsOfClass(ProductClass productClass);
  bool ShowProductClass(ProductClass productClass);
  bool ShowCombined();
  // The most expensive class behind the combined button that the player can pay, else that of all.
  // An invalid-operation error when no class there has a price.
  ProductClass GetCombinedProductClass();
  void ForEachCombined(const std::function<void(ProductClass)>& action);
  bool ProductClassHasIndividualCost(ProductClass productClass) const {
    return GetProductClassCost(productClass) == individualCost;
  }
  bool IsProductClassAffordable(ProductClass productClass) const {
    return GetCurrency() >= GetProductClassCost(productClass);
  }
  std::int32_t GetAffordableProductCount(ProductClass productClass);
  // Empty when nothing is selected. An argument error unless the class has just one selection.
  ProductReference GetSelectedProduct(ProductClass productClass);
  // An argument error for a class without selections.
  ProductList GetSelectedProducts(ProductClass productClass);

  void OnInitialise() override;

 protected:
  // The catalogue; nothing for a game without a store. Asked for again until there is one.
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
    // Counts where the class costs nothing.
    std::int32_t individualCost = 0;
  };
  enum class Ownership { ToBuy, PrePurchased };

  Product(TemplateStoreManager& manager, Details details, Ownership ownership = Ownership::ToBuy);

  const Details& GetDetails() const { return details_; }
  std::int32_t GetCost() const;
  bool IsSelectable() const;
  bool IsAvailable() const;
  bool IsAffordable() const { return manager_->GetCurrency() >= GetCost(); }

  // An invalid-operation error, and nothing changes, when the product is owned, is not offered or
  // costs too much.
  void Purchase();
  bool IsPurchased() const;
  // Products are never taken away again: an invalid-operation error.
  void SetPurchased(bool purchased);
  bool IsSelected() const;
  void SetSelected(bool selected);

 private:
  std::string GetPurchasedKey() const { return "StoreManager_Purchased_" + details_.id; }
  std::string GetSelectedKey() const { return "StoreManager_Selected_" + details_.id; }

  engine::Ref<TemplateStoreManager> manager_;
  Details details_;
};

// The offers have changed.
struct NotificationStoreChange final : Brumbold::NotificationManagement::BaseNotification {};

// This game's store, which sells nothing. Questions about its products raise a not-implemented
// error.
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

// Authored looks of the store.
class GameStoreAsset final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<GameStoreAsset>& type);

  engine::Ref<engine::Sprite> defaultIcon;
  engine::Ref<engine::SceneObject> purchaseEffectObject;
};

}  // namespace Template
