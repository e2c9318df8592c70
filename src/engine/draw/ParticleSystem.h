#pragma once
#include "engine/draw/Renderer.h"

/// A swarm of small pictures. It starts when its object becomes active and vanishes when that is deactivated.
/// What becomes of a particle follows from its number and its age alone, so nothing is worked out while
/// nobody looks.
///
/// Lengths are units and times seconds. A field that says "from, to" is a range that each particle draws its
/// own value from.
class ParticleSystem : public Renderer {
public:
    /// Starts over.
    void Play();
    /// Makes no more of them; those in the air live on.
    void Stop();
    /// Whether there are any, or still come.
    bool IsPlaying() const;

    /// Which sprite of the sheet all of them show.
    bool HasSheet() const { return !_sheet.empty(); }
    void SetFrame(int inNumber) { _frames = {float(inNumber), float(inNumber)}; }
    void SetColor(Color inColor) { _color = inColor; }
    void SetDrift(Vec2 inSpeed) { _drift = inSpeed; }

    /// How far they can get.
    Rect Bounds() const override;
    void Fields(FieldList& f) override;

protected:
    void OnShow() override { Play(); }
    void Draw(Painter& inPainter) override;

private:
    void DrawOne(Painter& inPainter, int inNumber, float inLived) const;
    double Age() const;
    int BornAt(double inAge) const;
    double BirthOf(int inNumber) const;
    const Matrix& PlaceOf(int inNumber) const;
    void NotePlaces(int inBorn, double inAge);
    const Sprite* PictureAt(float inPartOfLife) const;

    /// One sprite for all, or a sheet of which the first to the second number are run through in a life.
    Asset<Sprite> _sprite;
    std::string _sheet;
    Vec2 _frames;
    /// At birth and at the end of a life.
    Color _color, _endColor{1, 1, 1, 0};
    /// From, to; and the size at the end of a life as a part of that at birth.
    Vec2 _size{1, 1};
    float _endSize = 1;

    /// So many at once at the start, then so many a second, for so long; 0 is endless.
    int _burst = 0;
    float _rate = 0, _duration = 0;
    /// From, to.
    Vec2 _life{1, 1};

    /// They are born anywhere in an area about the object's place, or on its rim.
    Vec2 _area;
    bool _isRound = false;
    /// From, to: how fast they fly off, and where.
    Vec2 _speed, _direction{0, 360};
    /// What part of that speed is gone after a second.
    float _brake = 0;
    /// A speed that all have, and one that grows each second, as by weight.
    Vec2 _drift, _pull;
    /// From, to: the angle at birth and the turn in a second.
    Vec2 _angle, _spin;
    /// Those in the air stay where they are when the object moves on.
    bool _staysBehind = false;

    std::vector<Asset<Sprite>> _pictures;
    double _start = 0, _stop = 0;
    uint32_t _seed = 0;
    /// Where the object stood when each was born, for the last ones, in turn.
    std::vector<Matrix> _places;
    int _noted = 0;
    double _notedAge = 0;
};
