namespace Kelvar.Engine;

/// <summary>How a swarm of particles looks and moves. Lengths are stage units, times seconds, angles degrees from the right anticlockwise.</summary>
public sealed record ParticleEffect
{
    public string Art { get; set; } = "ui/glow";

    /// <summary>Adds the particles to what lies behind, like light.</summary>
    public bool Additive { get; set; }

    /// <summary>Most particles at a time.</summary>
    public int Capacity { get; set; } = 60;

    /// <summary>Particles that appear at once at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Particles that appear each second after that.</summary>
    public float Rate { get; set; }

    /// <summary>How long new particles appear; 0 is until it is stopped.</summary>
    public float Duration { get; set; }

    public FloatRange Life { get; set; } = new(1, 1);

    public FloatRange Speed { get; set; }

    public FloatRange Direction { get; set; } = new(0, 360);

    public FloatRange Size { get; set; } = new(32, 32);

    /// <summary>First angle of the drawing.</summary>
    public FloatRange Angle { get; set; }

    /// <summary>Degrees a second.</summary>
    public FloatRange Spin { get; set; }

    /// <summary>Turns the drawing into the direction of its flight.</summary>
    public bool FacesFlight { get; set; }

    /// <summary>Width and height of the rectangle in which particles appear.</summary>
    public FloatRange Area { get; set; }

    /// <summary>Speed gained each second, to the right and upward.</summary>
    public FloatRange Pull { get; set; }

    /// <summary>Share of the speed lost each second.</summary>
    public float Drag { get; set; }

    /// <summary>Each particle takes one of these.</summary>
    public Color[] Colors { get; set; } = [Color.White];

    /// <summary>Size over the particle's life, whose time runs from 0 to 1.</summary>
    public AnimationCurve Growth { get; set; } = new(new CurveKey(0, 1));

    /// <summary>Opacity over the particle's life, whose time runs from 0 to 1.</summary>
    public AnimationCurve Opacity { get; set; } = new(new CurveKey(0, 1), new CurveKey(0.6f, 1), new CurveKey(1, 0));

    /// <summary>Particles stay where they appeared when their emitter moves on.</summary>
    public bool StaysBehind { get; set; }
}

/// <summary>Two numbers: the ends of a range to choose from, or two lengths.</summary>
public readonly record struct FloatRange(float From, float To)
{
    public float Pick(Random random) => From + ((To - From) * random.NextSingle());
}
