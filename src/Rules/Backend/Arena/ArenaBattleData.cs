/*
 * Records one finished arena battle with both teams, the trophies and medals, the times, and
 * damage and healing by dragon. The methods sort it into attack or defence and into revenge or
 * retry, and tell whether it was against a given opponent. ArenaRules searches the history with
 * them to decide on revenges, retries and new opponents.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A battle of the arena that is over. The player is always this one, in defence too.</summary>
public sealed class ArenaBattleData
{
    /// <summary>
    /// The number of an ArenaBattleType; GetBattleType converts it.
    /// </summary>
    [SfcParameter("type")] public int BattleTypeIndex { get; set; }
    [SfcParameter("pTeam")] public List<ArenaDragonData> PlayerTeam { get; set; } = [];
    [SfcParameter("pTTro")] public int TotalPlayerTrophies { get; set; }
    [SfcParameter("oTeam")] public List<ArenaDragonData> OpponentTeam { get; set; } = [];
    [SfcParameter("oId")] public long OpponentId { get; set; }
    [SfcParameter("oTTro")] public int TotalOpponentTrophies { get; set; }
    [SfcParameter("oHS")] public int OpponentHighScore { get; set; }
    [SfcParameter("oProt")] public bool OpponentProtected { get; set; }

    /// <summary>Above 0 when the opponent's name is made up.</summary>
    [SfcParameter("oAdj")] public int OpponentAdjective { get; set; }

    [SfcParameter("oNoun")] public int OpponentNoun { get; set; }
    [SfcParameter("botId", optional: true)] public string? BotId { get; set; }
    [SfcParameter("pWon")] public bool PlayerWon { get; set; }
    [SfcParameter("pMedal")] public int MedalsPlayer { get; set; }
    [SfcParameter("oMedal")] public int MedalsOpponent { get; set; }
    [SfcParameter("pTro")] public int TrophiesPlayer { get; set; }
    [SfcParameter("oTro")] public int TrophiesOpponent { get; set; }
    /// <summary>
    /// ArenaRules counts the wait before fighting the same opponent again from here, in Unix
    /// milliseconds.
    /// </summary>
    [SfcParameter("sTmp")] public long StartTimestamp { get; set; }
    /// <summary>
    /// The time limits for a revenge and for a retry run from here, not from the start.
    /// </summary>
    [SfcParameter("eTmp")] public long EndTimestamp { get; set; }
    [SfcParameter("loop")] public string LoopUuid { get; set; } = "";
    [SfcParameter("pDam")] public Dictionary<string, int> DamageDealtPerPlayerDragon { get; set; } = [];
    [SfcParameter("oDam")] public Dictionary<string, int> DamageDealtPerEnemyDragon { get; set; } = [];
    [SfcParameter("pHeal")] public Dictionary<string, int> PointsHealedPerPlayerDragon { get; set; } = [];
    [SfcParameter("oHeal")] public Dictionary<string, int> PointsHealedPerEnemyDragon { get; set; } = [];

    /// <summary>
    /// The cast is unchecked. A number such as 7 is neither offensive nor defensive, so all four
    /// tests below return false.
    /// </summary>
    public ArenaBattleType GetBattleType() => (ArenaBattleType)BattleTypeIndex;

    /// <summary>
    /// Revenges and retries by the player count as attacks too, so ArenaRules.LastAttackOn can find
    /// any of the three.
    /// </summary>
    public bool IsOffensiveBattle() =>
        GetBattleType() is ArenaBattleType.Offensive or ArenaBattleType.OffensiveRevenge or ArenaBattleType.OffensiveRetry;

    public bool IsDefensiveBattle() =>
        GetBattleType() is ArenaBattleType.Defensive or ArenaBattleType.DefensiveRevenge or ArenaBattleType.DefensiveRetry;

    /// <summary>
    /// True for either side's revenge. ArenaRules.RefuseRevenge therefore also refuses once the
    /// opponent has taken revenge on the player.
    /// </summary>
    public bool IsRevenge() => GetBattleType() is ArenaBattleType.OffensiveRevenge or ArenaBattleType.DefensiveRevenge;

    public bool IsRetry() => GetBattleType() is ArenaBattleType.OffensiveRetry or ArenaBattleType.DefensiveRetry;

    /// <summary>
    /// A bot id, if given, decides alone: asked for account 5 and bot "b1", a battle with
    /// OpponentId 5 and no BotId does not match.
    /// </summary>
    public bool IsOpponent(long opponentId, string? botId) => string.IsNullOrEmpty(botId) ? OpponentId == opponentId : BotId == botId;

    /// <summary>The opponent's account; 0 when the name is made up.</summary>
    public long GetOpponentIdIfReal() => OpponentId > 0 && OpponentNoun > 0 ? 0 : OpponentId;
}
