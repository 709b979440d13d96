/*
 * Fills the part of a popup that explains a great dragon; both AlphaRulePopupHandler and
 * SettingsPopupHandler call Show, and ResetState lets the model go again.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>A great dragon, what it does to the board, and how it is beaten.</summary>
public sealed partial class AlphaRuleComponentBlock : ComponentBlockBase
{
    [Authored] private Puppet _visual;
    [Authored] private Label _title;
    [Authored] private Label _explanation;
    [Authored] private Label _rules;

    public void Show(DragonSpecies alphaSpecies, string dragonId, bool showAlphaName)
    {
        _visual.Model = DragonArt.GetModel(dragonId, DragonForm.GorrumWing);
        (_title.Text, _title.GameObject.Active) = (LocalizationUtils.GetDragonName(dragonId), showAlphaName);
        // The whole key is lowercased, species name included; a species that is no alpha gets a
        // visible marker instead of a lookup.
        _explanation.Text = alphaSpecies.IsAlphaSpecies()
            ? LocalizationManager.GetLocalizedValue($"popup_alpha_{alphaSpecies}_content".ToLowerInvariant())
            : "[Alpha not set!]";
        // Needs both the dragon's entry and a loaded configuration, or the rules stay blank. The
        // icon is that of the class listed for the dragon's own class in DragonClassWeaknesses.
        _rules.Text = DragonDatabase.Get().GetDragonById(dragonId) is { } kind && OrvaneConfig.LoadedConfig?.AlphaConfig is { } alphas
            ? Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_alpha_rules"),
                alphas.TotalMatchTurns,
                alphas.StunValue,
                (int)FontUtil.GetFontIconFromClass(BattleUtil.DragonClassWeaknesses[kind.ClassType]))
            : "";
        Show();
    }

    public override void ResetState() => _visual.Model = null;
}
