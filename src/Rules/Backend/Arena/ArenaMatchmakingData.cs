using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>An opponent that was found.</summary>
public sealed class ArenaMatchmakingData
{
    [SfcParameter("opponentTeam")] public List<ArenaDragonData> OpponentTeam { get; set; } = [];
    [SfcParameter("opponentId")] public long OpponentId { get; set; }
    [SfcParameter("botId", optional: true)] public string? BotId { get; set; }
    [SfcParameter("opponentAdjective")] public int OpponentAdjective { get; set; }
    [SfcParameter("opponentNoun")] public int OpponentNoun { get; set; }
    [SfcParameter("trophiesWin")] public int TrophiesWin { get; set; }
    [SfcParameter("trophiesLost")] public int TrophiesLost { get; set; }
    [SfcParameter("timestamp")] public long Timestamp { get; set; }
    [SfcParameter("trophyCount")] public int OpponentTrophies { get; set; }
    [SfcParameter("highScore")] public int OpponentHighScore { get; set; }

    /// <summary>The opponent's account; 0 for a bot or a made-up name.</summary>
    public long GetOpponentIdIfReal() => !string.IsNullOrEmpty(BotId) || OpponentNoun != 0 ? 0 : OpponentId;
}

/// <summary>An opponent that the player did not want.</summary>
public sealed class ArenaMatchmakingRefusedData
{
    [SfcParameter("timestamp")] public long Timestamp { get; set; }
    [SfcParameter("accountId")] public long OpponentId { get; set; }
    [SfcParameter("botId", optional: true)] public string? BotId { get; set; }
}
