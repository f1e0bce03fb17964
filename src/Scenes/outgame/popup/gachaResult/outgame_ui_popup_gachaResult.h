#pragma once

#include "Engine/Core/Curve.h"
#include "Scenes/outgame/popup/outgame_ui_popup_show.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Utilities/Prefabs/PrefabPooler.h"

class FxElement;
class ui_button;

// What a draw has brought: the lids go up one after the other, and the popup stays until the last has. A single thing
// stands on the great plate, whose lid the player has just lifted.
class outgame_ui_popup_gachaResult : public outgame_ui_popup_showOf<outgame_ui_popup_gachaResult_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_gachaResult>& c);

  void Enabled() override;
  void Frame() override;

  PrefabPooler pooler, pooler_one;
  Ref<engine::Image> img_fader;
  Ref<Node> obj_hasLockedHeroSkin;
  Ref<engine::Text> text_statIncreased_attackPower_total, text_statIncreased_attackPower_diff;
  Ref<ui_button> button_ok;

 protected:
  // What was paid in place of things that the player had flies home.
  void Close() override;

 private:
  struct Payout {
    const data_currency_element* currency;
    Ref<engine::Image> picture;
  };

  void Draw(const InitData& initData) override;
  void Set_fadeAlpha(float alpha);

  std::vector<Payout> payouts;
  float fadeAlpha = 1;
  bool isEnabled = false;  // the first frame, a long one, does not count for the fade
};

// The burst and the sweep of light of one card; there is a template for each rank.
class outgame_ui_popup_gachaResult_element_fx : public Component {
 public:
  struct ImgAnimInfo {
    static void Describe(Class<ImgAnimInfo>& c);

    Ref<engine::Image> image;
    float delay = 0, anim_time = 0;
    engine::Curve animCurve;
  };

  static void Describe(Class<outgame_ui_popup_gachaResult_element_fx>& c);

  void Initialize();
  void PlayParticleFx();
  void PlayLightAnim();
  // -1 without any light.
  float LightAnimWaitTime() const;

  Ref<FxElement> gachaFX;
  std::vector<ImgAnimInfo> lightAnimInfos;
  float light_anim_height = 160;

 private:
  Routine LightAnimPerImageCoroutine(ImgAnimInfo light);
  // From 0, below the card, to 1, above it.
  void PlaceLight(engine::Image& image, float share) const;
};

// One card. It turns open when its time has come; one that the player had already turns again, to what is paid instead.
class outgame_ui_popup_gachaResult_element : public Component, public IPrefabInitializable {
 public:
  struct InitData {
    GachaTable::ResultElement gachaResult;
    float delay = 0;
  };
  struct FXRankPair {
    static void Describe(Class<FXRankPair>& c);

    const Template* fxPrefab = nullptr;
    int fxRank = 0;
  };

  static void Describe(Class<outgame_ui_popup_gachaResult_element>& c);

  // The reveal begins at once, or when a card that is hidden is shown.
  void Initialize(const Value& value) override;
  // The first one for a rank that has none.
  const Template* GetFXPrefabByRank(int rank) const;

  void Enabled() override;
  void Disabled() override;

  std::vector<FXRankPair> fxRankPairs;
  Ref<Node> card, obj_lid, obj_lidFlying;  // without lids of its own it stood under the great one
  Ref<Node> obj_skin, obj_skin_duplicated, obj_currency, gacha_fx_pivot;
  Ref<engine::Image> img_skin_icon, img_rank, img_rank_bg, img_currecny_icon;
  Ref<engine::Text> text_currency, text_name;

 private:
  std::string Problem() const;
  void Reveal();
  Routine IE_Play(InitData value);
  Routine Turn(float from, float to);
  void ShowSides(bool skin, bool duplicated, bool currency);
  void ShowLid(bool isOn);
  void DestroyFx();

  std::optional<InitData> waiting;
  Ref<outgame_ui_popup_gachaResult_element_fx> fx;
  RoutineHandle cor;
};
