using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Where the pointer is, in inches as the finger feels them, whatever the size of the window.</summary>
internal static class PointerInches
{
    private const float StageUnitsPerInch = 160;

    public static Vector2 Position => Of(Stage.Current.Pointer.Position);

    public static Vector2 Of(Vector2 stagePosition) => stagePosition / StageUnitsPerInch;
}
