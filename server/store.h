#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

struct sqlite3;

namespace server {

// An account as the server knows it. What the player owns and has done is kept beside it, as one text each.
struct Account {
  std::string account, uuid, transferId, password, socialId;
  int userId = 0;
};

// Everything that the server keeps, in one SQLite file.
class Store {
 public:
  // Throws when the file can't be opened. A damaged one is kept under another name, and a new one begins.
  explicit Store(const std::string& file);
  // Whether that ever happened here: accounts may be missing.
  bool hasLost() const;

  // Thrown when the device takes no more. It may later, so whoever asked can ask again.
  struct Full : std::runtime_error {
    using runtime_error::runtime_error;
  };
  // In bytes.
  std::uintmax_t room() const;

  std::optional<Account> find(std::string_view column, std::string_view value);  // one of the names above
  // The user id is given here.
  Account add(Account account);
  void update(const Account& account);

  // A player's records by name: "player", "cards".
  std::optional<std::string> load(std::string_view account, std::string_view name);
  void save(std::string_view account, std::string_view name, std::string_view text);

  // All or nothing: what was written since is taken back unless it is committed.
  class Transaction {
   public:
    explicit Transaction(Store& store) : store_(store) { store_.run("BEGIN IMMEDIATE"); }
    ~Transaction() {
      if (!done_) store_.rollBack();
    }
    void commit() { store_.run("COMMIT"), done_ = true; }

   private:
    Store& store_;
    bool done_ = false;
  };

 private:
  class Query;
  bool open();  // false when the file is damaged
  [[noreturn]] static void fail(sqlite3* database);
  void run(const char* sql);
  void rollBack() noexcept;
  std::string file_;
  std::unique_ptr<sqlite3, int (*)(sqlite3*)> database_;
};

}  // namespace server
