using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Finds the look of an ability. One that has none of its own looks like what it does, in the colour of its dragon.</summary>
internal static class AbilityLooks
{
    private const string Shot = "shot";
    private const string Sweep = "sweep";
    private const string Ricochet = "ricochet";
    private const string Barrage = "barrage";
    private const string Aid = "aid";
    private const string Hex = "hex";

    /// <summary>None when the dragon's ability has no look of its own.</summary>
    public static AbilityVfxAssets? FindOwn(BattleDragonModel caster) =>
        AssetDatabase.GetAbilityVfx(caster.Ability.AbilityId) is { } look && look.Id == caster.Ability.AbilityId ? look : null;

    /// <param name="isCast">False for a single hit of an ability that has been cast before.</param>
    public static AbilityVfxAssets? Find(VfxParameters request, bool isCast)
    {
        var caster = request.Caster;
        IReadOnlyList<BattleDragonModel> targets = request switch
        {
            SingleDragonVfxParameters one => [one.Target],
            MultiDragonVfxParameters many => many.Targets,
            _ => [],
        };
        if (targets.Count == 0)
        {
            return Common(Hex, caster);
        }

        var own = FindOwn(caster);
        return !isCast ? (own as AbilityWithSubAbilityVfxAssets)?.SubAbility ?? Common(Barrage, caster)
            : own ?? Common(targets[0].IsPlayer == caster.IsPlayer ? Aid : GetHostileKind(caster, targets.Count), caster);
    }

    /// <summary>The looks that a cast of the dragon may need.</summary>
    public static IEnumerable<AbilityVfxAssets> FindAll(BattleDragonModel caster) =>
        new[] { FindOwn(caster), Common(GetHostileKind(caster, 1), caster), Common(Barrage, caster) }.OfType<AbilityVfxAssets>();

    private static string GetHostileKind(BattleDragonModel caster, int targetCount) => caster.Ability.EffectModels switch
    {
        [] or [{ DoesDamage: false }, ..] => Hex,
        [{ Data.DragonTarget: DragonTargetType.Ricochet }, ..] => Ricochet,
        [{ Data.DragonTarget: DragonTargetType.Barrage }, ..] => Barrage,
        [{ Data.DragonTarget: DragonTargetType.AllEnemies }, ..] => Sweep,
        _ => targetCount > 1 ? Sweep : Shot,
    };

    private static AbilityVfxAssets? Common(string kind, BattleDragonModel caster) =>
        AssetDatabase.GetAbilityVfx($"{kind}_{caster.ElementColor.ToString().ToLowerInvariant()}");
}
