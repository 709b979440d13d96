/*
 * Carries out cheat commands that change a player's dragons, trust, eggs and breeding boost.
 * Dragons enter the roster through Give, which checks the wanted values against the content before
 * it grants anything. The commands that take dragons away change the roster first and call TidyUp
 * afterwards, because teams, the arena defence and breeding spots refer to dragons by uid. The
 * answers carry the player's state as it stands after the change.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Changes the roster so that nothing is left that names a dragon which is gone.</summary>
internal static class RosterCheats
{
    /// <summary>
    /// Turns an unknown id into a refused command, so callers can go on with a kind that exists.
    /// </summary>
    public static DragonData FindKind(Player player, string? id) =>
        player.Content.Dragons.GetDragonById(id) ?? throw new CommandException($"There is no dragon \"{id}\".", CommandException.ServerError);

    /// <summary>
    /// Checks first and grants second, so refused values add no dragon.
    /// </summary>
    public static PlayerDragonData Give(Player player, string id, int level, int tier, int abilityRank)
    {
        var kind = FindKind(player, id);
        // The limits never fall below level 1 and tier 1: a kind whose MaxLevel and MaxTier are 0
        // still allows level 1 and the tiers 0 and 1. Without a NurturingConfig the comparison
        // with null is false, so every ability rank is refused.
        CheatGate.Require(
            level >= 1 && level <= Math.Max(kind.MaxLevel, 1) && tier >= 0 && tier <= Math.Max(kind.MaxTier, 1)
                && abilityRank >= 1 && abilityRank <= player.Content.Options.NurturingConfig?.AbilityRankMax,
            $"No {id} has the level {level}, the tier {tier} and the ability rank {abilityRank}.");
        var dragon = player.Rewards.GiveDragon(id, level, tier);
        dragon.AbilityRank = abilityRank;
        return dragon;
    }

    /// <summary>Takes lost dragons out of teams and breeding spots. A player who has no team left gets one of his first dragons.</summary>
    public static void TidyUp(Player player)
    {
        var game = player.Game;
        // The roster must already be in its final form here, since all that follows is measured
        // against these uids.
        var owned = game.Dragons.Select(dragon => dragon.Uid).ToHashSet();
        game.TeamState.Teams.ForEach(team => team.Dragons.RemoveAll(member => !owned.Contains(member.Uid)));
        game.ArenaPrivateData?.DefensiveTeam.RemoveAll(member => !owned.Contains(member.Uid));
        // This also holds when there are no teams at all. One team with a dragon left is enough to
        // keep the list, empty teams included.
        if (game.TeamState.Teams.TrueForAll(team => team.Dragons.Count == 0))
        {
            game.TeamState.Teams.Clear();
            NewPlayers.FormTeam(player);
        }

        // A spot keeps its pair only if breeding has started and both dragons are still owned.
        // Otherwise a blank spot with the same id takes its place, so the number and order of
        // spots stay the same.
        game.Breeding.BreedSpots = game.Breeding.BreedSpots.ConvertAll(spot =>
            spot.IsStarted && owned.Contains(spot.CurrentDragonAId!) && owned.Contains(spot.CurrentDragonBId!) ? spot : new PlayerBreedSpotData { Id = spot.Id });
        // Each dragon's own link is worked out again from the spots, so it has to come after they
        // are replaced. A dragon in no spot gets null.
        foreach (var dragon in game.Dragons)
        {
            dragon.BreedSpot = game.Breeding.BreedSpots.Find(spot => spot.CurrentDragonAId == dragon.Uid || spot.CurrentDragonBId == dragon.Uid)?.Id;
        }
    }
}

internal sealed class CheatAddDragonHandler : PlayerCommandHandler<CheatAddDragonRequest, CheatAddDragonResponse>
{
    protected override CheatAddDragonResponse Handle(CheatAddDragonRequest request, Player player)
    {
        // A missing list gives nothing, and the answer is then the unchanged roster.
        request.Dragons?.ForEach(dragon => RosterCheats.Give(player, dragon.Id, dragon.Level, dragon.Tier, dragon.AbilityRank));
        return new CheatAddDragonResponse { Dragons = player.Game.Dragons };
    }
}

internal sealed class CheatSetDragonsHandler : PlayerCommandHandler<CheatSetDragonsRequest, CheatSetDragonsResponse>
{
    protected override CheatSetDragonsResponse Handle(CheatSetDragonsRequest request, Player player)
    {
        var dragons = request.Dragons ?? [];
        // Checked before the roster is cleared, so an empty list or a repeated uid leaves the old
        // dragons in place.
        CheatGate.Require(dragons.Count > 0 && dragons.DistinctBy(dragon => dragon.Uid).Count() == dragons.Count, "A roster needs dragons, each with a uid of its own.");
        player.Game.Dragons.Clear();
        foreach (var wanted in dragons)
        {
            var dragon = RosterCheats.Give(player, wanted.Id, wanted.Level, wanted.Tier, wanted.AbilityRank);
            // The wanted uid replaces the one the new dragon came with. Teams and spots that name
            // it therefore survive TidyUp: if a team holds a and b and the new roster is a and c,
            // the team keeps a.
            dragon.Uid = wanted.Uid;
            dragon.ExpPoints = wanted.ExpPoints;
            dragon.IsLocked = wanted.IsLocked;
        }

        RosterCheats.TidyUp(player);
        return new CheatSetDragonsResponse { Dragons = player.Game.Dragons };
    }
}

/// <summary>The game cannot be played without a team, so the dragons of the first one stay.</summary>
internal sealed class CheatClearDragonsHandler : PlayerCommandHandler<CheatClearDragonsRequest, CheatClearDragonsResponse>
{
    protected override CheatClearDragonsResponse Handle(CheatClearDragonsRequest request, Player player)
    {
        var team = player.Game.TeamState.Teams.Find(team => team.Dragons.Count > 0);
        // With no filled team, team is null and the comparison with false fails, so no dragon is
        // removed.
        player.Game.Dragons.RemoveAll(dragon => team?.ContainsDragon(dragon.Uid) == false);
        RosterCheats.TidyUp(player);
        return new CheatClearDragonsResponse { Dragons = player.Game.Dragons, BreedSpots = player.Game.Breeding.BreedSpots };
    }
}

internal sealed class CheatGiveTrustHandler : PlayerCommandHandler<CheatGiveTrustRequest, CheatGiveTrustResponse>
{
    private const int MostTrust = 100_000;

    protected override CheatGiveTrustResponse Handle(CheatGiveTrustRequest request, Player player)
    {
        CheatGate.Require(request.Amount is > 0 and <= MostTrust, $"Trust is given in amounts from 1 to {MostTrust}.");
        // FindKind refuses an unknown dragon before any trust is given.
        var trust = new TrustPointsData { DragonId = RosterCheats.FindKind(player, request.DragonId).Id!, Points = request.Amount };
        player.Rewards.Give([new LootItem { TrustPoints = trust }]);
        return new CheatGiveTrustResponse { Dragons = player.Game.Dragons, Trust = player.Game.TrustPoints };
    }
}

/// <summary>The hatchery counts eggs and doesn't tell them apart, so it gets one more beside the record.</summary>
internal sealed class CheatAddEggHandler : PlayerCommandHandler<CheatAddEggRequest, CheatAddEggResponse>
{
    protected override CheatAddEggResponse Handle(CheatAddEggRequest request, Player player)
    {
        // TryParse also accepts numbers written as text, so IsDefined is needed to refuse one that
        // stands for no rarity. A missing rarity means Common, and case doesn't matter.
        CheatGate.Require(
            Enum.TryParse<EggRarity>(request.Rarity ?? nameof(EggRarity.Common), ignoreCase: true, out var rarity) && Enum.IsDefined(rarity),
            $"No egg has the rarity \"{request.Rarity}\".");
        // Species becomes an empty text when the egg's id matches no dragon.
        var egg = new PlayerEggData
        {
            Id = request.EggId,
            Uid = Guid.NewGuid().ToString(),
            Species = $"{player.Content.Dragons.GetDragonById(request.EggId)?.Species}",
            Rarity = rarity,
        };
        player.Game.Eggs.Add(egg);
        player.Wallet[ResourceType.Egg]++;
        return new CheatAddEggResponse { EggData = egg };
    }
}

internal sealed class CheatSetBreedingBoostHandler : PlayerCommandHandler<CheatSetBreedingBoostRequest, CheatSetBreedingBoostResponse>
{
    protected override CheatSetBreedingBoostResponse Handle(CheatSetBreedingBoostRequest request, Player player)
    {
        // Each call adds one step up to MaxBoost and renews the time, even when the boost is
        // already at its limit. A reset sets both to 0.
        var breeding = player.Game.Breeding;
        (breeding.BreedingBoostIncrement, breeding.BreedingBoostTimestamp) =
            request.ResetBreedingBoost ? (0, 0) : (Math.Min(breeding.BreedingBoostIncrement + 1, BreedingPair.MaxBoost), player.Now);
        return new CheatSetBreedingBoostResponse { BreedBoostIncrement = breeding.BreedingBoostIncrement, BreedBoostTimestamp = breeding.BreedingBoostTimestamp };
    }
}
