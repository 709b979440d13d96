using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The sky of a landscape at one hour of the day, with the lamps that burn there. It lies on the landscape and is named like it; what was
/// drawn by night keeps its own.
/// </summary>
public sealed partial class HourSky : Component
{
    [Authored] private Picture? _land;
    [Authored] private Picture _sky;
    [Authored] private string _folder;

    private Sprite? _shown;

    /// <summary>After everything else, for a screen may choose its landscape in the same frame.</summary>
    protected override void OnLateFrame()
    {
        if (_shown == _land?.Art)
        {
            return;
        }

        _shown = _land?.Art;
        _sky.Art = Find(_folder, _shown);
        if (_sky.Art != null)
        {
            // From the upper edge as far down as it is drawn.
            _sky.Transform.AnchorMin = new(0, 1 - (_sky.Art.Size.Y / _shown!.Size.Y));
        }
    }

    private static Sprite? Find(string folder, Sprite? land) =>
        land != null && folder + Path.GetFileName(land.Name) is var name && Sprites.Exists(name) ? Sprites.Get(name) : null;
}
