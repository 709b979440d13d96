using Kelvar.Data;
using Social;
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

    /// <summary>A kind that the player can get, at its best beside its card. Who has one learns what another is good for.</summary>
    public static void ShowMaxedWithCard(IInspectable item)
    {
        if (item is DragonData kind)
        {
            Open(item, panel =>
            {
                panel.SetupMaxedDragon(kind);
                panel.SetDragonCard(kind, isLootPreview: false);
                if (DragonUtils.TellUseOfOneMore(kind) is { } use)
                {
                    panel.ShowNote($"{Localization.Get("roster_preview_trained")}\n{use}");
                }
            });
        }
    }

    /// <summary>What hearts are good for, and who joins the player with them.</summary>
    public static void ShowHearts(IInspectable item)
    {
        if (item is DragonData kind)
        {
            Open(item, panel =>
            {
                panel.SetupPotentialDragon(kind, null, showUnmaxed: false, isLoot: true);
                panel.ShowNote(Localization.Format("popup_trust_event_info_content", kind.RequiredTrust));
            });
        }
    }

    public static void Open(IInspectable item, Action<BattleAbilityPreviewPanel> fill) =>
        ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDragonTooltip.Invoke((_, panel) => fill(panel), item, null);
}
