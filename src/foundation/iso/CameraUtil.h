#pragma once
#include "engine/Geometry.h"

class Camera;
class SceneObject;
class Transform;

/// The world map's camera, and the diamond that its view has to stay in.
namespace CameraUtil {
/// The world map puts its camera here; the rest of the functions is about that one.
extern Ref<::Camera> Camera;
/// Whether fingers may drag it.
inline bool Draggable = false;

float OrthoSize();
void SetOrthoSize(float inSize);
Transform& MainTransform();
Vec3 MainPosition();
void SetMainPosition(Vec3 inPosition);

/// Whether the world position is seen, or lies outside by less than a part of the view.
bool IsWorldPositionInScreen(Vec3 inPosition, float inOffset);
bool IsPositionOnViewport(Vec3 inScreenPoint);
/// Whether it looks at the position.
bool IsOrthoCameraEqual(Vec3 inPosition);
/// The position of one object, or the middle of the box around several.
Vec3 GetObjectsCentroidPosition(const std::vector<Ref<SceneObject>>& inObjects);

/// The line through two points, at an x and at a y.
float GetLinearEquationValueY(Vec2 inP1, Vec2 inP2, float inX);
float GetLinearEquationValueX(Vec2 inP1, Vec2 inP2, float inY);
/// Whether that corner of a view around inPos looks out of the diamond with these corners.
enum class ECameraChecker { LT, RT, LB, RB };
bool Check(ECameraChecker inChecker, Vec2 inPos, Vec2 inLeft, Vec2 inRight, Vec2 inTop, Vec2 inBottom);

/// The place for the camera nearest to inPos from which it sees nothing outside the diamond: the outer one,
/// or the inner one, whose corners are the middles of the corner tiles.
Vec2 GetComputedPosition(Vec2 inPos, bool inLimit);
} // namespace CameraUtil

/// The design of the world's screens on a device that is held upright.
namespace Resolution {
constexpr float SCREEN_WIDTH = 640, SCREEN_HEIGHT = 1136;
/// Zooms the world map's camera so that it sees that width.
void SetResolution();
} // namespace Resolution

namespace GameConfig {
/// Works out the diamond from the size of the world map, once that is known.
void ProcessCameraLimit();
} // namespace GameConfig
