using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The ability of a dragon: its name and rank, and a line for each thing it does.</summary>
public sealed partial class AbilityComponentBlock : ComponentBlockBase
{
    private const int EliteDragonAbilityCount = 4;
    private const int MostPoolEffects = 2;

    [Authored] private TextComponentBlock? _title;
    [Authored] private TextComponentBlock? _noRankTitle;
    [Authored] private AbilityInfoComponentBlock _abilityInfo;
    [Authored] private AbilityEffectComponentBlock[] _abilityEffects = [];
    [Authored] private ObjectComponentBlock? _glow;

    /// <summary>Parts the effects from the name above them.</summary>
    [Authored] private ObjectComponentBlock? _rule;

    /// <summary>Markup around the numbers of the effects, unless the caller has one.</summary>
    [Authored] private string _numberStyle = "";

    /// <param name="numberStyleFormat">Markup around each number, such as a colour; may be empty.</param>
    /// <param name="side">Whose dragon it is. What the ability does only on the other side is left out.</param>
    public void Show(AbilityData ability, int rank, bool hideRank, Palette palette, string numberStyleFormat, TurnRestriction side = TurnRestriction.Any)
    {
        Show();
        _abilityInfo.Show(ability, rank, hideRank, palette, numberStyleFormat);
        if (side != TurnRestriction.Player)
        {
            _abilityInfo.HideGems();
        }

        ShowEffects(ability, palette, rank, numberStyleFormat, side);
    }

    /// <summary>For an ability that has just risen. The first rank changes no number, but a baby has no use for its ability yet.</summary>
    public void ShowRankUp(AbilityData ability, int rank, bool hideRank, Palette palette, string numberStyleFormat)
    {
        Show();
        _abilityInfo.Show(ability, rank, hideRank, palette, numberStyleFormat);
        ShowEffects(ability, palette, rank, numberStyleFormat, TurnRestriction.Player, formerRank: rank - 1);
        if (rank > 1)
        {
            _title?.ShowWithDefaultLocalization();
        }
        else
        {
            _title?.Show(LocalizationManager.GetLocalizedValue("nur_ability_first"));
        }

        _glow?.Show();
        _abilityInfo.ExecuteIconAnimation(palette);
    }

    /// <summary>For one that has stayed as it was: only its name and rank, and that it can still rise.</summary>
    public void ShowNoRankUp(AbilityData ability, int rank, bool hideRank, Palette palette, string numberStyleFormat)
    {
        Show();
        _abilityInfo.Show(ability, rank, hideRank, palette, numberStyleFormat);
        if (!PlayerDragonData.IsHighestAbilityRank(rank))
        {
            _noRankTitle?.ShowWithDefaultLocalization();
        }
    }

    /// <summary>An effect on the board tells all that follows from it, so it is the last line.</summary>
    public void ShowEffects(AbilityData ability, Palette palette, int rank, string numberStyleFormat, TurnRestriction side = TurnRestriction.Any, int? formerRank = null)
    {
        List<AbilityEffectInfo> effects = [.. ability.Effects ?? [], .. GetPoolEffects(ability).Take(MostPoolEffects)];
        var onBoard = effects.FindIndex(static effect => effect.TargetType == AbilityContextType.Board);
        var isOnBoardShown = onBoard >= 0 && AbilitiesDatabase.Get().IsMeantFor(side, effects[onBoard]);
        var lines = Math.Min(_abilityEffects.Length, onBoard < 0 ? effects.Count : isOnBoardShown ? onBoard + 1 : onBoard);
        _rule?.Show();
        var numberStyle = string.IsNullOrEmpty(numberStyleFormat) ? _numberStyle : numberStyleFormat;
        for (var i = 0; i < lines; i++)
        {
            var isElite = i == 0 && effects.Count == EliteDragonAbilityCount;
            _abilityEffects[i].Show(effects[i], ability.Guid!, i, isLast: i == lines - 1, palette, rank, isElite, numberStyle, formerRank, isOfEnemy: side == TurnRestriction.Enemy);
        }
    }

    public void ExecuteIconAnimation(Palette palette) => _abilityInfo.ExecuteIconAnimation(palette);

    public override void ResetState() => HideAndReset([_title, _noRankTitle, _glow, _rule, _abilityInfo, .. _abilityEffects]);

    private static IEnumerable<AbilityEffectInfo> GetPoolEffects(AbilityData ability)
    {
        var start = ability.Guid!.IndexOf(MultiAbilityData.MULTI_ABILITY_PREFIX, StringComparison.Ordinal);
        var abilities = AbilitiesDatabase.Get();
        var pools = start >= 0 && MultiAbilityData.IsMultiAbility(ability) ? abilities.GetMultiAbilityData(ability.Guid[start..])?.ContainedPoolIDs : null;
        return (pools ?? []).Select(abilities.GetAbilityPoolData).OfType<AbilityPoolData>().Select(AbilityPoolData.ExtractSingleEffectFromPool).OfType<AbilityEffectInfo>();
    }
}
