using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>One damage taken, as the views show it.</summary>
/// <param name="IsLasting">It comes turn by turn from an effect on the dragon.</param>
/// <param name="IsPassedOn">It struck another dragon first.</param>
public sealed record DamageEvent(
    int RemovedHealth,
    int RemovedShield,
    int Damage,
    bool Lethal,
    BattleDragonModel? Attacker,
    TileColor ElementColor,
    DamageType Type,
    DamageOrigin Origin,
    bool TriggerSpecialDamageMessage,
    bool IsLasting = false,
    bool IsPassedOn = false);

/// <summary>One damage on its way to a dragon, with the redirections that it has passed.</summary>
public readonly record struct BattleDamageParameters(
    int Value, DamageType DamageType, DamageOrigin Origin, BattleDragonModel? Attacker, bool TriggerSpecialDamageMessage = false, bool IsLasting = false)
{
    public bool IsPassedOn => TriggeredRedirections.Count > 0;

    private IReadOnlyList<DamageRedirectionDragonBehaviour> TriggeredRedirections { get; init; } = [];

    /// <summary>Whether the behaviour has had its share of this damage: it never acts twice on the same.</summary>
    public bool HasPassed(DamageRedirectionDragonBehaviour redirection) => TriggeredRedirections.Contains(redirection);

    public BattleDamageParameters PassOn(int value, DamageRedirectionDragonBehaviour redirection) =>
        this with { Value = value, TriggerSpecialDamageMessage = false, IsLasting = false, TriggeredRedirections = [.. TriggeredRedirections, redirection] };
}
