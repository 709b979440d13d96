using Kelvar.Engine;

namespace Kelvar;

/// <summary>The three numbers with which one of the player's dragons fights.</summary>
public sealed partial class DragonStats : Component
{
    [Authored] private DragonStatUI _stamina;
    [Authored] private DragonStatUI _attack;
    [Authored] private DragonStatUI _defense;

    public void SetDragon(PlayerDragonData dragon)
    {
        _stamina.SetValue(dragon.MaxHp);
        _attack.SetValue(dragon.Attack);
        _defense.SetValue(dragon.Defense);
    }
}
