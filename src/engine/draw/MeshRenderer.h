#pragma once
#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"

/// Shows a mesh at its object's place, each part with a material of its own.
class MeshRenderer : public Renderer {
public:
    const Asset<Mesh>& GetMesh() const { return _mesh; }
    /// None draws nothing.
    void SetMesh(Asset<Mesh> inMesh) { _mesh = std::move(inMesh); }
    /// One for each part; the last one is also that of the parts after it.
    void SetMaterials(std::vector<Asset<Material>> inMaterials);

    Rect Bounds() const override;
    void Fields(FieldList& f) override
    {
        Renderer::Fields(f);
        f("more_materials", _moreMaterials);
    }

protected:
    void Draw(Painter& inPainter) override;

private:
    Asset<Mesh> _mesh;
    std::vector<Asset<Material>> _moreMaterials;
};
