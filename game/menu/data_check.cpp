/*
 * Leads the player from a question to the download of what the device lacks. OpenDownload asks,
 * StartDawnload gathers the missing files once the player has agreed, and after a second consent
 * download passes them to the AssetDownload scene. They travel in that scene's static fields, so
 * these have to be set before the scene changes.
 */
#include "game/menu/data_check.h"

#include "framework/scene/manager.h"
#include "game/boot/asset_download.h"
#include "game/common/loader.h"
#include "game/ui/window/dialog_scene.h"

namespace Vexa::Scenes::MainMenu {

using platform::Callback;
using QRVFW::Scene::Manager;
using Loader = Util::Loader::Manager;

static void download(const Util::Loader::Entries& missing) {
  using Download = AssetDownload::Scene;
  // Static fields outlast a visit to the scene, so the way back is set anew here, like the others
  // below.
  Download::ActNextScene = Callback<>::always([] { Manager::BackSceneResultNothing(); });
  Download::NextSceneName.clear();
  Download::OpenCheckDialg = false;
  Download::SetDownloadData(missing);
  Download::loadingType = 1;
  Manager::ChangeScene("AssetDownload");
}

static void StartDawnload() {
  auto missing = Loader::CheckDownloadAsset("", "");
  std::erase_if(missing, [](auto& entry) { return !entry->save; });  // never kept on the device
  // Asked after the erasing: a list with nothing but unsaved files is empty by now and needs no
  // download.
  if (missing.empty())
    return Dialog::Open({.title = "ダウンロード確認",
                         .msg = "ダウンロードが必要なデータはありません。",
                         .size = Dialog::Size::S,
                         .buttons = Dialog::Button::Close()});
  // The answer comes after this function has returned, so the callback keeps its own copy of the
  // list.
  Loader::OpenDownloadConfirmDialog(missing, Callback<bool>::always([missing](bool agreed) {
                                      if (agreed) download(missing);
                                    }),
                                    false,
                                    "データをダウンロードします。\n\nデータサイズ：{0}\n\n"
                                    "Wi-Fiなど安定した通信環境での\nダウンロードを推奨します。");
}

void OpenDownload() {
  Manager::AddScene(
      "Dialog", Dialog::Argument{.title = "データチェック",
                                 .msg = "ダウンロードデータのチェックを開始します。\n\n"
                                        "<size=28>お使いの端末によっては\n時間がかかる場合があります。\n\n"
                                        "※データチェック中は操作不能になります。\n"
                                        "そのまま、お待ちください。</size>",
                                 .size = Dialog::Size::M,
                                 .closed = Callback<int>::always([](int button) {
                                   // Button 0 starts the check; after another one nothing happens.
                                   if (button == 0) StartDawnload();
                                 }),
                                 .buttons = Dialog::Button::StartCancel()});
}

}  // namespace Vexa::Scenes::MainMenu
