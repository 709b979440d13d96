using Kelvar.Data;

namespace Kelvar;

/// <summary>How far some experience takes a dragon. It stops where training is due or growing ends, and what is left over there is lost.</summary>
/// <param name="Rest">The experience towards the level after that.</param>
/// <param name="Lost">The experience that was left over at the limit.</param>
public readonly record struct LevelWalk(int Level, int Rest, bool IsAtLimit, int Lost = 0)
{
    public static LevelWalk Of(GameContent content, DragonData kind, IDragonProgress dragon, int experience)
    {
        var limit = dragon.Tier < kind.MaxTier ? Math.Min(content.GetTrainLevel(dragon.Tier + 1), kind.MaxLevel) : kind.MaxLevel;
        var level = Math.Min(dragon.Level, kind.MaxLevel);
        for (; level < limit && experience >= kind.GetXpRequirement(level); level++)
        {
            experience -= kind.GetXpRequirement(level);
        }

        return level >= limit ? new LevelWalk(level, 0, IsAtLimit: true, experience) : new LevelWalk(level, experience, IsAtLimit: false);
    }
}
