#pragma once
#include "engine/draw/Recording.h"

/// The graphics card. It keeps copies of the textures and meshes that are drawn, and plays recordings.
class Gpu {
public:
    /// Starts a run with the GL context that is current now. Whatever was copied to a context before is
    /// copied again when it is drawn next.
    static void Begin();
    /// The context is gone, or about to go.
    static void End();
    static bool IsRunning();

    /// inScreen stands for the window when that can't be seen.
    static void Play(const Recording& inRecording, const Texture* inScreen);
    /// Of the screen, the bottom row first.
    static std::vector<uint8_t> ReadPixels(const Texture* inScreen, int inWidth, int inHeight);

    /// The name of the copy. 0 while there is none, and for what is drawn into (targets, pages of glyphs):
    /// that changes under the same name.
    static uint32_t CopyOf(const Texture* inTexture);
    static uint32_t CopyOf(const Mesh& inMesh);
    static void Forget(const Texture& inTexture);
    static void Forget(const Mesh& inMesh);

private:
    static void UpdateBackdrop(const Recording& inRecording, size_t inCamera);
    static void ShowBackdrop(const Rect& inArea);
    /// Draws those of a step's triangles that lie between two indices.
    static void PlayStep(const Recording::Step& inStep, uint32_t inFirst, uint32_t inEnd,
                         const Plane& inToViewport);
    /// White for none.
    static void Use(const Texture* inTexture);
    static void Upload(const Texture& inTexture);
    static void DrawInto(const Texture* inTarget);
    static void DrawMesh(const Mesh& inMesh, uint32_t inFirstIndex, uint32_t inIndexCount);
};
