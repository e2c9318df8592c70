#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EDirection.h"
#include <gtest/gtest.h>

using IndexUtil::Indice;

TEST(IndexUtil, StepsEndAtTheEdge)
{
    const struct {
        int from, direction, to;
    } CASES[] = {
        {10, EDirection::TOP_RIGHT, -1}, {10, EDirection::RIGHT, -1},  {11, EDirection::TOP_RIGHT, 1},
        {0, EDirection::LEFT, -1},       {11, EDirection::LEFT, -1},   {22, EDirection::BOTTOM_LEFT, -1},
        {98, EDirection::TOP_LEFT, 86},  {88, EDirection::BOTTOM, -1}, {0, EDirection::NONE, -1}};
    for (const auto& [from, direction, to] : CASES)
        EXPECT_EQ(IndexUtil::GetIndexByDirection(from, direction), to) << from << " " << direction;
}

TEST(IndexUtil, SpawnersStandOutsideTheEdge)
{
    const struct {
        int from, direction, to;
    } STEPS[] = {{5, EDirection::TOP, 1005},     {1005, EDirection::BOTTOM, 5}, {1005, EDirection::TOP, 994},
                 {0, EDirection::LEFT, 4000},    {0, EDirection::TOP, 1000},    {98, EDirection::RIGHT, 2098},
                 {88, EDirection::BOTTOM, 3088}, {4088, EDirection::RIGHT, 88}, {5, EDirection::BOTTOM, 16}};
    for (const auto& [from, direction, to] : STEPS)
        EXPECT_EQ(IndexUtil::GetIndexByDirectionIncludingPlant(from, direction), to)
            << from << " " << direction;

    const struct {
        int cradle, direction, from;
    } FEEDERS[] = {{5, EDirection::BOTTOM, 1005}, {16, EDirection::END_POINT_BOTTOM, 5},
                   {11, EDirection::RIGHT, 4011}, {21, EDirection::LEFT, 2021},
                   {93, EDirection::TOP, 3093},   {12, EDirection::RIGHT, 11}};
    for (const auto& [cradle, direction, from] : FEEDERS)
        EXPECT_EQ(IndexUtil::GetPlantIndexByDirection(cradle, direction), from) << cradle << " " << direction;

    EXPECT_EQ(IndexUtil::GetAdjacentIndice(0), (Indice{1000, 4000, 1, 11, 12}));
    EXPECT_EQ(IndexUtil::GetAdjacentIndice(12), (Indice{1, 11, 13, 23, 2, 24, 22, 0}));
}

// The order decides in which order blocks are hit, and so what a game with the same seed looks like.
TEST(IndexUtil, BlastsRunFromTheLowestRowUp)
{
    Indice corner;
    IndexUtil::GetCircleIndice(0, corner, {}, true);
    EXPECT_EQ(corner, (Indice{22, 23, 11, 12, 13, 0, 1, 2}));

    Indice rest;
    IndexUtil::GetCircleIndice(0, rest, {12, 22});
    EXPECT_EQ(rest, (Indice{23, 11, 13, 1, 2}));

    const auto count = [](auto inShape, int inIndex) {
        Indice result;
        inShape(inIndex, result, Indice{}, true);
        return result.size();
    };
    EXPECT_EQ(count(IndexUtil::GetCircleIndice, 49), 21);
    EXPECT_EQ(count(IndexUtil::GetCircleBlockIndiceLv2, 49), 37);
    EXPECT_EQ(count(IndexUtil::GetHyperCircleBlockIndice, 49), 45);
    EXPECT_EQ(count(IndexUtil::GetSuperCircleBlockIndice, 49), 77);
}

TEST(IndexUtil, RangeTestsAgreeWithTheShapes)
{
    const std::pair<void (*)(int, Indice&, const Indice&, bool), bool (*)(int, int)> SHAPES[] = {
        {IndexUtil::GetCircleIndice, IndexUtil::IsOnCircleRange},
        {IndexUtil::GetHyperCircleBlockIndice, IndexUtil::IsOnHyperCircleRange},
        {IndexUtil::GetSuperCircleBlockIndice, IndexUtil::IsOnSuperCircleRange}};
    for (const auto& [list, isOn] : SHAPES)
        for (int source = 0; source < 99; ++source) {
            Indice indice;
            list(source, indice, {}, true);
            for (int i = 0; i < 99; ++i)
                ASSERT_EQ(isOn(source, i), std::ranges::count(indice, i) == 1) << source << " " << i;
        }
}

TEST(IndexUtil, LinesStayInTheirRowAndColumn)
{
    Indice cross;
    IndexUtil::GetCrossAllIndice(0, cross);
    EXPECT_EQ(cross, (Indice{0, 11, 22, 33, 44, 55, 66, 77, 88, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
    Indice row;
    IndexUtil::GetHorizontalBlockIndice(21, 4, false, row);
    EXPECT_EQ(row, (Indice{19, 20}));
    EXPECT_FALSE(IndexUtil::IsOnHorizontalRange(21, 22, 0));
    EXPECT_TRUE(IndexUtil::IsOnVerticalRange(21, 43, 4));
    EXPECT_FALSE(IndexUtil::IsOnVerticalRange(21, 54, 4));
}

TEST(IndexUtil, Measures)
{
    EXPECT_FLOAT_EQ(IndexUtil::GetAngleBetween(49, 38), 90);
    EXPECT_FLOAT_EQ(IndexUtil::GetAngleBetween(49, 60), 270);
    EXPECT_FLOAT_EQ(IndexUtil::GetAngleBetween(49, 48), 180);
    EXPECT_FLOAT_EQ(IndexUtil::GetAngleBetween(49, 61), 315);
    EXPECT_EQ(IndexUtil::GetRectDistance(0, 24), 1);
    EXPECT_EQ(IndexUtil::GetRectDistance(0, 12), 0);
    EXPECT_EQ(IndexUtil::GetCrossDistance(49, 50), 0);
    EXPECT_EQ(IndexUtil::GetCrossDistance(49, 61), 1);
    EXPECT_EQ(IndexUtil::GetCrossDistance(49, 0), 4);
}

TEST(Coordinate, CellsAndPlacesMeet)
{
    EXPECT_EQ(Coordinate::ToBlockPosition(0), (Vec2{238, 584}));
    EXPECT_EQ(Coordinate::ToBlockPosition(98), (Vec2{898, 56}));
    EXPECT_EQ(Coordinate::ToBlockPosition(99), (Vec2{-1, -1}));
    EXPECT_EQ(Coordinate::ToBlockPositionIncludingPlant(4011), (Vec2{172, 518}));
    for (int i = 0; i < 99; ++i)
        EXPECT_EQ(Coordinate::ToIndex(Coordinate::ToBlockPosition(i)), i);

    const std::pair<Vec2, int> BORDERS[] = {{{205, 584}, 0},     {{204.9f, 584}, -1}, {{238, 617}, 0},
                                            {{238, 617.1f}, -1}, {{931, 584}, -1},    {{930.9f, 23.1f}, 98},
                                            {{300, 20}, -1}};
    for (const auto& [place, index] : BORDERS)
        EXPECT_EQ(Coordinate::ToIndex(place), index) << place.x << " " << place.y;
}

TEST(EDirection, BetweenCells)
{
    const struct {
        int a, b, direction;
    } CASES[] = {{10, 11, EDirection::NONE},      {49, 50, EDirection::RIGHT},
                 {49, 38, EDirection::TOP},       {49, 61, EDirection::BOTTOM_RIGHT},
                 {49, 39, EDirection::TOP_RIGHT}, {49, 51, EDirection::NONE}};
    for (const auto& [a, b, direction] : CASES)
        EXPECT_EQ(EDirectionUtil::GetDirectionAToB(a, b), direction) << a << " " << b;
    EXPECT_EQ(EDirection4Util::GetDirectionAToB(49, 38), EDirection4::TOP);
    EXPECT_EQ(EDirection4Util::GetDirectionAToB(49, 61), EDirection4::NOT_DEFINED);
}

TEST(EDirection, WaysTurnThroughDiagonals)
{
    const struct {
        int a, b, c, direction;
    } CASES[] = {{60, 49, 48, EDirection::TOP_LEFT},     {60, 49, 50, EDirection::TOP_RIGHT},
                 {48, 49, 60, EDirection::BOTTOM_RIGHT}, {50, 49, 38, EDirection::TOP_LEFT},
                 {50, 49, 60, EDirection::BOTTOM_LEFT},  {48, 49, 50, EDirection::RIGHT},
                 {48, 49, 48, EDirection::NONE},         {-1, 49, 50, EDirection::NONE}};
    for (const auto& [a, b, c, direction] : CASES)
        EXPECT_EQ(EDirectionUtil::GetCenterDirectionAToBToC(a, b, c), direction) << a << " " << c;
}

TEST(EDirection, DegreesRoundToTheNearest)
{
    for (int direction = 0; direction < EDirection::COUNT; ++direction)
        EXPECT_EQ(EDirectionUtil::DegreeToDirection(EDirectionUtil::DirectionToDegree(direction)), direction);
    const std::pair<float, int> CASES[] = {{-10, EDirection::RIGHT},       {337.5f, EDirection::RIGHT},
                                           {22.4f, EDirection::RIGHT},     {22.5f, EDirection::TOP_RIGHT},
                                           {225, EDirection::BOTTOM_LEFT}, {800, EDirection::NONE}};
    for (const auto& [degree, direction] : CASES)
        EXPECT_EQ(EDirectionUtil::DegreeToDirection(degree), direction) << degree;
    EXPECT_EQ(EDirectionUtil::Diff(EDirection::END_POINT_RIGHT, EDirection::LEFT), 4);
    EXPECT_EQ(EDirectionUtil::Diff(EDirection::TOP, EDirection::TOP_LEFT), 1);
}
