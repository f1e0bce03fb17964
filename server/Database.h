#pragma once

#include <initializer_list>
#include <stdexcept>
#include <string>

#include "Engine/Describe/Json.h"

struct sqlite3;

// The SQLite file. SQL is only ever a literal, and values reach it only as bound parameters.
class Database {
 public:
  struct Failure : std::runtime_error {
    using runtime_error::runtime_error;
  };
  struct Sql {
    consteval Sql(const char* text) : text(text) {}
    const char* text;
  };
  using Values = std::initializer_list<engine::Json>;

  // All that is done while it lives happens, or, unless it is committed, nothing of it.
  class Transaction {
   public:
    explicit Transaction(Database& database);
    ~Transaction();
    void Commit() { database.Rows("COMMIT"); }

   private:
    Database& database;
  };

  // Makes the file and its tables where they are missing. A damaged file is set aside for a new one.
  explicit Database(const std::string& file);
  Database(const Database&) = delete;
  ~Database();

  // Each row is an object of its columns.
  engine::Json::Array Rows(Sql sql, Values values = {});
  // The first, or null.
  engine::Json Row(Sql sql, Values values = {});

 private:
  int Open(const std::string& file);

  sqlite3* connection = nullptr;
};
