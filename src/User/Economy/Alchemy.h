/*
 * Declares a two-way exchange between currencies. Melt puts a source currency into the one shared
 * pot, counted by potAmount, while Making spends the alchemy currency on a source. Each direction
 * has its own list of sources, and a source is a thin view that joins a data row to the player's
 * holding, so balances are read from and spent on that holding directly. The Can_ queries and the
 * actions report through the same ErrorType, so a caller can show either through Get_ErrorText.
 */
#pragma once

#include "Data/Economy/Alchemy.h"
#include "User/Economy/Currency.h"

// Turns one currency into another: melting fills a pot that becomes alchemy currency over time, making spends it.
class UserData::Alchemy : public Child {
 public:
  enum class ErrorType {
    None,
    NotEnoughSource,
    NotEnoughCurrency,
    SourceIsFull,
    CurrencyIsFull,
    AlreadyPotFull,
    SourceLocked,
    SourceInvalid,
  };

  // A currency that can be melted or made, at the rate of its row.
  class CurrencySource {
   public:
    // `holding` must not be null, since its row is read here. The row comes from the parameter
    // because the member `currency` is declared later and is not set yet.
    CurrencySource(UserData* root, const data_alchemy_element* row, Currency::Element* holding)
        : root(root), alchemyData(row), currencyData(holding->myData), currency(holding) {}

    // This is the holding's own refresher, so listeners also hear changes that have nothing to do
    // with alchemy.
    Refresher& OnChanged() const { return currency->OnChanged; }
    auto icon() const { return currencyData->icon(); }
    const std::string& name() const { return currencyData->name; }
    int ownAmount() const { return currency->number; }
    bool isUnlocked() const;
    std::string unlockInfoText() const;
    bool Can_Use(int num) const { return currency->Can_Use(num); }
    // Const covers only the pointer: the player's balance does change. Ask Can_Use first, as the
    // holding logs an overspend and cuts it to what is held.
    void Use(int num) const { currency->Use(num); }
    bool Can_Add(int num) const { return currency->Can_Add(num); }
    std::optional<RewardResult> Add(int num) const;
    int Get_PossibleMakingNumber() const;

    UserData* root;
    const data_alchemy_element* alchemyData;
    const data_currency_element* currencyData;
    Currency::Element* currency;
  };
  using Source = CurrencySource;

  static void Describe(engine::Class<Alchemy>& c);
  void initialize(UserData* owner) override;
  void InitailizeSource(UserData* owner);

  const std::vector<Source>& Get_MeltSourceList() const { return meltSource; }
  const std::vector<Source>& Get_MakingSourceList() const { return makingSource; }
  const Source* Get_MeltSource(const data_alchemy_element* row) const;
  const Source* Get_MakingSource(const data_alchemy_element* row) const;
  const data_currency_element* Get_CurrencyData() const;
  Currency::Element* Get_UserCurrency() const;
  static std::string_view Get_ErrorText(ErrorType type);

  int Get_MaxPotAmount() const;
  double Get_needTime() const;  // seconds a unit
  // The pot amount is the only sign of melting; there is no separate flag to keep in step.
  bool Get_IsMelting() const { return potAmount > 0; }
  TimeSpan Get_TotalMeltLeftTime() const;
  int Get_TotalMeltAmount(const Source& source, int number) const;
  int Get_CanMeltPotAmount(const Source& source) const;
  int Get_CanMeltAmount(const Source& source) const;
  ErrorType Can_Melt(const Source& source, int value = 1) const;
  ErrorType Melt(const Source& source, int value);

  int Get_TotalMakingAmount(const Source& source, int value) const;
  int Get_CanMakingCurrencyAmount(const Source& source) const;
  int Get_CanMakingAmount(const Source& source) const;
  ErrorType Can_Making(const Source& source, int value = 1) const;
  ErrorType Making(const Source& source, int value, std::optional<RewardResult>& result);

  int potAmount = 0;
  double potLeftTime = 0;  // units that have turned and are still to be taken out
  Refresher OnChanged;

 private:
  std::vector<Source> meltSource, makingSource;
};
