using System.Globalization;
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
        var cellsBelow = Battle.BattleSystem.GridHeight - Effect.BoardRecipientCoordinates.y;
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

/// <summary>A keg that counts the turns until it goes off. When it is destroyed, the battle waits for its explosion.</summary>
public sealed class BombBoardEffectView : BoardEffectView
{
    private Action? _exploded;

    protected override void OnDestroyEffect(Action onDone)
    {
        if (this.IsAlive)
        {
            _exploded += onDone;
        }
        else
        {
            onDone();
        }
    }

    protected override void OnDestroyed() => _exploded?.Invoke();

    protected override void InternalDiminish(int durabilityRemoved, int totalDurability) =>
        SetText(totalDurability > 0 ? Math.Max(totalDurability - durabilityRemoved, 0).ToString(CultureInfo.InvariantCulture) : "!");
}

/// <summary>A frame that tells how many times as hard its tile hits.</summary>
public sealed class PowerBoardEffectView : BoardEffectView
{
    protected override void InternalPostInitialize()
    {
        var multiplier = Effect.GetBehaviours(filterLocked: false).OfType<Battle.MultiplyTileDamageBoardBehaviour>().Sum(static power => power.Multiplier);
        SetText(string.Create(CultureInfo.InvariantCulture, $"x{multiplier:0.#}"));
    }
}

/// <summary>The thorns that a core has spread. Each has one of a few shapes.</summary>
public sealed partial class ThornsBoardEffectView : BoardEffectView
{
    [Authored] private Picture _thorns;
    [Authored] private Sprite[] _shapes;

    protected override void InternalPostInitialize() => _thorns.Art = _shapes[Random.Shared.Next(_shapes.Length)];
}

/// <summary>A cage that is opened and shut, with a pip for each turn that has passed.</summary>
public sealed partial class PrisonBoardEffectView : BoardEffectView
{
    [Authored, AnimationNeeds(Parameters = ["enable"])] private Animator _cage;
    [Authored] private GameObject[] _pips;

    public override void ShowToggle(bool isActive) => _cage.SetBool("enable", isActive);

    protected override void InternalDiminish(int durabilityRemoved, int totalDurability)
    {
        for (var i = 0; i < _pips.Length; i++)
        {
            _pips[i].Active = i * Math.Max(totalDurability, _pips.Length) < durabilityRemoved * _pips.Length;
        }
    }
}
