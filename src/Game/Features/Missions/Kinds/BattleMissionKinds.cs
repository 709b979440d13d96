/*
 * Turns the server's mission records into typed missions that can describe themselves. Each kind
 * reads its own parameters from the record by position, starting at 1, and passes them to the text
 * together with the amount. Kinds that can be tied to a game mode derive from GameModeMissionData
 * and give it the position after their own parameters. The order of the arguments has to match the
 * placeholders of the localized text.
 */
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>Win battles.</summary>
public sealed class BattleWinMissionData(ServerMissionData record) : GameModeMissionData(record, 1)
{
    /// <summary>
    /// The base gets position 1 because this kind has no parameter of its own in front.
    /// </summary>
    public override string GetLocalizedDescription() => DescribeByMode("mission_description_win", Amount);
}

/// <summary>Win with a colour in the team.</summary>
public sealed class BattleWinColorMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    public TileColor Color { get; set; } = Read<TileColor>(record, 1);

    /// <summary>
    /// This kind reads no mode, so the text for any mode is filled in.
    /// </summary>
    public override string GetLocalizedDescription() => Describe(Amount, TextOf(Color), Localization.Get("mission_gamemode_any"));
}

/// <summary>Win with two colours in the team.</summary>
public sealed class BattleWinTwoColorsMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    public TileColor ColorA { get; set; } = Read<TileColor>(record, 1);

    /// <summary>
    /// Follows ColorA in the record. Swapping the positions would swap the colours in the text.
    /// </summary>
    public TileColor ColorB { get; set; } = Read<TileColor>(record, 2);

    /// <summary>
    /// The 2 is the number of colours and fills a place of its own between the amount and their
    /// names.
    /// </summary>
    public override string GetLocalizedDescription() => Describe(Amount, 2, TextOf(ColorA), TextOf(ColorB));
}

/// <summary>Win with all colours in the team.</summary>
public sealed class BattleWinRainbowMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Defeat wild dragons.</summary>
public sealed class DragonDefeatMissionData(ServerMissionData record) : GameModeMissionData(record, 1)
{
    public override string GetLocalizedDescription() => DescribeByMode("mission_description_defeat", Amount);
}

/// <summary>Defeat wild dragons of one species.</summary>
public sealed class DragonDefeatSpeciesMissionData(ServerMissionData record) : GameModeMissionData(record, 2)
{
    /// <summary>
    /// Takes position 1, which is why the base is given 2.
    /// </summary>
    public DragonSpecies Species { get; set; } = Read<DragonSpecies>(record, 1);

    /// <summary>
    /// Names the mode if the mission is tied to one, and otherwise says that any will do.
    /// </summary>
    public override string GetLocalizedDescription() =>
        Describe(Amount, LocalizationUtils.GetDragonSpecies(Species), OnlyMode is { } mode ? TextOf(mode) : Localization.Get("mission_gamemode_any"));
}

/// <summary>Defeat the leaders of battles.</summary>
public sealed class DragonDefeatBossMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    /// <summary>
    /// Neither the foe nor the mode comes from the record. Both are fixed texts, and just the
    /// amount varies.
    /// </summary>
    public override string GetLocalizedDescription() => Describe(Amount, Localization.Get("mission_foe_miniboss"), Localization.Get("mission_gamemode_any"));
}

/// <summary>Use the abilities of one colour.</summary>
public sealed class DragonColorAbilityMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    public TileColor Color { get; set; } = Read<TileColor>(record, 1);

    /// <summary>
    /// The colour comes before the amount here, unlike in the other descriptions.
    /// </summary>
    public override string GetLocalizedDescription() => Describe(TextOf(Color), Amount);
}

/// <summary>Set off special tiles.</summary>
public sealed class UseSpecialTilesMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Spend one of the energies.</summary>
public sealed class SpendEnergyMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    public ResourceType Energy { get; set; } = Read<ResourceType>(record, 1);

    public override string GetLocalizedDescription() => Describe(Amount, TextOf(Energy));
}

/// <summary>Win a resource in battles.</summary>
public sealed class EarnResourcesBattleMissionData(ServerMissionData record) : GameModeMissionData(record, 2)
{
    /// <summary>
    /// Stands at position 1 and moves the base's parameter to 2, as the species does above.
    /// </summary>
    public ResourceType Resource { get; set; } = Read<ResourceType>(record, 1);

    public override string GetLocalizedDescription() => DescribeByMode("mission_description_earn", Amount, TextOf(Resource));
}

/// <summary>Win battles of the quest lines.</summary>
public sealed class CompleteQuestMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    /// <summary>
    /// The mode is part of the kind itself, so its name is taken from BattleType and not from the
    /// record.
    /// </summary>
    public override string GetLocalizedDescription() => Describe(Amount, TextOf(BattleType.Quests));
}
