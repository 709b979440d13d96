namespace Zodireru.Toolbox;

/// <summary>Arithmetic of progress.</summary>
public static class FloatExtensions
{
    /// <summary>Turns the progress of the running step into that of the whole task.</summary>
    public static float ToStepRange(this float value, int completedSteps, int totalSteps) =>
        1f / totalSteps * (Math.Clamp(value, 0f, 1f) + completedSteps);
}
