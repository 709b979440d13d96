using Kelvar.Engine;

namespace Kelvar;

/// <summary>A title over a place for reward icons.</summary>
public sealed partial class RewardsPanel : Component
{
    [Authored] private Label _title;
    [Authored] private RectTransform _rewardsAnchor;

    public RectTransform GetRewardAnchor() => _rewardsAnchor;

    public void SetTitle(string title) => _title.Text = title;
}
