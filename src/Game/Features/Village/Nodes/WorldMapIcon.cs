using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>An icon that floats over a building: something to collect, or the time until an upgrade is done.</summary>
public sealed partial class WorldMapIcon : Component
{
    private const string Timer = "timer";
    private const string State = "resourceState";
    private const string Invites = "invites";
    private const string Calls = "calls";

    [Authored] private TimerComponent _timer;
    [Authored] private Slider _progress;
    [Authored] private GameObject _hammer;
    [Authored] private Picture _sign;
    [Authored] private GameObject _besideTimer;
    [Authored] private Picture _signBesideTimer;

    private IWorldMapIcon? _behaviour;

    [Authored]
    public Animator Animator { get; set; }

    [Authored]
    public Picture IconImage { get; set; }

    [Authored]
    public Label CollectAmountText { get; set; }

    /// <summary>Told whenever the timer is shown or not.</summary>
    public Action<bool>? ShowTimerCallback { get; set; }

    public void Setup(IWorldMapIcon behaviour)
    {
        _behaviour = behaviour;
        behaviour.OnActivated();
    }

    public void UpdateVisuals() => _behaviour?.UpdateVisuals();

    public bool HandleTap() => _behaviour?.HandleTap() ?? false;

    /// <summary>Whether a tap would bring something.</summary>
    public bool OffersSomething { get; private set; }

    public void SetState(ResourceState state)
    {
        OffersSomething = state is ResourceState.HalfFull or ResourceState.Full;
        Animator.SetInteger(State, (int)state);
    }

    /// <summary>Whether it is the one thing in the village that moves to be tapped.</summary>
    public void SetCalls(bool calls) => Animator.SetBool(Calls, calls);

    /// <summary>Whether there is something to learn instead of something to collect.</summary>
    public void SetInvites(bool invites) => Animator.SetBool(Invites, invites);

    /// <summary>Shows how long the building is still upgraded, if it is.</summary>
    public bool ShowTimer(BuildingType building)
    {
        var total = BuildingUtil.GetUpgradeTime(building) * 60;
        var seconds = BuildingUtil.FindWorker(building) is { } worker ? total - worker.GetTimeSpentInSecond() : 0;
        var isShown = seconds > 0;
        if (isShown)
        {
            ShowTimer(seconds, 1 - ((float)seconds / total));
        }
        else
        {
            SetTimerShown(false);
        }

        return isShown;
    }

    /// <summary>Shows what can be collected although the builder is at work.</summary>
    public void ShowBesideTimer(Sprite? sign) => (_besideTimer.Active, _signBesideTimer.Art) = (sign != null, sign);

    /// <param name="progress">From 0 to 1.</param>
    public void ShowTimer(long seconds, float progress) => ShowWait(seconds, progress, null);

    /// <param name="sign">What is waited for; none for the builder.</param>
    public void ShowWait(long seconds, float progress, Sprite? sign)
    {
        _hammer.Active = sign == null;
        _sign.GameObject.Active = sign != null;
        _sign.Art = sign;
        _timer.SetTime(seconds, UpdateVisuals);
        _progress.Value = progress;
        SetTimerShown(true);
    }

    protected override void OnEnabled() => _behaviour?.OnActivated();

    private void SetTimerShown(bool shown)
    {
        Animator.SetBool(Timer, shown);
        ShowTimerCallback?.Invoke(shown);
    }
}
