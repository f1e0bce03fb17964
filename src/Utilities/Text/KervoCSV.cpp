/*
 * Reads comma-separated files into rows that share one header. The constructor brings line ends to
 * "\n", then TakeRecord and TakeField eat the text from the front through one shrinking
 * string_view until it is empty. LanguageDataLoader does this for each regular file directly
 * inside a directory.
 */
#include "Utilities/Text/KervoCSV.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "Utilities/Text/Strings.h"

namespace {

bool Take(std::string_view& text, std::string_view prefix) {
  if (!text.starts_with(prefix)) return false;
  text.remove_prefix(prefix.size());
  return true;
}

// Leaves the stop character in `text` for the caller; without one, takes all the rest.
std::string_view TakeUntil(std::string_view& text, std::string_view stops) {
  const std::string_view taken = text.substr(0, text.find_first_of(stops));
  text.remove_prefix(taken.size());
  return taken;
}

// Inside quotes, commas and line ends are plain text and a doubled quote stands for one: "a ""b"",
// c" gives a "b", c. A quote that is never closed takes the rest of the file.
std::string TakeField(std::string_view& text) {
  std::string field;
  if (Take(text, "\"")) {
    field = TakeUntil(text, "\"");
    while (Take(text, "\"\"")) (field += '"') += TakeUntil(text, "\"");
    Take(text, "\"");
  }
  return field += TakeUntil(text, ",\n");
}

// An empty line gives a record without fields, while "a," gives two fields, the second empty.
std::vector<std::string> TakeRecord(std::string_view& text) {
  std::vector<std::string> fields;
  if (Take(text, "\n")) return fields;
  do {
    fields.push_back(TakeField(text));
  } while (Take(text, ","));
  Take(text, "\n");
  return fields;
}

}  // namespace

KervoCSV::Header::Header(std::string_view headerLine) : headers(Extensions_String::Split(headerLine, ',')) {}

// Columns are tried from left to right, so when MaxHp stands before Hp, asking for Hp finds MaxHp.
int KervoCSV::Header::IndexOf(std::string_view headerStr) const {
  const auto found = std::ranges::find_if(headers, [&](const std::string& name) { return name.ends_with(headerStr); });
  return found == headers.end() ? -1 : static_cast<int>(found - headers.begin());
}

KervoCSV::Row::Row(std::shared_ptr<const Header> header, std::vector<std::string> seperatedLine)
    : header(std::move(header)), row(std::move(seperatedLine)) {}

KervoCSV::Row::Row(std::shared_ptr<const Header> header, std::string_view line)
    : Row(std::move(header), Extensions_String::Split(line, ',')) {}

const std::string& KervoCSV::Row::operator[](std::string_view columnName) const {
  if (!header) throw std::runtime_error("Cannot access row with string, because Header info is not set!");
  const int index = header->IndexOf(columnName);
  if (index < 0) throw std::runtime_error("Header " + std::string(columnName) + " Not exists!");
  // A row may have fewer fields than the header; at() then throws std::out_of_range.
  return row.at(index);
}

KervoCSV::KervoCSV(const std::string& csvFilePath, bool includeHeader)
    : csvName(std::filesystem::path(csvFilePath).stem()) {
  std::ifstream file(csvFilePath, std::ios::binary);
  // Some platforms open a directory as a stream without an error, hence the second test.
  if (!file || !std::filesystem::is_regular_file(csvFilePath)) {
    throw std::runtime_error("CSV file at " + csvFilePath + " NOT found! ");
  }
  // Pairs are replaced before single '\r' characters; the other way round, each "\r\n" would
  // become two line ends and add an empty row.
  std::string content = Extensions_String::Replace(std::string(std::istreambuf_iterator(file), {}), "\r\n", "\n");
  std::ranges::replace(content, '\r', '\n');

  std::string_view text = Extensions_String::WithoutByteOrderMark(content);
  // An empty file has no rows, and `header` stays null even when one was asked for.
  if (text.empty()) return;
  std::vector<std::string> names = TakeRecord(text);
  if (includeHeader) header = std::make_shared<Header>(std::move(names));
  while (!text.empty()) rows.emplace_back(header, TakeRecord(text));
}

std::vector<std::string> LanguageDataLoader::GetDirectoryFiles(const std::string& csvDir) {
  if (!std::filesystem::is_directory(csvDir)) throw std::runtime_error("Language .csv files path NOT exists!");
  std::vector<std::string> paths;
  // The order of the entries is unspecified, and so is that of the sheets from GetCSVs.
  for (const auto& entry : std::filesystem::directory_iterator(csvDir)) {
    if (entry.is_regular_file()) paths.push_back(entry.path());
  }
  return paths;
}

std::vector<KervoCSV> LanguageDataLoader::GetCSVs(const std::string& csvDir) {
  std::vector<KervoCSV> sheets;
  for (const std::string& path : GetDirectoryFiles(csvDir)) sheets.emplace_back(path, true);
  return sheets;
}
