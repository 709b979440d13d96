using Kelvar.Battle;

namespace Kelvar;

/// <summary>A frame that tells how many times as hard its tile hits.</summary>
public sealed class PowerBoardEffectView : BoardEffectView
{
    protected override void InternalPostInitialize()
    {
        var multiplier = Effect.GetBehaviours(filterLocked: false).OfType<MultiplyTileDamageBoardBehaviour>().Sum(static power => power.Multiplier);
        SetText(Numbers.Times(multiplier));
    }
}
