#include "storage/ValueStore.h"
#include <gtest/gtest.h>

TEST(ValueStore, KeepsOneTableForEachType)
{
    ValueStore store;
    EXPECT_EQ(store.Get<int>("coin"), 0);
    EXPECT_FALSE(store.Has<int>("coin"));
    store.Set("coin", store.Get<int>("coin") + 3);
    store.Set("coin", store.Get<int>("coin") + 3);
    store.Set("coin", 2.5f);
    EXPECT_EQ(store.Get<int>("coin"), 6);
    EXPECT_EQ(store.Get<float>("coin"), 2.5f);
    store.Clear<float>();
    EXPECT_FALSE(store.Has<float>("coin"));
    EXPECT_EQ(store.Get<int>("coin"), 6);
    store.Remove<int>("coin");
    EXPECT_FALSE(store.Has<int>("coin"));
    store.Set("coin", 1);
    store.Clear();
    EXPECT_FALSE(store.Has<int>("coin"));
}
