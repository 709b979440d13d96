/*
 * Decides whether a team meets the extra goal of a quest battle. HasCompletedChallenge looks the
 * goal up, settles a wish for one particular dragon by its id, and otherwise lets GetQualification
 * turn the goal into a test that is counted over the team. A goal that is unknown, not of the
 * Bring type or without a usable test counts as not met.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>The extra goals of quest battles.</content>
public sealed partial class TieredQuestsModel
{
    /// <summary>Whether the team brings what a challenge asks for. Dragons that the content doesn't know don't count.</summary>
    public bool HasCompletedChallenge(string challengeId, IEnumerable<PlayerDragonData> dragonList)
    {
        if (TieredQuestsDatabase.Get().GetChallengeDataById(challengeId) is not { ChallengeType: ChallengeType.Bring } challenge)
        {
            return false;
        }

        var kinds = dragonList.Select(dragon => dragon.Data).OfType<DragonData>().ToList();
        if (challenge.ChallengeArgumentType == ChallengeArgumentType.Dragon)
        {
            return kinds.Exists(kind => kind.Id == challenge.ArgumentParameter);
        }

        // An amount of 0 forbids the kind, so a team without a match passes, even an empty one; a
        // negative amount never passes. With an amount of 2, one match fails and three pass.
        return GetQualification(challenge) is { } qualifies
            && (challenge.Amount > 0 ? kinds.Count(qualifies) >= challenge.Amount : challenge.Amount == 0 && !kinds.Any(qualifies));
    }

    /// <summary>None when the challenge names something that doesn't exist.</summary>
    private static Func<DragonData, bool>? GetQualification(ChallengeData challenge)
    {
        var wanted = challenge.ArgumentParameter ?? "";
        switch (challenge.ChallengeArgumentType)
        {
            case ChallengeArgumentType.Crossbreed:
                return kind => kind.Species.IsCrossSpecies();
            case ChallengeArgumentType.Unique:
                return kind => kind.IsUnique;
            // A name that the lookup turns into Invalid fails the guard and ends in the default,
            // so the goal isn't met even with an amount of 0.
            case ChallengeArgumentType.Color when DragonUtils.GetDragonClassForColorString(wanted) is var color and not DragonClass.Invalid:
                return kind => kind.ClassType == color;
            case ChallengeArgumentType.Species when EnumExtensions.GetSpeciesFromCode(wanted) is var species and not DragonSpecies.Invalid:
                return kind => kind.Species == species;
            case ChallengeArgumentType.Rarity when DragonUtils.GetDragonRarityFromString(wanted) is var rarity and not DragonRarity.Invalid:
                return kind => kind.Rarity == rarity;
            default:
                return null;
        }
    }
}
