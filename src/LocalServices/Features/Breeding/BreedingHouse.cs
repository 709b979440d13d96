using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>The child that a pair is having, which the player doesn't know yet.</summary>
/// <param name="IsRarest">Whether the pair could not have had a rarer one.</param>
public sealed record UnbornDragon(string Kind, bool IsRarest);

/// <summary>
/// Breeding. The child is drawn when the pair begins, by the odds that the player sees then. Each child adds a step to the boost,
/// until one has the highest rarity that its parents could have or the player stays away for too long.
/// </summary>
public sealed class BreedingHouse(Player player)
{
    public PlayerBreedingData State => player.Game.Breeding;

    private BreedingConfig Options => player.Content.Options.BreedingConfig ?? new BreedingConfig();

    /// <summary>Gives a village that has none its place for breeding.</summary>
    public void Furnish()
    {
        if (State.BreedSpots.Count == 0)
        {
            State.BreedSpots.Add(new PlayerBreedSpotData { Id = BreedingPair.SpotId });
        }
    }

    public PlayerBreedSpotData FindSpot(string spotId)
    {
        Furnish();
        return State.BreedSpots.Find(spot => spot.Id == spotId) ?? throw Refuse($"There is no breeding spot \"{spotId}\".");
    }

    public void Start(string spotId, PlayerDragonData first, PlayerDragonData second)
    {
        var (spot, breedery) = (FindSpot(spotId), FindBreedery());
        if (spot.IsStarted || first == second)
        {
            throw Refuse("Breeding takes a free spot and two dragons.");
        }

        var pair = BreedingPair.Of(player.Content, Admit(first, breedery), Admit(second, breedery))
            ?? throw Refuse($"{first.Id} and {second.Id} don't breed with each other.");
        pair = player.Lessons.IsIn(Lessons.Breeding) ? pair.AsFirst : pair;
        player.Wallet.Spend(ResourceType.Fish, pair.Cost, ErrorType.BreedingStartNotEnoughFish);
        if (player.Now > State.BreedingBoostTimestamp + (long)TimeSpan.FromHours(Options.BreedBoostMaxHours).TotalMilliseconds)
        {
            (State.BreedingBoostIncrement, State.BreedingBoostTimestamp) = (0, 0);
        }

        var child = Draw(pair);
        player.State.Unborn[spotId] = new UnbornDragon(child.Id!, child.Rarity == pair.HighestRarity);
        (first.BreedSpot, second.BreedSpot) = (spotId, spotId);
        (spot.CurrentDragonAId, spot.CurrentDragonBId) = (spot.LastDragonAId, spot.LastDragonBId) = (first.Uid, second.Uid);
        (spot.BreedStartTime, spot.ExpectedEndTime) = (player.Now, player.Now + (long)(pair.GetSeconds(breedery) * 1000));
    }

    public PlayerDragonData Collect(string spotId) => FindBusySpot(spotId) is var spot && spot.ExpectedEndTime <= player.LatestNow
        ? Finish(spot)
        : throw new CommandException("The egg isn't ready yet.", ErrorType.BreedingNoActiveBreeding);

    public PlayerDragonData SpeedUp(string spotId)
    {
        var spot = FindBusySpot(spotId);
        player.PayForHaste(player.Lessons.IsIn(Lessons.Breeding) ? player.Now : spot.ExpectedEndTime, ErrorType.ShopNotEnoughRunes);
        var child = Finish(spot);
        player.Lessons.Secure(Lessons.Breeding);
        return child;
    }

    /// <summary>As if the pair had begun earlier, so that its bar tells how much is done.</summary>
    public PlayerBreedSpotData Shorten(string spotId, long milliseconds)
    {
        var spot = FindBusySpot(spotId);
        spot.BreedStartTime -= milliseconds;
        spot.ExpectedEndTime -= milliseconds;
        return spot;
    }

    /// <summary>The game can't show a pair of which the content has lost one. Its child comes home without being fetched, so that the house is free again.</summary>
    public void Repair()
    {
        foreach (var spot in State.BreedSpots.Where(spot => spot.IsStarted && ParentsAt(spot).Count(parent => IsKnown(parent.Id)) < 2))
        {
            Finish(spot);
        }
    }

    /// <summary>The player has been told of one of the two ways to lose the boost.</summary>
    public void See(bool timer)
    {
        State.BreedBoostFirstTimeOverSeen |= timer;
        State.BreedBoostFirstHighestRaritySeen |= !timer;
    }

    private static CommandException Refuse(string why) => new(why, CommandException.ServerError);

    private DragonData Draw(BreedingPair pair)
    {
        var live = player.Content.Calendar.Running(player.Now, "BreedingEventV2").FirstOrDefault();
        var luck = new BreedingLuck(((int?)live?.Data["crossbreedbonus"] ?? 0) / 10_000f, (float)Options.BreedBoostIncrement * State.BreedingBoostIncrement);
        var chances = new FinalBreedingWeights(pair.Weights, pair.HasTwoSpecies, luck).FinalWeights;
        return player.Random.WeightedRandom(pair.Children.ToDictionary(child => child.Kind, child => chances[child.Type][child.Kind.Rarity]));
    }

    private PlayerDragonData Finish(PlayerBreedSpotData spot)
    {
        var parents = ParentsAt(spot);
        parents.ForEach(parent => parent.BreedSpot = null);
        spot.CurrentDragonAId = null;
        spot.CurrentDragonBId = null;
        spot.BreedStartTime = 0;
        spot.ExpectedEndTime = 0;
        player.State.Unborn.Remove(spot.Id, out var child);
        (State.BreedingBoostIncrement, State.BreedingBoostTimestamp) = child!.IsRarest
            ? (0, 0)
            : (Math.Min(State.BreedingBoostIncrement + 1, BreedingPair.MaxBoost), player.Now);

        var species = parents.Select(parent => player.Content.Dragons.GetDragonById(parent.Id)?.Species.ToString()).Order().ToList();
        player.Missions.Count(MissionType.DragonBreed);
        player.Missions.Count(MissionType.DragonBreedTwo, isMeant: variables => variables.Order().SequenceEqual(species));

        // One that the content has lost since it was drawn takes after a parent.
        var kind = parents.Select(static parent => parent.Id).Prepend(child.Kind).FirstOrDefault(IsKnown, child.Kind);
        return DragonCare.MakeBaby(player.Rewards.GiveDragon(kind));
    }

    private List<PlayerDragonData> ParentsAt(PlayerBreedSpotData spot) => player.Game.Dragons.FindAll(dragon => dragon.BreedSpot == spot.Id);

    private bool IsKnown(string kind) => player.Content.Dragons.GetDragonById(kind) != null;

    private DragonData Admit(PlayerDragonData parent, Breedery breedery) =>
        player.KindOf(parent) is var kind && parent.Tier >= Options.MinBreedTier && kind.Rarity <= breedery.BestBreedLevel && string.IsNullOrEmpty(parent.BreedSpot)
            ? kind
            : throw Refuse($"{parent.Id} is too young, too rare for this breedery, or busy.");

    private Breedery FindBreedery()
    {
        var level = player.Village.Buildings.BuildingsLevels.GetValueOrDefault(BuildingType.Breedery);
        return player.Content.Buildings.Get<BreederyBuildingData>(BuildingType.Breedery, level)?.Breedery is { } breedery && !player.Village.IsUpgrading(BuildingType.Breedery)
            ? breedery
            : throw Refuse("The breedery is closed.");
    }

    private PlayerBreedSpotData FindBusySpot(string spotId) => FindSpot(spotId) is { IsStarted: true } spot
        ? spot
        : throw new CommandException("No dragons are breeding.", ErrorType.BreedingNoActiveBreeding);
}
