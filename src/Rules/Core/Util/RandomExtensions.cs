namespace Zodireru.Toolbox;

/// <summary>Draws that the standard generator lacks.</summary>
public static class RandomExtensions
{
    public static float Range(this Random rng, float min, float max) => min + ((max - min) * (float)rng.NextDouble());
}
