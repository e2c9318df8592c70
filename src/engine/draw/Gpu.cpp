/*
 * Plays recorded drawing steps with OpenGL ES and keeps copies of textures and meshes on the card.
 * Play uploads the recording's corners and indices, then walks its steps: a camera chooses the
 * target and the viewport, and PlayStep draws what follows. Begin has to come first, with a
 * current context, and raises CARD.run; a copy counts only while its _copyRun equals that number,
 * so after a new context each is made again when it is needed. What the first filled camera of the
 * screen shows is partly kept in a backdrop, and only the rest is drawn anew.
 */
#include "engine/draw/Gpu.h"
#include "base/Log.h"
#include "engine/Device.h"
#include "engine/draw/Backdrop.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Recording.h"
#include "engine/draw/Texture.h"
#include <epoxy/gl.h>

using Step = Recording::Step;

namespace {
// The three columns of place are where the x axis, the y axis and the origin go, so a corner at
// (2, 3) lands at 2 * place[0] + 3 * place[1] + place[2].
constexpr char CORNERS[] = R"(#version 300 es
layout(location = 0) in highp vec2 at;
layout(location = 1) in highp vec2 uv;
layout(location = 2) in lowp vec4 color;
uniform highp vec2 place[3];
out highp vec2 point;
out lowp vec4 tint;
void main()
{
    gl_Position = vec4(place[0] * at.x + place[1] * at.y + place[2], 0, 1);
    point = uv;
    tint = color;
}
)";

// With MASK, pixels that are less than half opaque are discarded, so they leave no mark in the
// stencil; blending can't do that, for a stencil is either set or not.
constexpr char PIXELS[] = R"(#version 300 es
in highp vec2 point;
in lowp vec4 tint;
uniform lowp sampler2D picture;
out lowp vec4 pixel;
void main()
{
    pixel = texture(picture, point) * tint;
#ifdef MASK
    if (pixel.a < 0.5)
        discard;
#endif
}
)";

// In pixels. A triangle that leaves the viewport has to be cut, and without a graphics card that slows down
// the hundreds about it as well. So the viewport reaches this far beyond the picture, and the scissors cut.
constexpr GLint MARGIN = 256;
// In indices. Without a graphics card the other cores fill in one portion while this one prepares the next.
// A phone would store and fetch its whole picture for each.
constexpr uint32_t SOFTWARE_PORTION = 3 * 4096;

// A name of 0 means not built yet in this run.
struct Program {
    GLuint name = 0;
    GLint place = -1;
};

struct {
    /// Grows with each context; 0 is none.
    uint32_t run = 0;
    bool isRunning = false;
    /// What is seen, and what only makes shapes for masks.
    std::array<Program, 2> programs;
    GLuint corners, indices, white, nothing;
    /// What the backdrop is drawn into, and how large that is.
    GLuint backdropFrame, backdropPixels;
    int backdropWidth, backdropHeight;
    GLint largestViewport[2];
    /// The processor does its work.
    bool isSoftware;
} CARD;
auto& BACKDROP = *new Backdrop;

// Errors aren't looked at here: a shader that didn't compile makes the linking in UseProgram fail,
// and that is logged.
GLuint Compile(GLenum inKind, const std::string& inSource)
{
    const GLuint shader = glCreateShader(inKind);
    const char* source = inSource.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    return shader;
}

// Builds each of the two programs when it is first used in a run, and makes it the current one,
// which setting its uniforms needs.
const Program& UseProgram(bool inIsMask)
{
    Program& program = CARD.programs[inIsMask];
    if (program.name) {
        glUseProgram(program.name);
        return program;
    }
    program.name = glCreateProgram();
    std::string pixels = PIXELS;
    // The define goes in after the first line, because #version has to stay the first.
    if (inIsMask)
        pixels.insert(pixels.find('\n') + 1, "#define MASK\n");
    for (const GLuint shader : {Compile(GL_VERTEX_SHADER, CORNERS), Compile(GL_FRAGMENT_SHADER, pixels)}) {
        glAttachShader(program.name, shader);
        // The shader lives on while it is attached, so this only lets it go together with the
        // program.
        glDeleteShader(shader);
    }
    glLinkProgram(program.name);
    GLint isLinked = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &isLinked);
    if (!isLinked) {
        char message[1000] = "";
        glGetProgramInfoLog(program.name, sizeof message, nullptr, message);
        Log::Error(Text::Format("the graphics card refuses a shader: {0}", message));
    }
    glUseProgram(program.name);
    program.place = glGetUniformLocation(program.name, "place");
    return program;
}

// The pointers remember the buffer that is bound while they are set, so binding another one alone
// wouldn't change where corners are read from. The colour's bytes arrive in the shader as 0 to 1.
void ReadCornersFrom(GLuint inCorners)
{
    glBindBuffer(GL_ARRAY_BUFFER, inCorners);
    const auto at = [](size_t inOffset) { return reinterpret_cast<const void*>(inOffset); };
    glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, at)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), at(offsetof(Vertex, color)));
}

// Colours are expected to be multiplied by their alpha already. A source with alpha 0 is then
// simply added, so ADD needs no factors of its own. MULTIPLY leaves the alpha below as it is: an
// opaque 0.5 over 0.8 gives 0.4.
void SetBlend(EBlend inBlend)
{
    if (inBlend == EBlend::MULTIPLY)
        glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
    else
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void SetMasks(const Step& inStep)
{
    // Looking at the masks costs time for every pixel, so it is off where there are none.
    if (!inStep.maskBits && !inStep.maskToSet) {
        glDisable(GL_STENCIL_TEST);
        glColorMask(true, true, true, true);
        return;
    }
    glEnable(GL_STENCIL_TEST);
    const bool isShape = inStep.maskToSet != 0;
    glColorMask(!isShape, !isShape, !isShape, !isShape);
    glStencilMask(inStep.maskToSet);
    // Only the bits in maskBits are compared, and only those in maskToSet are written. With
    // maskBits 1, maskValues 1 and maskToSet 2 the reference is 3: a pixel holding 1 passes, since
    // bit 0 agrees, and becomes 3. This is how a mask inside another is made.
    glStencilFunc(GL_EQUAL, inStep.maskValues | inStep.maskToSet, inStep.maskBits);
    glStencilOp(GL_KEEP, GL_KEEP, isShape ? GL_REPLACE : GL_KEEP);
}

// Draws only on these pixels from now on. Gives the way from their space of -1 to 1 to that of the viewport.
Plane KeepTo(const Rect& inArea)
{
    const GLint x = std::lround(inArea.x), y = std::lround(inArea.y);
    const GLsizei width = std::lround(inArea.width), height = std::lround(inArea.height);
    glScissor(x, y, width, height);
    glEnable(GL_SCISSOR_TEST);
    // The margin is what the card's largest viewport leaves, at most 256 on each side. A picture
    // 800 wide then gets a viewport of 1312, and the plane shrinks x by 800 / 1312, so everything
    // still falls on the same pixels. Without room the margin is 0 and the plane changes nothing.
    const GLint room = std::min(CARD.largestViewport[0] - width, CARD.largestViewport[1] - height);
    const GLint margin = std::clamp(room / 2, 0, MARGIN);
    const GLsizei wholeWidth = width + 2 * margin, wholeHeight = height + 2 * margin;
    glViewport(x - margin, y - margin, wholeWidth, wholeHeight);
    return {{float(width) / float(wholeWidth), 0}, {0, float(height) / float(wholeHeight)}, {}};
}

void FillBackground(const Step& inCamera)
{
    // A texture is always filled, for nothing lies below. The screen stays opaque: the desktop would shine
    // through.
    const Color color = inCamera.background;
    const bool isFilled = inCamera.target || color.a > 0;
    const float alpha = inCamera.target ? color.a : 1;
    glClearColor(color.r * alpha, color.g * alpha, color.b * alpha, alpha);
    // Clearing obeys the colour mask, which a mask's shape may have left off. It obeys the
    // scissors too, so only the camera's area is filled.
    glColorMask(true, true, true, true);
    if (isFilled)
        glClear(GL_COLOR_BUFFER_BIT);
}

void DrawTriangles(uint32_t inFirstIndex, uint32_t inIndexCount)
{
    // Portions are whole triangles: 30000 indices go as 12288, 12288 and 5424. The flush between
    // them sends off one before the next is prepared.
    const uint32_t portion = CARD.isSoftware ? SOFTWARE_PORTION : inIndexCount;
    for (uint32_t done = 0; done < inIndexCount; done += portion) {
        if (done > 0)
            glFlush();
        glDrawElements(GL_TRIANGLES, GLsizei(std::min(portion, inIndexCount - done)), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>((inFirstIndex + done) * sizeof(uint32_t)));
    }
}

template <class T> void Fill(GLenum inKind, const T* inData, size_t inCount, GLenum inUse)
{
    glBufferData(inKind, GLsizeiptr(inCount * sizeof(T)), inData, inUse);
}

void DrawIntoBackdrop(const Rect& inArea)
{
    glBindFramebuffer(GL_FRAMEBUFFER, CARD.backdropFrame);
    const int width = int(std::lround(inArea.width)), height = int(std::lround(inArea.height));
    // New storage is made only when the size changes, since that throws away what was drawn
    // before.
    if (width == CARD.backdropWidth && height == CARD.backdropHeight)
        return;
    CARD.backdropWidth = width;
    CARD.backdropHeight = height;
    glBindRenderbuffer(GL_RENDERBUFFER, CARD.backdropPixels);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, CARD.backdropPixels);
}

GLuint OnePixel(uint32_t inColour)
{
    GLuint texture;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &inColour);
    // The usual filter wants smaller levels, which this texture doesn't have; it would count as
    // incomplete and not show its colour.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    return texture;
}
} // namespace

void Gpu::Begin()
{
    ++CARD.run;
    CARD.isRunning = true;
    // The old names belong to an earlier context and mean nothing in this one, so they are dropped
    // without deleting.
    CARD.programs = {};
    glGenBuffers(1, &CARD.corners);
    glGenBuffers(1, &CARD.indices);
    GLuint list;
    glGenVertexArrays(1, &list);
    // Stays bound for the whole run, as it holds the enabled attributes and their pointers.
    glBindVertexArray(list);
    for (GLuint i = 0; i < 3; ++i)
        glEnableVertexAttribArray(i);
    BACKDROP = {};
    // No picture has this size, so DrawIntoBackdrop makes the storage at its first call.
    CARD.backdropWidth = CARD.backdropHeight = 0;
    glGenFramebuffers(1, &CARD.backdropFrame);
    glGenRenderbuffers(1, &CARD.backdropPixels);
    CARD.white = OnePixel(~0u);
    CARD.nothing = OnePixel(0);
    glEnable(GL_BLEND);
    // Rows follow each other without padding. The default of 4 would misread one-byte rows whose
    // width isn't a multiple of four.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glGetIntegerv(GL_MAX_VIEWPORT_DIMS, CARD.largestViewport);
    const auto text = [](GLenum inName) { return reinterpret_cast<const char*>(glGetString(inName)); };
    Device::Graphics = {.name = text(GL_RENDERER), .interface = text(GL_VERSION)};
    // llvmpipe is Mesa's renderer that runs on the processor.
    CARD.isSoftware = Device::Graphics.name.starts_with("llvmpipe");
}

// Calls no GL, since the context may be gone. From now on Forget only resets what the object
// itself remembers.
void Gpu::End()
{
    CARD.isRunning = false;
}

bool Gpu::IsRunning()
{
    return CARD.isRunning;
}

void Gpu::Play(const Recording& inRecording, const Texture* inScreen)
{
    glBindBuffer(GL_ARRAY_BUFFER, CARD.corners);
    Fill(GL_ARRAY_BUFFER, inRecording.corners.data(), inRecording.cornerCount, GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, CARD.indices);
    Fill(GL_ELEMENT_ARRAY_BUFFER, inRecording.indices.data(), inRecording.indexCount, GL_STREAM_DRAW);
    ReadCornersFrom(CARD.corners);

    DrawInto(inScreen);
    // The scissors of the last camera may still be on and would keep the clearing to its area.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(true, true, true, true);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);

    Plane toViewport;
    // Indices before this one are in the backdrop already and are skipped. It goes back to 0 at
    // each camera.
    uint32_t done = 0;
    bool hasBackdrop = false;
    for (size_t i = 0; i < inRecording.steps.size(); ++i) {
        const Step& step = inRecording.steps[i];
        if (step.kind == Step::CAMERA) {
            done = 0;
            Plane place = step.place;
            // The exchange comes last, so that only a camera that fills the screen uses up the one
            // backdrop.
            if (!step.target && step.background.a > 0 && !std::exchange(hasBackdrop, true)) {
                UpdateBackdrop(inRecording, i);
                place = BACKDROP.Place();
                done = BACKDROP.End();
            }
            // Has to follow UpdateBackdrop, which leaves its own framebuffer, viewport and
            // scissors behind.
            DrawInto(step.target ? step.target : inScreen);
            toViewport = KeepTo(step.area) * place;
            if (done)
                ShowBackdrop(step.area);
            else
                FillBackground(step);
        } else if (step.kind == Step::CLEAR_MASKS) {
            // Clearing obeys the stencil mask, so only the bits named in this step go and other
            // masks stay.
            glStencilMask(step.maskBits);
            // Nobody uses the depth, but it lies in the same memory as the masks: clearing both is faster
            // than one.
            glClear(GL_STENCIL_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        } else {
            PlayStep(step, done, inRecording.indexCount, toViewport);
        }
    }
}

// A step may be cut in two: one with the indices 300 to 900 is drawn from 600 on when the backdrop
// ends at 600. Also for a mesh the indices lie in the recording's buffer; only the corners are its
// own.
void Gpu::PlayStep(const Step& inStep, uint32_t inFirst, uint32_t inEnd, const Plane& inToViewport)
{
    const uint32_t first = std::max(inStep.first, inFirst),
                   end = std::min(inStep.first + inStep.count, inEnd);
    if (first >= end)
        return;
    const Program& program = UseProgram(inStep.maskToSet != 0);
    const Plane place = inToViewport * inStep.place;
    const Vec2 columns[] = {place.x, place.y, place.at};
    glUniform2fv(program.place, 3, &columns[0].x);
    Use(inStep.texture);
    SetBlend(inStep.blend);
    SetMasks(inStep);
    if (inStep.kind == Step::MESH)
        DrawMesh(*inStep.mesh, first, end - first);
    else
        DrawTriangles(first, end - first);
}

void Gpu::UpdateBackdrop(const Recording& inRecording, size_t inCamera)
{
    const Step& camera = inRecording.steps[inCamera];
    BACKDROP.Follow(inRecording, inCamera);
    DrawIntoBackdrop(camera.area);
    BACKDROP.ForEachMissing([&](const Backdrop::Area& inArea, int inX, int inY) {
        // Places the whole picture so that the missing part falls where the backdrop keeps it: a
        // part at x 100 kept at 20 moves the picture to -80. The scissors set next then spare the
        // parts around it.
        const Plane toViewport =
            KeepTo({float(inX - inArea.x), float(inY - inArea.y), camera.area.width, camera.area.height}) *
            BACKDROP.Place();
        glScissor(inX, inY, inArea.width, inArea.height);
        FillBackground(camera);
        // Steps that begin at or beyond the backdrop's end return early in PlayStep, so the loop
        // needn't look for it.
        for (size_t i = inCamera + 1; i < inRecording.steps.size(); ++i)
            PlayStep(inRecording.steps[i], 0, BACKDROP.End(), toViewport);
    });
}

// Copies into the framebuffer that DrawInto has bound; only the one for reading changes here.
// Rounds the area as KeepTo does, or the backdrop would lie a pixel beside what is drawn over it.
void Gpu::ShowBackdrop(const Rect& inArea)
{
    const int toX = int(std::lround(inArea.x)), toY = int(std::lround(inArea.y));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, CARD.backdropFrame);
    BACKDROP.ForEachPart([&](const Backdrop::Area& inPart, int inX, int inY) {
        const int x = toX + inPart.x, y = toY + inPart.y;
        glBlitFramebuffer(inX, inY, inX + inPart.width, inY + inPart.height, x, y, x + inPart.width,
                          y + inPart.height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    });
}

std::vector<uint8_t> Gpu::ReadPixels(const Texture* inScreen, int inWidth, int inHeight)
{
    std::vector<uint8_t> pixels(size_t(inWidth) * inHeight * 4);
    DrawInto(inScreen);
    glReadPixels(0, 0, inWidth, inHeight, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

// ---- Copies

uint32_t Gpu::CopyOf(const Texture* inTexture)
{
    if (!inTexture)
        return CARD.white;
    return inTexture->_kind == Texture::PICTURE && inTexture->_copyRun == CARD.run ? inTexture->_copy : 0;
}

uint32_t Gpu::CopyOf(const Mesh& inMesh)
{
    return inMesh._copyRun == CARD.run ? inMesh._copy : 0;
}

// White leaves the tint of the corners as it is. A picture still on its way is transparent, so
// nothing shows in its place.
void Gpu::Use(const Texture* inTexture)
{
    if (!inTexture || inTexture->IsOnItsWay())
        return glBindTexture(GL_TEXTURE_2D, inTexture ? CARD.nothing : CARD.white);
    if (inTexture->_copyRun != CARD.run)
        Upload(*inTexture);
    glBindTexture(GL_TEXTURE_2D, inTexture->_copy);
}

void Gpu::Upload(const Texture& inTexture)
{
    inTexture._copyRun = CARD.run;
    glGenTextures(1, &inTexture._copy);
    glBindTexture(GL_TEXTURE_2D, inTexture._copy);
    const int width = inTexture._width, height = inTexture._height;
    const bool isPicture = inTexture._kind == Texture::PICTURE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Only pictures get smaller levels below. For pages and targets a filter that asks for them
    // would make the texture incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isPicture ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    // The middle of a sliced image may be squeezed flat; pictures made for that size would smear its sides.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 2);
    if (inTexture._kind == Texture::GLYPHS) {
        // One byte a pixel is its colour and its alpha alike.
        for (const GLenum part : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE,
                     inTexture._pixels.data());
        return;
    }
    std::vector<uint8_t> pixels;
    if (isPicture)
        pixels = inTexture.TakePixelsForTheCard();
    // A target gets storage without content; FillBackground fills it before anything is drawn.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 isPicture ? pixels.data() : nullptr);
    if (isPicture)
        glGenerateMipmap(GL_TEXTURE_2D);
}

// Binds the window for null. A target's texture, frame and stencil are made together when it is
// first drawn into, as the one run number stands for all three.
void Gpu::DrawInto(const Texture* inTarget)
{
    if (!inTarget) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        return;
    }
    if (inTarget->_copyRun == CARD.run) {
        glBindFramebuffer(GL_FRAMEBUFFER, inTarget->_frame);
        return;
    }
    Upload(*inTarget);
    glGenFramebuffers(1, &inTarget->_frame);
    glGenRenderbuffers(1, &inTarget->_stencil);
    glBindFramebuffer(GL_FRAMEBUFFER, inTarget->_frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, inTarget->_copy, 0);
    glBindRenderbuffer(GL_RENDERBUFFER, inTarget->_stencil);
    // The stencil holds the masks, which a target needs as much as the window does.
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, inTarget->_width, inTarget->_height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER,
                              inTarget->_stencil);
}

void Gpu::DrawMesh(const Mesh& inMesh, uint32_t inFirstIndex, uint32_t inIndexCount)
{
    if (inMesh._copyRun != CARD.run) {
        inMesh._copyRun = CARD.run;
        glGenBuffers(1, &inMesh._copy);
        glBindBuffer(GL_ARRAY_BUFFER, inMesh._copy);
        Fill(GL_ARRAY_BUFFER, inMesh.Corners().data(), inMesh.Corners().size(), GL_STATIC_DRAW);
    }
    ReadCornersFrom(inMesh._copy);
    DrawTriangles(inFirstIndex, inIndexCount);
    // The next step may take its corners from the recording again, and PlayStep doesn't set them.
    ReadCornersFrom(CARD.corners);
}

// Names are deleted only in the run that made them; in a later one the same number could belong to
// something else.
void Gpu::Forget(const Texture& inTexture)
{
    if (CARD.isRunning && inTexture._copyRun == CARD.run) {
        // CopyOf is 0 for pages of glyphs and targets, so a new glyph doesn't cost the backdrop.
        // It reads _copyRun, so it has to be asked before the reset below.
        if (CopyOf(&inTexture))
            BACKDROP.Forget();
        glDeleteTextures(1, &inTexture._copy);
        glDeleteFramebuffers(1, &inTexture._frame);
        glDeleteRenderbuffers(1, &inTexture._stencil);
    }
    inTexture._copyRun = inTexture._frame = inTexture._stencil = 0;
}

void Gpu::Forget(const Mesh& inMesh)
{
    if (CARD.isRunning && inMesh._copyRun == CARD.run) {
        // The backdrop may show the old shape, and GL may give the freed name to another buffer.
        BACKDROP.Forget();
        glDeleteBuffers(1, &inMesh._copy);
    }
    inMesh._copyRun = 0;
}
