/*
 * Keeps accounts and their named texts in one SQLite file. The constructor opens the file, creates
 * missing tables and checks it; a damaged file is moved aside and a fresh one opened. After that
 * the methods work through Query, one statement each, while run takes plain SQL such as the
 * transaction commands. Errors in preparing, stepping or running end in fail, which picks the
 * exception. A write outside a Transaction is committed by itself.
 */
#include "server/store.h"

#include <sqlite3.h>

#include <filesystem>

namespace server {
namespace {

// Runs at each opening, so it must do no harm to tables that are there. IF NOT EXISTS also means
// that a column added here doesn't reach older files. AUTOINCREMENT keeps a userId from being
// given out again after its row is gone.
constexpr const char* kTables = R"(
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = FULL;  -- what was answered is on the disk
  CREATE TABLE IF NOT EXISTS accounts (
    userId INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT UNIQUE, uuid TEXT, transferId TEXT UNIQUE,
    password TEXT, socialId TEXT);
  CREATE TABLE IF NOT EXISTS records (account TEXT, name TEXT, text TEXT, PRIMARY KEY (account, name));
)";
constexpr const char* kDamaged = ".damaged";

}  // namespace

// One statement with its values. It ends with this object.
class Store::Query {
 public:
  // When preparing fails, the exception leaves the constructor and the destructor doesn't run;
  // SQLite has set the statement to null then, so nothing is left over.
  template <class... Values>
  Query(Store& store, const char* sql, const Values&... values) : database_(store.database_.get()) {
    if (sqlite3_prepare_v2(database_, sql, -1, &statement_, nullptr) != SQLITE_OK) fail(database_);
    // SQLite counts placeholders from 1, hence the increment before each use.
    int index = 0;
    (bind(++index, values), ...);
  }
  ~Query() { sqlite3_finalize(statement_); }
  // True while there are rows.
  bool step() {
    // Writes need a step as well: without it the statement is only prepared. They return false,
    // having no rows.
    int result = sqlite3_step(statement_);
    if (result != SQLITE_ROW && result != SQLITE_DONE) fail(database_);
    return result == SQLITE_ROW;
  }
  std::string text(int column) {
    // A NULL, such as the password of a new account, becomes an empty string. The text is asked
    // for before its length, because reading it may convert the value and change the length.
    auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return bytes ? std::string(bytes, sqlite3_column_bytes(statement_, column)) : std::string();
  }
  int number(int column) { return sqlite3_column_int(statement_, column); }

 private:
  void bind(int index, std::string_view value) {
    // SQLITE_TRANSIENT makes SQLite copy the text, so the value may be gone before step. The
    // length is passed because a view needn't end in a zero.
    sqlite3_bind_text(statement_, index, value.data(), static_cast<int>(value.size()), SQLITE_TRANSIENT);
  }
  void bind(int index, int value) { sqlite3_bind_int(statement_, index, value); }

  // Borrowed from the store, which has to outlive the query.
  sqlite3* database_;
  sqlite3_stmt* statement_ = nullptr;
};

Store::Store(const std::string& file) : file_(file), database_(nullptr, sqlite3_close) {
  // Also the files that SQLite puts beside it are for nobody else.
  auto folder = std::filesystem::path(file).parent_path();
  std::filesystem::create_directories(folder);
  std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
  if (!open()) {
    // The connection is closed before its files are renamed.
    database_.reset();
    platform::Log::warning("the store is damaged; it is kept as " + file + kDamaged);
    for (const char* part : {"", "-wal", "-shm"}) {
      std::error_code missing;
      // "server.db-wal" becomes "server.db.damaged-wal", the name that belongs to the renamed
      // database; left behind, it would lie beside the new one. A part that doesn't exist only
      // sets the error code.
      std::filesystem::rename(file + part, file + kDamaged + part, missing);
    }
    if (!open()) throw std::runtime_error("a new store is damaged: " + file);
  }
}

// Goes by the file put aside, so the answer survives restarts for as long as that file is there.
bool Store::hasLost() const { return std::filesystem::exists(file_ + kDamaged); }

bool Store::open() {
  sqlite3* database = nullptr;
  int result = sqlite3_open(file_.c_str(), &database);
  // SQLite usually hands out a connection even when opening fails, so it is taken over before the
  // result is looked at, and gets closed.
  database_.reset(database);
  if (result != SQLITE_OK) throw std::runtime_error("the store can't be opened: " + file_);
  try {
    run(kTables);
    Query check(*this, "PRAGMA quick_check(1)");
    return check.step() && check.text(0) == "ok";
  } catch (const std::runtime_error&) {
    // The exception holds only text, so the connection is asked for the code. Only these two mean
    // damage; a full or locked device is thrown on, or a good file would be put aside.
    int error = sqlite3_errcode(database_.get());
    if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB) return false;
    throw;
  }
}

void Store::run(const char* sql) {
  if (sqlite3_exec(database_.get(), sql, nullptr, nullptr, nullptr) != SQLITE_OK) fail(database_.get());
}

void Store::fail(sqlite3* database) {
  std::string message = std::string("the store: ") + sqlite3_errmsg(database);
  // This is the basic code, as extended ones aren't switched on, so the various read and write
  // errors all count as SQLITE_IOERR.
  int error = sqlite3_errcode(database);
  if (error == SQLITE_FULL || error == SQLITE_IOERR) throw Full(message);
  throw std::runtime_error(message);
}

std::uintmax_t Store::room() const {
  std::error_code unknown;
  auto space = std::filesystem::space(std::filesystem::path(file_).parent_path(), unknown);
  // 0 also stands for "unknown"; the caller can't tell it from a full device.
  return unknown ? 0 : space.available;
}

// A full device has ended the transaction already.
void Store::rollBack() noexcept {
  // Autocommit is off only inside a transaction, and ROLLBACK outside one is an error. The result
  // is ignored because this runs in a destructor.
  if (!sqlite3_get_autocommit(database_.get()))
    sqlite3_exec(database_.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

std::optional<Account> Store::find(std::string_view column, std::string_view value) {
  // The column is one of ours; only the value comes from outside.
  for (const char* known : {"account", "uuid", "transferId", "socialId"}) {
    if (column != known) continue;
    std::string sql =
        std::string("SELECT account, uuid, transferId, password, socialId, userId FROM accounts WHERE ") +
        known + " = ?";
    Query query(*this, sql.c_str(), value);
    // update stores a missing socialId as empty text, which many accounts may share; a search for
    // it would find some stranger's.
    if (value.empty() || !query.step()) return {};
    return Account{query.text(0), query.text(1), query.text(2),
                   query.text(3), query.text(4), query.number(5)};
  }
  return {};
}

Account Store::add(Account account) {
  // Password and socialId aren't written here and stay NULL until update. An account or transferId
  // that exists already breaks UNIQUE, and step throws.
  Query(*this, "INSERT INTO accounts (account, uuid, transferId) VALUES (?, ?, ?)", account.account,
        account.uuid, account.transferId)
      .step();
  // Right only while no other insert has run on this connection in between.
  account.userId = static_cast<int>(sqlite3_last_insert_rowid(database_.get()));
  return account;
}

// Writes all four values, so the account should come fresh from find, or older ones return. An
// unknown account changes nothing and raises no error.
void Store::update(const Account& account) {
  Query(*this, "UPDATE accounts SET uuid = ?, transferId = ?, password = ?, socialId = ? WHERE account = ?",
        account.uuid, account.transferId, account.password, account.socialId, account.account)
      .step();
}

// Nothing means never saved; an empty text that was saved comes back as an empty string.
std::optional<std::string> Store::load(std::string_view account, std::string_view name) {
  Query query(*this, "SELECT text FROM records WHERE account = ? AND name = ?", account, name);
  if (!query.step()) return {};
  return query.text(0);
}

void Store::save(std::string_view account, std::string_view name, std::string_view text) {
  // Without column names the values must keep the order of the table: account, name, text. The
  // primary key makes a second save replace the first.
  Query(*this, "INSERT OR REPLACE INTO records VALUES (?, ?, ?)", account, name, text).step();
}

}  // namespace server
