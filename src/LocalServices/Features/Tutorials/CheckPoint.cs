using System.Text.Json;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>What a player had when a check point of a tutorial was shown: all that the following steps change and count on.</summary>
/// <param name="Order">Of the first tutorial's battles and gifts, which have changed places since its first players.</param>
/// <param name="OwnedKinds">The dragons in the book. Old check points don't know them.</param>
public sealed record CheckPoint(
    string TutorialId,
    string StepId,
    Dictionary<ResourceType, int> Resources,
    List<PlayerDragonData> Dragons,
    List<PlayerTeamData> Teams,
    ExplorationState Exploration,
    List<PlayerBreedSpotData> BreedSpots,
    Dictionary<string, UnbornDragon> Unborn,
    HatcheryStateData Hatchery,
    BuildingsStateData Buildings,
    List<ResourceBuildingServerData>? Generators = null,
    int Order = 0,
    List<string>? OwnedKinds = null)
{
    public const int CurrentOrder = 1;

    public static CheckPoint Of(Player player, TutorialState at) => new CheckPoint(
        at.TutorialId,
        at.CurrentStepId,
        player.Game.Resources.ToDictionary(resource => resource.Type, resource => resource.Amount),
        player.Game.Dragons,
        player.Game.TeamState.Teams,
        player.State.Exploration,
        player.Game.Breeding.BreedSpots,
        player.State.Unborn,
        player.Game.Hatchery,
        player.Game.BuildingState,
        player.Game.Generators,
        CurrentOrder,
        player.Game.OwnedDragons).Copy();

    /// <summary>What was paid for stays, also when it arrives in the middle of a lesson. What had no room waits in the mailbox, which no lesson takes back.</summary>
    public void Add(RewardPayload bought)
    {
        foreach (var (resource, amount) in bought.RawResourcesGiven)
        {
            Resources[(ResourceType)resource] = Resources.GetValueOrDefault((ResourceType)resource) + amount - bought.RawResourceOverflow.GetValueOrDefault(resource);
        }

        Dragons.AddRange(bought.PlayerDragonsGiven);
    }

    /// <summary>What was bought for it stays, too.</summary>
    public void Pay(ResourceType resource, int cost) => Resources[resource] = Math.Max(Resources.GetValueOrDefault(resource) - cost, 0);

    /// <summary>Energy that has grown meanwhile stays. So does what the arena has brought and taken: others attack while the player is away.</summary>
    public void Restore(Player player)
    {
        var (then, game) = (Copy(), player.Game);
        foreach (var resource in game.Resources.Select(static resource => resource.Type).Where(static type => type is not (ResourceType.Trophy or ResourceType.Medal or ResourceType.ArenaReroll)).ToList())
        {
            var grows = player.Content.Options.EnergyConfig?.EnergyConfigForType?.ContainsKey(resource) == true;
            player.Wallet[resource] = Math.Max(Resources.GetValueOrDefault(resource), grows ? player.Wallet[resource] : 0);
        }

        game.Dragons = then.Dragons;

        // A dragon that is taken back is new again when it comes again.
        game.OwnedDragons = then.OwnedKinds?.Union(then.Dragons.Select(static dragon => dragon.Id)).ToList() ?? game.OwnedDragons;
        game.TeamState.Teams = then.Teams;
        game.Breeding.BreedSpots = then.BreedSpots;
        game.Hatchery = then.Hatchery;
        game.BuildingState = then.Buildings;

        // An upgrade that has ended since ends once more, and stops its building for as long again. Old check points don't know them.
        game.Generators = then.Generators ?? game.Generators;
        player.State.Exploration = then.Exploration;
        player.State.Unborn = then.Unborn;
        player.State.Battle = null;
    }

    private CheckPoint Copy() => JsonSerializer.Deserialize<CheckPoint>(JsonSerializer.SerializeToUtf8Bytes(this))!;
}
