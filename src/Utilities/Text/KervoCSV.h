#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A designer's sheet, read from a file by development tools; the shipped game reads JSON. Every failure is thrown.
class KervoCSV {
 public:
  struct Header {
    explicit Header(std::vector<std::string> headerLineSplit) : headers(std::move(headerLineSplit)) {}
    explicit Header(std::string_view headerLine);

    // The first column whose name ends with `headerStr`, or -1.
    int IndexOf(std::string_view headerStr) const;
    const std::string& operator[](int index) const { return headers.at(index); }

    std::vector<std::string> headers;
  };

  struct Row {
    Row(std::shared_ptr<const Header> header, std::vector<std::string> seperatedLine);
    Row(std::shared_ptr<const Header> header, std::string_view line);
    explicit Row(std::vector<std::string> seperatedLine) : Row(nullptr, std::move(seperatedLine)) {}
    explicit Row(std::string_view line) : Row(nullptr, line) {}

    const std::string& operator[](int index) const { return row.at(index); }
    const std::string& operator[](std::string_view columnName) const;

    std::shared_ptr<const Header> header;
    std::vector<std::string> row;
  };

  // The first record is never a row: it is the header, or dropped.
  KervoCSV(const std::string& csvFilePath, bool includeHeader);

  auto begin() const { return rows.begin(); }
  auto end() const { return rows.end(); }

  std::string csvName;
  std::shared_ptr<const Header> header;
  std::vector<Row> rows;
};

namespace LanguageDataLoader {

std::vector<std::string> GetDirectoryFiles(const std::string& csvDir);
std::vector<KervoCSV> GetCSVs(const std::string& csvDir);

}  // namespace LanguageDataLoader
