using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lies over the figure of an enemy. A tap aims at the enemy, and a longer press tells about it.</summary>
public sealed partial class BattleDragonSelector : Component
{
    /// <summary>Seconds in which a second click belongs to the first. It would take the choice back before anybody has seen it.</summary>
    private const double DoubleClickTime = 0.3;

    [Authored] private BattleAbilityInspector _inspector;

    private BattleDragon? _dragon;
    private double _clickTime = double.NegativeInfinity;

    public void Initialize(BattleDragon dragon)
    {
        _dragon = dragon;
        _inspector.ReadyInspection(dragon, _ => Explain());
    }

    /// <param name="top">From the middle of what it belongs to.</param>
    public void ReachUpTo(float top) => Transform.Size = Transform.Size with { Y = top - Transform.AnchoredPosition.Y };

    /// <summary>Also for who taps the signs on its plate.</summary>
    public void Explain()
    {
        if (_dragon is not null)
        {
            BattleDragonTooltip.Show(_dragon);
        }
    }

    public void OnDragonClicked()
    {
        var isDoubleClick = FrameTime.RealtimeSinceStartup - _clickTime < DoubleClickTime;
        _clickTime = FrameTime.RealtimeSinceStartup;
        if (!isDoubleClick)
        {
            _dragon?.EventBus.Clicked.Invoke(_dragon);
        }
    }
}
