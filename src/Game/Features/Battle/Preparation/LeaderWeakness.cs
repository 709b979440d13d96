using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The colour whose gems hit a battle's leader hardest. A tap says so in words, and warns when he hits that one hardest, too.</summary>
public sealed partial class LeaderWeakness : Component
{
    [Authored] private Label _text;
    [Authored] private Picture _recommendedColor;

    private DragonClass _leader;

    private string Hint => BattleUtil.IsStrongAgainstItsWeakness(_leader) ? "battle_team_best_against_risky_hint" : "battle_team_best_against_hint";

    /// <param name="leader">None where nobody leads.</param>
    public void Show(DragonClass? leader)
    {
        GameObject.Active = leader != null;
        if (leader is { } color)
        {
            _leader = color;
            _text.Text = Localization.Format("battle_team_best_against", LocalizationUtils.GetColorNameOfRivals(BattleUtil.DragonClassWeaknesses[color]));
            _recommendedColor.Art = AssetDatabase.GetDragonsCardAssets(BattleUtil.DragonClassWeaknesses[color])?.Gem.LoadSync();
        }
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        Localization.Format(Hint, LocalizationUtils.GetColorName(BattleUtil.DragonClassWeaknesses[_leader])));
}
