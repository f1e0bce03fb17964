/*
 * Shows the damage and defence tables at the end of a fight, from the totals behind Records().
 * When a table is enabled it writes the party's sums and hands its pooler the heroes sorted best
 * first; a row then takes one hero as its value. The row blanks itself in Initialize and, a frame
 * after being enabled, writes its numbers at once while its bars ease out to their widths. Bar
 * widths are measured against the best hero's total, but the percentages are shares of the hero's
 * own total or of the whole party's.
 */
#include <algorithm>

#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/ui/statistics/HPRates.h"
#include "Scenes/fight/ui/statistics/Rows.h"
#include "Scenes/widgets/Outfit.h"
#include "Utilities/Prefabs/KervoPrefabElement.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/TimeText.h"

using BigNumToString::ToString_BigNum;
using statistics_rows::Records;

namespace {

// The % in the pattern scales the fraction by a hundred and the ## drop trailing zeros, so 1 of 8
// reads "12.5%".
std::string Percent(float part, float whole) { return Format("{0:0.##%}", ShareOf(part, whole)); }

// Takes the getter as a member pointer so that both tables share one sort. The sort works on a
// local copy of the party, and being stable it leaves heroes with equal amounts in party order.
std::vector<fight_statistics::Hero> BestFirst(float (fight_statistics::*amountOf)(fight_statistics::Hero) const) {
  auto party = statistics_rows::Party();
  std::ranges::stable_sort(party, std::greater(), [&](auto hero) { return (Records().*amountOf)(hero); });
  return party;
}

// One colour of a row's bar, with its line in the detail box.
struct BarPart {
  void Reset(std::string_view nothing) const {
    // A tween left over from an earlier showing would go on writing its width over the zero set
    // next, so it has to stop first.
    engine::Tween::StopAll(*bar);
    statistics_rows::SetWidth(*bar, 0);
    line->SetActive(false);
    text->SetText(nothing);
  }

  // Expects a part that has just been Reset: a zero amount returns early and leaves the bar flat
  // and its line hidden. Otherwise the width is measured against best and the text against
  // heroTotal. With amount 30, best 120, heroTotal 60 and fullWidth 400 the bar grows to 100 and
  // the line reads "50%".
  void Grow(float amount, float best, float heroTotal, float fullWidth) const {
    if (amount == 0) return;
    // The lambdas copy the pointer instead of capturing this, because a BarPart is a temporary
    // that is gone long before the half-second tween ends.
    const auto get = [bar = bar] { return bar->Size().x; };
    const auto set = [bar = bar](float width) { statistics_rows::SetWidth(*bar, width); };
    engine::Tween::To(*bar, get, set, ShareOf(amount, best) * fullWidth, 0.5f).SetEase(engine::Ease::OutQuart);
    line->SetActive(true);
    text->SetText(Percent(amount, heroTotal));
  }

  // Borrowed from the row's own Refs. Rows build a BarPart by position, so the order of these
  // three fields matters.
  engine::RectTransform* bar;
  Node* line;
  engine::Text* text;
};

}  // namespace

// A hero's row. It starts empty and fills a frame after it is shown, when its width is known.
class fight_ui_result_statistics_row : public KervoPrefabElement {
 public:
  FIELDS(KervoPrefabElement, img_icon, obj_detail, ShowDetail, HideDetail);

  void Initialize(const Value& value) override {
    KervoPrefabElement::Initialize(value);
    hero_data = value.As<data_character_element>();
    // Heroes are drawn in their outfit; a character that is not a hero element falls back to its
    // plain icon.
    const auto* hero = dynamic_cast<const data_character_element_hero*>(hero_data);
    img_icon->SetSprite(hero ? Outfit::Portrait(*hero) : hero_data->icon());
    HideDetail();
    // Must come after hero_data is set, since the defence row's Reset goes through Parts(), which
    // looks up that hero's amounts.
    Reset();
  }

  // A hero with a total of zero has no line to show, so the box stays closed.
  void ShowDetail() { obj_detail->SetActive(Total() != 0); }
  void HideDetail() { obj_detail->SetActive(false); }

 protected:
  // The hooks a concrete row supplies: Reset must leave the bars empty without needing a layout,
  // and Fill may rely on the parent's width.
  virtual float Total() const = 0;
  virtual void Reset() = 0;
  virtual void Fill() = 0;

  fight_statistics::Hero hero_data = nullptr;

 private:
  void OnEnabled(bool initialized) override { StartRoutine(FillNextFrame()); }

  Routine FillNextFrame() {
    co_await NextFrame();
    Fill();
  }

  Ref<engine::Image> img_icon;
  Ref<Node> obj_detail;
};
REGISTER_CLASS(fight_ui_result_statistics_row);

class fight_ui_result_statistics_attack_object : public fight_ui_result_statistics_row {
 public:
  FIELDS(fight_ui_result_statistics_row, trans_damageParent, trans_damageDefault, trans_damageSkill, text_totalDamage,
         text_totalDPS, text_damagePercent, obj_detail_default, obj_detail_skill, text_detail_default,
         text_detail_skill);

 private:
  BarPart Attacks() const { return {trans_damageDefault, obj_detail_default, text_detail_default}; }
  BarPart Skills() const { return {trans_damageSkill, obj_detail_skill, text_detail_skill}; }
  float Total() const override { return Records().GetHeroTotalAttackDamageAmount(hero_data); }

  void Reset() override {
    Attacks().Reset("0%");
    Skills().Reset("0%");
    Write(0);
  }

  void Fill() override {
    // Both parts share one scale, so their lengths compare within a row and between rows: on a
    // width of 400 with best 120, amounts of 60 and 30 grow to 200 and 100.
    const float best = Records().GetHeroMaxTotalAttackDamageAmount(), width = trans_damageParent->Size().x;
    Attacks().Grow(Records().GetHeroDefaultAttackDamageAmount(hero_data), best, Total(), width);
    Skills().Grow(Records().GetHeroSkillAttackDamageAmount(hero_data), best, Total(), width);
    Write(Total());
  }

  // Damage over play time gives the rate, so 9000 in 60 seconds is 150 per second. The percentage
  // here is the hero's share of the party's damage, unlike the detail lines, which split the
  // hero's own total.
  void Write(float total) {
    text_totalDamage->SetText(ToString_BigNum(total));
    text_totalDPS->SetText(ToString_BigNum(ShareOf(total, Records().play_time())) + "<size=22> / s</size>");
    text_damagePercent->SetText(Percent(total, Records().GetAllHeroTotalAttackDamageAmount()));
  }

  Ref<engine::RectTransform> trans_damageParent, trans_damageDefault, trans_damageSkill;
  Ref<engine::Text> text_totalDamage, text_totalDPS, text_damagePercent, text_detail_default, text_detail_skill;
  Ref<Node> obj_detail_default, obj_detail_skill;
};
REGISTER_CLASS(fight_ui_result_statistics_attack_object);

class fight_ui_result_statistics_defense_object : public fight_ui_result_statistics_row {
 public:
  FIELDS(fight_ui_result_statistics_row, trans_parent, trans_health, trans_shield, trans_defence, trans_heal,
         obj_health, obj_shield, obj_defence, obj_heal, text_health, text_shield, text_defence, text_heal,
         text_totalDefense, text_totalDefensePercent);

 private:
  // Ties each bar to the amount it stands for, so Reset and Fill walk the same four parts. The
  // amounts are read afresh on each call, and Reset ignores them.
  std::array<std::pair<BarPart, float>, 4> Parts() const {
    return {{{{trans_health, obj_health, text_health}, Records().GetHeroHealthAmount(hero_data)},
             {{trans_shield, obj_shield, text_shield}, Records().GetHeroShieldAmount(hero_data)},
             {{trans_defence, obj_defence, text_defence}, Records().GetHeroDefenceAmount(hero_data)},
             {{trans_heal, obj_heal, text_heal}, Records().GetHeroHealAmount(hero_data)}}};
  }
  float Total() const override { return Records().GetHeroTotalDefenceDamageAmount(hero_data); }

  void Reset() override {
    for (const auto& [part, amount] : Parts()) part.Reset("0");
    Write(0);
  }

  void Fill() override {
    Write(Total());
    const float best = Records().GetMaxTotalDefenseDamageAmount();
    for (const auto& [part, amount] : Parts()) part.Grow(amount, best, Total(), trans_parent->Size().x);
  }

  void Write(float total) {
    text_totalDefense->SetText(ToString_BigNum(total));
    text_totalDefensePercent->SetText(Percent(total, Records().GetTotalDefenseDamageAmount()));
  }

  Ref<engine::RectTransform> trans_parent, trans_health, trans_shield, trans_defence, trans_heal;
  Ref<Node> obj_health, obj_shield, obj_defence, obj_heal;
  Ref<engine::Text> text_health, text_shield, text_defence, text_heal, text_totalDefense, text_totalDefensePercent;
};
REGISTER_CLASS(fight_ui_result_statistics_defense_object);

// The popup after a fight, and its two halves. Each fills itself whenever it is shown.
class fight_ui_result_statistics : public Component {
 public:
  FIELDS(Component, text_playTime, OnClick_Close);

  void Enabled() override {
    text_playTime->SetText(Extension_TimeSpan::ToString_shortFormat(TimeSpan::FromSeconds(Records().play_time())));
  }
  // Hides the node without destroying it, so the next showing runs Enabled again.
  void OnClick_Close() { GetNode().SetActive(false); }

 private:
  Ref<engine::Text> text_playTime;
};
REGISTER_CLASS(fight_ui_result_statistics);

class fight_ui_result_statistics_attack : public Component {
 public:
  FIELDS(Component, text_totalDamage, text_totalDamagePerSecond, damageStatObjectPooler);

  void Enabled() override {
    text_totalDamage->SetText(ToString_BigNum(Records().GetAllHeroTotalAttackDamageAmount()));
    text_totalDamagePerSecond->SetText(ToString_BigNum(Records().GetHeroTotalAttackDPS()) + "<size=25> / s</size>");
    // Sorted by the same getter that the rows use for Total(), so the party is handed over in
    // descending order of the number each row prints.
    damageStatObjectPooler.ClearAndPool(BestFirst(&fight_statistics::GetHeroTotalAttackDamageAmount));
  }

 private:
  Ref<engine::Text> text_totalDamage, text_totalDamagePerSecond;
  PrefabPooler damageStatObjectPooler;
};
REGISTER_CLASS(fight_ui_result_statistics_attack);

class fight_ui_result_statistics_defense : public Component {
 public:
  FIELDS(Component, text_totalDefensive, defenseStatObjectPooler);

  void Enabled() override {
    text_totalDefensive->SetText(ToString_BigNum(Records().GetTotalDefenseDamageAmount()));
    // The getter matches the defence row's Total(), so this order agrees with the printed totals
    // too.
    defenseStatObjectPooler.ClearAndPool(BestFirst(&fight_statistics::GetHeroTotalDefenceDamageAmount));
  }

 private:
  Ref<engine::Text> text_totalDefensive;
  PrefabPooler defenseStatObjectPooler;
};
REGISTER_CLASS(fight_ui_result_statistics_defense);
