/*
 * Defines the missions done at home, from training and breeding dragons to collecting resources.
 * Kinds that need only an amount inherit the base's parsing and description unchanged. Some read
 * further variables with Read while being built, and those whose text needs more than the amount
 * override GetLocalizedDescription to pass Describe their own values.
 */
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>Raise dragons' levels.</summary>
public sealed class DragonLevelUpMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Train dragons.</summary>
public sealed class DragonTrainMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Pet dragons.</summary>
public sealed class DragonPetMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Breed any pair.</summary>
public sealed class DragonBreedMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Breed two species with each other.</summary>
public sealed class DragonBreedTwoMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    public DragonSpecies SpeciesA { get; set; } = Read<DragonSpecies>(record, 1);

    public DragonSpecies SpeciesB { get; set; } = Read<DragonSpecies>(record, 2);

    /// <summary>
    /// The amount isn't among the values, so the text gets only the two species; Describe still
    /// looks at Amount to choose the text for a single time.
    /// </summary>
    public override string GetLocalizedDescription() => Describe(LocalizationUtils.GetDragonSpecies(SpeciesA), LocalizationUtils.GetDragonSpecies(SpeciesB));
}

/// <summary>Hatch eggs.</summary>
public sealed class DragonHatchMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Hatch dragons of one colour.</summary>
public sealed class DragonHatchColorMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    public TileColor Color { get; set; } = Read<TileColor>(record, 1);

    public override string GetLocalizedDescription() => Describe(Amount, TextOf(Color));
}

/// <summary>Collect what a building produces.</summary>
public sealed class EarnResourcesHomeMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    public ResourceType Resource { get; set; } = Read<ResourceType>(record, 1);

    /// <summary>
    /// Coins name the Meadery and fish the Fishery, as the third value. Any other resource asks for
    /// the word of BuildingType.Invalid, "mission_building_invalid".
    /// </summary>
    public override string GetLocalizedDescription() => Describe(Amount, TextOf(Resource), TextOf(Resource switch
    {
        ResourceType.Coin => BuildingType.Meadery,
        ResourceType.Fish => BuildingType.Fishery,
        _ => BuildingType.Invalid,
    }));
}

/// <summary>Draw with tokens.</summary>
public sealed class SpendTokenMissionData(ServerMissionData record) : GameMissionDataBase(record);

/// <summary>Claim other missions.</summary>
public sealed class CompleteMissionMissionData(ServerMissionData record) : GameMissionDataBase(record)
{
    /// <summary>
    /// The word comes from a fixed key, as there is no BattleType to pass to TextOf here.
    /// </summary>
    public override string GetLocalizedDescription() => Describe(Amount, Localization.Get("mission_gamemode_missions"));
}
