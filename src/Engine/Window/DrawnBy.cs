namespace Kelvar.Engine;

/// <summary>Who draws a window.</summary>
public enum DrawnBy
{
    /// <summary>The graphics card where there is one, and else the processor.</summary>
    TheFastest,

    TheProcessor,

    /// <summary>OpenGL, also where the processor only imitates a graphics card.</summary>
    OpenGl,
}
