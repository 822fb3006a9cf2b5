#include "engine/draw/particles.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"

namespace engine {

constexpr std::size_t MAX_PARTICLES = 2000;
constexpr float GOLDEN_ANGLE = 2.4f; // radians between the phases of successive particles, so that no two tumble alike
constexpr float SWINGING = 7;        // radians a second
constexpr float SWING_LENGTH = 1.5f; // length of the thread on which a particle seems to swing, relative to its size

REGISTER(Particles)

void Particles::Enable() {
    if (playsAtOnce) Play();
}

void Particles::Play() {
    time = owed = 0;
    isRunning = true;
    GiveOff(int(std::ceil(float(burst) * share)));
}

void Particles::Stop() { isRunning = false; }

void Particles::Clear() {
    Stop();
    particles.clear();
}

bool Particles::IsPlaying() const { return isRunning || !particles.empty(); }

void Particles::GiveOff(int count) {
    Random& random = The<Random>();
    const auto draw = [&](Vec2 range) { return random.Range(range.x, range.y); };
    for (int i = 0; i < count && particles.size() < MAX_PARTICLES; ++i) {
        const float way = Radians(draw(angle)), pace = draw(speed);
        particles.push_back({.place = {random.Range(-area.x, area.x) / 2, random.Range(-area.y, area.y) / 2},
                             .velocity = Vec2{std::cos(way), std::sin(way)} * pace,
                             .age = 0,
                             .life = std::max(0.001f, draw(life)),
                             .size = draw(size),
                             .angle = 0,
                             .spin = draw(spin),
                             .phase = GOLDEN_ANGLE * float(particles.size())});
    }
}

void Particles::Step() {
    const float delta = float(object->game->clock.delta);
    for (Particle& particle : particles) {
        particle.age += delta;
        particle.velocity.y -= gravity * delta;
        particle.velocity = particle.velocity * std::exp(-drag * delta);
        particle.place += particle.velocity * delta;
        particle.angle += particle.spin * delta;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
    if (!isRunning) return;

    time += delta;
    owed += rate * share * delta;
    const int whole = int(owed);
    owed -= float(whole);
    GiveOff(whole);
    if (time < duration) return;
    if (isLooping) Play();
    else Stop();
}

Matrix Particles::PoseOf(const Particle& particle) const {
    const float swung = swing * std::sin(particle.phase + SWINGING * particle.age);
    const float aside = SWING_LENGTH * particle.size * std::sin(Radians(swung));
    const float width = tumble == 0 ? 1 : std::cos(particle.phase + Radians(360 * tumble) * particle.age);
    return Matrix::Of(particle.place + Vec2{aside, 0}, {0, 0, particle.angle + swung}, {width, 1, 1});
}

void Particles::Draw(Painter& painter, const Matrix& world) {
    const Vec2 shape = picture ? picture->size / std::max(picture->size.x, picture->size.y) : Vec2{1, 1};
    for (const Particle& particle : particles) {
        const float t = particle.age / particle.life;
        const Vec2 half = shape * (particle.size * Lerp(1, endSize, t) / 2);
        painter.Quad(picture.get(), world * PoseOf(particle), {-half, half}, Lerp(color, color * endColor, t * t));
    }
}

Box Particles::LocalBounds() const {
    Box bounds{area / -2, area / 2};
    for (const Particle& particle : particles) {
        const Vec2 half = Vec2{1, 1} * (particle.size / 2);
        bounds = bounds.Around({particle.place - half, particle.place + half});
    }
    return bounds;
}

}
