#include "game/minigame/live/stage/rehearsal.h"

#include "game/chara/combine_mesh.h"
#include "platform/templates/templates.h"
#include "platform/values/format.h"

namespace Rehearsal {
namespace {

struct Song {
  const char* stage;
  std::array<const char*, 5> idols;  // the one in the middle first
};
constexpr std::array<Song, kSongs> kShows = {{{"stage_quay", {"a1", "a2", "a3", "a4", "a5"}},
                                              {"stage_tower", {"b1", "b2", "b3", "b4", "a2"}},
                                              {"stage_terrace", {"c1", "c2", "c3", "c4", "b4"}},
                                              {"stage_theatre", {"d1", "d2", "d3", "e1", "c2"}},
                                              {"stage_roof", {"e1", "e2", "a3", "d1", "c1"}},
                                              {"stage_theatre", {"a1", "b1", "c1", "d1", "e2"}},
                                              {"stage_quay", {"a2", "b2", "c2", "d2", "e2"}},
                                              {"stage_tower", {"a4", "b3", "c3", "d3", "e1"}}}};

}  // namespace

platform::Ref<TimelineManagerMG00> begin(int song, const std::string& appeal) {
  constexpr int kManySticks = 3;
  const Song& show = kShows.at(song - 1);
  auto node = platform::Templates::create("Prefabs/Scenes/MiniGame/MG00/PlainStage");
  node->add<platform::Director>()->setTimeline(
      platform::Templates::get(platform::format("shows/mg00_{0:00}", song)));
  auto stage = node->component<TimelineManagerMG00>();
  using Set = void (TimelineManagerMG00::*)(const TimelineManagerMG00::Node&, const std::string&);
  constexpr Set kSlots[] = {&TimelineManagerMG00::SetA, &TimelineManagerMG00::SetB, &TimelineManagerMG00::SetC,
                            &TimelineManagerMG00::SetD, &TimelineManagerMG00::SetE};
  for (std::size_t i = 0; i < show.idols.size(); ++i) {
    auto idol = VexaCombineMesh::Make(show.idols[i], "0000100", node).m_Base;
    Set set = kSlots[i];  // in one expression g++ 12 reads a wrong index
    (stage.get()->*set)(idol, show.idols[i]);
  }
  stage->DataLoad({}, show.stage, appeal, song, kManySticks);
  return stage;
}

}  // namespace Rehearsal
