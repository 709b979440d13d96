using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A bubble that tells a reward and its amount, until the next tap.</summary>
public sealed partial class RewardsTooltip : Component
{
    [Authored] private RectTransform _moveableRoot;
    [Authored] private Picture _tooltipImage;
    [Authored] private Label _tooltipAmount;
    [Authored] private AnimationPlayer _animation;
    [Authored] private float _yOffset = 125;

    public void SnapTo(Transform parent)
    {
        _moveableRoot.Position = parent.Position;
        _moveableRoot.LocalPosition += new Vector3(0, _yOffset, 0);
        SetActive(true);
        _animation.Play("indicator");
    }

    public void SetActive(bool active) => GameObject.Active = active;

    public void SetText(string text) => _tooltipAmount.Text = text;

    public void SetSprite(Sprite? sprite) => _tooltipImage.Art = sprite;

    /// <summary>The tap that closes it also does what it is meant for.</summary>
    protected override void OnFrame()
    {
        if (Stage.Current.Touches.Count > 0)
        {
            SetActive(false);
        }
    }
}
