/*
 * Checks that records survive the trip to JSON text and back, that broken text is refused, and
 * that the insertion-ordered map keeps its promises. A record joins in through a Fields function,
 * which hands each key and member to a visitor, so one list drives both writing and reading.
 * Json::Read fills a record that already exists, so its defaults matter. The later tests skip
 * records and walk a parsed document value by value.
 */
#include "Engine/Base/Json.h"

#include <gtest/gtest.h>

#include <limits>
#include <set>
#include <vector>

#include "Engine/Base/Text.h"

namespace {

enum class Status { New = 0, Known = 3 };

// The defaults differ from zero, so a test can tell a member that was left alone from one that was
// reset.
struct Inner {
    float Hp = 36.0f;
    int Count = 5;
};
// Must stand in the namespace of Inner, where lookup by argument type finds it from inside the
// JSON templates. The reference is not const because reading assigns through it.
template <class V>
void Fields(V& v, Inner& r) {
    v("hp", r.Hp);
    v("count", r.Count);
}

struct Outer {
    std::string Name = "default";
    int64_t Time = 0;
    bool Flag = true;
    Status State = Status::New;
    Inner Part;
    std::optional<Inner> Maybe;
    std::vector<Inner> List;
    std::set<int> Ids;
    std::array<std::string, 4> Slots;
    OrderedMap<std::string, int> Counts;
};
// The order of these calls is the order of the keys in the text, and a member without a call here
// would be neither written nor read.
template <class V>
void Fields(V& v, Outer& r) {
    v("name", r.Name);
    v("time", r.Time);
    v("flag", r.Flag);
    v("state", r.State);
    v("part", r.Part);
    v("maybe", r.Maybe);
    v("list", r.List);
    v("ids", r.Ids);
    v("slots", r.Slots);
    v("counts", r.Counts);
}

}  // namespace

TEST(Json, WritesCompactTextInTheOrderOfTheList) {
    Outer record;
    // Quote, backslash, newline and control character need an escape; the slash and 我 go out
    // unchanged.
    record.Name = "a\"b\\\n\x01/我";
    // This is 2^53 + 1, the first whole number a double cannot hold, so a detour through double
    // would show as ...992.
    record.Time = 9007199254740993;
    record.State = Status::Known;
    record.List = {{0.1f, -1}};
    // The set sorts itself and gives 1,2, while Counts below keeps z before a.
    record.Ids = {2, 1};
    record.Slots[1] = "x";
    record.Counts = {{"z", 1}, {"a", 2}};
    const std::string text = Json::Write(record);
    EXPECT_EQ(text, R"({"name":"a\"b\\\n\u0001/我","time":9007199254740993,"flag":true,"state":3,)"
                    R"("part":{"hp":36,"count":5},"maybe":null,"list":[{"hp":0.1,"count":-1}],"ids":[1,2],)"
                    R"("slots":["","x","",""],"counts":{"z":1,"a":2}})");

    Outer back;
    ASSERT_TRUE(Json::Read(text, back));
    // Outer has no comparison of its own, so writing it again compares all members at once.
    EXPECT_EQ(Json::Write(back), text);
    EXPECT_EQ(back.Name, record.Name);
}

TEST(Json, WhatIsMissingOrOfAnotherKindKeepsItsDefault) {
    Outer record;
    std::string error;
    // Only malformed text makes Read fail. A null or a value of the wrong kind is passed over, and
    // numbers that are too large stop at the limit of the member's type.
    ASSERT_TRUE(Json::Read(R"( {"unknown":[{}], "part":{"count":99999999999}, "maybe":{"hp":1e300}, "name":null,
                               "flag":"yes", "time":"x", "list":[null,{"count":2.9}], "state":3, "ids":{}} )",
                           record, &error))
        << error;
    EXPECT_EQ(record.Name, "default");
    EXPECT_TRUE(record.Flag);
    EXPECT_EQ(record.State, Status::Known);
    EXPECT_EQ(record.Part.Hp, 36.0f);
    EXPECT_EQ(record.Part.Count, std::numeric_limits<int>::max());
    // The object in the text brings the optional to life with Inner's defaults, then replaces Hp
    // alone.
    ASSERT_TRUE(record.Maybe);
    EXPECT_EQ(record.Maybe->Hp, std::numeric_limits<float>::max());
    EXPECT_EQ(record.Maybe->Count, 5);
    // The null still takes its place in the list, as an Inner with defaults; 2.9 loses its
    // fraction and becomes 2.
    ASSERT_EQ(record.List.size(), 2u);
    EXPECT_EQ(record.List[0].Count, 5);
    EXPECT_EQ(record.List[1].Count, 2);
}

TEST(Json, ReportsWhatIsNoJson) {
    // Nesting this deep must end in an error and not in an exhausted stack.
    const std::string deep = std::string(100000, '[');
    // The text with a zero byte needs its length given: built from a plain literal it would end
    // after "1", which is valid. The exponent e290 alone would fit a double, but 3.1e19 times
    // 1e290 is about 3.1e309 and does not.
    const std::string texts[] = {"",
                                 "{",
                                 "{\"a\":1,}",
                                 "[1] x",
                                 "{'a':1}",
                                 "\"\xFF\"",
                                 "[\"\n\"]",
                                 "nul",
                                 deep,
                                 std::string("1\0 2", 4),
                                 "[NaN]",
                                 "\"\\uD800\"",
                                 "\"\\uDC00\"",
                                 "[\"\xE6",  // ends inside a character
                                 "[31111111111111111111e290]",
                                 std::string(65, '[') + std::string(65, ']')};
    for (const std::string& text : texts) {
        Inner record;
        std::string error;
        EXPECT_FALSE(Json::Read(text, record, &error)) << text.substr(0, 20);
        EXPECT_FALSE(error.empty()) << text.substr(0, 20);
    }
    std::string error;
    JsonDocument::Parse("[1, -31111111111111111111e290]", &error);
    // The position is the byte just behind the number: it starts at byte 4 and its 25 characters
    // end at 28.
    EXPECT_EQ(error, "A number is out of range. (at byte 29)");
    // 64 levels are the most that is accepted, one fewer than the refused text above; a byte order
    // mark in front is skipped.
    EXPECT_TRUE(JsonDocument::Parse("\xEF\xBB\xBF" + std::string(64, '[') + std::string(64, ']')));
}

TEST(Json, LooksIntoAnyText) {
    const JsonDocument document = JsonDocument::Parse(R"({"a":[1,"two",{"b":-5}],"c":18446744073709551615,"d":null})");
    const JsonValue root = document.Root();
    EXPECT_EQ(root["a"].At(2)["b"].AsInt(), -5);
    EXPECT_EQ(root["a"].At(1).AsText(), "two");
    // A missing element or key yields an empty value that can be asked further, so a whole chain
    // needs just one fallback at its end.
    EXPECT_EQ(root["a"].At(9)["x"].At(0).AsText("none"), "none");
    // The text holds 2^64 - 1, which stops at the largest signed value and does not wrap to -1.
    EXPECT_EQ(root["c"].AsLong(), std::numeric_limits<int64_t>::max());
    EXPECT_FALSE(root["d"]);
    EXPECT_EQ(root.NameAt(1), "c");
    int elements = 0;
    for (JsonValue element : root["a"]) elements += !element.IsNull();
    EXPECT_EQ(elements, 3);
}

TEST(Json, FloatsSurviveTheText) {
    // Among these are the smallest and the largest float and 2^24, where floats stop holding every
    // whole number.
    for (float value : {0.1f, 1.0f / 3.0f, 16777216.0f, 1e-45f, 3.4028235e38f, -0.0f, 8.5899346e9f}) {
        Inner record{value, 0}, back;
        ASSERT_TRUE(Json::Read(Json::Write(record), back));
        EXPECT_EQ(back.Hp, value);
    }
    const JsonDocument numbers = JsonDocument::Parse("[0.0e55, 1.5E2, -0, 92233720368547758070, 1e308]");
    std::vector<double> values;
    for (JsonValue number : numbers.Root()) values.push_back(number.AsDouble());
    EXPECT_EQ(values, (std::vector<double>{0.0, 150.0, 0.0, 92233720368547758070.0, 1e308}));
    // JSON has no word for infinity, so null stands in for it.
    EXPECT_EQ(Json::Write(std::vector{std::numeric_limits<float>::infinity()}), "[null]");
    // Two bytes of a three-byte character become one replacement mark, which keeps the output
    // valid UTF-8.
    EXPECT_EQ(JsonWriter().String("cut \xE6\x88").Text(), "\"cut \uFFFD\"");
}

TEST(OrderedMap, KeepsTheOrderOfArrival) {
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    // The address must stay good through all the additions and removals below, as long as "b"
    // itself remains.
    int* const kept = map.Find("b");
    // Setting a key that exists changes its value but not its place, so "c" stays first.
    map.Set("c", 4);
    EXPECT_FALSE(map.Add("a", 9));
    EXPECT_TRUE(map.Remove("a"));
    EXPECT_FALSE(map.Remove("a"));
    // "a" was removed, so it starts again from 0 and now stands behind "b".
    map["a"] += 5;
    for (int i = 0; i < 1000; ++i) map[std::to_string(i)] = i;
    // Remove returns the entry after the removed one, which lets the loop go on. The keys "10" to
    // "999" go, the single characters stay.
    for (auto at = map.begin(); at != map.end();) at = at->first.size() > 1 ? map.Remove(at) : std::next(at);
    EXPECT_EQ(map.Find("b"), kept);

    const OrderedMap<std::string, int> copy = map;
    map.Clear();
    std::string order;
    for (const auto& [key, value] : copy) order += key + std::to_string(value) + " ";
    EXPECT_EQ(order, "c4 b3 a5 00 11 22 33 44 55 66 77 88 99 ");
    EXPECT_EQ(copy.Get("a"), 5);
    EXPECT_EQ(copy.Get("x", -1), -1);

    // The standard library has no hash for a pair, so such keys show that the map does not depend
    // on one.
    OrderedMap<std::pair<int, int>, std::string> byPair;
    byPair[{1, 2}] = "x";
    EXPECT_TRUE(byPair.Contains({1, 2}));
    EXPECT_FALSE(byPair.Contains({2, 1}));
}
