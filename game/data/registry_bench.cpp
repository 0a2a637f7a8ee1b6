/*
 * Measures how long made-up master data takes to load and to look up. fill writes a value into
 * each field of a record, and documents uses it to make one JSON text per table. startUp hands
 * those texts to the worker pool and runs the main loop until each merge has completed, noting the
 * longest frame. lookUp merges on its own thread, outside the timed loop, and times the lookups
 * alone.
 */
#include <benchmark/benchmark.h>

#include "framework/json/record.h"
#include "game/data/context.h"
#include "platform/core/loop.h"

// A game's whole master data, made up: every field of every record is filled, lists and records in them too.

namespace {

using HttpRequest::BaseData::SvBaseData;
using namespace QRVFW::Common::Json;

// Row 5 puts 5 into numbers and "汐音5" into strings, and gives a list three elements, filled as
// rows 5, 6 and 7. Pointers are always followed, so a record type that leads back to itself would
// recurse without end.
template <class T>
void fill(T& value, int row) {
  if constexpr (requires { typename T::element_type; }) {
    value = std::make_shared<typename T::element_type>();
    fill(*value, row);
  } else if constexpr (platform::Record<T>) {
    T::eachField(value, [&](std::string_view name, auto& field) {
      fill(field, row);
      if constexpr (std::is_same_v<std::remove_reference_t<decltype(field)>, std::string>)
        if (name == "text" || name == "summary")
          field += "を灯台の見える港で、みんなと一緒に育てていきます。";
    });
  } else if constexpr (Sequence<T>) {
    for (int i = 0; i < 3; ++i) fill(value.emplace_back(), row + i);
  } else if constexpr (requires { value.has_value(); }) {
    fill(value.emplace(), row);
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = "汐音" + std::to_string(row);
  } else {
    value = static_cast<T>(row);
  }
}

// One document a type, as the server publishes them.
std::vector<std::string> documents() {
  std::vector<std::string> documents;
  auto add = [&](auto HttpRequest::BaseData::SvBaseData::* table, int rows) {
    SvBaseData document;
    // Rows count from 1 and differ from each other, which keeps the keys of a table distinct; a
    // repeated one would fail the merge.
    for (int i = 0; i < rows; ++i) fill((document.*table).emplace_back(), i + 1);
    documents.push_back(toJson(document));
  };
  add(&SvBaseData::Card, 1200);
  add(&SvBaseData::CardLv, 500);
  add(&SvBaseData::Character, 60);
  add(&SvBaseData::CharacterSkill, 1000);
  add(&SvBaseData::CharacterSkillPack, 1500);
  add(&SvBaseData::CharacterStyle, 1000);
  add(&SvBaseData::CharacterCostume, 800);
  add(&SvBaseData::Item, 800);
  add(&SvBaseData::LinkSkill, 300);
  add(&SvBaseData::CharacterGroup, 150);
  add(&SvBaseData::Minigame, 250);
  add(&SvBaseData::MinigameModel, 900);
  add(&SvBaseData::NpcUnit, 400);
  add(&SvBaseData::Icon, 500);
  add(&SvBaseData::Recipe, 1500);
  add(&SvBaseData::Message, 4000);
  add(&SvBaseData::Voice, 2500);
  add(&SvBaseData::Story, 1500);
  add(&SvBaseData::Chapter, 300);
  add(&SvBaseData::TutorialFormat, 60);
  add(&SvBaseData::EventAbility, 600);
  add(&SvBaseData::LoadingMessage, 300);
  add(&SvBaseData::UserLv, 300);
  return documents;
}

void startUp(benchmark::State& state) {
  platform::Loop::reset();
  platform::Node::create("boot")->add<QRVFW::Thread::ThreadPool>();
  platform::Loop::frame(0.01f);
  auto texts = documents();
  std::size_t bytes = 0;
  for (auto& text : texts) bytes += text.size();

  using Clock = std::chrono::steady_clock;
  Clock::duration longestFrame{};
  for (auto _ : state) {
    // The merge takes its text over, so each round needs copies of its own. Making them is part of
    // the measured time.
    auto copies = texts;
    std::vector<std::shared_ptr<QRVFW::Thread::AsyncResult<>>> jobs;
    for (auto& text : copies) jobs.push_back(Vexa::Context::data().mergeBaseData(std::move(text)));
    while (!std::ranges::all_of(jobs, [](auto& job) { return job->isCompleted(); })) {
      auto begin = Clock::now();
      platform::Loop::frame(0.001f);
      // Only the frame is clocked, not the sleep that follows it.
      longestFrame = std::max(longestFrame, Clock::now() - begin);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // A job that failed is completed too, so success has to be asked for separately.
    for (auto& job : jobs)
      if (job->isFailed()) state.SkipWithError("a document wasn't merged");
  }
  state.counters["MB"] = static_cast<double>(bytes) / 1e6;
  state.counters["longest frame ms"] = std::chrono::duration<double, std::milli>(longestFrame).count();
}
// Real time, because the merging happens on other threads while this one mostly sleeps.
BENCHMARK(startUp)->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(2);

void lookUp(benchmark::State& state) {
  Vexa::BaseDataManager registry;
  SvBaseData document;
  int rows = static_cast<int>(state.range(0));
  // All numbers of a row equal i, so the lookup by (id, id) below finds its card level.
  for (int i = 0; i < rows; ++i) fill(document.CardLv.emplace_back(), i);
  for (int i = 0; i < rows; ++i) fill(document.Item.emplace_back(), i);
  registry.merge(document);
  int id = 0;
  for (auto _ : state) {
    // 7919 shares no factor with 100 or 10'000, so the ids jump about and still all get their
    // turn: with 100 rows they run 19, 38, 57 and so on.
    id = (id + 7919) % rows;
    benchmark::DoNotOptimize(registry.GetItemData(id));
    benchmark::DoNotOptimize(registry.GetCardLvBase(id, id));
  }
}
BENCHMARK(lookUp)->Arg(100)->Arg(10'000);

}  // namespace
