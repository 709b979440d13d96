using Kelvar.Engine;

namespace Social;

/// <summary>The picture of a player. Until it has arrived, and for a player without one, a blank face stands in.</summary>
public sealed partial class GamerIconImage : Component
{
    [Authored] private Picture _image;
    [Authored] private Sprite _nobody;

    private long _iconId;

    /// <param name="getIcon">May call back late, when the row shows somebody else.</param>
    public void Show(long iconId, Action<long, Action<Sprite>> getIcon)
    {
        (_iconId, _image.Art) = (iconId, _nobody);
        getIcon(iconId, sprite => _image.Art = _iconId == iconId ? sprite : _image.Art);
    }
}
