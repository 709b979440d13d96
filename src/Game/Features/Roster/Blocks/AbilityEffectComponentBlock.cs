using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>One thing that an ability does, as a link of a chain.</summary>
public sealed partial class AbilityEffectComponentBlock : ComponentBlockBase
{
    [Authored] private ImageComponentBlock _effectIcon;
    [Authored] private ImageComponentBlock _effectContainer;
    [Authored] private TextComponentBlock _effectText;
    [Authored] private ImageComponentBlock _effectCircle;

    /// <summary>Leads on to the next effect.</summary>
    [Authored] private ImageComponentBlock _link;

    /// <summary>Holds an icon that has no holder of its own.</summary>
    [Authored] private ImageComponentBlock _closedCircle;

    [Authored] private ObjectComponentBlock? _eliteBanner;

    /// <summary>For whatever is done to the board.</summary>
    [Authored] private Sprite _boardIcon;

    private PromiseBase? _loading;

    /// <summary>An effect that does nothing to dragons or the board has no line.</summary>
    /// <param name="effectNum">Its place in the ability.</param>
    /// <param name="formerRank">Of an ability that has just risen, to tell what has changed.</param>
    /// <param name="isOfEnemy">Whether the player's dragons are to suffer from it.</param>
    public void Show(
        AbilityEffectInfo effect, string abilityId, int effectNum, bool isLast, Palette palette, int abilityRank, bool eliteAbility, string numberStyleFormat,
        int? formerRank = null, bool isOfEnemy = false)
    {
        HideAndReset();
        var color = palette.GetSwatch(Swatches.DragonClasses.AbilityIconId);
        if (effect.TargetType == AbilityContextType.Board)
        {
            ShowLine(LocalizationUtils.GetAlphaEffectInfo(effect), color, isLast);
            _effectIcon.ShowWithImage(_boardIcon, color);
        }
        else if (effect.TargetType == AbilityContextType.Dragon && AbilitiesDatabase.Get().GetDragonAbilityFromEffectInfo(effect) is { } behaviour)
        {
            var cast = isOfEnemy ? AbilitiesDatabase.Get().GetAsCastByEnemy(effect) : effect;
            var text = LocalizationUtils.GetAbilityEffectInfo(cast, abilityId, effectNum, abilityRank, numberStyleFormat, formerRank: formerRank) ?? "";
            ShowLine(isOfEnemy ? LocalizationUtils.SayFromPlayersSide(text) : text, color, isLast);
            _eliteBanner?.GameObject.Active = eliteAbility;
            LoadEffectIcon(behaviour.Type, isOnEnemy: effect.DragonTarget.IsHostile() != isOfEnemy);
        }
    }

    /// <summary>An icon that is still on its way would land on the next effect.</summary>
    public override void ResetState()
    {
        _loading?.Cancel();
        HideAndReset(_effectIcon, _effectContainer, _effectText, _effectCircle, _link, _closedCircle, _eliteBanner);
    }

    private void ShowLine(string? text, Color color, bool isLast)
    {
        _effectText.Show(text);
        _effectCircle.ShowWithColor(color);
        _closedCircle.ShowWithColor(color);
        if (!isLast)
        {
            _link.ShowWithColor(color);
        }

        Show();
    }

    /// <summary>An effect against one class takes its colour.</summary>
    private void LoadEffectIcon(DragonBehaviourType type, bool isOnEnemy)
    {
        var tint = BattleEffectIcon.GetContainerColor(type);
        var look = AssetDatabase.GetBattleEffectIcon(type);
        _loading = look?.IconSprite.Load()?.AddFulfilled(icon =>
        {
            _effectIcon.ShowWithImage(icon, tint);
            if (look.GetContainer(isOnEnemy).LoadSync() is { } holder)
            {
                _effectContainer.ShowWithImage(holder, null);
                HideAndReset(_closedCircle);
            }
        });
    }
}
