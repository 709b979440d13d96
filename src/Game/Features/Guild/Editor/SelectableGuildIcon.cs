using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <param name="Index">The number of the emblem.</param>
public sealed record GuildIconData(long Index, Action<long, Action<Sprite>> OnGetIcon);

/// <summary>One of the emblems that a guild can choose.</summary>
public sealed partial class SelectableGuildIcon : SelectableImage<GuildIconData>
{
    [Authored] private GuildIconImage _image;

    public override void SetupItem(GuildIconData data, Action callback)
    {
        base.SetupItem(data, callback);
        _image.Show(data.Index, data.OnGetIcon);
    }
}

/// <summary>All of them.</summary>
public sealed class GuildIconSelectionComponentBlock : ImageSelectionComponentBlock<SelectableGuildIcon, GuildIconData>;
