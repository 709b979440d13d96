namespace AudioSystem;

/// <summary>A number that is drawn anew each time, both ends included.</summary>
public readonly record struct RangedFloat(float MinValue, float MaxValue)
{
    public float Draw(Random random) => MinValue + ((MaxValue - MinValue) * random.NextSingle());
}
