/*
 * Looks for what is left over once the village should be at rest, and tells each finding as a
 * sentence; an empty list means that nothing was found. Find gathers parts that can't be tapped, a
 * battle or duel that goes on, counters that disagree with the player's amounts, and pagers that
 * stand askew. Nothing here lets time pass, so the caller must let the game settle first: a
 * counter that is still counting up would be told as wrong.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Village;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>What the game should have let go of, or caught up with, once the player stands in the village and nothing moves.</summary>
internal static class Leftovers
{
    private static readonly (string Counter, ResourceType Resource)[] Counters =
        [("runes", ResourceType.Rune), ("coins", ResourceType.Coin), ("fish", ResourceType.Fish), ("eggs", ResourceType.Egg)];

    /// <summary>
    /// Counters are compared as text, formatted with the element's own IgnoreThousandSymbol, so
    /// that a shortened amount isn't taken for a wrong one.
    /// </summary>
    public static List<string> Find(Tourist tourist) =>
    [
        .. from part in FindLocked(tourist) select $"{part} stays locked",
        .. from held in FindHeld() select $"{held} is still there",
        .. from counter in Counters
           from shown in tourist.FindAll($"{nameof(ZazAvadadTopBar)}/{counter.Counter}").Select(found => found.GetComponent<ResourceUiElement>()).OfType<ResourceUiElement>()
           let text = shown.GetComponentsInChildren<Label>().First(label => label.GameObject.Name == "amount").Text
           let amount = Tourist.Player.GetResourceAmount(counter.Resource)
           where text != StringUtil.FormatLong(amount, shown.IgnoreThousandSymbol)
           select $"the counter of the {counter.Counter} shows {text} and the player has {amount}",
        .. FindCrookedPages(tourist),
    ];

    /// <summary>Pagers that nobody holds and that show parts of two pages, or another page than the one that counts.</summary>
    public static IEnumerable<string> FindCrookedPages(Tourist tourist) =>
        from pages in tourist.FindAll<PageView>()
        where pages is { IsDragging: false, PageCount: > 1 } && pages.Content.Size.X > pages.Viewport.Size.X + 1
        let shown = pages.HorizontalNormalizedPosition * (pages.PageCount - 1)
        where Math.Abs(shown - pages.SelectedIndex) > 0.02f
        select $"{Inspection.PathOf(pages.GameObject)} stands at page {shown:0.##} and has {pages.SelectedIndex} selected";

    private static IEnumerable<string> FindLocked(Tourist tourist)
    {
        // One button within reach is enough. A part with none counts as locked, even when the
        // bar's own flag says that it is free.
        bool CanTapIn<TView>() where TView : Component =>
            tourist.FindAll<TView>().SelectMany(view => view.GetComponentsInChildren<Button>()).Any(button => tourist.IsWithinReach(button.GameObject));
        return new Dictionary<string, bool>
        {
            ["the top bar"] = Tourist.Screen.TopBarInteractable && CanTapIn<ZazAvadadTopBar>(),
            ["the bottom bar"] = Tourist.Screen.BottomBarInteractable && CanTapIn<ZazAvadadBottomBar>(),
            ["the village"] = CanTapIn<HomeView>(),
            ["the back key"] = ApplicationFacade.GetModel<BackButtonModel>() is { BackButtonActive: true, QuitPopupActive: false },
        }.Where(part => !part.Value).Select(part => part.Key);
    }

    /// <summary>
    /// A battle is held as soon as its manager is there, while Cage.Battle also wants a stage; so
    /// one that has lost its stage is still found here.
    /// </summary>
    private static IEnumerable<string> FindHeld() => new Dictionary<string, bool>
    {
        ["a battle"] = ApplicationFacade.HasManager<BattleManager>(),
        ["a duel"] = ApplicationFacade.GetModel<ArenaModel>().BattleState != ArenaBattleState.NotInBattle,
    }.Where(held => held.Value).Select(held => held.Key);
}
