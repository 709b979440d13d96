using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>Remembers which enemy has felled a dragon of the player, or has nearly done so, and what made the blow so hard.</summary>
internal sealed class HeavyBlows
{
    /// <summary>The share of its health that a dragon has left when it has nearly fallen.</summary>
    private const float LittleLeft = 0.25f;

    /// <summary>Speaks of what comes next, whether the dragon fell or not.</summary>
    private const string ByAbility = "battle_blow_ability";
    private const string ByColour = "battle_blow_colour";

    /// <summary>For so many battles nobody wants to hear the same again.</summary>
    private const int BattlesToRemember = 5;
    private const string Battles = "Battles";
    private const string ToldIn = "Told in battle ";

    private readonly BattleManager _battle;
    private readonly List<BattleDragonModel> _team;
    private readonly HashSet<BattleDragonModel> _weak = [];

    /// <summary>The hardest that each dragon has taken since the battle was last at rest.</summary>
    private readonly Dictionary<BattleDragonModel, DamageEvent> _hardest = [];

    /// <summary>The reasons that have been told in this battle. Whoever knows them needs no more words.</summary>
    private readonly HashSet<string> _told = [];

    public HeavyBlows(BattleManager battle, BusConnections connections)
    {
        (_battle, _team) = (battle, battle.BattleSystem.AllPlayerDragons);
        EnginePreferences.Set(Battles, NumberOfBattle + 1);

        // Nobody is on the screen before.
        connections.Connect(battle.EventBus.BattleOpened, () => _team.ForEach(dragon =>
            connections.Connect(dragon.DragonInstance!.EventBus.DamageReceived, (blow, _) => Note(dragon, blow))));
    }

    /// <summary>How many battles have been begun on this device.</summary>
    public static int NumberOfBattle => EnginePreferences.GetInt(Battles);

    /// <summary>The worst of what has happened since the last call, if there is something to learn from it that hasn't been said.</summary>
    public Blow? TakeWorst()
    {
        var worst = _hardest.Where(blow => IsWeak(blow.Key) && (blow.Key.Exhausted || !_weak.Contains(blow.Key)))
            .OrderByDescending(static blow => blow.Key.Exhausted).ThenByDescending(static blow => blow.Value.Damage)
            .Select(blow => FindReason(blow.Key, blow.Value) is { } reason && !_told.Contains(reason) ? new Blow(blow.Key, blow.Value.Attacker!, reason) : null)
            .FirstOrDefault(blow => blow is not null && EnginePreferences.GetInt(ToldIn + blow.Lesson, -BattlesToRemember) + BattlesToRemember < NumberOfBattle);
        _hardest.Clear();
        _weak.Clear();
        _weak.UnionWith(_team.Where(IsWeak));
        return worst;
    }

    public string Tell(Blow blow)
    {
        var (victim, culprit, reason) = blow;
        _told.Add(reason);
        EnginePreferences.Set(ToldIn + blow.Lesson, NumberOfBattle);
        return reason switch
        {
            ByAbility => BattleRemarks.TellOf(culprit, Localization.Get(reason), WayToGrow.Name(culprit.Data.Data)),
            ByColour => BattleRemarks.Capitalise(Numbers.Fill(
                Localization.Get(reason), LocalizationUtils.GetColorName(culprit.Class), LocalizationUtils.GetColorName(victim.Class))),
            _ => Numbers.Fill(Localization.Get(victim.Exhausted ? reason : reason + "_nearly"), LocalizationUtils.GetColorName(victim.Class)),
        };
    }

    private static bool IsWeak(BattleDragonModel dragon) => dragon.StaminaFillRatio < LittleLeft;

    /// <summary>What made the blow so hard, with what helps against that. None where there is nothing to learn: the fallen card can be seen.</summary>
    private string? FindReason(BattleDragonModel victim, DamageEvent damage) => damage switch
    {
        { Attacker.Exhausted: true } => null,
        { Origin: DamageOrigin.Ability } => damage.Attacker!.DragonId != victim.DragonId && _battle.BattleSystem.ActiveEnemyDragons.Count > 1 ? ByAbility : null,
        { Origin: DamageOrigin.CounterAttack } => "battle_blow_hit_back",
        _ => BattleUtil.SpecializationStrengths[damage.Attacker!.ElementColor] == victim.ElementColor ? ByColour : null,
    };

    private void Note(BattleDragonModel dragon, DamageEvent blow)
    {
        if (blow.Attacker is { IsPlayer: false } && (blow.Lethal || !_hardest.TryGetValue(dragon, out var hardest) || blow.Damage > hardest.Damage))
        {
            _hardest[dragon] = blow;
        }
    }

    internal sealed record Blow(BattleDragonModel Victim, BattleDragonModel Culprit, string Reason)
    {
        /// <summary>What there is to learn. Of another enemy or another colour it is something new.</summary>
        public string Lesson => Reason switch
        {
            ByAbility => $"{Reason} {Culprit.DragonId}",
            ByColour => $"{Reason} {Victim.Class}",
            _ => Reason,
        };
    }
}
