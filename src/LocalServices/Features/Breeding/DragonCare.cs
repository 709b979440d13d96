using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>How a dragon grows: others are released for its experience, experience becomes levels, and training brings the next tier.</summary>
public sealed class DragonCare(Player player)
{
    private const string LevelExperience = "player experience for a level";
    private const string TrainingExperience = "player experience for training";

    public List<PlayerTeamData.Member>? Defenders => player.Game.ArenaPrivateData?.DefensiveTeam;

    private int HighestRank => player.Content.Options.NurturingConfig?.AbilityRankMax ?? 0;

    /// <summary>A baby has its ability only from its first training on.</summary>
    public static PlayerDragonData MakeBaby(PlayerDragonData dragon)
    {
        (dragon.Tier, dragon.AbilityRank) = (0, 0);
        return dragon;
    }

    /// <returns>Whether the pupil's ability has risen.</returns>
    public bool Release(PlayerDragonData pupil, List<PlayerDragonData> released)
    {
        var kind = player.KindOf(pupil);
        CheckPupil(pupil, kind);
        CheckReleased(released, pupil, kind);
        var fish = kind.GetFishCostToRelease(Math.Min(pupil.Level, kind.MaxLevel)) * released.Count;
        player.Wallet.Spend(ResourceType.Fish, fish, ErrorType.NurturingReleaseNotEnoughFish);
        var gain = ReleaseYield.Of(player.Content, kind, released);
        SendAway(released);
        pupil.ExpPoints += LevelWalk.Of(player.Content, kind, pupil, 0).IsAtLimit ? 0 : gain.Experience;
        var rises = pupil.AbilityRank < HighestRank && player.Random.NextDouble() < gain.Chance;
        pupil.AbilityRank += rises ? 1 : 0;
        return rises;
    }

    /// <summary>Takes all levels that the experience is good for.</summary>
    public void LevelUp(PlayerDragonData dragon)
    {
        var walk = LevelWalk.Of(player.Content, player.KindOf(dragon), dragon, dragon.ExpPoints);
        var levels = walk.Level - dragon.Level;
        if (levels <= 0)
        {
            throw new CommandException("The dragon has earned no level.", walk.IsAtLimit ? ErrorType.NurturingLevelUpMaxLevelReached : ErrorType.NurturingLevelUpRequirementCurve);
        }

        (dragon.Level, dragon.ExpPoints) = (walk.Level, walk.Rest);
        GiveExperience(LevelExperience, dragon.Tier, levels);
        player.Missions.Count(MissionType.DragonLevelUp, levels);
    }

    /// <summary>
    /// The game takes the levels that a release has earned by a command of its own. One that ended in between never sent that. A dragon that
    /// the content no longer has is left as it is.
    /// </summary>
    public void CatchUp() => player.Game.Dragons
        .FindAll(dragon => dragon.ExpPoints > 0 && player.Content.Dragons.GetDragonById(dragon.Id) is { } kind
            && LevelWalk.Of(player.Content, kind, dragon, dragon.ExpPoints).Level > dragon.Level)
        .ForEach(LevelUp);

    /// <returns>Whether copies were given up for it.</returns>
    public bool Train(PlayerDragonData dragon)
    {
        var (kind, tier) = (player.KindOf(dragon), dragon.Tier + 1);
        if (tier > kind.MaxTier || !kind.Species.CanBeTrained())
        {
            throw new CommandException("There is nothing left to teach.", ErrorType.NurturingRankUpMaxTierReached);
        }

        if (dragon.Tier > 0 && dragon.Level < player.Content.GetTrainLevel(tier))
        {
            throw new CommandException("The dragon has not reached the level for its training.", ErrorType.NurturingRankUpRequirementNotMet);
        }

        foreach (var (resource, amount) in kind.GetResourceTrainingRequirement(tier))
        {
            player.Wallet.Spend(resource, amount, ErrorType.NurturingRankUpNotEnoughResources);
        }

        var needed = kind.GetDragonCopyTrainingRequirement(tier);
        var copies = TrainingCopies.Choose(dragon, needed, player.Game.Dragons, player.Game.TeamState.Teams, Defenders ?? []);
        if (copies.Count < needed)
        {
            throw new CommandException($"The training takes {needed} more of this kind that aren't breeding.", ErrorType.NurturingRankUpRequirementNotMet);
        }

        SendAway(copies);
        dragon.Tier = tier;
        dragon.Level = tier == 1 ? 1 : dragon.Level + 1;
        dragon.ExpPoints = 0;
        dragon.AbilityRank = Math.Min(dragon.AbilityRank + 1, HighestRank);
        GiveExperience(TrainingExperience, tier, 1);
        player.Missions.Count(MissionType.DragonTrain);
        player.Lessons.SecureTraining(dragon);
        return needed > 0;
    }

    /// <summary>A dragon may have been released since it was petted.</summary>
    public void Pet(List<string> uids) => player.Missions.Count(MissionType.DragonPet, player.Game.Dragons.Count(dragon => uids.Contains(dragon.Uid)));

    private static CommandException Refuse(string why) => new(why, ErrorType.NurturingReleaseDragonUnknown);

    private void CheckPupil(PlayerDragonData pupil, DragonData kind)
    {
        if (!kind.Species.CanBeTrained() || pupil.Tier < 1 || (pupil.Level >= kind.MaxLevel && pupil.AbilityRank >= HighestRank))
        {
            throw new CommandException("This dragon can't learn from others.", ErrorType.NurturingReleaseMaxLevelReached);
        }
    }

    private void CheckReleased(List<PlayerDragonData> released, PlayerDragonData pupil, DragonData kind)
    {
        var most = player.Content.Options.NurturingConfig?.ReleasingDragonsMaxCount ?? 0;
        if (released.Count < 1 || released.Count > most || released.Contains(pupil) || released.Distinct().Count() < released.Count)
        {
            throw Refuse($"Between 1 and {most} other dragons are released, each of them once.");
        }

        var dragons = released.FindAll(IsDragon);
        if (dragons.Exists(dragon => player.KindOf(dragon).MaxTier > kind.MaxTier))
        {
            throw Refuse("No dragon is released for a more common one.");
        }

        if (dragons.Count > 0 && !player.Lessons.IsIn(Lessons.Basic) && player.Game.Dragons.Count(IsDragon) - dragons.Count < ReleaseYield.DragonsToKeep)
        {
            throw Refuse("Too few dragons would be left.");
        }

        if (released.Exists(dragon => !string.IsNullOrEmpty(dragon.BreedSpot)))
        {
            throw new CommandException("A dragon that is breeding stays.", ErrorType.NurturingReleaseDragonBreeding);
        }
    }

    private bool IsDragon(PlayerDragonData dragon) => player.KindOf(dragon).Species.CanBeTrained();

    /// <summary>The teams lose them at once, so that none names a dragon that is gone if the game never gets to save them.</summary>
    private void SendAway(List<PlayerDragonData> dragons)
    {
        bool IsGone(PlayerTeamData.Member member) => dragons.Exists(dragon => dragon.Uid == member.Uid);

        if (Defenders is { Count: > 0 } defenders && defenders.TrueForAll(IsGone))
        {
            throw Refuse("One dragon has to stay and defend.");
        }

        Defenders?.RemoveAll(IsGone);
        player.Game.TeamState.Teams.ForEach(team => team.Dragons.RemoveAll(IsGone));
        player.Game.Dragons.RemoveAll(dragons.Contains);
    }

    /// <summary>None in the first tutorial, in which the game would not hear of the tutorial that a new level starts.</summary>
    private void GiveExperience(string curve, int tier, int times) =>
        player.Wallet[ResourceType.Xp] += player.Lessons.IsIn(Lessons.Basic) ? 0 : player.Content.Curves.GetIntCurveById(curve).Nearest(tier - 1) * times;
}
