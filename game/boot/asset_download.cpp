/*
 * Brings the wanted files into storage, then moves on to the next scene. OnInitScene gathers
 * requests into `_dl_list`, and an empty list skips straight to NextScene. Otherwise Wait moves
 * the music into memory and opens the download screen with the queue paused. Loading then fetches
 * packs, unpacks them and checks the list again, round after round, until nothing is left. The
 * steps are asynchronous and meet through flags that the Proc methods poll.
 */
#include "game/boot/asset_download.h"

#include "framework/assets/packs.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/hooks.h"
#include "game/ui/screen/system_bg.h"
#include "platform/audio/cue_sheet.h"
#include "platform/services/device.h"

KNOWN(Vexa::Scenes::AssetDownload::Scene)

namespace Vexa::Scenes::AssetDownload {

using platform::Callback;
using Util::Loader::Entries;
using Util::Sound::BGM_ID;
using Util::Sound::BGM_List;
using Loader = Util::Loader::Manager;
using Music = Util::Sound::Player;
using UI = QRVFW::uGUI::Manager;

static constexpr const char *kMusicRoutine = "coPlayOnMemoryBGM", *kInMemory = "_om";

// ---------------------------------------------------------------- what is wanted

void Scene::OnInitScene() {
  // Taking each list leaves it empty, so a request is served only once.
  for (auto& category : std::exchange(categories, {})) want(Loader::CheckDownloadAsset(category, ""));
  for (auto& tag : std::exchange(tags, {})) want(Loader::CheckDownloadAsset("", tag));
  want(Loader::CheckDownloadAsset(std::exchange(DownloadDataList, {})));
}

// The set starts from what is already listed, so overlapping requests add up without repeats: with
// A listed, A, B, B adds just B.
void Scene::want(const Entries& entries) {
  std::set<Util::Loader::Entry> known(_dl_list.begin(), _dl_list.end());
  for (auto& entry : entries)
    if (entry->save && known.insert(entry).second) _dl_list.push_back(entry);  // others are never kept
}

void Scene::OnStartScene() {
  if (std::exchange(isStarted_, true)) return;
  if (_dl_list.empty()) return NextScene();
  if (auto backdrop = Common::UI::SystemBG::View::Create(GroupName)) backdrop->EnableAnimationObject(false);
  mode_.set(State::Wait);
}

// ---------------------------------------------------------------- music and screen first

void Scene::Wait_Init() {
  if (!Music::nowPlayBGM.empty()) PlayOnMemoryBGM(Music::nowPlayBGM);
}

// Nothing moves until the music's files have arrived. The screen is asked for once, though this
// runs repeatedly.
void Scene::Wait_Proc() {
  if (musicIsLoading_) return;
  if (!std::exchange(screenWasAskedFor_, true)) {
    Callback<> ready(this, [this] {
      Loader::AddAllLoadFinishedListener({this, [this] { isHere_ = true; }});
      Loader::DownloadPuase(true);
      screenIsReady_ = true;
    });
    if (FirstDownload)
      Loader::StartFirstDownloadScene(ready, false);
    else
      Loader::StartDownloadScene(ready, false, loadingType);
  }
  if (hasControl_ && screenIsReady_) mode_.set(State::Loading);
}

// The files of what plays may be replaced by the download, so it goes on from memory.
void Scene::PlayOnMemoryBGM(const std::string& name) {
  // A name with the suffix is already the copy in memory; going on would load it again under a
  // doubled suffix.
  if (name.ends_with(kInMemory)) return;
  auto play = [this, name] {
    musicIsLoading_ = false;
    startCoroutine(kMusicRoutine, coPlayOnMemoryBGM(name));
  };
  if (name == BGM_List::getName(BGM_ID::bgm_00_0001)) return play();
  // Set before the call, because `play` clears it: a callback that ran at once would otherwise
  // leave the flag true and Wait stuck.
  musicIsLoading_ = true;
  Loader::DownloadSound(name, {this, play}, {this, play});
}

// Takes the name by value, since the coroutine outlives the call that started it.
platform::Routine Scene::coPlayOnMemoryBGM(std::string name) {
  using platform::CueSheets;
  Util::Loader::Entry table, bank;
  bool here =
      Loader::CheckDownloadAsset(name + ".acb", table) && Loader::CheckDownloadAsset(name + ".awb", bank);
  std::string title = BGM_List::getName(BGM_ID::bgm_00_0001);
  // `table` and `bank` are read below only if both checks succeeded; otherwise the title tune
  // takes over, by plain file names.
  if (!here || name == title) name = title;
  auto loading = name == title ? CueSheets::addLater(name + kInMemory, name + ".acb", name + ".awb")
                               : CueSheets::addLater(name + kInMemory, table->StorageFullPath(),
                                                     bank->StorageFullPath());
  while (*loading == CueSheets::Loading::Underway) co_yield platform::Wait{};
  if (*loading == CueSheets::Loading::Ready) Music::PlayBGM(name + kInMemory);
}

// ---------------------------------------------------------------- then the files

void Scene::Loading_Init() {
  Util::Loader::Entries fetched;
  packs_ = QRVFW::Ab::Packs::ThatBring(_dl_list, &fetched);
  if (!OpenCheckDialg) return download();
  fetched.insert(fetched.end(), packs_.begin(), packs_.end());
  Loader::OpenDownloadConfirmDialog(fetched,
                                    {this,
                                     [this](bool agreed) {
                                       if (agreed) download();
                                     }},
                                    true, std::exchange(Question, {}));
}

// Packs first; what they haven't brought comes by itself.
void Scene::download() {
  platform::DeviceService::get().keepAwake(true);
  if (packs_.empty()) Loader::Download(_dl_list);
  for (auto& pack : packs_) Loader::Load(pack, GroupName, {this, [this](auto& loaded) { unpack(loaded); }});
  // Resumed last, when the whole round is queued.
  Loader::DownloadPuase(false);
}

// Loading can finish while packs are still being unpacked, so the counter holds back check() until
// it is 0 again.
void Scene::unpack(const Util::Loader::Entry& pack) {
  ++unpacking_;
  QRVFW::Ab::Packs::Unpack(pack->bytes, pack, {this, [this] { --unpacking_; }});
}

// Closes a round, keeping only what is still wanted. If packs bring 8 of 10 files, `packs_` is
// emptied and the next round asks for the other 2 singly. If some remain after a round without
// packs, the player decides between another try and a reboot.
void Scene::check() {
  platform::Log::info(">>> OnFinished : LoadAB");
  isHere_ = false;
  Loader::UnLoadGroup(GroupName);
  _dl_list = Loader::CheckDownloadAsset(_dl_list);
  isDone_ = _dl_list.empty();
  if (isDone_) return;
  if (!std::exchange(packs_, {}).empty()) return goOn();
  Util::Loader::views().askRetry("データダウンロードエラー",
                                 {this, [this](bool again) { again ? goOn() : dataHooks().reboot(); }});
}

void Scene::goOn() {
  Loader::AddAllLoadFinishedListener({this, [this] { isHere_ = true; }});
  download();
}

void Scene::Loading_Proc() {
  if (isHere_ && unpacking_ == 0) check();
  if (!isDone_) return;
  mode_.set(State::None);
  NextScene();
}

void Scene::NextScene() {
  stopCoroutine(kMusicRoutine);
  // What comes next may ask for another download.
  auto act = std::exchange(ActNextScene, {});
  auto scene = std::exchange(NextSceneName, {});
  FirstDownload = false;
  loadingType = -1;
  // Runs after the resets above, which would otherwise wipe out what it sets for another download.
  act();
  if (!scene.empty()) QRVFW::Scene::Manager::ChangeSceneNoReturn(scene);
}

// Repeats the coroutine's stop for a scene that ends without passing through NextScene, and lets
// the device sleep again.
void Scene::OnDestroyScene() {
  stopCoroutine(kMusicRoutine);
  platform::DeviceService::get().keepAwake(false);
  Loader::EndDownloadScene();
  UI::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset();
}

}  // namespace Vexa::Scenes::AssetDownload
