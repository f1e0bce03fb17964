#include "Data/Language/Language.h"

#include <algorithm>
#include <unordered_set>

#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Device.h"
#include "Utilities/AppServices.h"

class data_language::ReleaseBuildReaderAdapter : public ReaderAdapter {
 public:
  const std::string& Get_element(std::string_view sheet, std::string_view code,
                                 std::string_view language) const override {
    const auto& sheets = data::language().dic;
    const auto found = sheets.find(sheet);
    return Pick(found == sheets.end() ? nullptr : &found->second, sheet, code, language);
  }

  const std::string& Get_element(std::string_view sheet, std::string_view code) const override {
    return Get_element(sheet, code, AppServices::Language());
  }
};

namespace {

std::shared_ptr<const data_language::ReaderAdapter> chosenReader;

std::string_view FontName(std::string_view resource) { return resource.substr(resource.rfind('/') + 1); }

}  // namespace

const std::string& data_language::ReaderAdapter::Pick(const Sheet* texts, std::string_view sheet, std::string_view code,
                                                      std::string_view language) {
  if (const auto index = IndexOf(language); index && texts) {
    const auto found = texts->find(code);
    if (found != texts->end() && found->second[*index]) return *found->second[*index];
  }
  static std::unordered_set<std::string> missing;
  return *missing.insert(engine::Concat("!!", sheet, "/", code, "!!")).first;
}

const std::string& data_language::Get_element(std::string_view sheet, std::string_view code) {
  return adapter().Get_element(sheet, code);
}

const std::string& data_language::Get_element(std::string_view sheet, std::string_view code,
                                              std::string_view language) {
  return adapter().Get_element(sheet, code, language);
}

const data_language::ReaderAdapter& data_language::adapter() {
  static const ReleaseBuildReaderAdapter release;
  return chosenReader ? *chosenReader : release;
}

void data_language::Set_adapter(std::shared_ptr<const ReaderAdapter> reader) { chosenReader = std::move(reader); }

std::string data_language::Get_SystemLanguage() {
  const std::string tag = engine::Device::SystemLanguage();
  const std::string language = tag.substr(0, tag.find('-'));
  if (language == "ko") return "ko";
  if (language != "zh") return "en";

  const auto has = [&](std::string_view part) { return tag.find(part) != std::string::npos; };
  const bool simplified = has("-Hans") || (!has("-Hant") && (has("-CN") || has("-SG")));
  return simplified ? "zh-CN" : "zh";
}

std::optional<size_t> data_language::IndexOf(std::string_view languageCode) {
  const auto found = std::find(LanguageCodeList.begin(), LanguageCodeList.end(), languageCode);
  if (found == LanguageCodeList.end()) return {};
  return found - LanguageCodeList.begin();
}

std::string_view data_language::Get_font_byLanguageCode(std::string_view languageCode) {
  if (languageCode == "ko" || languageCode == "en") return "Fonts/NanumSub";
  if (languageCode == "zh" || languageCode == "zh-CN") return "Fonts/NotoSansSC-Medium";
  return "Arial.ttf";
}

bool data_language::Get_font_shouldChange(std::string_view currentFont, std::string_view languageCode) {
  const std::string_view own = FontName(Get_font_byLanguageCode(languageCode));
  const std::string_view current = FontName(currentFont);
  return current != "CookiesSub" && current != own && current != own.substr(0, own.find('.'));
}
