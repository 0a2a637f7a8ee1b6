/*
 * Files requests for bundled data by category and name, answers those that can be met at once and
 * leaves the callbacks of the others waiting in a DataAction. Load also enters the file in a
 * group, and UnLoadGroup lets go of the loaded files that no other group lists. Download is
 * content with a file on the device and touches no group. LoadTexture and DownloadSound are chains
 * built on these two.
 */
#include "game/common/loader_state.h"

#include "game/data/hooks.h"
#include "platform/values/format.h"

KNOWN(Vexa::Util::Loader::Manager)

namespace Vexa::Util::Loader {

using platform::Callback;
using platform::Log;

// A static inside the function is made at the first call, so it is there even for an initialiser
// that runs early.
std::unique_ptr<Views>& currentViews() {
  static std::unique_ptr<Views> views = std::make_unique<Views>();
  return views;
}

namespace {

constexpr const char *kCommonGroup = "CommonGroup", *kNoCategory = "common_data";

const std::map<std::string_view, const char*> kCategoryNames = {
    {"card_img", "フォト画像"},
    {"adv_img", "ドラマ画像"},
    {"bg_model", "ドラマ背景"},
    {"live2d_model", "ドラマデータ"},
    {"live2d_texture", "ドラマデータ"},
    {"mg_img", "アイドル活動画像"},
    {"mg_model", "アイドル活動データ"},
    {"mg00_stage", "アイドル活動データ"},
    {"mg00_timeline", "アイドル活動データ"},
    {"mg01", "アイドル活動データ"},
    {"all_effect", "エフェクトデータ"},
    {"voice_adv", "ボイスデータ"},
    {"voice_mg", "ボイスデータ"},
    {"voice_system", "ボイスデータ"},
    {"movie_init", "ムービーデータ"},
    {"movie_adv", "ムービーデータ"},
    {"movie_mg", "ムービーデータ"},
    {"se", "SEデータ"},
    {"bgm", "BGMデータ"},
    {"pack", "ゲームデータ"},
};

// A file that is just being loaded counts as well, so Download answers for it at once instead of
// waiting.
bool isOnDevice(const Entry& entry) { return entry->IsExists() || entry->IsLoading() || entry->IsLoaded(); }

}  // namespace

// ---------------------------------------------------------------- asking

Entry Manager::find(const std::string& name) {
  Entry entry = Store::GetData(name);
  if (!entry) Log::error("file not found in AssetBundle List : " + name);
  return entry;
}

DataAction& Manager::queue(const Entry& entry, Actions LoadData::* kind) {
  LoadData& record = GetLoadData(entry->category);
  record.RemainLoadRequest = true;
  // The name is the key, so several requests for one file share one action, and each adds its own
  // callbacks to it.
  auto& action = (record.*kind)[entry->name];
  if (!action) action = std::make_shared<DataAction>();
  action->data = entry;
  Store::CheckState(entry);
  return *action;
}

void Manager::cancel(const Entry& entry, Actions LoadData::* kind) {
  if (!entry) return;
  // Drops the callbacks of all who wait for this file, without calling either of them; the action
  // itself stays in the record.
  if (auto* action = (GetLoadData(entry->category).*kind).find(entry->name)) (*action)->waiting.clear();
}

Entry Manager::Load(const std::string& name, const std::string& group, Completed act, Failed failed) {
  Entry entry = find(name);
  if (entry)
    Load(entry, group, std::move(act), std::move(failed));
  else
    failed();
  return entry;
}

void Manager::Load(const Entry& entry, const std::string& group, Completed act, Failed failed) {
  // The file is entered before it has arrived, and at most once per group.
  Entries& held = state.GroupDataList[group.empty() ? kCommonGroup : group];
  if (std::ranges::find(held, entry) == held.end()) held.push_back(entry);
  DataAction& action = queue(entry, &LoadData::LoadDataAction);
  // For a loaded file act runs inside this call, and nothing is left waiting.
  if (entry->IsLoaded()) {
    take(entry);
    return act(entry);
  }
  action.wanted = true;
  action.waiting.push_back({std::move(act), std::move(failed)});
}

void Manager::Load(const Entries& entries, const std::string& group, const Completed& act) {
  // Walks a copy, because act may run inside Load and change the list passed in, such as the one
  // that GetGroupData refers to.
  for (auto& entry : Entries(entries)) Load(entry, group, act);
}

Entry Manager::LoadTexture(const std::string& name, const std::string& group,
                           const platform::Ref<platform::RawImage>& image, Callback<Picture> act,
                           Failed failed) {
  // The number tells requests for one image apart. If request 7 is followed by 8 and the picture
  // of 7 is ready last, the image is noted for 8, so 7 isn't shown; its act still runs.
  int number = ++state.lastPicture;
  if (image) {
    state.pictures[image.get()] = number;
    if (!image->picture()) image->setEnabled(false);  // nobody sees a white box meanwhile
  }
  auto show = [=](const Entry& entry) {
    Picture picture = Store::LoadAsset<platform::Texture>(entry);
    if (!picture) {
      Log::error("can not loadasset texture in Data: " + name);
      return failed();
    }
    // No frame waits for a picture.
    ++*state.unpacking;
    // The weak pointer tells whether the counter of that time still exists. If it is gone, neither
    // the image nor act is touched.
    picture->whenReady(Callback<>::always([=, asked = std::weak_ptr(state.unpacking)] {
      auto unpacking = asked.lock();
      if (!unpacking) return;
      --*unpacking;
      if (image && state.pictures[image.get()] == number) {
        image->setEnabled(true);
        image->setTexture(picture);
      }
      act(picture);
    }));
  };
  return Load(name, group, Completed::always(show), failed);
}

void Manager::Download(const std::string& name, Completed act, Failed failed) {
  if (Entry entry = find(name))
    Download(entry, std::move(act), std::move(failed));
  else
    failed();
}

void Manager::Download(const Entry& entry, Completed act, Failed failed) {
  DataAction& action = queue(entry, &LoadData::DownloadDataAction);
  if (isOnDevice(entry)) return act(entry);
  action.wanted = true;
  action.waiting.push_back({std::move(act), std::move(failed)});
}

void Manager::Download(const Entries& entries, const Completed& act) {
  for (auto& entry : Entries(entries)) Download(entry, act);
}

void Manager::DownloadSound(const std::string& name, Callback<> act, Failed failed) {
  // The .awb is asked for only after the .acb has succeeded, so act comes after both; a failure of
  // either one calls failed.
  auto bank = [=](const Entry&) {
    Download(name + ".awb", Completed::always([=](const Entry&) { act(); }), failed);
  };
  Download(name + ".acb", Completed::always(bank), failed);
}

// ---------------------------------------------------------------- groups

// A load of ours, also of what somebody else has loaded.
void Manager::take(const Entry& entry) {
  // emplace succeeds only for the first take, so a file is retained once, however many groups and
  // requests want it. letGo gives back that one hold, and does nothing for a file that wasn't
  // taken.
  if (state.taken.emplace(entry.get(), entry).second) Store::Retain(entry);
}

void Manager::letGo(const Entry& entry) {
  if (state.taken.erase(entry.get())) Store::Unload(entry, true);
}

bool Manager::isGrouped(const Entry& entry) {
  return std::ranges::any_of(state.GroupDataList, [&](auto& group) {
    return std::ranges::find(group.second, entry) != group.second.end();
  });
}

const Entries& Manager::GetGroupData(const std::string& group) { return state.GroupDataList[group]; }

bool Manager::IsLoadingGroup(const std::string& group) {
  // all_of is true for an empty list, so an empty or unknown group isn't loading. Asking about an
  // unknown one creates it.
  return !std::ranges::all_of(state.GroupDataList[group], &QRVFW::Ab::Data::IsLoaded);
}

// Empties the group before isGrouped is asked; otherwise each file would still be found in this
// very group and none would be let go. A file that another group lists too stays.
void Manager::UnLoadGroup(const std::string& group) {
  auto found = state.GroupDataList.find(group);
  if (found == state.GroupDataList.end())
    return Log::info("unload group not found (already unload?) : " + group);
  // What is still on its way is let go when it arrives.
  for (auto& entry : std::exchange(found->second, {}))
    if (entry->IsLoaded() && !isGrouped(entry)) letGo(entry);
}

void Manager::UnLoadGroupAll() {
  for (auto& [name, entries] : state.GroupDataList) entries.clear();
  // letGo erases from state.taken, so the loop runs over a copy.
  for (auto& [data, entry] : std::map(state.taken))
    if (entry->IsLoaded()) letGo(entry);
}

// ---------------------------------------------------------------- the catalogue

Entries Manager::CheckDownloadAsset(const std::string& category, const std::string& tag) {
  if (category.empty() && tag.empty()) return CheckDownloadAsset(Store::DataList());
  if (category.empty()) return CheckDownloadAsset(Store::GetDataTag({tag}));
  if (tag.empty()) return CheckDownloadAsset(Store::GetDataCategory({category}));
  return CheckDownloadAsset(Store::GetDataCategoryTag(category, tag));
}

Entries Manager::CheckDownloadAsset(const std::vector<std::string>& names) {
  return CheckDownloadAsset(Store::GetData(names));
}

Entries Manager::CheckDownloadAsset(Entries entries) {
  // What remains, in the given order, is what the store reports as not existing.
  std::erase_if(entries, [](auto& entry) { return Store::Exists(entry); });
  return entries;
}

// Here true means that the file exists, while the overloads above return what doesn't. `entry` is
// set in both cases.
bool Manager::CheckDownloadAsset(const std::string& name, Entry& entry) {
  entry = Store::GetData(name);
  return Store::Exists(entry);
}

std::string Manager::GetCategoryName(const std::string& category) {
  auto found = kCategoryNames.find(category);
  return found == kCategoryNames.end() ? "その他データ" : found->second;
}

LoadData& Manager::GetLoadData(const std::string& category) {
  // An empty category is filed under common_data, which has no line in kCategoryNames and so gets
  // the fallback text.
  std::string key = category.empty() ? kNoCategory : category;
  if (auto* known = state.LoadDataList.find(key)) return *known;
  LoadData& added = state.LoadDataList[key];
  added.TypeText = GetCategoryName(key);
  return added;
}

// Units are powers of 1024, and each limit belongs to the branch below it. 1610612736 gives 1.5GB;
// 5767168 is 5.5 mega, cut to 5MB by the integer division; 524288 gives 0.5MB, as there is no step
// for kilobytes; 1023 gives 1023B.
std::string Manager::ByteToString(std::uint64_t size) {
  constexpr std::uint64_t kMega = 1 << 20, kGiga = 1 << 30;
  using platform::formatNumber;
  if (size > kGiga) return formatNumber(static_cast<float>(size) / static_cast<float>(kGiga), "0.##") + "GB";
  if (size > kMega) return std::to_string(size / kMega) + "MB";
  if (size > 1023) return formatNumber(static_cast<float>(size) / static_cast<float>(kMega), "0.###") + "MB";
  return std::to_string(size) + "B";
}

void Manager::OpenDownloadConfirmDialog(const Entries& entries, Callback<bool> answer, bool reboot,
                                        const std::string& format) {
  std::uint64_t total = 0;
  for (auto& entry : entries) total += entry->size;
  auto text = platform::format(
      format.empty() ? "ゲームを続けるために\n{0}のデータを\nダウンロードする必要があります。\n\n"
                       "よろしいですか？"
                     : format,
      ByteToString(total));
  // The answer is handed on before the restart, so the asker hears of a refusal first. Agreeing
  // never restarts, whatever `reboot` says.
  views().askDownload(text, reboot, Callback<bool>::always([=](bool agreed) {
                        answer(agreed);
                        if (!agreed && reboot) dataHooks().reboot();
                      }));
}

}  // namespace Vexa::Util::Loader
