using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Everything in the game that belongs to the player, as the server has told it last.</summary>
public sealed partial class PlayerModel : IModel
{
    public const int NumberOfTeams = 5;
    public const int NumberDragonsInTeam = PlayerTeamData.TeamSize;

    public PlayerModel()
    {
        Dragons = new DragonsAccessor(this);
        BuildingsState = new BuildingsStateData();
    }

    /// <summary>What is new about a dragon's card.</summary>
    public enum DragonCardState
    {
        New = 0,
        Trainable = 1,
    }

    /// <summary>By their ids.</summary>
    public Dictionary<string, PlayerBreedSpotData> BreedSpots { get; } = [];

    /// <summary>By their uids.</summary>
    public Dictionary<string, PlayerEggData> Eggs { get; } = [];

    public Dictionary<string, List<DragonCardState>> DragonCardsStates { get; } = [];

    /// <summary>None before the first full state, and for a player who never had to do with guilds.</summary>
    public PlayerGuildData? GuildData { get; set; }

    /// <summary>None before the first full state.</summary>
    public SubscriptionData? SubscriptionData { get; set; }

    /// <summary>The bundle with the look that the village has for a season; none for its own.</summary>
    public string? ThruskSkinBundle { get; set; }

    public string? NurturingSkinBundle { get; set; }

    /// <summary>Forgets what belongs to the account. The next full state replaces the rest.</summary>
    public void Clear()
    {
        ClearDragons();
        BreedSpots.Clear();
        Eggs.Clear();
        Hatchery.Slots.Clear();
        ClearResources();
        ClearTeam();
        Buildings.Clear();
    }
}
