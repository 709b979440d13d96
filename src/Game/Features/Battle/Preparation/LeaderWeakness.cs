using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The colour to bring against a battle's leader, and a warning when that is the one that he hits hardest. A tap says it in words.</summary>
public sealed partial class LeaderWeakness : Component
{
    [Authored] private Label _text;
    [Authored] private Picture _recommendedColor;

    private DragonClass _leader;

    private string Key => BattleUtil.IsStrongAgainstItsWeakness(_leader) ? "battle_team_best_against_risky" : "battle_team_best_against";

    /// <param name="leader">None where nobody leads.</param>
    public void Show(DragonClass? leader)
    {
        GameObject.Active = leader != null;
        if (leader is { } color)
        {
            _leader = color;
            _text.Text = Localization.Get(Key);
            _recommendedColor.Art = AssetDatabase.GetDragonsCardAssets(BattleUtil.DragonClassWeaknesses[color])?.Gem.LoadSync();
        }
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        Localization.Format($"{Key}_hint", FontUtil.GetFontIconString(FontUtil.GetFontIconFromClass(BattleUtil.DragonClassWeaknesses[_leader]))));
}
