#pragma once
#include "engine/draw/Painter.h"

class XmlFile;

/// What a surface is drawn with: a shader, which says how it mixes with what lies below, and a texture.
/// Shared by the renderers that hold it.
class Material {
public:
    /// "Materials/X": a file of the form <material shader="Unlit/SimpleLight" texture="Sprites/X"/>. None
    /// when missing; a broken one is reported as well.
    static Asset<Material> Load(std::string_view inPath);
    static Asset<Material> Read(const XmlFile& inFile, std::string_view inPath);

    explicit Material(std::string_view inShader = "Sprites/Default") { SetShader(inShader); }

    const std::string& Path() const { return _path; }
    /// An unknown name is logged and draws like "Sprites/Default".
    void SetShader(std::string_view inName);
    EBlend Blend() const { return _blend; }
    const Asset<Texture>& MainTexture() const { return _mainTexture; }
    void SetMainTexture(Asset<Texture> inTexture) { _mainTexture = std::move(inTexture); }

private:
    std::string _path;
    EBlend _blend = EBlend::NORMAL;
    Asset<Texture> _mainTexture;
};
