using System.Numerics;

namespace Kelvar.Tweens;

/// <summary>The straight way between two values. Progress beyond 0 and 1 leads beyond them, as swinging curves need it.</summary>
public static class Interpolators
{
    public static float Interpolate(float origin, float destination, float progress) => ((destination - origin) * progress) + origin;

    public static Vector3 Interpolate(Vector3 origin, Vector3 destination, float progress) => origin + ((destination - origin) * progress);
}
