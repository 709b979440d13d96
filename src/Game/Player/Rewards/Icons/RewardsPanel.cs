using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A title over a place for reward icons.</summary>
public sealed partial class RewardsPanel : Component
{
    [Authored] private Label _title;
    [Authored] private Grid _rewards;

    /// <summary>How far the names reach below their icons.</summary>
    private float _roomForNames;

    public RectTransform GetRewardAnchor() => _rewards.Transform;

    /// <summary>Some names take two lines.</summary>
    public void MakeRoomForName(Label name)
    {
        var room = Math.Max(_roomForNames, name.PreferredHeight - name.Transform.AnchoredPosition.Y);
        _rewards.Spacing += new Vector2(0, room - _roomForNames);
        _rewards.Padding = _rewards.Padding with { Bottom = room };
        _roomForNames = room;
    }

    public void SetTitle(string title) => _title.Text = title;
}
