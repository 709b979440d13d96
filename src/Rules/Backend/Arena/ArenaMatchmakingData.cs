using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>An opponent that was found.</summary>
public sealed class ArenaMatchmakingData
{
    /// <summary>Usual opponents are nearer.</summary>
    private const int FarAbove = 300;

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

    public static bool IsFarAbove(int trophies, int challengerTrophies) => trophies - challengerTrophies > FarAbove;

    /// <summary>Whether he is somebody for the daring, who beats most challengers and brings more trophies.</summary>
    public bool IsFarAbove(int challengerTrophies) => IsFarAbove(OpponentTrophies, challengerTrophies);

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
