/*
 * Checks the texts in two passes. The first compares the translations of each text in the language
 * table with one another. The second installs a StrictReader for one language after another and
 * calls the text getters of the rows: the reader logs a text that doesn't exist, and Show logs a
 * placeholder that stayed unfilled. The reader is shared state of data_language, so it must be in
 * place before the Show functions run, and Texts takes it out at the end.
 */
#include <set>

#include "Data/Check/Each.h"
#include "Data/Check/TableCheck.h"
#include "Data/DataSeams.h"
#include "Data/Tables.h"
#include "Engine/Assets/Resources.h"

namespace data::check {
namespace {

// "0" of {0:0%} and "@gold" of {@gold}; each language may order and format them as it likes.
std::set<std::string> Placeholders(std::string_view text) {
  // A set forgets order and repetition, so "{0} of {1}" and "{1}: {0}, {0}" count as equal.
  std::set<std::string> names;
  for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
    if (text.substr(open).starts_with("{{")) {
      // Steps onto the second brace, so that the next search begins behind the pair. "{{0}"
      // therefore yields no name.
      ++open;
      continue;
    }
    // In "{0:0%}" the brace is at 0 and the colon at 2, which leaves one character, "0". Where
    // none of the three marks follows, the rest of the text becomes the name.
    names.emplace(text.substr(open + 1, text.find_first_of(",:}", open) - open - 1));
  }
  return names;
}

// "assets/text/language/label.shop.json:12", or the sheet's first file for a text that there isn't.
std::string PlaceOf(std::string_view sheet, std::string_view code) {
  // Stays empty when no file belongs to the sheet. The files are read anew on each call, which is
  // bearable because callers come here only with something to report.
  std::string first;
  for (const std::string& path : engine::Resources::List("text/language", ".json")) {
    const std::string_view file = std::string_view(path).substr(path.rfind('/') + 1);
    // A sheet may be spread over several files: the part before the first dot decides, so
    // label.shop belongs to the sheet "label".
    if (file.substr(0, file.find('.')) != sheet) continue;
    const std::string shown = engine::Resources::DisplayName(path + ".json");
    const auto json = engine::Resources::ReadJson(path + ".json");
    if (const engine::Json* text = json ? json->Find(code) : nullptr) return engine::Concat(shown, ":", text->Line());
    if (first.empty()) first = shown;
  }
  return first;
}

// The position in texts is also the position in LanguageCodeList, and position 0 is the language
// the others are measured against. If that text is absent, only absences are reported; if it is
// there but empty, a placeholder in another language still counts as a difference.
void CheckTranslations(std::string_view sheet, std::string_view code, const data_language::Translations& texts) {
  for (size_t index = 0; index < texts.size(); ++index) {
    const std::string_view language = data_language::LanguageCodeList[index];
    if (!texts[index] || texts[index]->empty()) {
      engine::LogError(PlaceOf(sheet, code), ": ", code, " has no ", language);
    } else if (texts[0] && Placeholders(*texts[index]) != Placeholders(*texts[0])) {
      engine::LogError(PlaceOf(sheet, code), ": ", code, ": ", language, " has other placeholders than ko");
    }
  }
}

// Reads one language, and reports each text that is asked for in vain.
class StrictReader : public data_language::ReaderAdapter {
 public:
  // Keeps a view, so the characters behind the language code must outlive the reader; Texts passes
  // entries of LanguageCodeList.
  explicit StrictReader(std::string_view current) : current(current) {}

  const std::string& Get_element(std::string_view sheet, std::string_view code, std::string_view in) const override {
    const auto found = language().dic.find(sheet);
    const data_language::Sheet* texts = found == language().dic.end() ? nullptr : &found->second;
    // Asks only whether the code exists in the sheet. A code that lacks this one language is left
    // to CheckTranslations. After logging, the lookup goes on to Pick, so the caller gets a text
    // and the walk continues.
    if (!texts || !texts->contains(code)) {
      engine::LogError(PlaceOf(sheet, code), ": no text \"", code, "\", which ", engine::AssetCheck::At::Now(),
                       " needs");
    }
    return Pick(texts, sheet, code, in);
  }

  const std::string& Get_element(std::string_view sheet, std::string_view code) const override {
    return Get_element(sheet, code, current);
  }

 private:
  std::string_view current;
};

// A brace that is left over is a placeholder that the row could not fill.
template <class... Texts>
void Show(const Texts&... texts) {
  // Every argument is copied into a string, so getters may return strings or views. Any opening
  // brace is reported, even one meant to be seen by the player.
  for (const std::string& text : {std::string(texts)...}) {
    if (text.find('{') != text.npos) engine::LogError("language: a placeholder stays unfilled in \"", text, "\"");
  }
}

void ShowHero(const data_character_element_hero& hero) {
  Show(hero.ToString_story(), hero.Get_Weapon_Name(), hero.Get_Weapon_Story());
  for (const auto& info : hero.Get_WeaponInfoList()) Show(info.Get_Language());
  for (const auto& row : hero.rankInfo) {
    // The row of rank 0 isn't asked for an info text.
    if (row->rank > 0) Show(row->ToString_info());
  }
  for (const SkillType type : {SkillType::Active, SkillType::Default}) {
    // The info text is filled from a single stat, Get_SkillStat(1, 0); texts for other arguments
    // are not tried.
    for (const auto* skill : hero.GetSkilltables(type))
      Show(skill->ToString_name(), skill->ToString_type(), skill->ToString_info(skill->Get_SkillStat(1, 0)));
  }
}

void ShowCharacters() {
  for (const auto* row : Each(character().list())) {
    if (!dynamic_cast<const data_character_element_object*>(row)) Show(row->ToString_name());
  }
  for (const auto* hero : character().Get_listOfType<data_character_element_hero>()) ShowHero(*hero);
  for (const auto* row : character().Get_listOfType<data_character_element_spirit>()) {
    Show(row->Get_skillInfo_Passive(), row->Get_skillInfo_Active());
    if (const auto* skill = row->active_skill_table())
      Show(skill->ToString_name(), skill->ToString_info(skill->Get_SkillStat(1, 0)));
  }
  for (const auto* row : character().Get_listOfType<data_character_element_cream>()) {
    if (const auto* skill = row->active_skill_table()) Show(skill->ToString_name());
  }
  for (const auto* row : character().Get_listOfType<data_character_element_worldeffect>()) Show(row->ToString_info());
}

void ShowEconomy() {
  for (const auto* row : Each(currency().list())) Show(data_language::Get_element("currency", row->name));
  // Both kinds of currency take their names from the same sheet.
  for (const auto* row : Each(bigcurrency().list())) Show(data_language::Get_element("currency", row->name));
  for (const auto* row : Each(food().list())) Show(row->ToString_name(), row->ToString_info());
  for (const auto* row : Each(goldLv().list())) Show(row->ToString_Title(), row->ToString_StatInfo(2));
  for (const auto* row : Each(miningLv().list())) Show(row->ToString_Title(), row->ToString_StatInfo(0));
  for (const auto* row : Each(fish().list())) {
    Show(row->ToString_Name(), data_language::Get_element("fish_species", row->name),
         data_language::Get_element("fish_info", row->name));
  }
  for (const auto* row : Each(pet().list())) Show(row->ToString_Name());
  for (const auto* row : Each(townBackground().list())) Show(row->ToString_name(), row->ToString_info());
  for (const auto* row : Each(collection().list())) {
    Show(row->ToString_name());
    // Level 1 supplies the options to show, so every collection row must have an entry for it.
    for (const auto& [option, stats] : row->Get_LvInfo(1)->statInfo) Show(row->Get_StatInfo(option, 1, true));
  }
  for (const auto* row : Each(skin().list())) {
    const auto* owned = dynamic_cast<const data_skin_element_playable*>(row);
    if (owned)
      Show(owned->ToString_name(), owned->ToString_info(), owned->ToString_statInfo(1),
           owned->ToString_statInfo_perLv());
  }
}

void ShowProgress() {
  for (const auto* row : Each(stage().list())) Show(row->ToString_name());
  for (const auto* row : Each(oneTimeStage().list())) Show(row->ToString_name());
  for (const auto* row : Each(mainQuest().list())) Show(row->ToString_title(), row->ToString_info());
  for (const auto* row : Each(subQuest().list())) Show(row->ToString_title());
  for (const auto* row : Each(repeatQuest().list())) Show(row->ToString_title());
  for (const auto* row : Each(tutorial().list())) Show(row->ToString_title());
  for (const auto* row : Each(story().list())) Show(data_language::Get_element("story_title", row->name));
  for (const auto* row : Each(mazeRoomFight().list())) {
    // A room without a floor style, or with a style that has no guest, has no story to show.
    if (const auto* guest = row->floorStyle() ? row->floorStyle()->Guest() : nullptr) Show(guest->ToString_story());
  }
  for (const auto& [page, floor] : weaponStage().floorInfoDic) {
    Show(data_weaponStage::Get_StageTitle(), data_weaponStage::Get_PageTitle(page),
         weaponStage().Get_floorStyleInfo_String(page));
  }
}

// What is locked says what opens it, and a quest what it asks for.
void ShowLocks() {
  const auto& whatOpens = DataSeams::Get().whatOpens;
  const auto show = [&](const auto& table) {
    for (const auto* row : Each(table.list())) Show(whatOpens(*row));
  };
  for (const auto* each : Each(stage().list())) {
    for (const auto& floor : each->keyFloorInfos) Show(whatOpens(floor));
  }
  show(unlockInfo());
  show(oneTimeStage());
  show(pet());
  show(s3());
  show(s4());
  show(epilogueMain());
  show(epilogueSub());
  for (const auto* row : Each(goldLv().list())) {
    // Ends at the first level that can't be upgraded and doesn't show that one: if levels 1 and 2
    // are upgradable and 3 is not, two conditions are shown. Each row therefore needs such a last
    // level.
    for (int lv = 1; row->Get_LvInfo(lv).upgradable; ++lv) Show(whatOpens(row->Get_LvInfo(lv)));
  }
  for (const auto* row : Each(miningLv().list())) Show(whatOpens({row->needTask, row->needProgress}));
  // Quests are shown with a progress of 1, unlike the mining rows above, which bring their own
  // needProgress.
  for (const auto* row : Each(mainQuest().list())) Show(whatOpens({row->needTask, 1}));
  for (const auto* row : Each(subQuest().list())) Show(whatOpens({row->needTask, 1}));
  for (const auto* row : Each(repeatQuest().list())) Show(whatOpens({row->needTask, 1}));
}

}  // namespace

void Texts() {
  for (const auto& [sheet, codes] : language().dic) {
    for (const auto& [code, texts] : codes) CheckTranslations(sheet, code, texts);
  }
  for (const std::string_view code : data_language::LanguageCodeList) {
    data_language::Set_adapter(std::make_shared<StrictReader>(code));
    ShowCharacters();
    ShowEconomy();
    ShowProgress();
    ShowLocks();
  }
  // Without this, lookups made by the later checks would still go to the reader of the last
  // language.
  data_language::Set_adapter(nullptr);
}

}  // namespace data::check
