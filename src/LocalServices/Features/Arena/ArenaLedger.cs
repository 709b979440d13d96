namespace Kelvar.LocalServices.Features;

/// <summary>What the server keeps of a player's arena beside what the game gets to see. Times are Unix milliseconds.</summary>
public sealed class ArenaLedger
{
    /// <summary>Whom the matchmaker has named last; 0 for nobody.</summary>
    public long Offered { get; set; }

    /// <summary>Whether the player has turned down a usual opponent, and a stronger one is being searched for.</summary>
    public bool SeeksStronger { get; set; }

    /// <summary>The last attack, running or over.</summary>
    public Duel? Duel { get; set; }

    /// <summary>Until when the neighbours leave the player alone.</summary>
    public long RestsUntil { get; set; }

    /// <summary>Whether the player had won several attacks by the end of an earlier season. The log begins anew with each.</summary>
    public bool HadWonOften { get; set; }
}

/// <summary>An attack of the player's.</summary>
/// <param name="HighScoreBefore">The game tells from it whether a new step of the road was reached.</param>
public sealed record Duel(string LoopId, ArenaBattleType Type, ArenaMatchmakingData Opponent, int HighScoreBefore)
{
    public bool IsOver { get; set; }
}
