/*
 * Turns a server's mission record into an object of the kind that its type names, and puts that
 * mission into words. GetFromServerData hands the record to Create, whose switch picks the
 * subclass; the constructors then parse the raw variables, and the format, overflow and argument
 * errors that this raises end as a warning and null. Variable 0 is the amount to reach for every
 * kind, while later ones are read by the subclasses. For the texts, a subclass passes its values
 * to Describe, which takes the key from the template and formats them.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Localization = Social.Localization;

namespace Kelvar;

/// <summary>A mission whose variables have been read, and which can put itself into words.</summary>
public abstract class GameMissionDataBase(ServerMissionData serverData)
{
    public ServerMissionData ServerData { get; } = serverData;

    /// <summary>
    /// Parsed while the object is built, so text that is no whole number, or one beyond int's
    /// range, throws here and GetFromServerData gives null.
    /// </summary>
    public int Amount { get; } = int.Parse(serverData.RawVariables[0], CultureInfo.InvariantCulture);

    /// <summary>
    /// Null is allowed: the title then falls back to a general one and the description to an empty
    /// text.
    /// </summary>
    public MissionTemplateData? Template { get; } = MissionsDatabase.Get().GetMissionFromType(serverData.MissionType);

    public MissionType Type => ServerData.MissionType;

    public int CurrentCount => ServerData.CurrentCount;

    /// <summary>
    /// Counts past the goal are complete too, as 7 of 5 is. This stays true after the claim, so
    /// whoever looks for missions still to be claimed must check Claimed as well.
    /// </summary>
    public bool Completed => CurrentCount >= Amount;

    public long ClaimedTimestamp => ServerData.MissionClaimTime;

    public bool Claimed => ClaimedTimestamp > 0;

    public IReadOnlyList<string> Rewards => ServerData.RewardGuids;

    /// <summary>None for a kind that this version doesn't know, or whose variables can't be read.</summary>
    public static GameMissionDataBase? GetFromServerData(ServerMissionData record)
    {
        try
        {
            return Create(record);
        }
        catch (Exception damage) when (damage is ArgumentException or FormatException or OverflowException)
        {
            Log.Warning($"The mission {record.MissionType} [{string.Join(", ", record.RawVariables)}] can't be read: {damage.Message}");
            return null;
        }
    }

    public string GetLocalizedTitle() => Localization.Get(Template?.TitleLocalizationKey ?? "mission_unknown_title");

    public virtual string GetLocalizedDescription() => Describe(Amount);

    /// <summary>
    /// Enum.Parse is strict about case and throws ArgumentException for an unknown name, but takes
    /// a number such as "7" even if no member has it. Static, since subclasses call it from
    /// property initializers, which run before the base constructor and can't use the instance.
    /// </summary>
    protected static T Read<T>(ServerMissionData record, int variable)
        where T : struct, Enum => Enum.Parse<T>(record.RawVariables[variable]);

    protected static string TextOf(TileColor color) => Word("color", color);

    protected static string TextOf(ResourceType resource) => Word("resource", resource);

    protected static string TextOf(BuildingType building) => Word("building", building);

    protected static string TextOf(BattleType mode) => Word("gamemode", mode);

    /// <summary>What is to be done only once may have words of its own.</summary>
    protected string Describe(params ReadOnlySpan<object?> values)
    {
        if (Template?.DescLocalizationKey is not { } key)
        {
            return "";
        }

        // With Amount 1 and key "k", "k_one" is used if the texts contain it, otherwise "k".
        // Amount decides this even when it isn't among the values.
        var once = $"{key}_one";
        return Localization.Format(Amount == 1 && LocalizationManager.ContainsKey(once) ? once : key, values);
    }

    /// <summary>
    /// Word("gamemode", BattleType.PvP) looks up "mission_gamemode_pvp", so renaming an enum member
    /// changes the key that is asked for.
    /// </summary>
    private static string Word(string kind, Enum member) => Localization.Get($"mission_{kind}_{member}".ToLowerInvariant());

    /// <summary>
    /// An unknown type gives null without a warning, unlike variables that can't be read. A new
    /// kind needs its own arm here before it can appear.
    /// </summary>
    private static GameMissionDataBase? Create(ServerMissionData record) => record.MissionType switch
    {
        MissionType.BattleWin => new BattleWinMissionData(record),
        MissionType.BattleWinColor => new BattleWinColorMissionData(record),
        MissionType.BattleWinTwoColors => new BattleWinTwoColorsMissionData(record),
        MissionType.BattleRainbow => new BattleWinRainbowMissionData(record),
        MissionType.DragonDefeat => new DragonDefeatMissionData(record),
        MissionType.DragonDefeatSpecies => new DragonDefeatSpeciesMissionData(record),
        MissionType.DragonLevelUp => new DragonLevelUpMissionData(record),
        MissionType.DragonTrain => new DragonTrainMissionData(record),
        MissionType.DragonBreed => new DragonBreedMissionData(record),
        MissionType.DragonHatch => new DragonHatchMissionData(record),
        MissionType.DragonPet => new DragonPetMissionData(record),
        MissionType.DragonColorAbility => new DragonColorAbilityMissionData(record),
        MissionType.DragonDefeatBoss => new DragonDefeatBossMissionData(record),
        MissionType.DragonBreedTwo => new DragonBreedTwoMissionData(record),
        MissionType.DragonBabyHatchColor => new DragonHatchColorMissionData(record),
        MissionType.SpendEnergy => new SpendEnergyMissionData(record),
        MissionType.SpendToken => new SpendTokenMissionData(record),
        MissionType.EarnResourcesHome => new EarnResourcesHomeMissionData(record),
        MissionType.EarnResourcesBattle => new EarnResourcesBattleMissionData(record),
        MissionType.CompleteMission => new CompleteMissionMissionData(record),
        MissionType.CompleteQuest => new CompleteQuestMissionData(record),
        MissionType.UseSpecialTiles => new UseSpecialTilesMissionData(record),
        MissionType.WorldAlphaDefeat => new WorldAlphaDefeatMissionData(record),
        MissionType.WorldAlphaParticipate => new WorldAlphaParticipateMissionData(record),
        MissionType.EarnAlphaKeys => new EarnAlphaKeysMissionData(record),
        MissionType.JoinGuild => new JoinGuildMissionData(record),
        MissionType.BattleWinPvp => new BattleWinPvpMissionData(record),
        MissionType.EarnTrophies => new EarnTrophiesMissionData(record),
        MissionType.PvpShopBuyItem => new PvpShopBuyItemMissionData(record),
        MissionType.PvpWinStreak => new PvpWinStreakMissionData(record),
        MissionType.PvpRevenge => new PvpRevengeMissionData(record),
        MissionType.PvpDefenseSetup => new PvpDefenseTeamSetupMissionData(record),
        _ => null,
    };
}
