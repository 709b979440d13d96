using Kelvar.Core;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Whom the player was last advised to raise, or has begun to raise unasked. All advice stays with that dragon until its next star, so that one plan is finished before another begins,
/// unless another would gain clearly more right now.
/// </summary>
/// <param name="Stars">That it had then.</param>
public sealed record Protege(string Uid, int Stars)
{
    /// <summary>So many times the power that it gains itself.</summary>
    public const float ClearlyMore = 1.5f;

    private static LocalSaveFile SaveFile => ApplicationFacade.GetResource<LocalSaveFile>();

    /// <summary>None where the plan is carried out, or the dragon has gone.</summary>
    public static PlayerDragonData? Find() => SaveFile.Protege is var (uid, stars)
        && ApplicationFacade.GetModel<PlayerModel>().Dragons.PlayerDragons.GetValueOrDefault(uid) is { IsAtMaxLevel: false } dragon && CountStars(dragon) == stars
        ? dragon
        : null;

    public static bool Is(PlayerDragonData? dragon) => dragon != null && Find()?.Uid == dragon.Uid;

    /// <summary>
    /// What a dragon's gain counts beside that of others. It lasts longer where the dragon can still get a star, and as long as the player raises nobody,
    /// those come first whose colour his sheep have.
    /// </summary>
    public static float GetPreference(PlayerDragonData dragon) =>
        ((Find() is { } raised ? raised.Uid == dragon.Uid : WayToGrow.HasOwnSheep(dragon)) ? ClearlyMore : 1) * (dragon.NextTier >= 1 ? ClearlyMore : 1);

    public static void Remember(PlayerDragonData? dragon)
    {
        if (dragon != null && !Is(dragon))
        {
            SaveFile.Protege = new(dragon.Uid, CountStars(dragon));
            SaveFile.Save();
        }
    }

    /// <summary>Whoever teaches one of his team has a plan of his own, unless he follows another. It leads to a star, so one that has them all ends no plan.</summary>
    public static void Adopt(PlayerDragonData dragon)
    {
        if (dragon is { IsInTeam: true, NextTier: >= 1 } && Find() == null)
        {
            Remember(dragon);
        }
    }

    /// <summary>The first training of a baby is only a beginning.</summary>
    private static int CountStars(PlayerDragonData dragon) => Math.Max(dragon.Tier, 1);
}
