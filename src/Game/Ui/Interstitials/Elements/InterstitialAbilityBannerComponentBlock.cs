/*
 * Loads the icon of the featured dragon's newest effect and shows the banner only once that icon
 * has arrived. Without the new tag, the dragon, its ability or its effects, Show returns before it
 * loads anything.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Says that the featured dragon brings a new ability, with the icon of its newest effect.</summary>
public sealed partial class InterstitialAbilityBannerComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private ImageComponentBlock _effectIcon;

    private PromiseBase? _loading;

    public void Show(InterstitialElementInfo info)
    {
        if (!info.EventData.ShowNewTag || DragonDatabase.Get().GetDragonById(info.EventData.DragonId)?.GetAbility()?.Effects is not { } effects)
        {
            return;
        }

        // The highest type counts as the newest. Effects without a known ability are passed over,
        // and if none is left the default type is used.
        var newest = effects.Max(static effect => AbilitiesDatabase.Get().GetDragonAbilityFromEffectInfo(effect)?.Type) ?? default;
        _loading = AssetDatabase.GetBattleEffectIcon(newest)?.IconSprite.Load()?.AddFulfilled(icon =>
        {
            _effectIcon.ShowWithImage(icon, null);
            Show();
        });
    }

    public override void ResetState()
    {
        _loading?.Cancel();
        _effectIcon.HideAndReset();
    }
}
