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

    /// <summary>In one battle. A hard one has more of them, and whoever has been told what helps needs no more words.</summary>
    private const int MostNarrowEscapes = 2;

    private readonly BattleManager _battle;
    private readonly List<BattleDragonModel> _team;
    private readonly HashSet<BattleDragonModel> _weak = [];

    /// <summary>The hardest that each dragon has taken since the battle was last at rest.</summary>
    private readonly Dictionary<BattleDragonModel, DamageEvent> _hardest = [];

    /// <summary>Who has been blamed, and for what.</summary>
    private readonly HashSet<(BattleDragonModel Culprit, DamageOrigin Origin)> _blamed = [];

    private int _narrowEscapes;

    public HeavyBlows(BattleManager battle, BusConnections connections)
    {
        (_battle, _team) = (battle, battle.BattleSystem.AllPlayerDragons);

        // Nobody is on the screen before.
        connections.Connect(battle.EventBus.BattleOpened, () => _team.ForEach(dragon =>
            connections.Connect(dragon.DragonInstance!.EventBus.DamageReceived, (blow, _) => Note(dragon, blow))));
    }

    /// <summary>The worst of what has happened since the last call, if it was bad enough to be told and doesn't only repeat what has been.</summary>
    public Blow? TakeWorst()
    {
        var worst = _hardest.Where(blow => IsWeak(blow.Key) && (blow.Key.Exhausted || !_weak.Contains(blow.Key)))
            .OrderByDescending(static blow => blow.Key.Exhausted).ThenByDescending(static blow => blow.Value.Damage)
            .Select(static blow => new Blow(blow.Key, blow.Value.Attacker!, blow.Value))
            .FirstOrDefault();
        _hardest.Clear();
        _weak.Clear();
        _weak.UnionWith(_team.Where(IsWeak));
        return worst is null || worst.Victim.Exhausted || (_narrowEscapes < MostNarrowEscapes && !_blamed.Contains((worst.Culprit, worst.Damage.Origin))) ? worst : null;
    }

    /// <summary>The plate of the culprit tells who he is. What helps against him is told once.</summary>
    public string Tell(Blow blow)
    {
        var (victim, culprit, damage) = blow;
        _narrowEscapes += victim.Exhausted ? 0 : 1;
        return Numbers.Fill(Localization.Get(victim.Exhausted ? "battle_blow_felled" : "battle_blow_nearly"), LocalizationUtils.GetDragonName(victim.DragonId), TellReason(blow))
            + (_blamed.Add((culprit, damage.Origin)) ? Advise(culprit, damage.Origin) : "");
    }

    private static bool IsWeak(BattleDragonModel dragon) => dragon.StaminaFillRatio < LittleLeft;

    private static string TellReason(Blow blow) =>
        blow.Damage.Origin == DamageOrigin.Ability ? Localization.Get("battle_blow_ability")
        : blow.Damage.Origin == DamageOrigin.CounterAttack ? Localization.Get("battle_blow_hit_back")
        : BattleUtil.SpecializationStrengths[blow.Culprit.ElementColor] == blow.Victim.ElementColor ? Numbers.Fill(Localization.Get("battle_blow_colour"), GetGem(blow.Culprit), GetGem(blow.Victim))
        : blow.Damage.Type == DamageType.Critical ? Localization.Get("battle_blow_critical")
        : "!";

    private static string GetGem(BattleDragonModel dragon) => FontUtil.GetFontIconString(FontUtil.GetFontIconFromClass(dragon.Class));

    /// <summary>All enemies attack, so nobody is to be beaten first for that.</summary>
    private string Advise(BattleDragonModel culprit, DamageOrigin origin)
    {
        var key = culprit.Exhausted ? null
            : origin == DamageOrigin.CounterAttack ? "battle_blow_cast"
            : origin != DamageOrigin.Ability ? null
            : _battle.BattleSystem.ActiveEnemyDragons.Count > 1 ? "battle_blow_beat_first"
            : "battle_blow_beat_soon";
        return key is null ? "" : Numbers.Fill(Localization.Get(key), LocalizationUtils.GetDragonName(culprit.DragonId));
    }

    private void Note(BattleDragonModel dragon, DamageEvent blow)
    {
        if (blow.Attacker is { IsPlayer: false } && (blow.Lethal || !_hardest.TryGetValue(dragon, out var hardest) || blow.Damage > hardest.Damage))
        {
            _hardest[dragon] = blow;
        }
    }

    internal sealed record Blow(BattleDragonModel Victim, BattleDragonModel Culprit, DamageEvent Damage);
}
