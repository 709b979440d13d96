namespace Kelvar;

/// <summary>What the game asks the server for again and again while it is played.</summary>
public enum GameSyncType
{
    MessageCenter = 0,
    WorldAlpha = 1,
    GuildGamerIds = 2,
    GuildInfo = 3,
    Arena = 4,
    ArenaLeadeboard = 5,
    TieredQuests = 6,
    Brimlo = 7,
}
