/*
 * Tracks the first run and the guides as flags that mirror the server's. The current step is not
 * stored as such: it is the first entry of the list whose flag is still 0, and the first run is
 * over when there is none. Flags change through replies, or through a request once the server has
 * agreed.
 */
#include "game/data/tutorial.h"

#include "framework/scene/manager.h"
#include "game/data/connection.h"
#include "platform/core/loop.h"

namespace Vexa::Scenes::Tutorial {

using Def = QRVFW::Server::TutorialFlagDef;
using HttpRequest::Tutorial::SvTutorialFlag;

namespace {

// The first run, in the order of play.
struct TutorialScene {
  int id;
  const char* scene_name;
};
// Home is here twice, so the scene's name doesn't tell the step; its id does.
constexpr TutorialScene tutorial_scene_list[] = {
    {Def::STEP_NAMEENTRY, "Tutorial.NameEntry"},
    {Def::STEP_ADV_PROLOGUE, "Tutorial.CalendarSkip"},
    {Def::STEP_MOVIE, "Tutorial.MoviePlay"},
    {Def::STEP_HOME_1, "Home"},
    {Def::STEP_ADV_CHAPTER_SELECT_CATEGORY, "ChapterSelect.Category"},
    {Def::STEP_ADV_CHAPTER_MAIN, "Training.Calendar"},
    {Def::STEP_CHARASELECT_1, "Tutorial.CharaSelect"},
    {Def::STEP_HOME_2, "Home"},
};

const TutorialScene* nextStep() {
  for (auto& step : tutorial_scene_list)
    if (Manager::CheckTutorialStatus(step.id) == 0) return &step;
  return nullptr;
}

// Registered while the program starts; the comma expression only serves to give the constant a
// value.
[[maybe_unused]] const bool kReset = (platform::Loop::atReset([] {
                                        Manager::tutorial_status = nullptr;
                                        Manager::NowTutorialID = 0;
                                      }),
                                      true);

}  // namespace

bool Manager::IsTutorial() { return nextStep(); }

int Manager::CheckTutorialStatus(int flag) {
  if (flag == Def::FREE_ || (flag > Def::FREE_ && IsTutorial())) return kSeen;
  if (!tutorial_status || tutorial_status->flag_list.isNull()) return kSeen;
  for (auto& stored : tutorial_status->flag_list)
    if (stored->id == flag) return stored->val;
  // Flags are there but this one isn't among them: it counts as not done.
  return 0;
}

void Manager::SetTutorialStatus(int flag, int value) {
  if (!tutorial_status) tutorial_status = std::make_shared<HttpRequest::Tutorial::TutorialStatusResponse>();
  for (auto& stored : tutorial_status->flag_list)
    if (stored->id == flag) return void(stored->val = value);
  tutorial_status->flag_list.push_back(std::make_shared<SvTutorialFlag>(SvTutorialFlag{flag, value}));
}

void Manager::UpdateFromServer(const Flags& changed) {
  for (auto& flag : changed) SetTutorialStatus(flag->id, flag->val);
}

void Manager::RequestTutorialClear(int flag, platform::Callback<> done, int value,
                                   platform::Callback<> failed) {
  using Request = HttpRequest::Tutorial::SetTutorialFlagRequest;
  Connection::Http::Request(
      Request::Create(flag, value),
      platform::Callback<const std::shared_ptr<Request::ReplyRecord>&, int, const std::string&>::always(
          [=](auto& reply, int, auto&) {
            if (!reply) return failed();
            // Stored before done is called, so that done can already ask for the next step.
            SetTutorialStatus(flag, value);
            done();
          }));
}

bool Manager::ChangeNextTutorialScene(bool changeScene) {
  auto* step = nextStep();
  if (step && changeScene) QRVFW::Scene::Manager::ChangeSceneNoReturn(step->scene_name);
  // Set even when the scene isn't changed.
  NowTutorialID = step ? step->id : 0;
  return step;
}

}  // namespace Vexa::Scenes::Tutorial
