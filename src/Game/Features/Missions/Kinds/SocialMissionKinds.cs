using Kelvar.Data;

namespace Kelvar;

/// <summary>Join a guild.</summary>
public sealed class JoinGuildMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Fight in the guild's raid.</summary>
public sealed class WorldAlphaParticipateMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Bring down the raid's alpha.</summary>
public sealed class WorldAlphaDefeatMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Earn the raid's keys.</summary>
public sealed class EarnAlphaKeysMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Win in the arena.</summary>
public sealed class BattleWinPvpMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    public override string GetLocalizedDescription() => Describe(Amount, TextOf(BattleType.PvP));
}

/// <summary>Win trophies.</summary>
public sealed class EarnTrophiesMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Buy for medals.</summary>
public sealed class PvpShopBuyItemMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Keep a win streak going.</summary>
public sealed class PvpWinStreakMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Win against somebody who has attacked.</summary>
public sealed class PvpRevengeMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Set up the defenders.</summary>
public sealed class PvpDefenseTeamSetupMissionData(ServerMissionData record) : GameMissionDataBase(record);
