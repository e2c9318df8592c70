#include "engine/draw/Backdrop.h"
#include "engine/draw/Gpu.h"

using Step = Recording::Step;

namespace {
constexpr size_t MOST_SHAPES = 500;
// What isn't in the picture yet is added when some of it has lain still for so many frames: whenever a thing
// in the picture stirs, all of it is drawn again.
constexpr int TRUST = 30;

template <class T> size_t Print(const T* inFirst, size_t inCount)
{
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(inFirst), inCount * sizeof(T)});
}
} // namespace

void Backdrop::Follow(const Recording& inRecording, size_t inCamera)
{
    const Step& camera = inRecording.steps[inCamera];
    const int width = int(std::lround(camera.area.width)), height = int(std::lround(camera.area.height));
    const bool isAlike =
        width == _width && height == _height && camera.place.x == _place.x && camera.place.y == _place.y;
    const Vec2 half{float(width) / 2, float(height) / 2};
    _width = width;
    _height = height;
    _place = camera.place;
    const int oldX = std::exchange(_x, int(std::lround(_place.at.x * half.x))),
              oldY = std::exchange(_y, int(std::lround(_place.at.y * half.y)));
    _before.swap(_shapes);
    List(inRecording, inCamera);
    _missing.clear();
    if (isAlike) {
        _place.at = {float(_x) / half.x, float(_y) / half.y};
        Compare(oldX, oldY);
    } else {
        _kept = 0;
    }
}

void Backdrop::List(const Recording& inRecording, size_t inCamera)
{
    constexpr float FAR = std::numeric_limits<float>::max();
    const size_t background = Print(&inRecording.steps[inCamera].background, 1);
    _shapes.clear();
    for (size_t i = inCamera + 1; i < inRecording.steps.size() && _shapes.size() < MOST_SHAPES; ++i) {
        const Step& step = inRecording.steps[i];
        const bool isMesh = step.kind == Step::MESH;
        const uint32_t looks[] = {uint32_t(step.blend), Gpu::CopyOf(step.texture),
                                  isMesh ? Gpu::CopyOf(*step.mesh) : ~0u};
        if ((step.kind != Step::TRIANGLES && !isMesh) || step.maskBits || step.maskToSet || !looks[1] ||
            !looks[2])
            return;
        const size_t print = background ^ Print(looks, std::size(looks));
        if (isMesh)
            _shapes.push_back(
                {print ^ Print(&step.place, 1), {-FAR, -FAR}, {FAR, FAR}, i, step.first + step.count, true});
        else
            ListTriangles(inRecording, i, print);
    }
}

void Backdrop::ListTriangles(const Recording& inRecording, size_t inStep, size_t inPrint)
{
    static auto& corners = *new std::vector<Vertex>;
    const Step& step = inRecording.steps[inStep];
    for (uint32_t at = step.first, end = at + step.count; at < end && _shapes.size() < MOST_SHAPES;) {
        // The triangles of a quad share their first corner.
        corners.clear();
        for (const uint32_t first = inRecording.indices[at]; at < end && inRecording.indices[at] == first;)
            for (int k = 0; k < 3; ++k)
                corners.push_back(inRecording.corners[inRecording.indices[at++]]);
        Vec2 least = ToPixels(corners[0].at), most = least;
        for (const auto& corner : corners) {
            const Vec2 point = ToPixels(corner.at);
            least = {std::min(least.x, point.x), std::min(least.y, point.y)};
            most = {std::max(most.x, point.x), std::max(most.y, point.y)};
        }
        _shapes.push_back({inPrint ^ Print(corners.data(), corners.size()), least, most, inStep, at});
    }
}

void Backdrop::Compare(int inOldX, int inOldY)
{
    // What lies in both views has to be the same; the middles of their pixels count. All else may come and
    // go.
    const Vec2 half{float(_width - 1) / 2, float(_height - 1) / 2};
    const Vec2 least{-half.x - float(std::min(_x, inOldX)), -half.y - float(std::min(_y, inOldY))},
        most{half.x - float(std::max(_x, inOldX)), half.y - float(std::max(_y, inOldY))};
    const auto pass = [&](const std::vector<Shape>& inShapes, size_t& ioAt) {
        while (ioAt < inShapes.size() &&
               (inShapes[ioAt].least.x > most.x || inShapes[ioAt].most.x < least.x ||
                inShapes[ioAt].least.y > most.y || inShapes[ioAt].most.y < least.y))
            ++ioAt;
        return ioAt < inShapes.size();
    };
    size_t old = 0, now = 0, same = 0, kept = 0;
    bool isThere = true;
    while (pass(_before, old) && pass(_shapes, now)) {
        const Shape &was = _before[old], &is = _shapes[now];
        if (was.print == is.print) {
            same = ++now;
            if (old++ < _kept)
                kept = same;
        } else if (was.isMesh || is.isMesh) {
            // The ground of an area has come or gone. It is passed over, for what lies above it may still be
            // the same.
            isThere &= old >= _kept;
            old += was.isMesh;
            now += is.isMesh;
        } else {
            break;
        }
    }
    // What has just come into view, and is drawn in one step with the last of them, mostly lies as still.
    if (size_t next = kept; kept > 0)
        for (pass(_shapes, next); kept < next && _shapes[kept].step == _shapes[kept - 1].step;)
            ++kept;

    isThere &= kept > 0 && old >= _kept;
    _frames = same > kept ? _frames + 1 : 0;
    if (isThere && _frames < TRUST) {
        _kept = kept;
        Miss(_x - inOldX, _y - inOldY);
    } else {
        _kept = same;
        _frames = 0;
        if (_kept)
            Miss(_width, 0);
    }
}

void Backdrop::Miss(int inX, int inY)
{
    if (const int width = std::min(std::abs(inX), _width))
        _missing.push_back({inX > 0 ? 0 : _width - width, 0, width, _height});
    if (const int height = std::min(std::abs(inY), _height))
        _missing.push_back({0, inY > 0 ? 0 : _height - height, _width, height});
}
