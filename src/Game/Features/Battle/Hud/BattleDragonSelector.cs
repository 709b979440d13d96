using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lies over the figure of an enemy. A tap aims at the enemy, and a longer press tells about it.</summary>
public sealed partial class BattleDragonSelector : Component
{
    [Authored] private BattleAbilityInspector _inspector;

    private BattleDragon? _dragon;

    public void Initialize(BattleDragon dragon)
    {
        _dragon = dragon;
        _inspector.ReadyInspection(dragon, _ => BattleDragonTooltip.Show(dragon));
    }

    /// <param name="top">From the middle of what it belongs to.</param>
    public void ReachUpTo(float top) => Transform.Size = Transform.Size with { Y = top - Transform.AnchoredPosition.Y };

    public void OnDragonClicked()
    {
        if (!_inspector.GetButton().IsHeldLongEnough)
        {
            _dragon?.EventBus.Clicked.Invoke(_dragon);
        }
    }
}
