/*
 * Checks how JSON texts become Data trees, how untyped values take a type, and how records are
 * filled from them. The first tests go through CreateFromJsonText and back through ToJsonText, so
 * that one string comparison covers both directions. The last one hands texts to ToObject, whose
 * members match the fields of small records, miss them or don't fit them.
 */
#include "framework/json/data.h"

#include <gmock/gmock.h>

#include "platform/values/array.h"

namespace QRVFW::Common::Json {
namespace {

std::string read(std::string text) {
  auto data = Data::CreateFromJsonText(std::move(text));
  return data ? data->ToJsonText() : "none";
}

TEST(JsonDataTest, ReadsWholeDocuments) {
  struct Case {
    std::string text, read;
  } cases[] = {
      {R"( {"b": [1, 2.5, true, null, "x\n\u0001"], "a": {}, "b2": 1} )",
       R"({"b":[1,2.5,true,null,"x\n\u0001"],"a":{},"b2":1})"},
      {R"({"a":1,})", R"({"a":1})"},
      {R"([1,2,])", "[1,2]"},
      {R"({"a":1,"b":2,"a":3})", R"({"a":3,"b":2})"},
      {"1 2", "1"},
      {"[,1]", "none"},
      {"[1 2]", "none"},
      {R"({"a" 1})", "none"},
      {R"({"a":1 "b":2})", "none"},
      {R"({"a":1:})", "none"},
      {R"({1:1})", "none"},
      {R"({"a":)", "none"},
      {"", "none"},
      {"<html>", "none"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(read(text), expected) << text;
  // Depth must cost no stack overflow: both a million unclosed lists and 100,000 unclosed objects
  // have to come back as none.
  EXPECT_EQ(read(std::string(1'000'000, '[')), "none");
  std::string deep;
  for (int i = 0; i < 100'000; ++i) deep += R"({"a":)";
  EXPECT_EQ(read(deep), "none");
}

TEST(JsonDataTest, UntypedValuesBecomeWhatTheyAreUsedAs) {
  Data data;
  // Index 3 makes a list of four items; the three before it stay untyped and are written as null.
  data["b"][3] = 5;
  EXPECT_EQ(data.ToJsonText(), R"({"b":[null,null,null,5]})");
  EXPECT_TRUE(data["new"].IsInvalid());
  EXPECT_EQ(data["new"].GetString(), "");
  EXPECT_THROW(data.GetLong(), TypeMismatch);
  EXPECT_THROW(data[0], TypeMismatch);
  EXPECT_EQ(data.Pickout("b")->Count(), 4);
  EXPECT_FALSE(data.Find("b"));
  data = "12";
  EXPECT_EQ(data.Int(), 12);
  data.SetNull();
  EXPECT_EQ(data.GetString(), "null");
}

enum class Kind { Coin, Gem };
struct Price {
  FIELDS(kind, amount)
  Kind kind = Kind::Coin;
  double amount = 0;
};
struct Product {
  FIELDS(id, name, price, tags, prices, sold)
  std::int32_t id = 0;
  std::string name;
  std::shared_ptr<Price> price;
  platform::Array<std::string> tags;
  std::vector<Price> prices;
  bool sold = true;
};

TEST(JsonDataTest, FillsRecordsByTheNamesOfTheirFields) {
  // The id comes as a text, tags and price as JSON texts of their own, and the last kind as the
  // number 1, which is Gem.
  auto product = ToObject<Product>(R"({"id":"5","name":"x","extra":true,"tags":"[\"a\",\"b\"]",
      "price":"{\"kind\":\"Gem\",\"amount\":1.5}","prices":[{"amount":2},{"kind":1}]})");
  ASSERT_TRUE(product);
  EXPECT_EQ(product->id, 5);
  EXPECT_THAT(product->tags, testing::ElementsAre("a", "b"));
  EXPECT_EQ(product->price->kind, Kind::Gem);
  EXPECT_EQ(product->price->amount, 1.5);
  EXPECT_EQ(product->prices[1].kind, Kind::Gem);
  // No member is called sold, so the field keeps its default.
  EXPECT_TRUE(product->sold);
  EXPECT_TRUE(ToObject<Product>("{}")->tags.isNull());
  EXPECT_FALSE(ToObject<Product>("null"));
  EXPECT_FALSE(ToObject<Product>("{"));
  EXPECT_FALSE(ToObject<Product>("[1]"));
  // Lists where none belongs count as null, so the record is still made, with an empty price.
  EXPECT_FALSE(ToObject<Product>(R"({"price":[1],"id":[2]})")->price);
  EXPECT_THROW(ToObject<Product>(R"({"price":{"kind":"Shell"}})"), TypeMismatch);
  EXPECT_THROW(ToObject<Product>(R"({"tags":5})"), TypeMismatch);
}

}  // namespace
}  // namespace QRVFW::Common::Json
