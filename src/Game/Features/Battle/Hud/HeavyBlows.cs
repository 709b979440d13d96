using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>Remembers which enemy has felled a dragon of the player, or has nearly done so, and what made the blow so hard.</summary>
internal sealed class HeavyBlows
{
    /// <summary>The share of its health that a dragon has left when it has nearly fallen.</summary>
    private const float LittleLeft = 0.25f;

    private readonly List<BattleDragonModel> _team;
    private readonly HashSet<BattleDragonModel> _weak = [];

    /// <summary>The hardest that each dragon has taken since the battle was last at rest.</summary>
    private readonly Dictionary<BattleDragonModel, DamageEvent> _hardest = [];

    public HeavyBlows(BattleManager battle, BusConnections connections)
    {
        _team = battle.BattleSystem.AllPlayerDragons;

        // Nobody is on the screen before.
        connections.Connect(battle.EventBus.BattleOpened, () => _team.ForEach(dragon =>
            connections.Connect(dragon.DragonInstance!.EventBus.DamageReceived, (blow, _) => Note(dragon, blow))));
    }

    /// <summary>The worst of what has happened since the last call, if it was bad enough to be told.</summary>
    public string? TakeWorst(out BattleDragonModel? culprit)
    {
        var worst = _hardest.Where(blow => IsWeak(blow.Key) && (blow.Key.Exhausted || !_weak.Contains(blow.Key)))
            .OrderByDescending(static blow => blow.Key.Exhausted).ThenByDescending(static blow => blow.Value.Damage)
            .FirstOrDefault();
        _hardest.Clear();
        _weak.Clear();
        _weak.UnionWith(_team.Where(IsWeak));
        culprit = worst.Value?.Attacker;
        return culprit is null ? null : Tell(worst.Key, culprit, worst.Value!);
    }

    private static bool IsWeak(BattleDragonModel dragon) => dragon.StaminaFillRatio < LittleLeft;

    /// <summary>The plate of the culprit tells who he is.</summary>
    private static string Tell(BattleDragonModel victim, BattleDragonModel culprit, DamageEvent blow) => Numbers.Fill(
        Localization.Get(victim.Exhausted ? "battle_blow_felled" : "battle_blow_nearly"),
        LocalizationUtils.GetDragonName(victim.DragonId),
        TellReason(victim, culprit, blow));

    private static string TellReason(BattleDragonModel victim, BattleDragonModel culprit, DamageEvent blow) =>
        blow.Origin == DamageOrigin.Ability ? Localization.Get("battle_blow_ability")
        : blow.Origin == DamageOrigin.CounterAttack ? Localization.Get("battle_blow_hit_back")
        : BattleUtil.SpecializationStrengths[culprit.ElementColor] == victim.ElementColor ? Numbers.Fill(Localization.Get("battle_blow_colour"), GetGem(culprit), GetGem(victim))
        : blow.Type == DamageType.Critical ? Localization.Get("battle_blow_critical")
        : "!";

    private static string GetGem(BattleDragonModel dragon) => FontUtil.GetFontIconString(FontUtil.GetFontIconFromClass(dragon.Class));

    private void Note(BattleDragonModel dragon, DamageEvent blow)
    {
        if (blow.Attacker is { IsPlayer: false } && (blow.Lethal || !_hardest.TryGetValue(dragon, out var hardest) || blow.Damage > hardest.Damage))
        {
            _hardest[dragon] = blow;
        }
    }
}
