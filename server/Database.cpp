/*
 * Runs SQL over one SQLite connection and hands rows back as JSON objects. The constructor opens
 * the file, creates missing tables and checks it for damage, and may start again with an empty
 * file. Rows does the work for all later statements, Row and the transactions' BEGIN and COMMIT
 * among them. What goes wrong in SQLite there is thrown as Failure.
 */
#include "Database.h"

#include <sqlite3.h>

#include <cstdio>
#include <memory>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"

using engine::Json;

namespace {

// Run at each opening. IF NOT EXISTS leaves a present table alone, so a column added here doesn't
// reach an existing file. SQLite keeps foreign_keys per connection, and without it deleting a user
// would leave saves and threads behind. Coupons have no reference to users, so that their rows can
// outlive the account. UNIQUE lets any number of rows have a NULL social_uid.
constexpr const char* kSchema = R"(
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  PRAGMA foreign_keys = ON;
  CREATE TABLE IF NOT EXISTS users (
    uid TEXT PRIMARY KEY, socialType TEXT NOT NULL, social_uid TEXT, secretHash TEXT, tokenHash TEXT, tokenUsed INTEGER,
    UNIQUE (socialType, social_uid));
  CREATE TABLE IF NOT EXISTS saves (
    uid TEXT REFERENCES users ON DELETE CASCADE, saveSlot INTEGER, csVersion INTEGER, savedTime INTEGER,
    deviceModel TEXT, clientVersion TEXT, data TEXT, PRIMARY KEY (uid, saveSlot));
  CREATE TABLE IF NOT EXISTS coupons (uid TEXT, couponGroup TEXT, code TEXT, PRIMARY KEY (uid, couponGroup));
  CREATE TABLE IF NOT EXISTS threads (
    idx INTEGER PRIMARY KEY AUTOINCREMENT, uid TEXT REFERENCES users ON DELETE CASCADE, title TEXT,
    createdTime INTEGER, closedTime INTEGER, lastUpdated INTEGER, updateCount INTEGER);
  CREATE TABLE IF NOT EXISTS replies (
    idx INTEGER PRIMARY KEY AUTOINCREMENT, thread INTEGER REFERENCES threads ON DELETE CASCADE, talker TEXT, reply TEXT,
    createdTime INTEGER);
)";

Json Column(sqlite3_stmt* statement, int index) {
  switch (sqlite3_column_type(statement, index)) {
    case SQLITE_NULL: return nullptr;
    case SQLITE_INTEGER: return sqlite3_column_int64(statement, index);
    default:
      // The text is fetched before its length, because fetching may convert the value and so
      // change the number of bytes.
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, index));
      return std::string(text, sqlite3_column_bytes(statement, index));
  }
}

// Its journal goes with it: a new file must not take that up.
void SetAsideAsDamaged(const std::string& file) {
  const auto aside = engine::files::SetAside(file, "damaged");
  if (!aside) throw Database::Failure(file + " is damaged");
  // The results are ignored, as there may be no journals.
  for (const char* journal : {"-wal", "-shm"}) std::rename((file + journal).c_str(), (*aside + journal).c_str());
  engine::LogError("The server's database was damaged. It is kept as ", *aside, ", and an empty one takes its place");
}

}  // namespace

// IMMEDIATE takes the write lock at once. What a handler reads can't be changed by another writer
// before it writes.
Database::Transaction::Transaction(Database& database) : database(database) { database.Rows("BEGIN IMMEDIATE"); }

Database::Transaction::~Transaction() {
  // Autocommit is off just while a transaction is open, so nothing is rolled back after a commit
  // or when SQLite has already done so itself. Rows isn't used here because it can throw, and this
  // may run while an exception unwinds.
  if (!sqlite3_get_autocommit(database.connection))
    sqlite3_exec(database.connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

// Returns SQLite's code instead of throwing, so that the constructor can tell damage from other
// failures. The connection stays the constructor's to close, even on failure.
int Database::Open(const std::string& file) {
  if (const int result = sqlite3_open(file.c_str(), &connection); result != SQLITE_OK) return result;
  sqlite3_busy_timeout(connection, 5000);
  if (const int result = sqlite3_exec(connection, kSchema, nullptr, nullptr, nullptr); result != SQLITE_OK)
    return result;
  // A sound file gives the one row "ok". For any other row the callback returns 1, which stops the
  // check with SQLITE_ABORT, and that is passed on as SQLITE_CORRUPT.
  const auto objects = [](void*, int, char** row, char**) -> int { return std::string_view(row[0]) != "ok"; };
  const int result = sqlite3_exec(connection, "PRAGMA quick_check", objects, nullptr, nullptr);
  return result == SQLITE_ABORT ? SQLITE_CORRUPT : result;
}

Database::Database(const std::string& file) {
  int result = Open(file);
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) {
    // Closed before the file is renamed, and before Open puts a new connection in its place.
    sqlite3_close(connection);
    SetAsideAsDamaged(file);
    result = Open(file);
  }
  if (result == SQLITE_OK) return;
  // Copied before closing, since the message belongs to the connection. The destructor doesn't run
  // for a constructor that throws, hence the close here.
  const std::string message = file + ": " + sqlite3_errmsg(connection);
  sqlite3_close(connection);
  throw Failure(message);
}

Database::~Database() { sqlite3_close(connection); }

Json::Array Database::Rows(Sql sql, Values values) {
  sqlite3_stmt* statement = nullptr;
  // Prepares the first statement of the text and no more, which is why the schema goes through
  // sqlite3_exec.
  if (sqlite3_prepare_v2(connection, sql.text, -1, &statement, nullptr) != SQLITE_OK)
    throw Failure(sqlite3_errmsg(connection));
  const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> owner(statement, sqlite3_finalize);

  int place = 0;
  for (const Json& value : values) {
    // SQLite counts parameters from 1. A value that is neither integer nor text is left unbound,
    // which SQLite takes as NULL.
    ++place;
    if (value.IsInteger()) sqlite3_bind_int64(statement, place, *value.AsInteger());
    // SQLITE_STATIC makes SQLite use the text in place. That holds because the caller's list
    // outlives the statement.
    if (value.IsText())
      sqlite3_bind_text64(statement, place, value.Text().data(), value.Text().size(), SQLITE_STATIC, SQLITE_UTF8);
  }

  Json::Array rows;
  int step;
  while ((step = sqlite3_step(statement)) == SQLITE_ROW) {
    Json& row = rows.emplace_back();
    for (int i = 0; i < sqlite3_column_count(statement); ++i)
      row.Set(sqlite3_column_name(statement, i), Column(statement, i));
  }
  if (step != SQLITE_DONE) throw Failure(sqlite3_errmsg(connection));
  return rows;
}

Json Database::Row(Sql sql, Values values) {
  Json::Array rows = Rows(sql, values);
  return rows.empty() ? Json() : std::move(rows.front());
}
