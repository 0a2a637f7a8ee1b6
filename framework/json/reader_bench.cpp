/*
 * Compares the speed of Reader with RapidJSON's event reader on the same generated text of 20,000
 * rows. Each side counts what it meets and reports the bytes it went through.
 */
#include <benchmark/benchmark.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>

#include "framework/json/reader.h"

namespace {

// Shaped like a table of master data.
const std::string& document() {
  static const std::string text = [] {
    std::string rows = R"({"item":[)";
    // In the raw literal, \n stays a JSON escape, so every row also takes readString through its
    // unescaping part.
    for (int i = 0; i < 20000; ++i)
      rows +=
          (i ? "," : "") + std::string(R"({"id":)") + std::to_string(i) + R"(,"name":"はちみつレモン )" +
          std::to_string(i) +
          R"(","text":"スタミナを30回復します。\nのどにもやさしい。","rate":1.25,"list":[1,2,3,40],"free":false})";
    return rows + "]}";
  }();
  return text;
}

void ours(benchmark::State& state) {
  for (auto _ : state) {
    // Reader takes its text by value, so copying the document is part of the time measured.
    QRVFW::Common::Json::Reader reader(document());
    std::size_t count = 0;
    while (!reader.GetToken().ends()) ++count;
    benchmark::DoNotOptimize(count);
  }
  state.SetBytesProcessed(state.iterations() * document().size());
}
BENCHMARK(ours);

struct Counter : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Counter> {
  std::size_t count = 0;
  // The base class sends every event here that isn't overridden; true tells the parser to go on.
  bool Default() { return ++count, true; }
};
void rapidjsonSax(benchmark::State& state) {
  for (auto _ : state) {
    rapidjson::Reader reader;
    rapidjson::StringStream stream(document().c_str());
    Counter counter;
    reader.Parse(stream, counter);
    benchmark::DoNotOptimize(counter.count);
  }
  state.SetBytesProcessed(state.iterations() * document().size());
}
BENCHMARK(rapidjsonSax);

}  // namespace
