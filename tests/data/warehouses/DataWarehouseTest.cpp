/*
 * Checks how a DataWarehouse links models that name one another by id, and that an id used twice
 * keeps its first model. A model whose friend is not registered yet stays pending until a later
 * round finds the friend or the model is taken out.
 */
#include <gtest/gtest.h>

#include "data/warehouses/DataWarehouse.h"

namespace Velmora::GameData {
namespace {

struct Person {
    std::string friendId;
    std::shared_ptr<Person> itsFriend;
};

class People : public DataWarehouse<Person> {
protected:
    // A person without a friendId needs nobody and counts as resolved. If the friend is not found,
    // the result is false and the person is tried again later.
    bool Resolve(Person& person) override
    {
        person.itsFriend = Find(person.friendId);
        return person.friendId.empty() || person.itsFriend;
    }
};

std::shared_ptr<Person> FriendOf(const std::string& id)
{
    return std::make_shared<Person>(Person{id, nullptr});
}

TEST(DataWarehouseTest, ModelsWaitForThoseTheyPointTo)
{
    People people;
    people.Register("a", FriendOf("b"));
    people.Register("x", FriendOf("nobody"));
    EXPECT_FALSE(people.ResolvePending());
    people.Register("b", FriendOf(""));
    EXPECT_TRUE(people.ResolveReferences("b")) << "though others still wait";
    EXPECT_EQ(people.Find("a")->itsFriend, people.Find("b")) << "was tried again with it";
    EXPECT_FALSE(people.ResolvePending());
    // The friend of x is never registered; taking x out ends its wait as well.
    people.Unregister("x");
    EXPECT_TRUE(people.ResolvePending());
    EXPECT_TRUE(people.ResolveAllReferences());
}

TEST(DataWarehouseTest, AnIdKeepsItsFirstModel)
{
    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& line) { log += line + '\n'; });
    People people;
    const auto first = FriendOf("");
    people.Register("a", first);
    people.Register("a", FriendOf(""));
    people.Unregister("b");
    EXPECT_EQ(people.Find("a"), first);
    EXPECT_EQ(people.Find([](const Person& person) { return person.friendId.empty(); }).size(), 1u);
    // The lines hold the full class name, so renaming or moving People changes them.
    EXPECT_EQ(log,
              "#Warehouse# Model element with id a is already in warehouse Velmora::GameData::(anonymous "
              "namespace)::People\n"
              "#Warehouse# Model elemen with id b is not registered in the warehouse "
              "Velmora::GameData::(anonymous namespace)::People\n");
}

} // namespace
} // namespace Velmora::GameData
