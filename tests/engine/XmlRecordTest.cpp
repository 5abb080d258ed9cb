/*
 * Checks reading and writing records as XML, based on descriptions that name the fields of a type.
 * DescribeAll registers the test types, ReadRecord fills a record or a list of them from a
 * document, and WriteRecord gives the text back. The types below cover what a field can be:
 * numbers, text, enums, nested records, shared pointers, lists, fixed arrays and a property behind
 * methods. Input that doesn't fit makes the read fail with a message that begins with its line.
 */
#include "engine/base/XmlRecord.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

enum class Sort { Hero, Minion };

struct Skill {
    std::string kind;
    std::vector<int> numbers;
};

struct Place {
    float x = 0, z = 0;
};

struct Unit {
    virtual ~Unit() = default;
    uint32_t code = 7;
    std::string name = "none";
};

// Its defaults differ from zero or empty where a test must tell an untouched field from one that
// was read.
struct Champion : Unit {
    Sort sort = Sort::Hero;
    float speed = 1;
    bool boss = false;
    engine::Vector3 launch{0, 1, 0};
    std::vector<std::string> sounds{"default"};
    std::vector<std::shared_ptr<Skill>> skills;
    std::shared_ptr<Skill> passive;
    std::vector<std::array<int, 3>> waves;
    std::array<Place, 2> spawn;

    int Doubled() const { return doubled; }
    // Stores twice what it is given, so a value read as 4 and found as 8 shows that the property
    // went through the setter and not straight into the field.
    void SetDoubled(int value) { doubled = value * 2; }
    int doubled = 0;
};

// Must run before a record is read or written. The tests call it themselves, so they also work one
// at a time, and describing a type again must do no harm.
void DescribeAll() {
    using engine::Describe;
    Describe<Unit>("TestUnit").Fields<&Unit::code, &Unit::name>();
    Describe<Champion>("Champion")
        .Base<Unit>()
        .Fields<&Champion::sort, &Champion::speed, &Champion::boss, &Champion::launch, &Champion::sounds,
                &Champion::skills, &Champion::passive, &Champion::waves, &Champion::spawn>()
        .Property<&Champion::Doubled, &Champion::SetDoubled>("doubled");
    Describe<Skill>("Skill").Fields<&Skill::kind, &Skill::numbers>();
    Describe<Place>("Place").Fields<&Place::x, &Place::z>();
}

}  // namespace

template <>
struct engine::EnumNames<Sort> {
    // Names are compared with their case: "hero" is among the failures below.
    static constexpr std::pair<std::string_view, Sort> all[] = {{"Hero", Sort::Hero}, {"Minion", Sort::Minion}};
};

TEST(XmlRecord, ReadsFieldsInAnyOrderAndKeepsDefaults) {
    DescribeAll();
    // Three entries against two in the document show that reading replaces the list instead of
    // adding to it or leaving old ones.
    std::vector<Champion> read(3);
    std::string error;
    ASSERT_TRUE(engine::ReadRecord(R"(<?xml version="1.0"?>
<ArrayOfChampion xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance">
  <Champion>
    <sort>Minion</sort><code> 4294967295 </code><speed>1e1</speed><name>A &amp; B</name>
    <unknown><code>1</code></unknown>
    <launch><z>2.5</z></launch>
    <sounds><string>hit</string><other/><string></string></sounds>
    <skills><Skill><kind>Dash</kind><numbers><int>1</int><int>-2</int></numbers></Skill><Skill/></skills>
    <waves><ArrayOfInt><int>1</int><int>2</int><int>3</int><int>4</int></ArrayOfInt><ArrayOfInt/></waves>
    <spawn><Place><x>1</x></Place><Place><z>2</z></Place></spawn>
    <boss>true</boss><doubled>4</doubled>
  </Champion>
  <Champion><sounds/></Champion>
</ArrayOfChampion>)",
                                   read, &error))
        << error;
    ASSERT_EQ(read.size(), 2u);
    const Champion& first = read[0];
    EXPECT_EQ(first.sort, Sort::Minion);
    EXPECT_EQ(first.code, 4294967295u);
    EXPECT_EQ(first.name, "A & B");
    // Just z was given, so x and y keep the default 0 and 1.
    EXPECT_EQ(first.launch, engine::Vector3(0, 1, 2.5f));
    // Elements of another name are skipped, an empty string counts as an entry, and the default
    // sound is gone.
    EXPECT_EQ(first.sounds, (std::vector<std::string>{"hit", ""}));
    ASSERT_EQ(first.skills.size(), 2u);
    EXPECT_EQ(first.skills[0]->numbers, (std::vector<int>{1, -2}));
    EXPECT_EQ(first.passive, nullptr);
    // A fixed array takes as many values as it has room for: the 4 is dropped, and the empty one
    // is filled with zeros.
    EXPECT_EQ(first.waves, (std::vector<std::array<int, 3>>{{1, 2, 3}, {}}));
    EXPECT_EQ(first.spawn[1].z, 2);
    EXPECT_TRUE(first.boss);
    EXPECT_EQ(first.doubled, 8);
    EXPECT_EQ(read[1].code, 7u);
    // An element that is present but empty clears the list, while one that is left out, like code
    // here, keeps its default.
    EXPECT_TRUE(read[1].sounds.empty());
}

TEST(XmlRecord, WritesWhatItReads) {
    DescribeAll();
    Champion champion;
    champion.name = "<가>";
    champion.speed = 1.0f / 3;
    champion.passive = std::make_shared<Skill>();
    champion.passive->numbers = {3};
    champion.waves = {{1, 2, 3}};
    // Very small, very large and endless fractions must survive being written as text.
    champion.launch = {1e-9f, -2.0f / 3, 1e30f};
    const std::string document = engine::WriteRecord(champion);
    // The base's name comes before the sort of the derived type, and < and > are escaped.
    EXPECT_NE(document.find(R"(
    <name>&lt;가&gt;</name>
    <sort>Hero</sort>)"),
              std::string::npos)
        << document;

    Champion copy;
    std::string error;
    ASSERT_TRUE(engine::ReadRecord(document, copy, &error)) << error << document;
    EXPECT_EQ(copy.name, champion.name);
    EXPECT_EQ(copy.speed, champion.speed);
    EXPECT_EQ(copy.passive->numbers, champion.passive->numbers);
    EXPECT_EQ(copy.waves, champion.waves);
    EXPECT_EQ(copy.launch.y, champion.launch.y);
    // Comparing the texts covers the fields not checked one by one. It holds because doubled is 0;
    // another value would come back doubled.
    EXPECT_EQ(engine::WriteRecord(copy), document);
}

TEST(XmlRecord, WhatDoesNotFitFailsWithItsLine) {
    DescribeAll();
    // An empty number is an error, although empty text is a valid string. NaN and INF are refused
    // in a record even though ReadFloat takes them, and the name of the root must fit the type.
    const std::pair<const char*, const char*> cases[] = {
        {"<Champion>\n<sort>hero</sort></Champion>", "line 2: "},
        {"<Champion>\n<code>-1</code></Champion>", "line 2: "},
        {"<Champion>\n<code></code></Champion>", "line 2: "},
        {"<Champion>\n<doubled>x</doubled></Champion>", "line 2: "},
        {"<Champion><launch>\n<x>1,2</x></launch></Champion>", "line 2: "},
        {"<Champion>\n<name>", "line 2: "},
        {"<Champion>\n<speed>NaN</speed></Champion>", "line 2: "},
        {"<Champion>\n<speed>-INF</speed></Champion>", "line 2: "},
        {"<Champion><launch>\n<x>INF</x></launch></Champion>", "line 2: "},
        {"<Unit/>", "line 1: "},
    };
    for (const auto& [document, start] : cases) {
        Champion champion;
        std::string error;
        EXPECT_FALSE(engine::ReadRecord(document, champion, &error)) << document;
        EXPECT_TRUE(error.starts_with(start)) << error;
    }
}
