/*
 * Holds the sections that bring a new player to a described state: level, days, resources,
 * buildings and dragons. Each class passes its section's name to the base class, which casts the
 * value read from the file and calls the typed Apply. PreparedPlayer applies the sections in the
 * file's order to the same player, so a later one can overwrite an earlier one, as when
 * "resources" sets an energy that "level" has filled. Values that the content doesn't allow end in
 * an InvalidDataException.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The player's level, with all that it opens.</summary>
internal sealed class LevelShare() : PlayerShare<int>("level")
{
    protected override void Apply(int level, Player player)
    {
        var steps = player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!;
        // Each step leads from one level to the next, so a curve of 3 steps allows levels 1 to 4.
        if (level < 1 || level > steps.Count + 1)
        {
            throw new InvalidDataException($"Players have a level from 1 to {steps.Count + 1}, not {level}.");
        }

        // With steps of 100, 250 and 400, level 3 takes 100 + 250 = 350 experience, and level 1
        // takes none. This comes first because the level follows from the experience.
        player.Wallet[ResourceType.Xp] = steps.Take(level - 1).Sum();
        player.Energies.Fill(ResourceType.PuzzleEnergy);
        player.Village.OpenBuildings();
        // Runs after the opening, so that buildings opened just now aren't marked as new either.
        player.Village.Buildings.BuildingsLevelsEntryPoint.ForEach(building => building.NewUnlock = false);
    }
}

/// <summary>For how many days the player has been playing. He was asked for a rating early on.</summary>
internal sealed class DaysShare() : PlayerShare<int>("days")
{
    protected override void Apply(int days, Player player)
    {
        // Three days put the creation 259,200,000 milliseconds back. The constant is a long, so
        // the product doesn't overflow an int.
        var account = player.Game.AccountData;
        (account.CreationTime, account.RatedGame) = (player.Now - (days * TimeSpan.MillisecondsPerDay), true);
    }
}

internal sealed class ResourcesShare() : PlayerShare<Dictionary<ResourceType, int>>("resources")
{
    protected override void Apply(Dictionary<ResourceType, int> amounts, Player player)
    {
        foreach (var (resource, amount) in amounts)
        {
            // Replaces the amount instead of adding to it, and isn't held to the room in the
            // village.
            player.Wallet[resource] = amount;
        }
    }
}

internal sealed class BuildingsShare() : PlayerShare<Dictionary<BuildingType, int>>("buildings")
{
    protected override void Apply(Dictionary<BuildingType, int> levels, Player player)
    {
        foreach (var (building, level) in levels)
        {
            if (player.Content.Buildings.Get(building, level) is null)
            {
                throw new InvalidDataException($"The \"{building}\" has no level {level}.");
            }

            player.Village.SetLevel(building, level);
        }
    }
}

/// <summary>The whole roster, in place of the dragons that a new player gets. The first five that can fight are the team.</summary>
internal sealed class DragonsShare() : PlayerShare<List<DragonsShare.Dragon>>("dragons")
{
    protected override void Apply(List<Dragon> dragons, Player player)
    {
        player.Game.Dragons.Clear();
        // GiveDragon notes a double when a trainable kind is owned already, so without this a kind
        // from the first gift would count as one when the file lists it.
        player.Game.OwnedDragons.Clear();
        foreach (var dragon in dragons)
        {
            var kind = player.Content.Dragons.GetDragonById(dragon.Kind) ?? throw new InvalidDataException($"There is no dragon \"{dragon.Kind}\".");
            if (dragon.Level < 1 || dragon.Level > kind.MaxLevel)
            {
                throw new InvalidDataException($"\"{dragon.Kind}\" has a level from 1 to {kind.MaxLevel}, not {dragon.Level}.");
            }

            var tier = dragon.Tier ?? player.Content.GetTierForLevel(kind, dragon.Level);
            // GiveDragon starts each dragon at ability rank 1, so the rank is set on what it
            // returns.
            player.Rewards.GiveDragon(dragon.Kind, dragon.Level, tier).AbilityRank = dragon.Rank;
        }

        // The old teams name dragons by Uids that are no longer in the roster.
        player.Game.TeamState.Teams.Clear();
        NewPlayers.FormTeam(player);
    }

    public sealed class Dragon
    {
        [Refers(To.Dragon)] public string Kind { get; set; } = "";

        public int Level { get; set; } = 1;

        /// <summary>Without it the one that goes with the level.</summary>
        public int? Tier { get; set; }

        /// <summary>Of its ability.</summary>
        public int Rank { get; set; } = 1;
    }
}
