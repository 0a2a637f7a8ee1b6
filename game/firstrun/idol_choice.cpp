/*
 * Runs the step in which the player picks a first idol. On entry it asks the server who is on
 * offer and loads the units' logos; the scene stays in Wait until the reply, the logos and the
 * scene's start have all come, and then Main builds the view. From there a confirmed choice goes
 * to the server, the step is reported as done, and the idol's photo is shown before the next step
 * begins. Movies run beside this, with mvwindow_view and movCanvas keeping a second list or movie
 * from opening.
 */
#include "game/firstrun/idol_choice.h"

#include "framework/scene/manager.h"
#include "game/api/player/card.h"
#include "game/boot/init_scene.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/firstrun/next_step.h"
#include "game/guide/guide_manager.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::Tutorial::CharaSelect::Scene)

namespace Vexa::Scenes::Tutorial::CharaSelect {

using namespace ::HttpRequest::Tutorial;
using Loader = Util::Loader::Manager;
using Sound = Util::Sound::Player;
constexpr int kStep = QRVFW::Server::TutorialFlagDef::STEP_CHARASELECT_1;

namespace {

// Found by page number in OpenMvView, so the order matters: page 0 is the first entry. The title
// and flavor stay empty.
const std::vector<ExUnitData> _ex_unit_list = {
    {.movie = "movie_nmo_pv1.usm", .movie_img = "img_mv_thumbnail_000001", .movie_name = "ナミオト"},
    {.movie = "movie_hbn_pv1.usm", .movie_img = "img_mv_thumbnail_000002", .movie_name = "ヒバナ"},
    {.movie = "movie_hmt_pv1.usm", .movie_img = "img_mv_thumbnail_000003", .movie_name = "ハチミツ通り"},
    {.movie = "movie_yik_pv1.usm", .movie_img = "img_mv_thumbnail_000004", .movie_name = "ヨイノクチ"},
    {.movie = "movie_uak_pv1.usm", .movie_img = "img_mv_thumbnail_000005", .movie_name = "ウスアカリ"},
};

Gallery::UI::Movies movieList() {
  Gallery::UI::Movies movies(0);
  for (auto& unit : _ex_unit_list) {
    auto movie = std::make_shared<::HttpRequest::Menu::SvGallery>();
    movie->type = 1;
    movie->file = unit.movie;
    movie->title = unit.movie_name;
    movie->thumbnail = unit.movie_img;
    movies.push_back(movie);
  }
  return movies;
}

}  // namespace

// ---------------------------------------------------------------- who can be chosen

void Scene::OnInitScene() {
  requestOffer();
  mode_.set(State::Wait);
}

void Scene::requestOffer() {
  Connection::Http::Request(CharaSelectInfoRequest::Create(), {this, [this](auto& reply, int, auto&) {
                                                                 // The title leads back here.
                                                                 if (!reply) return Init::Scene::ReBoot();
                                                                 resCharaSelect = reply;
                                                                 Loader::SetupDownloadView();
                                                                 // Comes before isFinishedRequest is set, so that the
                                                                 // loads are already counted when Wait_Proc relies on
                                                                 // the counter.
                                                                 loadLogos();
                                                                 isFinishedRequest = true;
                                                               }});
}

// One that can't be had is left out.
void Scene::loadLogos() {
  auto& units = resCharaSelect->unit_list;
  // One slot for each unit, empty at first. Logos may arrive in any order, and each goes to its
  // own unit's index; a missing one leaves null there, so the list still lines up with unit_list.
  _logo_list.assign(units.size(), nullptr);
  for (std::size_t unit = 0; unit < units.size(); ++unit) {
    auto icon =
        Context::data().basedata()->GetIconBase(QRVFW::Server::IconDef::UNIT_LOGO_M, units[unit]->unit_id);
    if (!icon) continue;
    // Counted before the load is asked for, so that an answer that comes at once has something to
    // take off.
    ++isFinishedLoadCount;
    auto arrived = [this, unit](const auto& logo) {
      _logo_list[unit] = logo;
      --isFinishedLoadCount;
    };
    // A failed load lowers the counter too; otherwise Wait would never end.
    Loader::LoadTexture(icon->file + ".png", GroupName, {}, {this, arrived},
                        {this, [this] { --isFinishedLoadCount; }});
  }
}

void Scene::OnStartScene() {
  // The background is made on the first call only, however often the scene is started.
  if (!std::exchange(isStarted, true)) Common::UI::SystemBG::View::Create(GroupName)->SetHomeBgFile();
}

void Scene::Wait_Proc() {
  if (isStarted && isFinishedLoadCount <= 0 && isFinishedRequest) mode_.set(State::Main);
}

void Scene::Main_Init() {
  using Guide = GuideSystem::Manager;
  ui_view_ =
      QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/UI/Tutorial/ui_character_select", {.group = GroupName});
  ui_view_->onClickNextScene = {this, [this] { confirmChoice(); }};
  // The page is ignored: the list that opens holds the movies of all units.
  ui_view_->onClickOpenMovie = {this, [this](int, bool) { openMovieList(); }};
  ui_view_->SetGroupCharaList(resCharaSelect->unit_list, _ex_unit_list, _logo_list, GroupName);
  Sound::PlayHomeBGM();
  if (Manager::NowTutorialID == kStep && Guide::Create(kStep)) Guide::Start();
}

// ---------------------------------------------------------------- the choice

void Scene::confirmChoice() {
  // The id is taken now and carried into the callback, so what is sent is the idol the player was
  // asked about, whatever the view selects later.
  int chara = ui_view_->GetSelectCharaID();
  auto idol = CharaData::getByCharaId(chara);
  if (!idol) return;
  CharaDialog::UI::View::Create(CardData::create(ui_view_->GetSelectCardID()),
                                "「" + idol->base_data->name + "」を選択します。\nよろしいですか？",
                                {this, [this, chara] { RequestCharaSelect(chara); }});
}

// The choice comes first and the step's end after it: so nobody ends up without a photo.
void Scene::RequestCharaSelect(int chara) {
  // Set until a failed reply clears it. After a success it stays set, so the same scene sends no
  // second choice.
  if (std::exchange(is_sending_charaselect, true)) return;
  Connection::Http::Request(CharaSelectRequest::Create(chara),
                            {this, [this, chara](auto& reply, int, auto&) {
                               if (!reply) return void(is_sending_charaselect = false);
                               Manager::UpdateFromServer(reply->tuto_up);
                               Manager::RequestTutorialClear(kStep, {});
                               welcome(*reply, chara);
                             }});
}

// The server has put the photo into her deck.
static void refreshDecks() {
  using ::HttpRequest::Card::CardListRequest;
  using Finished = Connection::FinishedWith<CardListRequest::ReplyRecord>;
  // Holds no pointer to the scene, so the reply may come after the next step has begun. Without a
  // reply the old deck stays.
  Connection::Http::Request(CardListRequest::Create(), Finished::always([](auto& reply, int, auto&) {
                              if (reply) Context::data().userdata().chapter_deck = reply->deck;
                            }));
}

// She says so herself, with her photo in hand.
void Scene::welcome(const CharaSelectResponse& reply, int chara) {
  // The new card goes into CardData first, because getByBaseId looks for it there just below.
  CardData::update(reply.add_card);
  refreshDecks();
  auto card = reply.add_card.empty() ? nullptr : CardData::getByBaseId(reply.add_card[0]->base_id);
  auto idol = CharaData::getByCharaId(chara);
  // Without a card or an idol there is nothing to show, but the choice is already made, so the
  // tutorial goes on.
  if (!card || !idol) return goToNextStep();
  CardDialog::UI::View::Create(card, true, *idol->base_data, {this, [] { goToNextStep(); }});
}

// ---------------------------------------------------------------- the movies of the units

void Scene::openMovieList() {
  Sound::PlayOk();
  if (mvwindow_view) return;
  mvwindow_view =
      MvWindow::UI::View::Create(movieList(), {this, [this](auto& movie) { OpenMvGallery(movie); }},
                                 {this, [this] { mvwindow_view = {}; }});
}

void Scene::OpenMvGallery(const Gallery::UI::Movie& movie) {
  if (!movie || movCanvas) return;
  Sound::PlayOk();
  Common::UI::AskForMovie(movie->file, {this, [this, file = movie->file](bool plays) {
                                          if (!plays) return;
                                          // The list closes only if the player agrees; refusing
                                          // leaves it open for another pick.
                                          if (mvwindow_view) mvwindow_view->CloseWindow();
                                          CreateMovie(file);
                                        }});
}

void Scene::OpenMvView(int page, bool force) {
  bool isSeen = std::ranges::find(mv_view_page, page) != mv_view_page.end();
  if ((isSeen && !force) || movCanvas) return;
  Sound::PlayOk();
  Common::UI::AskForMovie(_ex_unit_list.at(page).movie, {this, [this, page](bool plays) {
                                                           if (!plays) return;
                                                           CreateMovie(_ex_unit_list[page].movie);
                                                           // Marked only once the player has agreed, so a page
                                                           // whose movie was declined can be offered again.
                                                           mv_view_page.push_back(page);
                                                         }});
}

void Scene::CreateMovie(const std::string& file) {
  constexpr float kFade = 0.3f;
  // Checked again here, as a movie may have started while the question was open.
  if (movCanvas) return;
  movCanvas = Common::UI::ShowMovie(file, {.fade = kFade,
                                           .begins = {this, [this] { ui_view_->MvSleepObject(false); }},
                                           .ended = {this, [this] { ui_view_->MvSleepObject(true); }}});
}

void Scene::OnDestroyScene() {
  _logo_list.clear();
  // The movie window was created without this group's name, so it is let go by hand rather than
  // left to ClearGroup.
  if (mvwindow_view) mvwindow_view->Dispose();
  Loader::UnLoadGroup(GroupName);
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::Tutorial::CharaSelect
