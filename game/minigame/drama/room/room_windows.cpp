/*
 * Fills two views of the drama that is about to be filmed. The flyer takes its title, pictures and
 * cast from the master data through the game id in MGContext; the info window gets its pictures
 * and icons from the caller and the roles from the manager's base data. Both pair idols with
 * places by their order in the context's id list, so that order decides who plays which role.
 */
#include "game/minigame/drama/room/room_windows.h"

#include "framework/ui/text_manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::GameEntry)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::WaitingRoomEntryAnimReceiver)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::InfoWindow::View)

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

namespace {

// An idol without master data gets an empty name, so callers needn't check.
std::string nameOf(int charId) {
  auto chara = Context::data().basedata()->GetCharaBase(charId);
  return chara ? chara->name : std::string();
}

}  // namespace

// Without master data for the game the title and the pictures stay as the prefab has them, while
// the cast is still filled in.
void GameEntry::OnSetData() {
  auto& play = MGContext::data();
  if (auto drama = Context::data().basedata()->GetMinigameBase(play.GetGameId())) {
    titleText->setText(drama->name);
    Util::Loader::Manager::LoadTexture(drama->bg_thumbnail + ".png", {}, place);
    Util::Loader::Manager::LoadTexture(drama->file_name + ".png", {}, poster);
  }
  auto idols = play.GetCharIdList();
  // Fields beyond the last idol are emptied: with three idols and five fields, the last two show
  // nothing.
  for (std::size_t i = 0; i < castNameList.size(); ++i)
    castNameList[i]->setText(i < idols.size() ? nameOf(idols[i]) : std::string());
}

namespace InfoWindow {

// Gives an empty reference if the window can't be made, so the caller has to check. The manager
// must be there and have its base data, as SetUp reads both without asking.
platform::Ref<View> View::Create(const std::string& title, const Pictures& films, const Icons& icons,
                                 const platform::Ref<MGActionManager>& manager) {
  auto window =
      CreateBase<View>(title, "Prefabs/Scenes/MiniGame/MG01/MGWaitingRoom/ui_MGWaitingRoom_info_window", {});
  if (!window) return {};
  window->OpenWindow();
  window->SetUp(films, icons, *manager);
  return window;
}

void View::SetUp(const Pictures& films, const Icons& icons, MGActionManager& manager) {
  auto& drama = *manager.mBaseData;
  // The texts are references into the drama's data, so a Role must not outlive this call.
  struct Role {
    int param;
    const std::string &name, &nature;
  };
  const Role roles[] = {{drama.cast_param1, drama.cast1, drama.cast1_chara},
                        {drama.cast_param2, drama.cast2, drama.cast2_chara},
                        {drama.cast_param3, drama.cast3, drama.cast3_chara},
                        {drama.cast_param4, drama.cast4, drama.cast4_chara},
                        {drama.cast_param5, drama.cast5, drama.cast5_chara}};
  auto idols = MGContext::data().GetCharIdList();
  // A row without an idol is hidden whole. The second check keeps the index inside the five roles
  // if the prefab has more rows than that.
  for (std::size_t i = 0; i < castAry.size(); ++i) {
    castAry[i]->setActive(i < idols.size());
    if (i >= idols.size() || i >= std::size(roles)) continue;
    castAry[i]->find("charname")->component<platform::Text>()->setText(nameOf(idols[i]));
    // The icon is written into the text as a tag: a cast_param of 2 becomes
    // ui_icon_txt_parameter02, followed by the role's name and nature.
    QRVFW::uGUI::TextManager::SetTextRaw(castAry[i]->find("cast")->component<QRVFW::uGUI::TextWithPictures>(),
                                         "[cus icon=ui_icon_txt_parameter0" + std::to_string(roles[i].param) +
                                             "] " + roles[i].name + "　―　" + roles[i].nature);
  }
  // Each cut has two pictures; the second one tells more.
  for (std::size_t cut = 0; cut < filmImage.size(); ++cut) {
    // Cut 0 takes picture 1, cut 1 picture 3 and cut 2 picture 5, so three cuts need six films.
    std::size_t picture = cut * 2 + 1;
    bool isThere = picture < films.size() && films[picture];
    if (isThere) filmImage[cut]->setTexture(films[picture]);
    // A cut whose picture is absent or still empty shows no image at all; its icon is set all the
    // same.
    filmImage[cut]->setEnabled(isThere);
    if (cut < paramIcon.size() && cut < icons.size()) paramIcon[cut]->setSprite(icons[cut]);
  }
  // The sound belongs to the button only. When the shooting starts, the room closes this window
  // through CloseWindow directly, without it.
  auto close = [this] {
    Util::Sound::Player::PlayCancel();
    CloseWindow();
  };
  SetButton(0, "OK", BUTTON_COLOR::White, {this, close}, false);
}

}  // namespace InfoWindow

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
