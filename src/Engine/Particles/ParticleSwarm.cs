/*
 * Simulates particles in an array of fixed size, whose first Count entries are the living ones.
 * Particles.Simulate calls Age and then Emit, so new particles are first drawn at age 0, and its
 * Draw reads them through Living. Removal fills gaps from the end, so the order of particles is
 * not kept.
 */
using System.Numerics;

namespace Kelvar.Engine;

/// <summary>One particle. Places and speeds are in stage units with y upward, angles in degrees.</summary>
internal struct Particle
{
    public Vector2 Place;
    public Vector2 Velocity;
    public float Age;
    public float Life;
    public float Size;
    public float Angle;
    public float Spin;
    public Color Color;
}

/// <summary>The particles of one emitter that live now, and their movement.</summary>
internal sealed class ParticleSwarm(ParticleEffect effect)
{
    private const float Degrees = MathF.PI / 180;

    private readonly Random _random = new();
    private readonly Particle[] _all = new Particle[effect.Capacity];

    public ParticleEffect Effect { get; } = effect;

    public int Count { get; private set; }

    public ReadOnlySpan<Particle> Living => _all.AsSpan(0, Count);

    public void Clear() => Count = 0;

    public void Age(float seconds)
    {
        var pull = new Vector2(Effect.Pull.From, Effect.Pull.To) * seconds;
        // With a Drag of 2, a step of 0.1 seconds keeps 0.8 of the speed. The floor of 0 stops a
        // long step from reversing the flight.
        var kept = MathF.Max(0, 1 - (Effect.Drag * seconds));
        // Runs backwards because a dead particle is replaced by the last living one, which must
        // already have had its step. If entry 1 of 3 dies, entry 2 moves into its place and Count
        // becomes 2; a forward loop would skip the moved one.
        for (var i = Count - 1; i >= 0; i--)
        {
            ref var particle = ref _all[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life)
            {
                particle = _all[--Count];
                continue;
            }

            particle.Velocity = (particle.Velocity + pull) * kept;
            particle.Place += particle.Velocity * seconds;
            particle.Angle += particle.Spin * seconds;
        }
    }

    /// <summary>Adds particles around a place, as far as there is room.</summary>
    public void Emit(int number, float scale, Func<Vector2, Vector2> placeOf)
    {
        for (var i = 0; i < number && Count < _all.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(Effect.Direction.Pick(_random) * Degrees);
            // Runs from -0.5 to 0.5, which centres the area on the emitter's origin. The caller's
            // placeOf then decides in which space the place is kept.
            var share = new Vector2(_random.NextSingle() - 0.5f, _random.NextSingle() - 0.5f);
            _all[Count++] = new Particle
            {
                Place = placeOf(share * new Vector2(Effect.Area.From, Effect.Area.To) * scale),
                Velocity = new Vector2(cos, sin) * Effect.Speed.Pick(_random) * scale,
                Life = Effect.Life.Pick(_random),
                Size = Effect.Size.Pick(_random) * scale,
                Angle = Effect.Angle.Pick(_random),
                Spin = Effect.Spin.Pick(_random),
                Color = Effect.Colors[_random.Next(Effect.Colors.Length)],
            };
        }
    }
}
