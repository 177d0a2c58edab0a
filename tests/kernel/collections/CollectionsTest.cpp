/*
 * Checks four collections by filling them, taking elements out and asking what is left. They
 * differ in what happens when there is nothing to give: the priority queue and the tree's lookups
 * return 0 for numbers, the dictionary's Find returns null, and the linked queue and the tree's
 * removals throw.
 */
#include <gtest/gtest.h>

#include "kernel/collections/BinaryTree.h"
#include "kernel/collections/LinkedQueue.h"
#include "kernel/collections/PriorityQueue.h"
#include "kernel/collections/SerializableDictionary.h"

namespace Velmora {
namespace {

TEST(PriorityQueueTest, GivesOutWhatComesFirstByItsComparison)
{
    struct Case {
        std::vector<int> values;
        const char* order;
    };
    const Case cases[] = {{{}, "[]"},
                          {{5, 3, 8, 1}, "[1,3,5,8]"},
                          {{2, 2, 1, 2}, "[1,2,2,2]"},
                          {{9, 8, 7, 6, 5, 4, 3, 2, 1}, "[1,2,3,4,5,6,7,8,9]"}};
    for (const auto& [values, order] : cases) {
        // A negative difference puts a before b, so the smallest number leaves first.
        PriorityQueue<int> queue([](int a, int b) { return a - b; });
        queue.EnqueueArray(values);
        EXPECT_EQ(queue.ToString(), order);
        EXPECT_EQ(queue.Length(), values.size()) << "looking takes nothing out";
        while (!queue.IsEmpty()) {
            const int next = queue.Peek();
            EXPECT_EQ(queue.Dequeue(), next);
        }
        EXPECT_EQ(queue.Dequeue(), 0);
        EXPECT_EQ(queue.Enqueue(4).Peek(), 4);
    }
}

TEST(LinkedQueueTest, LetsTheFirstOfEqualElementsLeaveFromTheMiddle)
{
    LinkedQueue<char> queue;
    for (const char letter : {'a', 'b', 'a', 'c'}) {
        queue.Enqueue(letter);
    }
    EXPECT_TRUE(queue.Remove('a'));
    EXPECT_FALSE(queue.Remove('x'));
    // Had the second 'a' gone instead, the first would still be in front.
    EXPECT_EQ(queue.Peek(), 'b');
    EXPECT_EQ(queue.Dequeue(), 'b');
    EXPECT_EQ(queue.Dequeue(), 'a');
    EXPECT_EQ(queue.Count(), 1u);
    queue.Clear();
    EXPECT_THROW(queue.Dequeue(), InvalidOperationError);
}

TEST(BinaryTreeTest, HoldsEachElementOnceInItsOrder)
{
    const auto messageOf = [](auto deed) {
        try {
            deed();
        } catch (const std::logic_error& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    BinaryTree<int> tree;
    for (const int value : {5, 3, 8, 1, 4}) {
        tree.Insert(value);
    }
    EXPECT_EQ(messageOf([&] { tree.Insert(5); }), "Duplicated item 5");
    EXPECT_EQ(messageOf([&] { tree.Remove(7); }), "Not found7");
    EXPECT_EQ(tree.Count(), 5u);
    // In a plain search tree filled in this order, 3 sits above both 1 and 4, the harder case to
    // remove. RemoveMin then takes 1, which leaves 4, 5 and 8.
    tree.Remove(3);
    tree.RemoveMin();
    EXPECT_EQ(tree.FindMin(), 4);
    EXPECT_EQ(tree.FindMax(), 8);
    EXPECT_EQ(tree.Find(8), 8);
    EXPECT_EQ(tree.Find(3), 0);
    tree.Clear();
    EXPECT_EQ(tree.FindMin(), 0);
    EXPECT_THROW(tree.RemoveMin(), ItemNotFoundException);
}

TEST(SerializableDictionaryTest, IsReadAsTwoListsSideBySide)
{
    SerializableDictionary<std::string, int> prices;
    ReadJson(R"({ "m_Keys": ["b", "a"], "m_Values": [2, 1] })", prices);
    EXPECT_EQ(*prices.Find("a"), 1);
    EXPECT_EQ(prices.Find("c"), nullptr);
    prices.Add("c", 2);
    // Both "b" and "c" hold 2 by now, and the earlier entry wins.
    EXPECT_EQ(prices.KeyOf(2), "b") << "the first one";
    EXPECT_THROW(prices.KeyOf(3), std::out_of_range);
    EXPECT_THROW(prices.Add("a", 5), ArgumentError);
    // Set replaces the value and keeps the key's place, where Add has just thrown.
    prices.Set("a", 5);
    EXPECT_TRUE(prices.Remove("b"));
    EXPECT_EQ(WriteJson(prices), R"({"m_Keys":["a","c"],"m_Values":[5,2]})");
    // A repeated key and a key without a value are errors; a value without a key, as read further
    // down, is let through.
    for (const char* wrong :
         {R"({ "m_Keys": ["a", "a"], "m_Values": [1, 2] })", R"({ "m_Keys": ["a"], "m_Values": [] })"}) {
        SerializableDictionary<std::string, int> read;
        EXPECT_THROW(ReadJson(wrong, read), JsonError) << wrong;
    }
    SerializableDictionary<std::string, int> read;
    ReadJson(R"({ "m_Keys": ["a"], "m_Values": [1, 2] })", read);
    EXPECT_THROW(read.KeyOf(2), std::out_of_range) << "a value too many belongs to no key";
}

} // namespace
} // namespace Velmora
