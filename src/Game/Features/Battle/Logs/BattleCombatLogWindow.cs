/*
 * Adds a label for each line of the combat log when the window is enabled; _shown outlasts
 * closing, so reopening appends only what is new.
 */
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>The battle line by line.</summary>
public sealed partial class BattleCombatLogWindow : Component
{
    [Authored] private RectTransform _scrollViewContent;
    [Authored] private Label _itemPrefab;

    private int _shown;

    protected override void OnEnabled()
    {
        for (var lines = ApplicationFacade.GetManager<BattleLogManager>().CombatLog!.Logs; _shown < lines.Count; _shown++)
        {
            _itemPrefab.Instantiate(_scrollViewContent).Text = lines[_shown];
        }
    }
}
