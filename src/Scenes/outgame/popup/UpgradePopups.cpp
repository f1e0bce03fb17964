/*
 * Draws the popups shown after an upgrade of a gold level, mining level, hero rank, skin, cream
 * skin or pet skin. Each Draw reads the state after the upgrade, mostly from User::userData, and
 * derives the gain either by comparing two levels or ranks or from the amount that the skin itself
 * states. The small helpers at the top word the gains and hide labels, images and pieces that have
 * nothing to show.
 */
#include "Scenes/outgame/popup/UpgradePopups.h"

#include "Data/Economy/CreamSkin.h"
#include "Data/Language/Language.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/popup/HeroStrength.h"
#include "Scenes/widgets/Outfit.h"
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

// The share goes in as a fraction, since the percent sign is inside the placeholder: 0.125 reads
// "(+12.5%)".
std::string ShareGained(float share) { return Format("(+{0:0.##%})", share); }

// For plain amounts such as damage, shortened like the other big numbers.
std::string AmountGained(float amount) { return Concat("(+", ToString_BigNum(amount), ")"); }

// Hides the label when there is nothing to say.
void Say(engine::Text& label, std::string_view words) {
  label.GetNode().SetActive(!words.empty());
  label.SetText(words);
}

// Switches the node off as well, so that no blank image is left. A later sprite switches it on
// again.
void ShowIfAny(engine::Image& image, const engine::Sprite* sprite) {
  image.GetNode().SetActive(sprite != nullptr);
  image.SetSprite(sprite);
}

// The finished pieces, and faintly the one in the making unless this level has just finished another.
void ShowPieces(const Node& pieces, int finished, int finishedBefore, float nextPieceAlpha) {
  // With 2 finished both before and now, pieces 0 and 1 are solid, piece 2 is faint and the rest
  // are hidden. If finished has just gone from 2 to 3, pieces 0 to 2 are solid and piece 3 stays
  // hidden, so that the new one stands out.
  for (int i = 0; i < pieces.ChildCount(); ++i) {
    Node& piece = pieces.Child(i);
    piece.SetActive(i < finished || (i == finished && finished == finishedBefore));
    piece.Get<engine::Image>()->SetAlpha(i == finished ? nextPieceAlpha : 1);
  }
}

}  // namespace

DESCRIBE(outgame_ui_popup_goldUpgrade, outgame_ui_popup_show, img_icon, text_name, text_lv, text_stat,
         text_stat_increased);

void outgame_ui_popup_goldUpgrade::Draw(const InitData& initData) {
  const data_goldLv_element& line = *initData.target;
  // The record already holds the new level, so the gain is measured back to the level below.
  const int lv = User::userData->goldLv->Get_element(&line)->lv;
  img_icon->SetSprite(line.icon());
  text_name->SetText(line.ToString_Title());
  text_lv->SetText(Concat("Lv.", lv));
  text_stat->SetText(line.ToString_StatInfo(lv));
  // The first level has no earlier one to compare with, so the label is hidden.
  if (lv <= 1) return Say(*text_stat_increased, "");

  // The stats are fractions: a rise from 1.5 to 2 is 0.5 and is passed on as 50. Here the percent
  // sign is plain text, hence the factor of 100.
  const float gain = line.Get_LvInfo(lv).stat - line.Get_LvInfo(lv - 1).stat;
  Say(*text_stat_increased, Format("(+{0}%)", ToString_BigNum(gain * 100)));
}

DESCRIBE(outgame_ui_popup_miningLvUpgrade, outgame_ui_popup_show, img_icon, obj_icon_attackPower, obj_piece_icon_tier2,
         text_name, text_lv, text_stat, text_stat_increased, nextPieceAlpha);

void outgame_ui_popup_miningLvUpgrade::Draw(const InitData& initData) {
  const data_miningLv_element& line = *initData.target;
  const int lv = User::userData->miningLv->Get_element(&line)->lv;
  const auto* now = line.Get_LvInfo(lv);
  // At level 0 both rows are the same one, as there is none below it.
  const auto* before = line.Get_LvInfo(std::max(lv - 1, 0));
  // Without both rows nothing is drawn, and the widgets keep what they had.
  if (!now || !before) return;

  // Just one of the two pictures is ever shown: the pieces for this line, or the single icon for
  // the others.
  const bool isInPieces = line.name == "miningLv.attackPower";
  obj_icon_attackPower->SetActive(isInPieces);
  ShowIfAny(*img_icon, isInPieces ? nullptr : line.GetIcon(lv));
  // sourceIndex serves as the count of finished pieces. The row below tells whether this level
  // finished one.
  if (isInPieces) ShowPieces(*obj_piece_icon_tier2, now->sourceIndex, before->sourceIndex, nextPieceAlpha);

  text_name->SetText(line.ToString_Title());
  text_lv->SetText(Concat("Lv.", lv));
  text_stat->SetText(line.ToString_StatInfo(lv));
  // Level 1 shows no gain, even though a row for level 0 may exist.
  Say(*text_stat_increased, lv > 1 ? ShareGained(now->stat - before->stat) : "");
}

DESCRIBE(outgame_ui_popup_heroRankUpgrade, outgame_ui_popup_show, img_icon, img_middleHr, text_rank, text_dmg,
         text_dmg_diff, text_hp, text_hp_diff, text_info);

void outgame_ui_popup_heroRankUpgrade::Draw(const InitData& initData) {
  const auto& [hero, rank_before, rank_after] = initData.result;
  // Both are built from the same current bonuses, so the difference comes from the rank alone.
  const HeroStrength before(*hero, rank_before), after(*hero, rank_after);
  img_icon->SetSprite(Outfit::Portrait(*hero));
  text_rank->SetText(Concat(rank_after, "<size=25> Lv</size>"));
  text_dmg->SetText(ToString_BigNum(after.damage));
  text_dmg_diff->SetText(AmountGained(after.damage - before.damage));
  text_hp->SetText(ToString_BigNum(after.hp));
  text_hp_diff->SetText(AmountGained(after.hp - before.hp));

  std::vector<std::string> notes;
  // Several rows may belong to the rank reached, and each becomes a line of its own.
  for (const auto& row : hero->rankInfo) {
    if (row->rank == rank_after) notes.push_back(row->ToString_info());
  }
  // This image and the notes appear and vanish together.
  img_middleHr->GetNode().SetActive(!notes.empty());
  Say(*text_info, Extensions_String::Join(notes, "\n"));
}

DESCRIBE(outgame_ui_popup_skinUpgrade, outgame_ui_popup_show, skinElement, text_stat, text_stat_diff, text_setupAmount,
         text_name, text_title);

void outgame_ui_popup_skinUpgrade::Draw(const InitData& initData) {
  const auto& [skin, lv_before, lv_after] = initData.upgradeResult;
  // Several levels may come at once: from 2 to 5 the gain is 3. It feeds both the stat in brackets
  // and the furniture text.
  const int gain = lv_after - lv_before;
  skinElement.Instantiate(ui_skinElement::InitData{.icon = skin->icon(),
                                                   .styleIcon = skin->styleIcon(),
                                                   .info = skin->ToString_LvInfo(lv_after),
                                                   .rankInfo = &skin->rankInfo(),
                                                   .isOfStranger = Outfit::IsOfStranger(*skin)});
  // What is new is worth a cheer by itself: the first outfit adds next to nothing.
  text_title->SetText(data_language::Get_element("label", lv_before > 0 ? "popup.levelUp" : "popup.newThing"));
  text_name->SetText(skin->ToString_name());
  // The total over the skins, not the stat of this one. The bracket beside it holds what this
  // upgrade added.
  text_stat->SetText(User::userData->globalStat->Get_skinStat_total_toString());
  text_stat_diff->SetText(ShareGained(skin->Get_stat(gain)));

  // Only furniture has an amount to set up. For other categories the label is hidden.
  const bool isFurniture = skin->category() == data_skin_element::Category::furniture;
  Say(*text_setupAmount,
      isFurniture ? Format(data_language::Get_element("global", "furniture_setupAmountIncreased"), gain) : "");
}

DESCRIBE(outgame_ui_popup_creamSkinUpgrade, outgame_ui_popup_show, img_skinIcon, img_styleIcon, text_stat,
         text_stat_diff);

// A cream skin has no level here, so the gain is simply its own statAmount. The total is the same
// one that the skin popup shows.
void outgame_ui_popup_creamSkinUpgrade::Draw(const InitData& initData) {
  const data_creamSkin_element& skin = *initData.skinData;
  img_skinIcon->SetSprite(skin.icon());
  ShowIfAny(*img_styleIcon, skin.styleIcon());
  text_stat->SetText(User::userData->globalStat->Get_skinStat_total_toString());
  text_stat_diff->SetText(ShareGained(skin.statAmount));
}

DESCRIBE(outgame_ui_popup_petSkinUpgrade, outgame_ui_popup_show, trans_icon, img_styleIcon, text_stat, text_stat_diff);

void outgame_ui_popup_petSkinUpgrade::Draw(const InitData& initData) {
  const data_pet_element::SkinInfo& skin = *initData.skinInfo;
  // The icon of the previous Draw has to go first, or icons would pile up under trans_icon.
  if (_icon) _icon->Destroy();
  if (const Template* icon = skin.icon_prefab()) _icon = &icon->Instantiate(*trans_icon);
  ShowIfAny(*img_styleIcon, skin.styleIcon());

  const auto& pet = *User::userData->pet->Get_element(initData.petData);
  // Picks which of the pet's two totals to show. Any type other than foodPrice shows the ether
  // mining one.
  const bool raisesPrices = initData.petData->skinStatType == data_pet_element::StatType::foodPrice;
  text_stat->SetText(raisesPrices ? pet.Get_FoodPriceStat_toString() : pet.Get_EtherMiningMultStat_toString());
  // Must be of the same kind as the total chosen above, as both come from the pet's skinStatType.
  text_stat_diff->SetText(ShareGained(skin.statAmount));
}
