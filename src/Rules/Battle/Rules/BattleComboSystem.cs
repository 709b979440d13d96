namespace Kelvar.Battle;

/// <summary>The combo of a turn: each step of the board that matches makes the next tiles hit harder.</summary>
public sealed class BattleComboSystem(List<double>? comboCurve)
{
    public int CurrentCombo { get; private set; }

    public float CurrentDamageMultiplier { get; private set; } = 1f;

    public BattleAction IncrementCombo()
    {
        CurrentCombo++;
        CurrentDamageMultiplier = GetDamageMultiplier();
        return new SetComboBattleAction(CurrentCombo, CurrentDamageMultiplier);
    }

    /// <summary>What lies beyond the end of the curve has its last value.</summary>
    public float GetDamageMultiplier() =>
        comboCurve is { Count: > 0 } ? (float)comboCurve[Math.Min(comboCurve.Count - 1, Math.Max(CurrentCombo - 1, 0))] + 1f : 1f;

    public BattleAction ResetCombo()
    {
        CurrentCombo = 0;
        CurrentDamageMultiplier = 1f;
        return new SetComboBattleAction(0, 1f);
    }
}
