#pragma once
#include "engine/Geometry.h"

/// The numbers and switches that the whole game shares. Seconds and world units unless said otherwise. What
/// is no constant is written at run time: by the level editor and the test panel, and by the world map when
/// it has read its size.
namespace GameConfig {
// ---- Modes

/// The level editor runs the puzzle.
inline bool INGAME_MAP_EDITOR = false;
/// The puzzle scene was opened by itself, without a stage start.
inline bool GAME_MAIN_TESTER = false;
/// The in-game tester drives the puzzle.
inline bool INGAME_TESTER = false;
inline bool EVENT_EDITOR = false;
constexpr int TEST_START_QUEST_ID = 1;
/// The episode that the game shows, whatever the player has reached; 0 for his own.
inline int TEST_EPISODE = 0;
/// A player who may use the developers' switches. Remembered by the device, and never true outside of
/// development builds.
bool DEV_TESTER();
void SetDevTester(bool inIsTester);
inline bool IsTester()
{
    return INGAME_MAP_EDITOR || GAME_MAIN_TESTER || INGAME_TESTER;
}

// ---- Screen

/// The design screen. What the real one measures is known to `Screen`.
constexpr int RESOLUTION_WIDTH = 1136, RESOLUTION_HEIGHT = 640;
/// Half the height that the puzzle's camera sees, and the least that it sees on screens up to this ratio of
/// width to height.
constexpr int INGAME_CAMERA_ORTHO_SIZE = 330, INGAME_CAMERA_ORTHO_SIZE_4_3 = 370;
constexpr float RESOLUTION_4_3_RATIO = 1.334f;
/// How far things keep from the edge of a screen with a notch.
constexpr float IPHONE_X_RESOLUTION_X_DELTA = 50;
/// A press that counts as a long one.
constexpr float LONG_TAP_TIME = 0.5f;

// ---- The puzzle's board

constexpr int BLOCK_WIDTH = 66, BLOCK_HEIGHT = 66;
constexpr int BLOCK_HALF_WIDTH = BLOCK_WIDTH / 2, BLOCK_HALF_HEIGHT = BLOCK_HEIGHT / 2;
constexpr int DEFAULT_ROW_BLOCK_COUNT = 9, DEFAULT_COL_BLOCK_COUNT = 11;
constexpr int DISTANCE_Y = 0;
/// The margins that leave the default board in the middle of the screen.
constexpr int BLOCK_RANGE_X = (RESOLUTION_WIDTH - BLOCK_WIDTH * DEFAULT_COL_BLOCK_COUNT) / 2;
constexpr int BLOCK_RANGE_Y = (RESOLUTION_HEIGHT - BLOCK_HEIGHT * DEFAULT_ROW_BLOCK_COUNT) / 2;
constexpr int LEFT_EDGE_POS_X = BLOCK_RANGE_X;
constexpr int RIGHT_EDGE_POS_X = BLOCK_RANGE_X + BLOCK_WIDTH * DEFAULT_COL_BLOCK_COUNT;
constexpr int BOTTOM_EDGE_POS_Y = BLOCK_RANGE_Y;
constexpr int TOP_EDGE_POS_Y = BLOCK_RANGE_Y + BLOCK_HEIGHT * DEFAULT_ROW_BLOCK_COUNT;
/// The centre of the upper left cell.
constexpr int START_POS_X = BLOCK_HALF_WIDTH + BLOCK_RANGE_X;
constexpr int START_POS_Y = BLOCK_HALF_HEIGHT + BLOCK_RANGE_Y + BLOCK_HEIGHT * (DEFAULT_ROW_BLOCK_COUNT - 1);

// ---- Falling blocks: units a second

inline int BLOCK_SLIDING_INITIAL_SPEED = 100, BLOCK_SLIDING_INITIAL_SPEED_DIFF = 0;
inline int BLOCK_SLIDING_ACCELERATION = 1800;
inline int BLOCK_SLIDING_MAX_DISTANCE_PER_FRAME = 1000;
inline float BLOCK_SKIP_SLIDE_TIME = 0.03f;
inline float BLOCK_SLIDING_DELAY_AFTER_NORMAL_MATCH = 0.25f, BLOCK_SLIDING_DELAY_AFTER_FX = 0.25f;
inline float BLOCK_SLIDING_DELAY_AFTER_CREATING_SPECIAL = 0;
inline bool BLOCK_SLIDING_TIME_BASE_ENABLE = true;
inline bool BLOCK_VERTICAL_DOWN_ALIGN_ENABLE = true;
inline float BLOCK_NOT_SWAPPABLE_TIME = 0.5f;

// ---- Blocks that merge into a special one

inline float BLOCK_COMPOSITION_TIME = 0.15f;
inline float BLOCK_COMPOSITION_STRETCH_ANI_DELAY = 0.05f;
/// How long the merged cells stay locked.
inline float BLOCK_COMPOSITION_LOCK_TIME = 0.25f;
inline bool BLOCK_COMPOSITION_LOCK_ENABLE = true;

// ---- The cushion on which a block lands: how long, how deep and how flat, and its four swings

inline float BLOCK_CUTSION_TIME = 0.8f, BLOCK_CUTSION_HEIGHT = -5, BLOCK_CUTSION_SCALE = 0.03f;
inline float BLOCK_CUTION_HEIGHT_1 = -5, BLOCK_CUTION_HEIGHT_2 = 2, BLOCK_CUTION_HEIGHT_3 = -1,
             BLOCK_CUTION_HEIGHT_4 = 0.5f;

// ---- The world map

/// Sorting orders, from the ground up.
constexpr int WORLD_LAYER_TILE = -4, WORLD_LAYER_ENV_CARPET = -3, WORLD_LAYER_CARPET = -2,
              WORLD_LAYER_DIMMED = -1, WORLD_LAYER_STRUCTURE = 0;
/// Half the height that its camera sees.
constexpr int WORLD_CAMERA_ZOOM_MIN_LIMIT = 480, WORLD_CAMERA_ZOOM_MAX_LIMIT = 720,
              WORLD_CAMERA_ZOOM_DEFAULT = 720;
/// The slope of its tiles, in degrees.
constexpr float TILE_ANGLE = 26.565f;
inline int TILE_WIDTH = 68, TILE_HEIGHT = 68;
inline int WORLD_TILE_ROW_COUNT = 50, WORLD_TILE_COL_COUNT = 50;
/// The diamond that its camera stays in.
inline Vec2 WORLD_CAMERA_LEFT_LIMIT, WORLD_CAMERA_RIGHT_LIMIT, WORLD_CAMERA_TOP_LIMIT,
    WORLD_CAMERA_BOTTOM_LIMIT;
inline Vec2 WORLD_CAMERA_LEFT_INNER_LIMIT, WORLD_CAMERA_RIGHT_INNER_LIMIT, WORLD_CAMERA_TOP_INNER_LIMIT,
    WORLD_CAMERA_BOTTOM_INNER_LIMIT;

// ---- Messages to friends, by the messenger's template

constexpr const char *TEMPLATE_ID_INVITE_KAKAO = "5811", *TEMPLATE_ID_SEND_HEART_KAKAO = "5812",
                     *TEMPLATE_ID_REPLY_HEART_KAKAO = "5813", *TEMPLATE_ID_REQUEST_HEART_KAKAO = "5814";
} // namespace GameConfig
