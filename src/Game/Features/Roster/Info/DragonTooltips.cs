using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The usual answers to a card that is held, for <see cref="BattleAbilityInspector.ReadyInspection"/>.</summary>
public static class DragonTooltips
{
    /// <summary>One of the player's dragons as it is, or a kind at its best.</summary>
    public static void Show(IInspectable item)
    {
        if (item is PlayerDragonData dragon)
        {
            Open(item, panel => panel.SetupPlayerDragon(dragon));
        }
        else if (item is DragonData kind)
        {
            Open(item, panel => panel.SetupMaxedDragon(kind));
        }
    }

    /// <summary>A kind at its best, beside its card.</summary>
    public static void ShowMaxedWithCard(IInspectable item)
    {
        if (item is DragonData kind)
        {
            Open(item, panel =>
            {
                panel.SetupMaxedDragon(kind);
                panel.SetDragonCard(kind, isLootPreview: false);
            });
        }
    }

    public static void Open(IInspectable item, Action<BattleAbilityPreviewPanel> fill) =>
        ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDragonTooltip.Invoke((_, panel) => fill(panel), item, null);
}
