/*
 * Reads the game's texts from CSV sheets in a folder and takes in edits while the game runs. The
 * constructor loads all sheets and the chosen language; after that, each call of FollowChanges
 * compares the folder's files with the stamps of the last look and passes the differences to
 * OnChanged. That sends them on to the language option or to the sheets, and the outcome goes to
 * the report callback. Lookups go through csvDic, which points at the newest version of each
 * sheet.
 */
#include "Data/Language/DevelopmentReader.h"

#include <filesystem>
#include <stdexcept>
#include <utility>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"
#include "Utilities/Text/KervoCSV.h"
#include "Utilities/Text/Strings.h"

namespace {

using engine::Concat;
using Reader = data_language::DevelopmentBuildReaderAdapter;

constexpr std::string_view kOptionFile = "language.txt";
constexpr std::string_view kSheetEnding = ".csv";
constexpr std::string_view kRestart = "\n게임 종료 후 재시작하여야 모든 변경 사항이 정상 적용됩니다!";

}  // namespace

// The stamps are taken before the sheets are read. A file saved during loading then differs from
// its stamp, and the next FollowChanges reads it again.
Reader::DevelopmentBuildReaderAdapter(std::string languageDirectoryPath, Report report)
    : languageDirectoryPath(std::move(languageDirectoryPath)), report(std::move(report)), stamps(ReadStamps()) {
  // Needs this->, because the parameter of the same name has already been moved from.
  for (const KervoCSV& csv : LanguageDataLoader::GetCSVs(this->languageDirectoryPath)) AddOrRefreshCSV(csv);
  InitializeLanguage();
}

const std::string& Reader::Get_element(std::string_view sheet, std::string_view code, std::string_view language) const {
  const auto found = csvDic.find(sheet);
  // An unknown sheet is passed on as null, so that Pick settles every kind of missing text.
  return Pick(found == csvDic.end() ? nullptr : found->second, sheet, code, language);
}

const std::string& Reader::Get_element(std::string_view sheet, std::string_view code) const {
  return Get_element(sheet, code, CurrentLanguage);
}

void Reader::FollowChanges() {
  // The new stamps are stored before any file is handled, so a file that fails is not tried again
  // until it changes once more.
  const Stamps before = std::exchange(stamps, ReadStamps());
  // Deletions go first: when a.csv is renamed to b.csv, the old sheet is gone before the new one
  // is added.
  for (const auto& [fileName, stamp] : before) {
    if (!stamps.contains(fileName)) OnChanged(fileName, true);
  }
  for (const auto& [fileName, stamp] : stamps) {
    const auto known = before.find(fileName);
    // Any difference counts, not just a later time, so putting back an older copy is noticed too.
    if (known == before.end() || known->second != stamp) OnChanged(fileName, false);
  }
}

void Reader::AddOrRefreshCSV(const KervoCSV& csv) {
  // Filled completely before csvDic is touched. If reading a row throws, the former sheet stays in
  // use.
  auto sheet = std::make_unique<Sheet>();
  for (const KervoCSV::Row& row : csv) {
    Translations& texts = (*sheet)[row["name"]];
    // Stops at the shorter of header and row, so a row may leave out its last columns.
    for (size_t column = 0; column < csv.header->headers.size() && column < row.row.size(); ++column) {
      const auto language = IndexOf(csv.header->headers[column]);
      // Columns that are not a language are skipped. When a name comes twice, the first text for a
      // language stays.
      if (language && !texts[*language]) texts[*language] = row.row[column];
    }
  }
  // everRead keeps the replaced versions alive as well, since Get_element hands out references to
  // texts that callers may still hold.
  csvDic[csv.csvName] = everRead.emplace_back(std::move(sheet)).get();
}

// Only the entry goes; the sheet itself stays in everRead. The result is false if no such sheet
// was in use.
bool Reader::RemoveCSV(std::string_view csvName) { return csvDic.erase(std::string(csvName)) > 0; }

void Reader::WriteLanguageOptionFileTxt(std::string_view newLanguage) {
  // CurrentLanguage is left alone here; the new choice arrives through FollowChanges, like an edit
  // by hand.
  if (engine::files::Replace(Concat(languageDirectoryPath, "/", kOptionFile), Concat(newLanguage, "\n"))) return;
  LogToOutgameToast("language.txt 파일 수정에 실패했습니다. 해당 파일이 열려있다면 닫고 게임을 재시작해주세요.");
}

Reader::Stamps Reader::ReadStamps() const {
  Stamps found;
  std::error_code ignored;
  for (const auto& file : std::filesystem::directory_iterator(languageDirectoryPath, ignored)) {
    found[file.path().filename()] = {file.last_write_time(ignored).time_since_epoch().count(), file.file_size(ignored)};
  }
  return found;
}

void Reader::InitializeLanguage() {
  const std::string path = Concat(languageDirectoryPath, "/", kOptionFile);
  const auto text = engine::files::Read(path);
  // Ends the construction when thrown from there; during FollowChanges, OnChanged catches it and
  // the language stays.
  if (!text) throw std::runtime_error(path + " cannot be read");
  // Only the first line counts. Without a line break, find gives npos and the whole text is taken;
  // Trim also drops the carriage return of a Windows line ending.
  CurrentLanguage = Extensions_String::Trim(Extensions_String::WithoutByteOrderMark(text->substr(0, text->find('\n'))));
}

// The catch covers one file at a time, so a file that cannot be read does not keep FollowChanges
// from the others.
void Reader::OnChanged(const std::string& fileName, bool deleted) try {
  if (fileName == kOptionFile) return OnLanguageOptionFileChanged(deleted);
  if (fileName.ends_with(kSheetEnding)) return OnLanguageCSVFileChanged(fileName, deleted);
  engine::LogInfo("Ignoring file change: ", languageDirectoryPath, "/", fileName);
} catch (const std::exception&) {
  // Half saved, most likely; the texts stay as they were until the next change.
  engine::LogException(fileName);
}

void Reader::OnLanguageOptionFileChanged(bool deleted) {
  if (deleted) {
    return LogToOutgameToast(
        Concat("언어 설정 파일 ", kOptionFile, "가 삭제되었습니다. 현재 언어 [", CurrentLanguage, "]를 유지합니다."));
  }
  const std::string before = CurrentLanguage;
  InitializeLanguage();
  // Saving the option file without choosing another language brings no message.
  if (CurrentLanguage == before) return;
  LogToOutgameToast(Concat("언어가 ", before, "에서 ", CurrentLanguage, " 로 변경되었습니다!", kRestart));
}

// A sheet is known by its file name without the ending, so deleting "menu.csv" removes the sheet
// "menu".
void Reader::OnLanguageCSVFileChanged(const std::string& fileName, bool deleted) {
  if (!deleted) {
    const KervoCSV csv(Concat(languageDirectoryPath, "/", fileName), true);
    AddOrRefreshCSV(csv);
    LogToOutgameToast(Concat("언어파일 ", csv.csvName, "가 변경되었습니다.", kRestart));
  } else if (RemoveCSV(fileName.substr(0, fileName.size() - kSheetEnding.size()))) {
    LogToOutgameToast(Concat("언어 파일 ", fileName, "가 삭제되었습니다. 관련 언어 데이터를 모두 제거합니다."));
  } else {
    // Reached when no sheet of that name was in use, for example because the file never loaded
    // properly.
    LogToOutgameToast(Concat("적용되지 않은 언어 파일 ", fileName, "가 삭제되었습니다."));
  }
}

void Reader::LogToOutgameToast(const std::string& message) const {
  // The callback may be empty; messages are then dropped.
  if (report) report(message);
}
