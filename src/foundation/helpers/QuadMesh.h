#pragma once
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"

class SceneObject;

namespace ExtensionMethod {
/// Where a rectangle is held: the middle of an edge, or its centre.
enum class MESH_PIVOT { Top, BOTTOM, CENTER };

Asset<Mesh> CreateMesh(float inWidth, float inHeight, MESH_PIVOT inPivot, float inScale = 1);
/// As large as the texture.
Asset<Mesh> CreateMesh(const Texture& inTexture, MESH_PIVOT inPivot, float inScale = 1);
/// Shows the texture on a rectangle of its own, held at the centre. The object needs a `MeshRenderer`.
void SetTextureWithNewMesh(SceneObject& ioObject, Asset<Texture> inTexture, int inWidth, int inHeight);
} // namespace ExtensionMethod
