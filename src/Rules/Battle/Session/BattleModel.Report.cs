/*
 * Turns the state of a finished battle into the report for the server. WriteBattleEndData builds a
 * new BattleEndData, copies into it the set-up, the team and the running counters, and then clears
 * those counters for the next battle. Unless the server checks the moves itself, it also attaches
 * the turn statistics, which GetBattleTrackedData translates from the rules' own records by
 * replacing dragons with labels. The set-up, team, counters and statistics must therefore still be
 * those of the finished battle when the report is written.
 */
using System.Globalization;
using Kelvar.Data;
using Ombrel.Match3Engine;
using TrackedData = Kelvar.Data.BattleTrackedData;
using TurnInfo = Kelvar.Data.BattleTurnInfo;

namespace Kelvar.Battle;

/// <content>What the server is told when a battle ends.</content>
public sealed partial class BattleModel
{
    /// <summary>The report of the last battle.</summary>
    public BattleEndData BattleEndData { get; private set; } = new();

    /// <summary>The statistics that the rules of the current battle keep.</summary>
    internal BattleTrackedData? TrackedDataStats { get; set; }

    /// <summary>Writes the report and sets the counters back, so that each battle reports its own.</summary>
    /// <param name="category">The region or quest that the battle belongs to; empty for battles of other kinds.</param>
    /// <param name="battleId">Its place there.</param>
    public void WriteBattleEndData(bool isPlayerVictory, int alphaDamageDealt, string category, string battleId)
    {
        // A fresh object drops whatever the previous report held. For a test battle the outcome is
        // the only value set here.
        BattleEndData = new BattleEndData { IsPlayerVictory = isPlayerVictory };
        if (!SetupInfo.Type.IsTestBattleType())
        {
            BattleEndData.AlphaDealtDamage = alphaDamageDealt;
            BattleEndData.BattleType = SetupInfo.Type;
            BattleEndData.Category = category;
            BattleEndData.BattleId = battleId;
            BattleEndData.RewardGuids = GetRewardsToGiveGuids();
            // CountByNumber builds a new dictionary, so the clearing at the end of this method
            // doesn't empty the report.
            BattleEndData.DefeatedDragons = CountByNumber(DragonsDefeated);
            BattleEndData.DefeatedBosses = BossesDefeated;
            BattleEndData.AbilitiesUsed = CountByNumber(DragonColorAbilitiesUsed);
            BattleEndData.SpecialTilesUsed = SpecialTilesUsed;
            // OfType skips empty slots: a team of dragon, null, dragon gives two colours, so an
            // index here is not a slot number.
            BattleEndData.TeamColors = [.. PlayerTeam.OfType<PlayerDragonData>().Select(NameColor)];
            if (!IsServerAuthoritative)
            {
                BattleEndData.BattleTrackedData = GetBattleTrackedData();
            }
        }

        // Stands outside the condition, so that the counts of a test battle don't leak into the
        // next report.
        ResetCounters();
    }

    /// <summary>
    /// OfType leaves out rewards whose Guid is null, so the list can be shorter than RewardsToGive.
    /// </summary>
    public List<string> GetRewardsToGiveGuids() => [.. SetupInfo.RewardsToGive.Select(static reward => reward.Guid).OfType<string>()];

    /// <summary>The statistics of the battle as the server reads them.</summary>
    public TrackedData GetBattleTrackedData()
    {
        // One set of labels serves all turns of this call, so the turns must be described in
        // sequence with the same instance.
        var labels = new DragonLabels();
        var turns = new OrderedDictionary<int, TurnInfo>();
        // Without statistics the loop has nothing to do, and the result has no turns but still
        // carries the team powers.
        foreach (var (number, turn) in TrackedDataStats?.BattleTurnInfos ?? [])
        {
            turns.Add(number, Describe(turn, labels));
        }

        return new TrackedData
        {
            BattleTurnInfo = turns,
            PlayerTeamPower = SetupInfo.PlayerTeamPower,
            EnemyTeamPower = SetupInfo.EnemyTeamPower,
            PlayerDragonInfo = TrackedDataStats?.PlayerDragons ?? [],
        };
    }

    /// <summary>
    /// Leaves TrackedDataStats alone; only the four counters start again.
    /// </summary>
    internal void ResetCounters()
    {
        DragonsDefeated.Clear();
        DragonColorAbilitiesUsed.Clear();
        BossesDefeated = SpecialTilesUsed = 0;
    }

    // Labels are given in this order.
    private static TurnInfo Describe(BattleTrackedData.BattleTurnInfo turn, DragonLabels labels) => new()
    {
        PlayerMove = Describe(turn.PlayerMove),
        IsNewWave = turn.IsNewWave,
        ArenaEnemyDefeated = turn.ArenaEnemyDefeated,
        AlphaStunned = turn.AlphaStunned,
        AlphaUsedSpecial = turn.AlphaUsedSpecial,
        TurnsRemainingBeforeAttack = GetDragonValueDict(turn.TurnsRemainingBeforeAttack, labels),
        BasicDamageDealtPerPlayerDragon = GetDragonValueDict(turn.BasicDamageDealtPerPlayerDragon, labels),
        BasicDamageDealtPerEnemyDragon = GetDragonValueDict(turn.BasicDamageDealtPerEnemyDragon, labels),
        AbilityDamageDealtPerPlayerDragon = GetDragonValueDict(turn.AbilityDamageDealtPerPlayerDragon, labels),
        AbilityDamageDealtPerEnemyDragon = GetDragonValueDict(turn.AbilityDamageDealtPerEnemyDragon, labels),
        PointsHealedPerPlayerDragon = GetDragonValueDict(turn.PointsHealedPerPlayerDragon, labels),
        PointsHealedPerEnemyDragon = GetDragonValueDict(turn.PointsHealedPerEnemyDragon, labels),
        AbilityUsedEnemyDragon = turn.AbilityUsedEnemyDragon.ConvertAll(dragon => labels[dragon]),
    };

    /// <summary>
    /// A turn without a move gets a PlayerMove with default values instead of null.
    /// </summary>
    private static PlayerMove Describe(TileSwap? move) => move is { } swap
        ? new PlayerMove { XFrom = swap.FromCoord.x, YFrom = swap.FromCoord.y, XTo = swap.ToCoord.x, YTo = swap.ToCoord.y }
        : new PlayerMove();

    /// <summary>
    /// Keeps the order of the input. Add throws on a repeated key, so two dragons in one set of
    /// values must not share a label.
    /// </summary>
    private static OrderedDictionary<string, int> GetDragonValueDict(BattleTrackedData.DragonValues input, DragonLabels labels)
    {
        var values = new OrderedDictionary<string, int>();
        foreach (var (dragon, value) in input.Values)
        {
            values.Add(labels[dragon], value);
        }

        return values;
    }

    /// <summary>
    /// Keys are the numeric values of the enum written as text: a member with value 2 counted five
    /// times becomes "2" with 5. Distinct keys stay distinct, and the invariant culture keeps the
    /// text the same on every device.
    /// </summary>
    private static OrderedDictionary<string, int> CountByNumber<T>(OrderedDictionary<T, int> counts)
        where T : struct, Enum
    {
        var numbers = new OrderedDictionary<string, int>();
        foreach (var (kind, count) in counts)
        {
            numbers.Add(Convert.ToInt32(kind, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture), count);
        }

        return numbers;
    }

    /// <summary>
    /// Goes from the dragon's id through its class in the content to an element, and sends that
    /// name in capitals. Invariant casing matters because a Turkish locale, for one, would turn "i"
    /// into a dotted capital.
    /// </summary>
    private string NameColor(PlayerDragonData dragon) =>
        BattleUtil.ClassToElementReference[content.GetDragon(dragon.Id).ClassType].ToString().ToUpperInvariant();
}
