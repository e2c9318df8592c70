/*
 * Hands each part of a mesh to the Painter with its own blend and texture; the first material is
 * kept as the Renderer's shared one and the others in a list behind it.
 */
#include "engine/draw/MeshRenderer.h"
#include "engine/SceneObject.h"

COMPONENT(MeshRenderer);

void MeshRenderer::SetMaterials(std::vector<Asset<Material>> inMaterials)
{
    SetSharedMaterial(inMaterials.empty() ? nullptr : inMaterials.front());
    _moreMaterials.assign(inMaterials.begin() + !inMaterials.empty(), inMaterials.end());
}

Rect MeshRenderer::Bounds() const
{
    return transform().World().Around(_mesh ? _mesh->Bounds() : Rect());
}

void MeshRenderer::Draw(Painter& inPainter)
{
    if (!_mesh)
        return;
    for (size_t part = 0; part < _mesh->Data().parts.size(); ++part) {
        // With three materials in all, parts 3 and 4 stop at 2 and share the last one.
        const size_t more = std::min(part, _moreMaterials.size());
        const auto& material = more == 0 ? SharedMaterial() : _moreMaterials[more - 1];
        inPainter.SetBlend(material ? material->Blend() : EBlend::NORMAL);
        inPainter.Draw(*_mesh, part, transform().World(), material ? material->MainTexture().Get() : nullptr);
    }
}
