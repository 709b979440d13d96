using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A title over a place for reward icons.</summary>
public sealed partial class RewardsPanel : Component
{
    [Authored] private Label _title;
    [Authored] private Grid _rewards;

    /// <summary>How much higher a row is with names below its icons.</summary>
    [Authored] private float _nameHeight;

    public RectTransform GetRewardAnchor() => _rewards.Transform;

    public void MakeRoomForNames()
    {
        _rewards.Spacing += new Vector2(0, _nameHeight);
        _rewards.Padding = _rewards.Padding with { Bottom = _nameHeight };
    }

    public void SetTitle(string title) => _title.Text = title;
}
