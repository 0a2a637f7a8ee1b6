/*
 * Builds a complete show from a fixed table, doing the game's part: it creates the stage's object,
 * gives it a director with the timeline, hands over five idols and starts the loading. The caller
 * gets the stage while it may still be loading and must wait for IsLoadEnd.
 */
#include "game/minigame/live/stage/rehearsal.h"

#include "game/chara/combine_mesh.h"
#include "platform/templates/templates.h"

namespace Rehearsal {
namespace {

struct Show {
  const char *show, *stage;
  int sticks;                        // how many light sticks there are, 0 to 4
  std::array<const char*, 5> idols;  // the one in the middle first
};
constexpr std::array<Show, kShows> kAll = {
    {{"mg00_01", "stage_quay", 2, {"a1", "a2", "a3", "a4", "a5"}},
     {"mg00_02", "stage_tower", 3, {"b1", "b2", "b3", "b4", "a2"}},
     {"mg00_03", "stage_terrace", 1, {"c1", "c2", "c3", "c4", "b4"}},
     {"mg00_04", "stage_theatre", 4, {"d1", "d2", "d3", "e1", "c2"}},
     {"mg00_05", "stage_roof", 0, {"e1", "e2", "a3", "d1", "c1"}},
     {"mg00_06", "stage_theatre", 4, {"a1", "b1", "c1", "d1", "e2"}},
     {"mg00_07", "stage_quay", 2, {"a2", "b2", "c2", "d2", "e2"}},
     {"mg00_08", "stage_tower", 3, {"a4", "b3", "c3", "d3", "e1"}},
     {"mg00_01_pier", "stage_pier", 0, {"a1", "b1", "c1", "d1", "e1"}}}};

}  // namespace

// number runs from 1 to kShows; at() throws for anything else.
platform::Ref<TimelineManagerMG00> begin(int number, const std::string& appeal) {
  const Show& show = kAll.at(number - 1);
  auto node = platform::Templates::create("Prefabs/Scenes/MiniGame/MG00/PlainStage");
  // DataLoad looks for the director on its own object and reads the tracks, so both must be there
  // before it is called.
  node->add<platform::Director>()->setTimeline(platform::Templates::get("shows/" + std::string(show.show)));
  auto stage = node->component<TimelineManagerMG00>();
  using Set = void (TimelineManagerMG00::*)(const TimelineManagerMG00::Node&, const std::string&);
  constexpr Set kSlots[] = {&TimelineManagerMG00::SetA, &TimelineManagerMG00::SetB,
                            &TimelineManagerMG00::SetC, &TimelineManagerMG00::SetD,
                            &TimelineManagerMG00::SetE};
  for (std::size_t i = 0; i < show.idols.size(); ++i) {
    auto idol = VexaCombineMesh::Make(show.idols[i], "0000100", node).m_Base;
    Set set = kSlots[i];  // in one expression g++ 12 reads a wrong index
    (stage.get()->*set)(idol, show.idols[i]);
  }
  // The show behind the songs uses the first tune: number 9 is above kSongs, so 1 is passed. The
  // idols are already set, as DataLoad may cast the appeal at once.
  stage->DataLoad({}, show.stage, appeal, number > kSongs ? 1 : number, show.sticks);
  return stage;
}

}  // namespace Rehearsal
