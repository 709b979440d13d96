using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A block of ice. Each hit that it takes lets the frost creep one cell further down its column.</summary>
public sealed partial class IceBlockBoardEffectView : BoardEffectView
{
    /// <summary>From the cell of the block downward.</summary>
    [Authored] private GameObject[] _iceCreepChildren;
    [Authored] private GameObject _iceCreepSlide;

    protected override void InternalDiminish(int durabilityRemoved, int totalDurability)
    {
        var cellsBelow = BattleSystem.GridHeight - Effect.BoardRecipientCoordinates.y;
        for (var i = 0; i < _iceCreepChildren.Length && durabilityRemoved <= totalDurability; i++)
        {
            _iceCreepChildren[i].Active = i < Math.Min(durabilityRemoved, cellsBelow);
        }
    }

    protected override void PlayExpiration()
    {
        Array.ForEach(_iceCreepChildren, static creep => creep.Active = false);
        _iceCreepSlide.Active = Effect.Model.NaturalExpired;
    }
}
