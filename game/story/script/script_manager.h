#pragma once

#include <map>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

#include "framework/core/singleton.h"

namespace HttpRequest::Adv {
struct SvAdvScript;
}

namespace Vexa::Scenes::Drama {

// The scripts of the chapter that is being played. They stay on the device, packed; the server sends them
// again only when they have changed.
//
//   store->load(chapter);
//   while (store->isRunning()) co_yield Wait{};
//   // ask the server with hash(); then, with its reply:
//   store->save(chapter, reply->script_container);
//   while (store->isRunning()) co_yield Wait{};
class ScriptManager final : public QRVFW::Common::Singleton<ScriptManager> {
 public:
  enum class STATUS : std::int32_t { NO_DATA, NOW_LOAD, NOW_SAVE, HAS_DATA };

  struct Key {
    Key(int type, int id, int index) : type(type), id(id), index(index) {}
    explicit Key(const ::HttpRequest::Adv::SvAdvScript& script);
    int type, id, index;
    friend auto operator<=>(const Key&, const Key&) = default;
  };

  // The one of this run, made when it is asked for first.
  static platform::Ref<ScriptManager> Get();

  void load(int chapter);
  // What the server sent; empty when what is held is up to date.
  void save(int chapter, const std::string& base64_data);
  void clear();

  // Null when there is none.
  const std::string* script(int type, int id, int index) const;
  std::vector<std::string> scripts() const;
  std::vector<std::string> scripts(int type) const;

  STATUS status() const { return status_; }
  // Of the packed scripts; none when nothing has been stored yet.
  const std::optional<std::string>& hash() const { return hash_; }
  const std::string& voiceFile() const { return voiceFile_; }
  bool isRunning() const { return status_ == STATUS::NOW_LOAD || status_ == STATUS::NOW_SAVE; }
  bool is_rest() const { return !isRunning(); }

 private:
  void OnSingletonAwake() override { clear(); }
  bool begin(STATUS status, int chapter);
  void take(const std::string& text, const std::optional<std::string>& hash);

  STATUS status_ = STATUS::NO_DATA;
  std::optional<std::string> hash_;
  std::string voiceFile_, file_;
  int chapter_id = -1;
  std::map<Key, std::string> script_data;
};

}  // namespace Vexa::Scenes::Drama
