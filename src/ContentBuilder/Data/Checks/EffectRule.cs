/*
 * Judges the effects of abilities in two lazy passes that Check joins. FindMistaken holds each
 * effect that targets a dragon against fixed limits and the needs of its behaviour type, and may
 * give several reasons for one effect. FindOversized compares an effect with others of its type,
 * without looking at TargetType. Both resolve the type through content.Abilities and pass over an
 * effect that has none.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Effects have the numbers that they read, written as shares, and reach the side that they are meant for.</summary>
public sealed class EffectRule : Rule
{
    /// <summary>
    /// Above this, with either sign, a number is taken for a percentage: 30 is told as one, while
    /// 10 is left to the narrower checks below.
    /// </summary>
    private const double MostShare = 10;
    private const double MostPower = 5;
    private const double LeastShare = 0.02;
    private const int MostTurns = 9;

    /// <summary>Of what the middle one of all effects of its kind does.</summary>
    private const int MostTimes = 7;
    private const int FewestAlike = 3;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) => FindMistaken(content).Concat(FindOversized(content));

    /// <summary>
    /// The middle is taken and not the average, so that a single wild value hardly shifts the
    /// measure. Zeros are left out and signs dropped. Of 0.2, 0.3 and 3, the element at 3 / 2 = 1
    /// is 0.3, so 3 is told, being above 7 * 0.3 = 2.1, and 0.2 passes.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindOversized(GameContent content) =>
        from ability in All<AbilityData>(content.Abilities)
        from effect in ability.Component.Effects ?? []
        from share in new[] { ("power", effect.PowerMulti), ("amount", effect.EffectMulti) }
        where share.Item2 != 0
        group (ability.Entry, Share: Math.Abs(share.Item2)) by (content.Abilities.GetDragonAbilityFromEffectInfo(effect)?.Type, Word: share.Item1) into alike
        where alike.Key.Type != null && alike.Count() >= FewestAlike
        let usual = alike.Select(static effect => effect.Share).Order().ElementAt(alike.Count() / 2)
        from effect in alike
        where effect.Share > MostTimes * usual || effect.Share * MostTimes < usual
        select ((Entity?)effect.Entry, $"{alike.Key.Type}: Its {alike.Key.Word} is {effect.Share}, and that of others about {usual}. Check it.");

    private static IEnumerable<(Entity? Entry, string Reason)> FindMistaken(GameContent content) =>
        from ability in All<AbilityData>(content.Abilities)
        from effect in ability.Component.Effects ?? []
        let type = content.Abilities.GetDragonAbilityFromEffectInfo(effect)?.Type
        where type != null && effect.TargetType == AbilityContextType.Dragon
        from reason in Check(effect, type.Value)
        select ((Entity?)ability.Entry, $"{type}: {reason}");

    private static IEnumerable<string> Check(AbilityEffectInfo effect, DragonBehaviourType type)
    {
        if (type.IsPowerMultiplierRelevant() && effect.PowerMulti == 0)
        {
            yield return "It does nothing without a \"power\", such as 1.2.";
        }

        if (type.IsEffectMultiplierRelevant() && type != DragonBehaviourType.CounterAttack && effect.EffectMulti == 0)
        {
            yield return "It does nothing without an \"amount\", such as 0.3.";
        }

        if (Lasts(type) && effect.Duration < 1 && string.IsNullOrEmpty(effect.DurationCurve))
        {
            yield return "It is over at once without \"turns\".";
        }

        // The power has to stay first, because the slice shares[1..] below drops it: it alone may
        // exceed 1.
        double[] shares = [effect.PowerMulti, effect.EffectMulti, effect.DrainMulti, effect.ChanceRev, effect.HealthOnRev];
        // Find gives 0 when nothing matches, and 0 itself never matches. Only the first match is
        // told.
        if (Array.Find(shares, static share => Math.Abs(share) is > MostShare or (> 0 and < LeastShare)) is not 0 and var percent)
        {
            yield return $"Write 0.3 for 30%, not {percent}.";
        }

        if (Array.Find(shares[1..], static share => Math.Abs(share) is > 1 and <= MostShare) is not 0 and var tooMuch)
        {
            yield return $"{tooMuch} is more than all of it, and only a \"power\" may be. Check the point.";
        }

        if (effect.PowerMulti is > MostPower and <= MostShare)
        {
            yield return $"A power of {effect.PowerMulti} fells anybody at once. Check the point.";
        }

        // The right sign follows from the type's name, where "Down" is looked for before "Up".
        // With "Down", 0.3 is told and -0.3 passes; 0 passes either way.
        if (type.IsEffectMultiplierRelevant() && (type.ToString().Contains("Down") ? effect.EffectMulti > 0 : type.ToString().Contains("Up") && effect.EffectMulti < 0))
        {
            yield return $"Its amount of {effect.EffectMulti} does the contrary. Change the sign.";
        }

        if (effect.Duration > MostTurns)
        {
            yield return $"{effect.Duration} turns outlast any battle. Three are usual.";
        }

        if (IsContrary(effect.PowerMulti, effect.PowerLevelUp) || IsContrary(effect.EffectMulti, effect.EffectLevelUp))
        {
            yield return "It grows weaker with every rank. What is above 0 grows by Add…, what is below by Min….";
        }

        // A type that is both hostile and positive is told neither here nor by the next check.
        if (IsForAllies(effect.DragonTarget) && type.IsHostile() && !type.IsPositive())
        {
            yield return $"It harms, but goes to {effect.DragonTarget}. Check both.";
        }

        if (IsForEnemies(effect.DragonTarget) && (type.IsPositive() || type.IsHeal()) && !type.IsHostile())
        {
            yield return $"It helps, but goes to {effect.DragonTarget}. Check both.";
        }
    }

    /// <summary>Whether it changes how a dragon fights from then on, or acts every turn.</summary>
    private static bool Lasts(DragonBehaviourType type) =>
        type.ToString() is var name && (name.StartsWith("Attack") || name.StartsWith("Defense") || name.StartsWith("Critical") || name.EndsWith("OverTime"));

    /// <summary>
    /// Goes by how the names of LevelPowerMultiplier begin, so renaming its members changes the
    /// outcome without a compile error. A share of 0 is never contrary, but -0.2 with an Add… is.
    /// </summary>
    private static bool IsContrary(double share, LevelPowerMultiplier growth) =>
        (share > 0 && growth.ToString().StartsWith("Min", StringComparison.Ordinal)) || (share < 0 && growth.ToString().StartsWith("Add", StringComparison.Ordinal));

    /// <summary>
    /// A target that is listed neither here nor in IsForEnemies gets no check of its side, so a new
    /// DragonTargetType must join one of them to be judged.
    /// </summary>
    private static bool IsForAllies(DragonTargetType target) =>
        target is DragonTargetType.AllAllies or DragonTargetType.Ally or DragonTargetType.ExcludeSelf or DragonTargetType.WeakestAlly;

    private static bool IsForEnemies(DragonTargetType target) =>
        target is DragonTargetType.AllEnemies or DragonTargetType.SingleEnemy or DragonTargetType.Barrage or DragonTargetType.Ricochet;
}
