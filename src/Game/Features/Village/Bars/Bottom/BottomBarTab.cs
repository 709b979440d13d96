using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A tab of the bottom bar. One that leads nowhere is pale and carries a lock.</summary>
public sealed partial class BottomBarTab : Component
{
    private const string Show = "show";
    private const string Hide = "hide";
    private const string HideIdleState = "Idle Hide";
    private const float ClosedAlpha = 0.62f;

    /// <summary>Seconds in which every movement of a tab is over.</summary>
    private const float LongestMovement = 10;

    [Authored] private Button _button;
    [Authored] private CanvasGroup _face;
    [Authored] private Picture _icon;
    [Authored] private Label _label;
    [Authored] private GameObject _lock;

    [Authored, AnimationNeeds(Parameters = [Show, Hide], States = [HideIdleState])]
    private Animator _animator;

    [Authored]
    public CountBadge Badge { get; set; }

    /// <summary>Where things fly to that are kept behind this tab.</summary>
    public RectTransform Anchor => _icon.Transform;

    public Sprite Icon
    {
        set => _icon.Art = value;
    }

    /// <summary>Whether it shows that it leads nowhere yet.</summary>
    public bool LooksClosed
    {
        get => _lock.Active;
        set => (_lock.Active, _face.Alpha) = (value, value ? ClosedAlpha : 1);
    }

    /// <param name="place">In stage units.</param>
    public bool Covers(Vector2 place) => _button.Transform.WorldRect.Contains(place / StageSpace.UnitsPerWorldUnit);

    public void SetAction(Action action)
    {
        _button.Click.RemoveAllListeners();
        _button.Click.AddListener(action);
    }

    public void SetCurrent(bool isCurrent)
    {
        _animator.ResetTrigger(isCurrent ? Hide : Show);
        _animator.SetTrigger(isCurrent ? Show : Hide);
    }

    /// <summary>Not the current one, and as if it had never been.</summary>
    public void Rest()
    {
        _animator.ResetTrigger(Show);
        _animator.ResetTrigger(Hide);
        _animator.Play(HideIdleState);
    }

    public void FinishMovement()
    {
        _animator.Advance(0);
        _animator.Advance(LongestMovement);
    }

    /// <summary>A dimmed tab stands still.</summary>
    public void SetDimmed(bool dimmed, Color dark)
    {
        _animator.Enabled = !dimmed;
        _icon.Color = _label.Color = Badge.Color = dimmed ? dark : Color.White;
    }
}
