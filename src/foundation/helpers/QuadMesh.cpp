/*
 * Builds flat rectangles as two triangles and puts textures on them. Both forms of CreateMesh end
 * in the one that takes a width and a height, and SetTextureWithNewMesh uses that one too, with a
 * material made for the object alone.
 */
#include "foundation/helpers/QuadMesh.h"
#include "base/Log.h"
#include "engine/SceneObject.h"
#include "engine/draw/MeshRenderer.h"

Asset<Mesh> ExtensionMethod::CreateMesh(float inWidth, float inHeight, MESH_PIVOT inPivot, float inScale)
{
    // The y of the upper edge, with the pivot at 0. For a height of 10 the rectangle spans -10 to
    // 0 with Top, 0 to 10 with BOTTOM and -5 to 5 with CENTER.
    const float top = inPivot == MESH_PIVOT::Top      ? 0
                      : inPivot == MESH_PIVOT::BOTTOM ? inHeight
                                                      : inHeight / 2;
    MeshData data;
    for (const Vec2 corner : {Vec2{0, 1}, {1, 1}, {0, 0}, {1, 0}}) {
        data.vertices.push_back(Vec3(inWidth * (corner.x - 0.5f), top - inHeight * (1 - corner.y)) * inScale);
        data.textureCoordinates.push_back(corner);
    }
    // The corners were added as upper left, upper right, lower left, lower right. Both triangles
    // run clockwise over them, so a new order above needs new indices here.
    data.parts = {{{0, 1, 2, 2, 1, 3}}};
    return Asset<Mesh>::Make(std::move(data));
}

Asset<Mesh> ExtensionMethod::CreateMesh(const Texture& inTexture, MESH_PIVOT inPivot, float inScale)
{
    return CreateMesh(float(inTexture.Width()), float(inTexture.Height()), inPivot, inScale);
}

void ExtensionMethod::SetTextureWithNewMesh(SceneObject& ioObject, Asset<Texture> inTexture, int inWidth,
                                            int inHeight)
{
    const auto renderer = ioObject.GetComponent<MeshRenderer>();
    if (!renderer) {
        Log::Warning(ioObject.Name() + " has no mesh to put a texture on");
        return;
    }
    // Others may share the material and keep their texture.
    const auto& shared = renderer->SharedMaterial();
    const auto material = shared ? Asset<Material>::Make(*shared) : Asset<Material>::Make();
    material->SetMainTexture(std::move(inTexture));
    renderer->SetSharedMaterial(material);
    renderer->SetMesh(CreateMesh(float(inWidth), float(inHeight), MESH_PIVOT::CENTER));
}
