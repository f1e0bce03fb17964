#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Engine/Core/NameMap.h"

// Every text that the player reads, by sheet, code and language. A missing one reads "!!sheet/code!!", so that it is
// seen and nothing fails. Texts stay valid for the whole run.
class data_language {
 public:
  static constexpr std::array<std::string_view, 4> LanguageCodeList = {"ko", "en", "zh", "zh-CN"};

  using Translations = std::array<std::optional<std::string>, LanguageCodeList.size()>;
  using Sheet = engine::NameMap<Translations>;

  // Where the texts come from. The game reads the table; a translator's build may read sheets as they are edited.
  class ReaderAdapter {
   public:
    virtual ~ReaderAdapter() = default;
    virtual const std::string& Get_element(std::string_view sheet, std::string_view code,
                                           std::string_view language) const = 0;
    virtual const std::string& Get_element(std::string_view sheet, std::string_view code) const = 0;

   protected:
    static const std::string& Pick(const Sheet* texts, std::string_view sheet, std::string_view code,
                                   std::string_view language);
  };

  class ReleaseBuildReaderAdapter;
  class DevelopmentBuildReaderAdapter;

  // In the language of the options.
  static const std::string& Get_element(std::string_view sheet, std::string_view code);
  static const std::string& Get_element(std::string_view sheet, std::string_view code, std::string_view language);

  static const ReaderAdapter& adapter();
  static void Set_adapter(std::shared_ptr<const ReaderAdapter> reader);  // none: the table again

  static std::string Get_SystemLanguage();
  static bool Get_isRightLanguageCode(std::string_view languageCode) { return IndexOf(languageCode).has_value(); }
  static std::optional<size_t> IndexOf(std::string_view languageCode);

  // Fonts by their resource names.
  static std::string_view Get_font_byLanguageCode(std::string_view languageCode);
  static bool Get_font_shouldChange(std::string_view currentFont, std::string_view languageCode);

  engine::NameMap<Sheet> dic;
};
