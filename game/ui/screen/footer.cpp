/*
 * Runs a bar of eight tabs whose taps change the scene, while a server record sets their locks,
 * badges and balloons. One table pairs a tab with its link in the record and its scene, so table
 * row, place in tabs() and `NowTab` value (row + 1) have to stay in step. The manager keeps the
 * latest record in `foot` even while no bar exists, and hands it to a new bar. Refresh asks the
 * server for another record, which comes in through SetFootStatus. After awake the bar takes no
 * touches until Entry.
 */
#include "game/ui/screen/footer.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/window/text_window.h"

KNOWN(Vexa::Common::UI::Footer::View)

namespace Vexa::Common::UI::Footer {

using platform::Node;
using platform::Ref;
using Scenes = QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

namespace {

// In the order of the tabs.
struct Target {
  // Points to a member of the record, so that one loop can read a different link for each tab.
  platform::Shared<SvLink> SvHomeFooter::* link;
  const char* scene;
};
// Loops take their length from here and index tabs() with it, so a row without a matching tab
// would read past that array. Row 3, for example, belongs to `Menu3` and to NowTab::Style, which
// is 4.
constexpr Target kTargets[] = {
    {&SvHomeFooter::home, "Home"},
    {&SvHomeFooter::chara, "IdolInfo"},
    {&SvHomeFooter::card, "CardMenu"},
    {&SvHomeFooter::equip, "StylingAvatar"},
    {&SvHomeFooter::mini, "MiniGame.MGModeSelect"},
    {&SvHomeFooter::gacha, "Gacha.GachaTop"},
    {&SvHomeFooter::story, "EpisodeChapter"},
    {&SvHomeFooter::menu, "MainMenu"},
};
constexpr int kHome = 0;

void removeChildren(Node& node) {
  // Walks a copy of the list, since removing a child may change the original during the loop.
  for (auto& child : std::vector(node.children())) child->remove();
}

}  // namespace

// ---------------------------------------------------------------- the bar

void View::awake() {
  SetBlockRaycasts(false);
  for (int i = 0; i < static_cast<int>(std::size(kTargets)); ++i) {
    ButtonAction& button = tabs()[i]->btnAction;
    button.listen(this);
    // `i` is copied into the action, as the loop's counter is gone by the time of a tap.
    button.act = {this, [this, i] { open(i); }};
  }
}

void View::setLock(Tab& tab, bool isLocked, const std::string& condition) {
  tab.btnAction.btn->setInteractable(!isLocked);
  tab.disable->setActive(isLocked);
  tab.lock->setActive(isLocked);
  // Records can come repeatedly for the same bar; without clearing, each would add a listener and
  // one tap would open several windows.
  tab.btnLock->onClick().clear();
  tab.btnLock->onClick().add({this, [condition] {
                                if (condition.empty()) return;
                                auto window = TextWindow::View::Create("開放条件", condition);
                                window->SetButtonDelegate(0, {}, true);
                              }});
}

void View::open(int tab) {
  const char* id = kTargets[tab].scene;
  tab == kHome ? Sound::PlayCancel() : Sound::PlayOk();
  auto scene = Scenes::CurrentScene();
  // Row 5 gives "Vexa.Scenes.Gacha.GachaTop.Scene", the form in which the current scene is
  // compared.
  bool again = scene && scene->sceneName() == "Vexa.Scenes." + std::string(id) + ".Scene";
  // Nothing leads back to the home screen, or to the same one.
  tab == kHome || again ? Scenes::ChangeSceneNoReturn(id) : Scenes::ChangeScene(id);
  SetTabStatus(static_cast<Manager::NowTab>(tab + 1));
  SetBlockRaycasts(false);  // a second tap can't begin another change
}

// `None` is 0 and matches no tab, so it takes the mark off all of them.
void View::SetTabStatus(Manager::NowTab tab) {
  for (int i = 0; i < static_cast<int>(std::size(kTargets)); ++i)
    tabs()[i]->select->setActive(i + 1 == static_cast<int>(tab));
}

void View::SetUserStatus(const platform::Shared<SvHomeFooter>& record) {
  if (!record) return;
  for (int i = 0; i < static_cast<int>(std::size(kTargets)); ++i) {
    // Reads the member that the row names; for row 0 this is the record's `home`.
    auto& link = (*record).*kTargets[i].link;
    if (!link) continue;
    Tab& tab = *tabs()[i];
    setLock(tab, link->is_lock, link->lock_txt);
    SetIconBadge(tab.iconbase, link->is_badge, link->num_badge);
    SetIconNew(tab.newbase, link->is_new);
    if (tab.info) tab.info->setActive(!link->info_txt.empty());
    if (tab.txtInfo) tab.txtInfo->setText(link->info_txt);
  }
}

// The update mark wins over the number: true with 5 shows the mark, false with 5 the number, false
// with 0 hides the parent. An old badge is removed before a new one is made, or they would pile
// up.
void View::SetIconBadge(const Ref<Node>& parent, bool isUpdate, int count) {
  if (!parent) return;
  bool shown = isUpdate || count > 0;
  parent->setActive(shown);
  if (!shown) return;
  removeChildren(*parent);
  isUpdate ? Badge::View::CreateUpdate(parent) : Badge::View::CreateCount(parent, count);
}

void View::SetIconNew(const Ref<Node>& parent, bool isNew) {
  if (!parent) return;
  parent->setActive(isNew);
  // The icon has nothing to update, so one that was made before is kept and just shown again.
  if (isNew && parent->children().empty())
    QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_icon_new", {.root = parent});
}

void View::Entry() {
  node().setActive(true);
  SetBlockRaycasts(true);
}
void View::Out() {
  SetBlockRaycasts(false);
  node().setActive(false);
}
void View::SetBlockRaycasts(bool blocks) { canvas_group->setCatchesTouches(blocks); }
void View::SetInteractable(bool interactable) { canvas_group->setInteractable(interactable); }

// ---------------------------------------------------------------- the one that is there

void Manager::Create(NowTab tab) {
  // A bar that is there already stays unchanged, and `tab` is ignored.
  if (_view) return;
  _view = QRVFW::uGUI::Manager::Create<View>("Prefabs/UI/Common/ui_footer_menu_part", {.group = GroupName});
  _view->SetTabStatus(tab);
  // Before the first record `foot` is null, and the tabs keep the look of the prefab.
  _view->SetUserStatus(foot);
}

void Manager::SetFootStatus(const platform::Shared<SvHomeFooter>& record) {
  if (!record) return;
  foot = record;
  if (_view) _view->SetUserStatus(foot);
}

void Manager::Refresh() {
  using Request = ::HttpRequest::Home::GetHomeInfoRequest;
  Connection::Http::SendUnseen(Request::Create(), Connection::Finished::always([](auto& reply, int, auto&) {
                                 // The cast checks no type and relies on this request being
                                 // answered with its own record. A missing one changes nothing.
                                 if (auto info = std::static_pointer_cast<Request::ReplyRecord>(reply))
                                   SetFootStatus(info->foot);
                               }));
}

}  // namespace Vexa::Common::UI::Footer
