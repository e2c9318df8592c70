#pragma once
#include "engine/draw/Renderer.h"

/// A swarm of small pictures. It starts when its object becomes active and vanishes when that is deactivated.
///
/// Lengths are units and times seconds; a pair "2,5" is a range that each particle draws its own value from.
class ParticleSystem : public Renderer {
public:
    /// Starts over.
    void Play();
    /// Makes no more of them; those in the air live on.
    void Stop();
    /// Whether there is, or still comes, any.
    bool IsPlaying() const;

    /// Which picture of the sheet all of them show, as a part of it: number / count.
    bool HasSheet() const { return !_sheet.empty(); }
    void SetFrame(float inPart) { _frame = {inPart, inPart}; }
    void SetColor(Color inColor) { _color = inColor; }

    Rect Bounds() const override;
    void Fields(FieldList& f) override;

protected:
    void OnShow() override { Play(); }
    void Draw(Painter& inPainter) override;

private:
    struct Particle;

    Asset<Sprite> _sprite;
    std::string _sheet;
    /// The part of the sheet shown at the start and at the end of a life.
    Vec2 _frame{0, 0};
    Color _color, _endColor{1, 1, 1, 0};

    /// How many at once at the start, and how many a second for how long; a duration of 0 is endless.
    int _burst = 0;
    float _rate = 10, _duration = 0;
    Vec2 _life{1, 1};
    /// Where they are born: anywhere in an area about the object's place.
    Vec2 _area;
    /// They fly off at a speed between these angles.
    Vec2 _speed{50, 100}, _direction{0, 360}, _pull;
    Vec2 _size{1, 1}, _angle, _spin;
    /// The size at the end of a life as a part of that at its start.
    float _endSize = 1;
    /// Those in the air stay behind when the object moves on.
    bool _staysBehind = false;

    double _start = 0, _stop = 0;
    std::vector<Matrix> _births;
};
