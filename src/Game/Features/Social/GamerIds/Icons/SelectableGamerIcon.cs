using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <param name="Index">The number of the picture.</param>
public sealed record GamerIconData(int Index, Action<long, Action<Sprite>> OnGetIcon);

/// <summary>One of the pictures that a player can choose.</summary>
public sealed partial class SelectableGamerIcon : SelectableImage<GamerIconData>
{
    [Authored] private GamerIconImage _image;

    public override void SetupItem(GamerIconData data, Action callback)
    {
        base.SetupItem(data, callback);
        _image.Show(data.Index, data.OnGetIcon);
    }
}

/// <summary>All of them.</summary>
public sealed class GamerIconSelectionComponentBlock : ImageSelectionComponentBlock<SelectableGamerIcon, GamerIconData>;
