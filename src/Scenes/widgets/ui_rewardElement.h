#pragma once

#include <string>
#include <utility>
#include <vector>

#include "Data/RewardItem.h"
#include "Scenes/widgets/ui_about.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Text;
struct Sprite;
}  // namespace engine

// One thing gained, of any kind, with its amount (prefabs/widgets/reward_cell). It is initialised with one of its
// InitData_ records, and passes over anything else.
class ui_rewardElement : public Component, public IPrefabInitializable {
 public:
  struct InitData_Currency {
    CurrencyAmount currency;
  };
  struct InitData_BigCurrency {
    BigCurrencyAmount currency;
  };
  struct InitData_Skin {
    std::pair<const data_skin_element_playable*, int> skin;
  };
  struct InitData_CreamSkin {
    std::pair<const data_creamSkin_element*, int> skin;
  };
  struct InitData_Stamina {
    int value = 0;
  };
  struct InitData_AdsExperience {
    int value = 0;
  };
  struct InitData_AdsSkipTicket {
    int value = 0;
  };
  struct InitData_CollectionBox {
    std::pair<std::string, int> collectionBox;
  };
  struct InitData_Collection {
    std::pair<const data_collection_element*, int> collection;
    bool isRewardResult = false;
  };

  static void Describe(Class<ui_rewardElement>& c);
  // The cells of a reward that is on offer, for a pool.
  static std::vector<Value> Get_uiInitDataList(const RewardItem& reward);

  void Initialize(const Value& value) override;
  // What one of the records stands for.
  static ui_about::Words InWords(const Value& value);

  Ref<Node> obj_common, obj_collection;
  Ref<engine::Text> text_number, text_collection_number, text_name;
  Ref<ui_about> about;
  Ref<engine::Image> img_icon, img_rank, img_collection_icon, img_collection_fillAmount;
  const engine::Sprite *staminaIcon = nullptr, *adsIcon = nullptr, *adsSkipIcon = nullptr;
  bool plusSign = false;

 private:
  void DrawCommon(const engine::Sprite* icon, std::string_view amount, const engine::Sprite* rank = nullptr);
  void DrawCollection(const InitData_Collection& piece);
};

// Shows the reward popup in scenes that have no popup layer (prefabs/widgets/reward_viewer).
class ui_rewardResult_viewer : public Component {
 public:
  static void Describe(Class<ui_rewardResult_viewer>& c);

  // `friends` are those who have earned it.
  void Show(RewardResult rewardResult, std::function<void()> OnClose, HeroList friends = {});

  PrefabInstantiator prefabInstantiator;
};
