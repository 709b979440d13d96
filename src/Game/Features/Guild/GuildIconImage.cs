using Kelvar.Engine;

namespace Social;

/// <summary>The emblem of a guild. Until it has arrived, and for a number that has none, a plain banner stands in.</summary>
public sealed partial class GuildIconImage : Component
{
    [Authored] private Picture _image;
    [Authored] private Sprite _plain;

    private long _iconId;

    /// <param name="getIcon">May call back late, when the picture shows another guild.</param>
    public void Show(long iconId, Action<long, Action<Sprite>> getIcon)
    {
        (_iconId, _image.Art) = (iconId, _plain);
        getIcon(iconId, sprite => _image.Art = _iconId == iconId ? sprite : _image.Art);
    }
}
