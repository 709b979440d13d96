/*
 * Works out the computer's players from one seed in the world file, and builds an account for one
 * on demand. The list is made once and shared by all worlds; a neighbour's id is FirstId plus his
 * place in it, so lookups are plain index arithmetic. Accounts start like a new player's, then get
 * experience, a roster, perhaps a membership, and lastly what the shares add. Chance comes from
 * seeded dice, so the order of draws is part of the result.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.LocalServices.Accounts;
using Ombrel.Match3Engine.Extensions;

namespace Kelvar.LocalServices.Features;

/// <summary>What a feature adds to each neighbour's game, such as trophies. The services find each such class.</summary>
public interface INeighbourShare
{
    /// <summary>Has to give the same at every call, so it takes its chance from the neighbour's dice.</summary>
    void Apply(Neighbour neighbour, Player player);
}

/// <summary>
/// The players whom the computer runs. Each has an account like anybody's, which is worked out whenever it is looked at, and
/// only kept from the moment in which something changes it.
/// </summary>
public sealed class Neighbourhood(ServiceWorld world)
{
    /// <summary>Far above those of real players.</summary>
    public const long FirstId = 1_000_001;

    /// <summary>
    /// Exclusive, so tags run from 0000 to 9999 and fit the four digits of D4.
    /// </summary>
    private const int TagLimit = 10000;

    private static readonly Lazy<Description> Described = new(() => WorldFile.Read<Description>());
    private static readonly Lazy<Neighbour[]> Everybody = new(() => [.. MakeEverybody(Described.Value)]);
    private static readonly INeighbourShare[] Shares = Discovery.MakeAll<INeighbourShare>();

    /// <summary>The strongest first.</summary>
    public IReadOnlyList<Neighbour> All => Everybody.Value;

    /// <summary>
    /// Also true of ids past the last neighbour; Find checks that end and gives null there.
    /// </summary>
    public static bool IsNeighbour(long accountId) => accountId >= FirstId;

    /// <summary>None for a real player.</summary>
    public Neighbour? Find(long accountId) => IsNeighbour(accountId) && accountId - FirstId < All.Count ? All[(int)(accountId - FirstId)] : null;

    /// <summary>Whether anybody is in the game, neighbour or not.</summary>
    public bool IsOnline(long accountId) => Find(accountId)?.IsOnline(world.Now) ?? world.Online.Has(accountId);

    /// <summary>The runtime's own hash codes differ from start to start, so this mixes by itself.</summary>
    internal static Random Dice(int seed, string purpose, long number)
    {
        const ulong Spread = 0x9E3779B97F4A7C15;
        // The pattern only names the product so that it can be used twice. It matches every value,
        // so the 0 is never the result.
        static ulong Mix(ulong hash, ulong value) => ((hash ^ value) * Spread) is var mixed ? mixed ^ (mixed >> 29) : 0;
        var hash = Mix(Mix(purpose.Aggregate((ulong)seed, static (sum, letter) => Mix(sum, letter)), (ulong)number), Spread);
        // Shifting by 33 leaves 31 bits, which fit an int without turning negative.
        return new Random((int)(hash >> 33));
    }

    internal Account? MakeAccount(long accountId) => Find(accountId) is { } neighbour ? world.AsAWhole(() => MakeAccount(neighbour)) : null;

    /// <summary>
    /// One dice serves everybody in turn, so adding, removing or moving a draw changes the
    /// neighbours that come after it, seeds included.
    /// </summary>
    private static IEnumerable<Neighbour> MakeEverybody(Description described)
    {
        var dice = new Random(described.Seed);
        // Except also drops repeated coinages, so a coined name appears once and never equals a
        // listed one.
        var coined = (from first in described.FirstHalves from second in described.SecondHalves select first + second).Except(described.Names).ToArray();
        dice.Shuffle(coined);
        // Listed names come first, and coined ones only fill up to Count. The second shuffle then
        // spreads both over the places.
        var aliases = described.Names.Concat(coined).Take(described.Count).ToArray();
        dice.Shuffle(aliases);
        // Strength averages one half, so doubling it keeps the VIP share about as described: with
        // 0.1, the strongest has a chance of 0.2 and the weakest none.
        return aliases.Select((alias, place) =>
        {
            // With five aliases, places 0 to 4 get 1, 0.75, 0.5, 0.25 and 0.
            var strength = 1 - (place / (aliases.Length - 1.0));
            return new Neighbour
            {
                Id = FirstId + place,
                Place = place,
                Strength = strength,
                Seed = dice.Next(),
                GamerId = string.Create(CultureInfo.InvariantCulture, $"{alias}#{dice.Next(TagLimit):D4}"),
                IconId = dice.Next(described.Icons) + 1,
                Level = described.PlayerLevels.At(strength),
                IsVip = dice.NextDouble() < described.VipShare * 2 * strength,
                Zeal = 0.5 + dice.NextDouble(),
                UsualArrival = dice.NextInt64(TimeSpan.MillisecondsPerDay),
                VisitLength = described.MinutesOnline.At(dice.NextDouble()) * TimeSpan.MillisecondsPerMinute,
            };
        });
    }

    /// <summary>The stronger a neighbour, the rarer and the older the dragons. The strongest five are the first team.</summary>
    private static void GiveRoster(Neighbour neighbour, Player player)
    {
        var (dice, described, game) = (neighbour.Dice("roster"), Described.Value, player.Game);
        var wantedLevel = described.DragonLevels.At(neighbour.Strength);
        // The lowest misfit wins. For a wanted level of 20 the ideal maximum is 26, so a kind with
        // 30 is 4 off, which becomes 1.2 to 5.2, plus 0 to 19 by chance. The query runs in the
        // loop below, and sorting makes it draw for all kinds before the first level is drawn; a
        // second pass would draw anew.
        var kinds = player.Content.Dragons.AllDragons
            .Where(kind => kind.Species.CanBeTrained() && kind.InRelease && (neighbour.IsVip || !kind.IsVip))
            .Select(kind => (Kind: kind, Misfit: Math.Abs(kind.MaxLevel - (wantedLevel * 1.3)) * (0.3 + dice.NextDouble()) + dice.Next(wantedLevel)))
            .OrderBy(choice => choice.Misfit)
            .Take(described.Dragons);
        // Removes the dragons that the common beginning gave.
        game.Dragons.Clear();
        game.OwnedDragons.Clear();
        foreach (var (kind, _) in kinds)
        {
            // From 0.8 to 1.1 of the wanted level, cut to a whole number: 16 to 21 for 20, unless
            // the kind's maximum is lower.
            var level = Math.Clamp((int)(wantedLevel * (0.8 + (0.3 * dice.NextDouble()))), 1, kind.MaxLevel);
            // The Uid set next is built from both ids, so it stays the same each time the account
            // is worked out.
            var dragon = player.Rewards.GiveDragon(kind.Id!, level, player.Content.GetTierForLevel(kind, level));
            (dragon.Uid, dragon.AbilityRank) = ($"{neighbour.Id}-{kind.Id}", described.AbilityRanks.At(neighbour.Strength));
        }

        // Needs the ability ranks set above, as they count towards the power. The teams are then
        // cut from this order and replace the one formed at the beginning, whose dragons are gone.
        game.Dragons = [.. game.Dragons.OrderByDescending(dragon => player.Content.Dragons.GetDragonById(dragon.Id)!.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank))];
        game.TeamState.Teams =
        [
            .. from team in game.Dragons.Chunk(PlayerTeamData.TeamSize)
               select new PlayerTeamData { Dragons = [.. team.Select((dragon, place) => new PlayerTeamData.Member { Uid = dragon.Uid, Position = place })] },
        ];
    }

    private Account MakeAccount(Neighbour neighbour)
    {
        var account = new Account { Id = neighbour.Id, Credentials = [], GamerId = neighbour.GamerId, GamerIconId = neighbour.IconId, ProgressionLevel = neighbour.Level };
        var player = NewPlayers.Begin(account, world, neighbour.Dice("beginning"));
        // Has to follow Begin, which sets the experience to 0. The upper bound is exclusive, so
        // the level worked out from it stays the neighbour's own.
        player.Wallet[ResourceType.Xp] = neighbour.Dice("experience")
            .Next(player.Content.Curves.GetXpForPlayerLevel(neighbour.Level), player.Content.Curves.GetXpForPlayerLevel(neighbour.Level + 1));
        GiveRoster(neighbour, player);
        if (neighbour.IsVip)
        {
            player.Game.SubscriptionData = new SubscriptionData { State = 1, VipVisible = true, SubscriptionLevel = 1, ExpirationTimestamp = long.MaxValue };
        }

        // Last, so that a share finds the roster and membership in place.
        Array.ForEach(Shares, share => share.Apply(neighbour, player));
        return account;
    }

    internal sealed class Description
    {
        public int Seed { get; set; }
        [Positive] public int Count { get; set; }
        [Positive] public int Icons { get; set; }
        [Positive] public int Dragons { get; set; }
        public double VipShare { get; set; }
        [Positive, Graded] public Scale PlayerLevels { get; set; } = [];
        [Positive, Graded] public Scale DragonLevels { get; set; } = [];
        [Positive] public Scale AbilityRanks { get; set; } = [];
        [Positive] public Scale MinutesOnline { get; set; } = [];
        public List<string> Names { get; set; } = [];
        public List<string> FirstHalves { get; set; } = [];
        public List<string> SecondHalves { get; set; } = [];
    }

    /// <summary>Values at even steps from 0 to 1.</summary>
    internal sealed class Scale : List<int>
    {
        /// <summary>
        /// Takes a share from 0 to 1 and needs at least one value. In a scale of 10, 20, 40, a
        /// share of 0.75 falls at place 1.5, halfway from 20 to 40, and gives 30. A share of 1
        /// lands exactly on the last value.
        /// </summary>
        public int At(double share)
        {
            var place = share * (Count - 1);
            return (int)Math.Round(double.Lerp(this[(int)place], this[(int)Math.Ceiling(place)], place % 1));
        }
    }
}
