/*
 * Checks that a table written with one record type can be read with a type that has more columns,
 * and that saved records vanish unless their transaction is committed.
 */
#include <gtest/gtest.h>

#include "server/Database.h"
#include "support/TemporaryFolder.h"

struct Pet {
    static constexpr const char* Table = "pets";
    static constexpr int Keys = 1;
    void Fields(Columns& row) {
        row("id", id);
        row("name", name);
        row("paws", paws);
    }

    int id = 0;
    std::string name{};
    std::array<int, 2> paws{};
};

/// The same table as a later version of the server knows it.
struct OlderPet : Pet {
    void Fields(Columns& row) {
        Pet::Fields(row);
        row("age", age);
        row("weight", weight);
        row("owner", owner);
    }
    int age = 3;
    double weight = 4.5;
    // The apostrophe would end a text in SQL if it weren't escaped, so this default tests the
    // quoting too.
    std::string owner = "O'Hara";
};

TEST(Database, ATableGrowsWithItsRecord) {
    TemporaryFolder folder;
    const std::string file = (folder.path / "pets.db").string();
    {
        // The inner block closes the database before the same file is opened again with the wider
        // record.
        Database database(file);
        Pet cat{.name = "Mia", .paws = {3, 4}}, dog{.name = "Rex"};
        database.Save(cat);
        database.Save(dog);
        // Save writes the new number back into the record, and numbers follow each other.
        EXPECT_EQ(dog.id, cat.id + 1);
    }
    Database database(file);
    const auto pets = database.All<OlderPet>("WHERE name = ?", "Mia");
    ASSERT_EQ(pets.size(), 1u);
    EXPECT_EQ(pets[0].paws[1], 4);
    EXPECT_EQ(pets[0].age, 3) << "as in a new one";
    EXPECT_EQ(pets[0].weight, 4.5);
    EXPECT_EQ(pets[0].owner, "O'Hara");
}

TEST(Database, WhatIsNotCommittedNeverWas) {
    Database database(":memory:");
    Pet cat{.name = "Mia"};
    {
        // It ends with its block and without a Commit, which undoes the save.
        const Database::Transaction broken(database);
        database.Save(cat);
    }
    EXPECT_FALSE(database.Find<Pet>(cat.id));
    Database::Transaction whole(database);
    database.Save(cat);
    whole.Commit();
    EXPECT_TRUE(database.Find<Pet>(cat.id));
}
