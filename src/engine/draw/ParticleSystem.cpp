/*
 * Works out each particle anew for every picture from its number, the seed of the swarm and the
 * time since Play. Draw uses BornAt to find the numbers that can still be alive, and DrawOne
 * repeats a particle's lots from the start, so its motion needs no stored state. Only with
 * _staysBehind does NotePlaces keep the object's place at each birth, in a ring that PlaceOf
 * reads.
 */
#include "engine/draw/ParticleSystem.h"
#include "engine/Clock.h"
#include "engine/SceneObject.h"
#include <numbers>

COMPONENT(ParticleSystem);

namespace {
constexpr double ENDLESS = 1e30;

/// The random numbers of one particle: always the same ones, whatever else the game draws lots for.
class Lots {
public:
    Lots(uint32_t inSwarm, int inNumber) : _state(uint64_t(inSwarm) << 32 | uint32_t(inNumber)) {}

    float In(Vec2 inRange)
    {
        // Each call moves on to the next number, so a new call amid those in DrawOne changes the
        // values of all that follow it.
        _state += 0x9e3779b97f4a7c15;
        uint64_t mixed = (_state ^ _state >> 30) * 0xbf58476d1ce4e5b9;
        mixed = (mixed ^ mixed >> 27) * 0x94d049bb133111eb;
        return Lerp(inRange.x, inRange.y, float(mixed >> 40) / float(1 << 24));
    }

private:
    uint64_t _state;
};

Vec2 Towards(float inAngle)
{
    const float radians = inAngle * std::numbers::pi_v<float> / 180;
    return {std::cos(radians), std::sin(radians)};
}
} // namespace

void ParticleSystem::Fields(FieldList& f)
{
    Renderer::Fields(f);
    f("sprite", _sprite)("sheet", _sheet)("frames", _frames)("color", _color)("end_color", _endColor);
    f("size", _size)("end_size", _endSize)("burst", _burst)("rate", _rate)("duration", _duration)("life",
                                                                                                  _life);
    f("area", _area)("round", _isRound)("speed", _speed)("direction", _direction)("brake", _brake);
    f("drift", _drift)("pull", _pull)("angle", _angle)("spin", _spin)("stays_behind", _staysBehind);
}

void ParticleSystem::Play()
{
    static uint32_t swarms = 0;
    _seed = ++swarms;
    _start = Clock::Now();
    _stop = _duration > 0 ? _start + _duration : ENDLESS;
    _noted = 0;
    _notedAge = 0;
    _pictures = _sheet.empty() ? std::vector<Asset<Sprite>>() : Sprite::LoadSheet(_sheet);
}

void ParticleSystem::Stop()
{
    // The earlier time wins, so stopping late or twice does not bring more births.
    _stop = std::min(_stop, Clock::Now());
}

bool ParticleSystem::IsPlaying() const
{
    const bool stillComes = _rate > 0 && Clock::Now() < _stop;
    const int born = BornAt(Age());
    // Takes the longest life for the newest particle, so it can stay true a little after the last
    // one is gone.
    return IsActiveAndEnabled() && (stillComes || (born > 0 && BirthOf(born - 1) + _life.y > Age()));
}

double ParticleSystem::Age() const
{
    return Clock::Now() - _start;
}

// All that were born up to then, the dead included.
int ParticleSystem::BornAt(double inAge) const
{
    // With a burst of 5 and a rate of 2, 5 + int(3.2) = 8 are born at an age of 1.6. BirthOf turns
    // this round: number 7, the eighth, came at 3 / 2 = 1.5.
    return _burst + int(std::min(inAge, _stop - _start) * _rate);
}

double ParticleSystem::BirthOf(int inNumber) const
{
    return inNumber < _burst ? 0 : (inNumber - _burst + 1) / _rate;
}

void ParticleSystem::Draw(Painter& inPainter)
{
    const double age = Age();
    const int born = BornAt(age);
    if (_staysBehind)
        NotePlaces(born, age);
    if (age < _life.y)
        for (int i = 0; i < _burst; ++i)
            DrawOne(inPainter, i, float(age));
    // Starts after those that are dead even with the longest life; DrawOne leaves out the ones
    // whose own life was shorter.
    for (int i = std::max(_burst, BornAt(age - _life.y)); i < born; ++i)
        DrawOne(inPainter, i, float(age - BirthOf(i)));
}

void ParticleSystem::DrawOne(Painter& inPainter, int inNumber, float inLived) const
{
    Lots lots(_seed, inNumber);
    const float part = inLived / lots.In(_life);
    const Sprite* picture = part < 1 ? PictureAt(part) : nullptr;
    if (!picture)
        return;
    Vec2 at = _isRound ? Towards(lots.In({0, 360})) : Vec2{lots.In({-1, 1}), lots.In({-1, 1})};
    at = at * _area * 0.5f;
    // The way at a speed that loses the same part in each second.
    const float kept = std::clamp(1 - _brake, 0.001f, 1.0f);
    // Without a brake the logarithm is 0 and can't be divided by. With a brake of 0.5 the way
    // after one second is 0.5 / 0.693, about 0.72 of that at full speed.
    const float way = kept < 1 ? (std::pow(kept, inLived) - 1) / std::log(kept) : inLived;
    at = at + Towards(lots.In(_direction)) * (lots.In(_speed) * way);
    at = at + _drift * inLived + _pull * (inLived * inLived / 2);
    const float size = lots.In(_size) * Lerp(1.0f, _endSize, part);
    const float angle = lots.In(_angle) + lots.In(_spin) * inLived;
    // Colours change late in a life, so that the first one is seen for long.
    inPainter.Draw(*picture, PlaceOf(inNumber) * Matrix::Of(at, {0, 0, angle}, {size, size, 1}),
                   Lerp(_color, _endColor, part * part));
}

const Sprite* ParticleSystem::PictureAt(float inPartOfLife) const
{
    if (_pictures.empty())
        return _sprite.Get();
    // The 0.999 gives the last frame its share: 0 to 3 spans 0 to 3.999, about a quarter of the
    // life for each. Numbers past the sheet show its last sprite.
    const size_t number = size_t(Lerp(_frames.x, _frames.y + 0.999f, inPartOfLife));
    return _pictures[std::min(number, _pictures.size() - 1)].Get();
}

const Matrix& ParticleSystem::PlaceOf(int inNumber) const
{
    return _staysBehind ? _places[size_t(inNumber) % _places.size()] : transform().World();
}

// Particles that were born since the last picture are spread over the way that the object has gone since
// then.
void ParticleSystem::NotePlaces(int inBorn, double inAge)
{
    const Matrix& now = transform().World();
    // Room for all that can be alive at once, so that a slot is taken again only after its
    // particle has died.
    const size_t mostAlive = size_t(_burst + _rate * _life.y) + 2;
    if (_places.size() != mostAlive) {
        _places.assign(mostAlive, now);
        _noted = inBorn;
    }
    const Vec3 before = _noted > 0 ? _places[size_t(_noted - 1) % mostAlive].at : now.at;
    for (; _noted < inBorn; ++_noted) {
        const double since = inAge - _notedAge;
        // With the last picture at an age of 1 and this one at 2, a birth at 1.5 lies halfway.
        // Only the position is mixed; turn and scale are those of now.
        const float part = since > 0 ? float((BirthOf(_noted) - _notedAge) / since) : 1;
        Matrix& place = _places[size_t(_noted) % mostAlive] = now;
        place.at = Lerp(before, now.at, std::clamp(part, 0.0f, 1.0f));
    }
    _notedAge = inAge;
}

Rect ParticleSystem::Bounds() const
{
    const float life = _life.y;
    // Assumes the highest speed, the longest life and all motions pointing one way. The brake is
    // left out, as it can only shorten the way.
    const float reach = _speed.y * life + (_drift.Length() + _pull.Length() * life / 2) * life;
    const Vec2 half = _area * 0.5f + Vec2{reach, reach};
    return transform().World().Around({-half.x, -half.y, half.x * 2, half.y * 2});
}
