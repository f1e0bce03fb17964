#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "Data/Language/Language.h"

class KervoCSV;

// For translators: reads the texts from CSV sheets in a folder, in the language that its language.txt names, and
// follows their edits while the game runs. A sheet has the column "name" and one for each language.
class data_language::DevelopmentBuildReaderAdapter : public ReaderAdapter {
 public:
  using Report = std::function<void(const std::string& message)>;

  // Throws when the folder or its language.txt is missing.
  explicit DevelopmentBuildReaderAdapter(std::string languageDirectoryPath, Report report = {});

  const std::string& Get_element(std::string_view sheet, std::string_view code,
                                 std::string_view language) const override;
  const std::string& Get_element(std::string_view sheet, std::string_view code) const override;

  // Takes over what has changed in the folder. Its owner calls it now and then, so no second thread touches the texts.
  void FollowChanges();

  void AddOrRefreshCSV(const KervoCSV& csv);
  bool RemoveCSV(std::string_view csvName);
  void WriteLanguageOptionFileTxt(std::string_view newLanguage);

  std::string CurrentLanguage = "ko";

 private:
  using Stamps = std::map<std::string, std::pair<int64_t, uintmax_t>>;  // time and size, by file name

  Stamps ReadStamps() const;
  void InitializeLanguage();
  void OnChanged(const std::string& fileName, bool deleted);
  void OnLanguageOptionFileChanged(bool deleted);
  void OnLanguageCSVFileChanged(const std::string& fileName, bool deleted);
  void LogToOutgameToast(const std::string& message) const;

  std::string languageDirectoryPath;
  Report report;
  Stamps stamps;
  engine::NameMap<const Sheet*> csvDic;
  std::vector<std::unique_ptr<Sheet>> everRead;  // labels may still point to replaced texts
};
