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

    /// <summary>A kind at its best, with a word on why it is shown.</summary>
    public static void ShowMaxed(DragonData kind, string note) => Open(kind, panel =>
    {
        panel.SetupMaxedDragon(kind);
        ShowNote(panel, kind, note);
    });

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
                    ShowNote(panel, kind, use);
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

    /// <summary>Says of a kind that is shown at its best that it is. Who has one with fewer stars would take it for his own.</summary>
    public static string TellThatItIsTrained(DragonData kind)
    {
        var own = ApplicationFacade.GetModel<PlayerModel>().Dragons.AllDragons.Where(dragon => dragon.Id == kind.Id).ToList();
        return Localization.Get(own.Count > 0 && own.TrueForAll(dragon => dragon.Tier < kind.MaxTier) ? "roster_preview_own" : "roster_preview_trained");
    }

    /// <summary>The numbers above it are still those of a trained dragon.</summary>
    private static void ShowNote(BattleAbilityPreviewPanel panel, DragonData kind, string note) => panel.ShowNote($"{TellThatItIsTrained(kind)}\n{note}");
}
