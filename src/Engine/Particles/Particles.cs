using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Shows a particle effect around its place. It plays from the moment it is shown, together with those below it.</summary>
[Element("particles")]
public sealed partial class Particles : Graphic
{
    private readonly Func<Vector2, Vector2> _placeOf;
    private ParticleSwarm? _swarm;
    private SKRect[] _pieces = [];
    private SKRotationScaleMatrix[] _places = [];
    private SKColor[] _colors = [];
    private float _time;
    private float _owed;
    private bool _emits;

    public Particles()
    {
        CatchesPointer = false;
        _placeOf = FirstPlace;
    }

    /// <summary>What to show. A new one plays at once, unless <see cref="PlaysAtOnce"/> is off.</summary>
    [Authored]
    public ParticleEffect Effect
    {
        get;
        set
        {
            field = value;
            if (Running && PlaysAtOnce)
            {
                Play();
            }
        }
    } = new();

    /// <summary>Replaces the drawing of the effect.</summary>
    [Authored]
    public Sprite? Art { get; set; }

    /// <summary>Multiplies sizes, speeds and the area where particles appear.</summary>
    [Authored]
    public float Scale { get; set; } = 1;

    [Authored]
    public bool PlaysAtOnce { get; set; } = true;

    /// <summary>Particles fly far beyond the rectangle, so it never counts as out of sight.</summary>
    public override float Overflow => StageSpace.Size.Y;

    private ParticleSwarm Swarm => _swarm?.Effect == Effect ? _swarm : _swarm = Prepare();

    private bool IsSeen => _emits || _swarm is { Count: > 0 };

    /// <summary>Whether any particles on an object or below it are still to be seen or to come.</summary>
    public static bool AnyPlaying(Transform place)
    {
        for (var i = 0; i < place.Children.Count; i++)
        {
            if (AnyPlaying(place.Children[i]))
            {
                return true;
            }
        }

        return place.GetComponent<Particles>() is { IsSeen: true };
    }

    /// <summary>Starts from the beginning.</summary>
    public void Play()
    {
        _time = 0;
        _owed = 0;
        _emits = true;
        Swarm.Emit(Effect.Burst, Scale, _placeOf);
        ForEachBelow(static below => below.Play());
    }

    /// <summary>Ends the appearance of new particles; those in flight live on unless they are cleared.</summary>
    public void Stop(bool clear = false)
    {
        _emits = false;
        if (clear)
        {
            _swarm?.Clear();
        }

        ForEachBelow(clear ? static below => below.Stop(true) : static below => below.Stop());
    }

    /// <summary>Whether anything of the effect is still to be seen or to come, those below included.</summary>
    public bool IsPlaying() => IsSeen || AnyPlaying(Transform);

    /// <summary>Moves on by hand.</summary>
    public void Simulate(float seconds)
    {
        Swarm.Age(seconds);
        if (_emits)
        {
            _time += seconds;
            _owed += Effect.Rate * seconds;
            Swarm.Emit((int)_owed, Scale, _placeOf);
            _owed -= (int)_owed;
            _emits = Effect.Rate > 0 && (Effect.Duration <= 0 || _time < Effect.Duration);
        }
    }

    public override void Draw(Painter painter)
    {
        var art = Art ?? Sprites.Get(Effect.Art);
        if (Swarm.Count == 0 || Sprites.TextureOf(art, Sprites.PixelsPerUnit) is not { } texture)
        {
            return;
        }

        var living = Swarm.Living;
        for (var i = 0; i < _pieces.Length; i++)
        {
            _pieces[i] = texture.Pixels;
            _places[i] = i < living.Length ? PlaceOf(living[i], texture, art) : default;
            _colors[i] = i < living.Length ? ColorOf(living[i], painter.Opacity, Effect.Additive ? Color.White : painter.Light) : default;
        }

        painter.DrawMany(texture.Page.Image, _pieces, _places, _colors, Effect.Additive);
    }

    protected override void OnEnabled()
    {
        if (PlaysAtOnce)
        {
            Play();
        }
    }

    protected override void OnDisabled() => Stop(clear: true);

    protected override void OnFrame() => Simulate(FrameTime.DeltaTime);

    private Vector2 FirstPlace(Vector2 local) =>
        Effect.StaysBehind ? StageSpace.ToStage(Transform.TransformPoint(new Vector3(local, 0))) : local;

    private void ForEachBelow(Action<Particles> act)
    {
        for (var i = 0; i < Transform.Children.Count; i++)
        {
            if (Transform.Children[i].GetComponent<Particles>() is { } below)
            {
                act(below);
            }
        }
    }

    private ParticleSwarm Prepare()
    {
        _pieces = new SKRect[Effect.Capacity];
        _places = new SKRotationScaleMatrix[Effect.Capacity];
        _colors = new SKColor[Effect.Capacity];
        return new ParticleSwarm(Effect);
    }

    private SKRotationScaleMatrix PlaceOf(in Particle particle, Texture texture, Sprite art)
    {
        var place = Effect.StaysBehind ? Transform.InverseTransformPoint(StageSpace.ToWorld(particle.Place)).AsVector2() : particle.Place;
        place -= Transform.Rect.Min;
        var growth = Effect.Growth.Evaluate(particle.Age / particle.Life);
        var scale = particle.Size * growth / MathF.Max(art.Size.X, art.Size.Y) / texture.PixelsPerUnit;
        var angle = Effect.FacesFlight ? MathF.Atan2(particle.Velocity.Y, particle.Velocity.X) : particle.Angle * MathF.PI / 180;
        return SKRotationScaleMatrix.Create(scale, -angle, place.X, Transform.Size.Y - place.Y, texture.Pixels.Width / 2, texture.Pixels.Height / 2);
    }

    private SKColor ColorOf(in Particle particle, float opacity, Color light)
    {
        var color = particle.Color * DrawnColor * light;
        var alpha = color.A * opacity * Effect.Opacity.Evaluate(particle.Age / particle.Life);
        return (SKColor)color.WithAlpha(Math.Clamp(alpha, 0, 1)).ToSkia();
    }
}
