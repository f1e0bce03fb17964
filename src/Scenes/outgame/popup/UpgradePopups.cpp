#include "Scenes/outgame/popup/UpgradePopups.h"

#include "Data/Economy/CreamSkin.h"
#include "Data/Language/Language.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/popup/HeroStrength.h"
#include "Scenes/widgets/ui_skinElement.h"
#include "User/Account/User.h"
#include "User/Belongings/Pet.h"
#include "User/Growth/GlobalStat.h"
#include "User/Growth/MiningLv.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Text/Strings.h"

using BigNumToString::ToString_BigNum;

namespace {

std::string ShareGained(float share) { return Format("(+{0:0.##%})", share); }

std::string AmountGained(float amount) { return Concat("(+", ToString_BigNum(amount), ")"); }

// Hides the label when there is nothing to say.
void Say(engine::Text& label, std::string_view words) {
  label.GetNode().SetActive(!words.empty());
  label.SetText(words);
}

void ShowIfAny(engine::Image& image, const engine::Sprite* sprite) {
  image.GetNode().SetActive(sprite != nullptr);
  image.SetSprite(sprite);
}

// The finished pieces, and faintly the one in the making unless this level has just finished another.
void ShowPieces(const Node& pieces, int finished, int finishedBefore, float nextPieceAlpha) {
  for (int i = 0; i < pieces.ChildCount(); ++i) {
    Node& piece = pieces.Child(i);
    piece.SetActive(i < finished || (i == finished && finished == finishedBefore));
    piece.Get<engine::Image>()->SetAlpha(i == finished ? nextPieceAlpha : 1);
  }
}

}  // namespace

REGISTER_CLASS(outgame_ui_popup_goldUpgrade);
void outgame_ui_popup_goldUpgrade::Describe(Class<outgame_ui_popup_goldUpgrade>& c) {
  c.Base<outgame_ui_popup_show>();
  c.Field("img_icon", &outgame_ui_popup_goldUpgrade::img_icon);
  c.Field("text_name", &outgame_ui_popup_goldUpgrade::text_name);
  c.Field("text_lv", &outgame_ui_popup_goldUpgrade::text_lv);
  c.Field("text_stat", &outgame_ui_popup_goldUpgrade::text_stat);
  c.Field("text_stat_increased", &outgame_ui_popup_goldUpgrade::text_stat_increased);
}

void outgame_ui_popup_goldUpgrade::Draw(const InitData& initData) {
  const data_goldLv_element& line = *initData.target;
  const int lv = User::userData->goldLv->Get_element(&line)->lv;
  img_icon->SetSprite(line.icon());
  text_name->SetText(line.ToString_Title());
  text_lv->SetText(Concat("Lv.", lv));
  text_stat->SetText(line.ToString_StatInfo(lv));
  if (lv <= 1) return Say(*text_stat_increased, "");

  const float gain = line.Get_LvInfo(lv).stat - line.Get_LvInfo(lv - 1).stat;
  Say(*text_stat_increased, Format("(+{0}%)", ToString_BigNum(gain * 100)));
}

REGISTER_CLASS(outgame_ui_popup_miningLvUpgrade);
void outgame_ui_popup_miningLvUpgrade::Describe(Class<outgame_ui_popup_miningLvUpgrade>& c) {
  c.Base<outgame_ui_popup_show>();
  c.Field("img_icon", &outgame_ui_popup_miningLvUpgrade::img_icon);
  c.Field("obj_icon_attackPower", &outgame_ui_popup_miningLvUpgrade::obj_icon_attackPower);
  c.Field("obj_piece_icon_tier2", &outgame_ui_popup_miningLvUpgrade::obj_piece_icon_tier2);
  c.Field("text_name", &outgame_ui_popup_miningLvUpgrade::text_name);
  c.Field("text_lv", &outgame_ui_popup_miningLvUpgrade::text_lv);
  c.Field("text_stat", &outgame_ui_popup_miningLvUpgrade::text_stat);
  c.Field("text_stat_increased", &outgame_ui_popup_miningLvUpgrade::text_stat_increased);
  c.Field("nextPieceAlpha", &outgame_ui_popup_miningLvUpgrade::nextPieceAlpha);
}

void outgame_ui_popup_miningLvUpgrade::Draw(const InitData& initData) {
  const data_miningLv_element& line = *initData.target;
  const int lv = User::userData->miningLv->Get_element(&line)->lv;
  const auto* now = line.Get_LvInfo(lv);
  const auto* before = line.Get_LvInfo(std::max(lv - 1, 0));
  if (!now || !before) return;

  const bool isInPieces = line.name == "miningLv.attackPower";
  obj_icon_attackPower->SetActive(isInPieces);
  ShowIfAny(*img_icon, isInPieces ? nullptr : line.GetIcon(lv));
  if (isInPieces) ShowPieces(*obj_piece_icon_tier2, now->sourceIndex, before->sourceIndex, nextPieceAlpha);

  text_name->SetText(line.ToString_Title());
  text_lv->SetText(Concat("Lv.", lv));
  text_stat->SetText(line.ToString_StatInfo(lv));
  Say(*text_stat_increased, lv > 1 ? ShareGained(now->stat - before->stat) : "");
}

REGISTER_CLASS(outgame_ui_popup_heroRankUpgrade);
void outgame_ui_popup_heroRankUpgrade::Describe(Class<outgame_ui_popup_heroRankUpgrade>& c) {
  c.Base<outgame_ui_popup_show>();
  c.Field("img_icon", &outgame_ui_popup_heroRankUpgrade::img_icon);
  c.Field("img_middleHr", &outgame_ui_popup_heroRankUpgrade::img_middleHr);
  c.Field("text_rank", &outgame_ui_popup_heroRankUpgrade::text_rank);
  c.Field("text_dmg", &outgame_ui_popup_heroRankUpgrade::text_dmg);
  c.Field("text_dmg_diff", &outgame_ui_popup_heroRankUpgrade::text_dmg_diff);
  c.Field("text_hp", &outgame_ui_popup_heroRankUpgrade::text_hp);
  c.Field("text_hp_diff", &outgame_ui_popup_heroRankUpgrade::text_hp_diff);
  c.Field("text_info", &outgame_ui_popup_heroRankUpgrade::text_info);
}

void outgame_ui_popup_heroRankUpgrade::Draw(const InitData& initData) {
  const auto& [hero, rank_before, rank_after] = initData.result;
  const HeroStrength before(*hero, rank_before), after(*hero, rank_after);
  img_icon->SetSprite(hero->icon());
  text_rank->SetText(Concat(rank_after, "<size=25> Lv</size>"));
  text_dmg->SetText(ToString_BigNum(after.damage));
  text_dmg_diff->SetText(AmountGained(after.damage - before.damage));
  text_hp->SetText(ToString_BigNum(after.hp));
  text_hp_diff->SetText(AmountGained(after.hp - before.hp));

  std::vector<std::string> notes;
  for (const auto& row : hero->rankInfo) {
    if (row->rank == rank_after) notes.push_back(row->ToString_info());
  }
  img_middleHr->GetNode().SetActive(!notes.empty());
  Say(*text_info, Extensions_String::Join(notes, "\n"));
}

REGISTER_CLASS(outgame_ui_popup_skinUpgrade);
void outgame_ui_popup_skinUpgrade::Describe(Class<outgame_ui_popup_skinUpgrade>& c) {
  c.Base<outgame_ui_popup_show>();
  c.Field("skinElement", &outgame_ui_popup_skinUpgrade::skinElement);
  c.Field("text_stat", &outgame_ui_popup_skinUpgrade::text_stat);
  c.Field("text_stat_diff", &outgame_ui_popup_skinUpgrade::text_stat_diff);
  c.Field("text_setupAmount", &outgame_ui_popup_skinUpgrade::text_setupAmount);
}

void outgame_ui_popup_skinUpgrade::Draw(const InitData& initData) {
  const auto& [skin, lv_before, lv_after] = initData.upgradeResult;
  const int gain = lv_after - lv_before;
  skinElement.Instantiate(ui_skinElement::InitData{.icon = skin->icon(),
                                                   .styleIcon = skin->styleIcon(),
                                                   .info = skin->ToString_LvInfo(lv_after),
                                                   .rankInfo = &skin->rankInfo()});
  text_stat->SetText(User::userData->globalStat->Get_skinStat_total_toString());
  text_stat_diff->SetText(ShareGained(skin->Get_stat(gain)));

  const bool isFurniture = skin->category() == data_skin_element::Category::furniture;
  Say(*text_setupAmount,
      isFurniture ? Format(data_language::Get_element("global", "furniture_setupAmountIncreased"), gain) : "");
}

REGISTER_CLASS(outgame_ui_popup_creamSkinUpgrade);
void outgame_ui_popup_creamSkinUpgrade::Describe(Class<outgame_ui_popup_creamSkinUpgrade>& c) {
  c.Base<outgame_ui_popup_show>();
  c.Field("img_skinIcon", &outgame_ui_popup_creamSkinUpgrade::img_skinIcon);
  c.Field("img_styleIcon", &outgame_ui_popup_creamSkinUpgrade::img_styleIcon);
  c.Field("text_stat", &outgame_ui_popup_creamSkinUpgrade::text_stat);
  c.Field("text_stat_diff", &outgame_ui_popup_creamSkinUpgrade::text_stat_diff);
}

void outgame_ui_popup_creamSkinUpgrade::Draw(const InitData& initData) {
  const data_creamSkin_element& skin = *initData.skinData;
  img_skinIcon->SetSprite(skin.icon());
  ShowIfAny(*img_styleIcon, skin.styleIcon());
  text_stat->SetText(User::userData->globalStat->Get_skinStat_total_toString());
  text_stat_diff->SetText(ShareGained(skin.statAmount));
}

REGISTER_CLASS(outgame_ui_popup_petSkinUpgrade);
void outgame_ui_popup_petSkinUpgrade::Describe(Class<outgame_ui_popup_petSkinUpgrade>& c) {
  c.Base<outgame_ui_popup_show>();
  c.Field("trans_icon", &outgame_ui_popup_petSkinUpgrade::trans_icon);
  c.Field("img_styleIcon", &outgame_ui_popup_petSkinUpgrade::img_styleIcon);
  c.Field("text_stat", &outgame_ui_popup_petSkinUpgrade::text_stat);
  c.Field("text_stat_diff", &outgame_ui_popup_petSkinUpgrade::text_stat_diff);
}

void outgame_ui_popup_petSkinUpgrade::Draw(const InitData& initData) {
  const data_pet_element::SkinInfo& skin = *initData.skinInfo;
  if (_icon) _icon->Destroy();
  if (const Template* icon = skin.icon_prefab()) _icon = &icon->Instantiate(*trans_icon);
  ShowIfAny(*img_styleIcon, skin.styleIcon());

  const auto& pet = *User::userData->pet->Get_element(initData.petData);
  const bool raisesPrices = initData.petData->skinStatType == data_pet_element::StatType::foodPrice;
  text_stat->SetText(raisesPrices ? pet.Get_FoodPriceStat_toString() : pet.Get_EtherMiningMultStat_toString());
  text_stat_diff->SetText(ShareGained(skin.statAmount));
}
