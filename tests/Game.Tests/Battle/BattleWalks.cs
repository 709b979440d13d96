/*
 * Walks a player through battles on the game's own screens and checks what each one leaves behind:
 * resources spent, wounds kept, logs shown. A walk opens a node with OpenTeamScreen, and all but
 * the warning walk then call Begin, whose Fight plays the moves. WaitForResult holds until the
 * expected result screen is there, so a battle that ends the other way fails at that point. The
 * names in a Walk attribute after the first match the stops made in its body, in the same order,
 * so the two must be changed together.
 */
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Roster;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Battles;

/// <summary>From a node of the map to the end of its battle, with the server looking on.</summary>
internal static class BattleWalks
{
    [Walk("veteran", "roster-prebattle", "roster-prebattle-enemy", "battle-victory")]
    public static void Victory(Tourist tourist)
    {
        OpenTeamScreen(tourist, 1, 2, 4);
        WaitForOutlook(tourist);
        tourist.Pass(2);
        tourist.Stop("roster-prebattle", "growthCard");
        tourist.Tap(tourist.FindAll<EnemiesPanel>()[0].GetComponentsInChildren<DragonCardUI>().First(), seconds: 0.8f);
        tourist.Pass(0.4f);
        tourist.Stop("roster-prebattle-enemy");
        tourist.TapAt(new(0, 1000));

        // The place beside the guests has been filled, and goes to somebody else.
        foreach (var isSelected in new[] { true, false })
        {
            // The cards are looked up again on each turn, because the second choice depends on
            // what the first tap changed: tapping the selected card empties its place, then the
            // first unselected card fills it.
            tourist.Tap(tourist.FindAll<DragonSelection>().Single().GetComponentsInChildren<DragonCardUI>().First(card => card.IsSelected == isSelected));
            tourist.Pass(0.3f);
        }

        // Read before Begin, since setting off is what spends the energy; the later check
        // subtracts the battle's own cost from this amount.
        var energy = Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        var fight = Begin(tourist);
        // Only the third place, index 2, holds the player's own dragon, so the swap above must not
        // have moved a guest.
        Assert.Equal([true, true, false, true, true], fight.Battle.Model.PlayerTeam.Select(static dragon => dragon!.IsGuest));
        Assert.Equal(energy - fight.Battle.Model.SetupInfo.EnergyCost.Cost, Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy));
        fight.Play(isCareful: true);
        WaitForResult<BattleVictoryScreen>(tourist, film: "battle-victory-intro");
        tourist.Stop("battle-victory", "hud", "team");
        Collect(tourist);
        // Nodes are tapped counting from 1 but the index counts from 0, so after winning node 4
        // (index 3) the map stands at index 4, the next node.
        Assert.Equal(4, MapWalks.Map.ExplorationState!.CurrentNodeIndex);

        // A sound that keeps its place would leave one less for the next battle.
        Assert.DoesNotContain("[Stopped]", ApplicationFacade.GetManager<AudioManager>().ListActiveSources());
    }

    [Walk("veteran", "roster-prebattle-weak")]
    public static void Warning(Tourist tourist)
    {
        OpenTeamScreen(tourist, 5, 1, 3, Weaken);
        WaitForOutlook(tourist);
        WaitForAdvice(tourist);
        tourist.Pass(2);
        tourist.Stop("roster-prebattle-weak", "growthCard");
    }

    [Walk("veteran", "roster-defeat", "battle-menu", "roster-defeat-tip")]
    public static void Defeat(Tourist tourist)
    {
        OpenTeamScreen(tourist, 5, 1, 3, Weaken);
        var fight = Begin(tourist);
        fight.Play();
        WaitForResult<BattleDefeatScreen>(tourist);
        tourist.Stop("roster-defeat", "hud", "team");

        var runes = Tourist.Player.GetResourceAmount(ResourceType.Rune);
        tourist.TapAndAgree("continue");

        // Too late: the runes are on their way.
        BattleDetails.GiveUp();
        // The late GiveUp must not end the battle: it has to accept moves again, and only then is
        // the price of continuing compared with the runes counted before the tap.
        tourist.Until(() => fight.Battle.Interactable);
        Assert.Equal(runes - Fight.Content.BattleConfig.ContinueCost, Tourist.Player.GetResourceAmount(ResourceType.Rune));
        fight.Rest();
        tourist.Tap("pause");
        tourist.WaitForPopup<SettingsPopupHandler>();
        tourist.Stop("battle-menu");
        tourist.Back();

        fight.Play();
        WaitForResult<BattleDefeatScreen>(tourist);
        // Covers the paid continue, the late GiveUp and the second defeat together, so it stays
        // ahead of the tap that really gives up.
        Assert.Equal(0, ApplicationFacade.GetManager<AuthorityManager>().RollBacks);
        tourist.Tap("giveUp");
        tourist.WaitFor<RootExplorationView>();
        tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        tourist.Stop("roster-defeat-tip");
        tourist.Tap("no");
        tourist.WaitFor<BattleInfoView>();
    }

    [Walk("veteran", "roster-prebattle-alpha", "battle-alpha-rules", "battle-alpha-menu", "roster-defeat-alpha", "battle-alpha-again")]
    public static void Alpha(Tourist tourist)
    {
        // The alpha is met already hurt: 2280 dealt out of 60,000 leaves 57,720.
        OpenTeamScreen(tourist, 3, 3, 6, static player =>
            (player.State.Exploration.AlphaStoredHp, player.State.Exploration.AlphaDamageDealt) = (60_000, 2280));
        WaitForOutlook(tourist);
        tourist.Stop("roster-prebattle-alpha");
        var fight = Begin(tourist);
        tourist.WaitForPopup<AlphaRulePopupHandler>();
        tourist.Stop("battle-alpha-rules");
        tourist.Back();
        fight.Play(moves: 1);
        tourist.Tap("pause");
        tourist.WaitForPopup<SettingsPopupHandler>();
        tourist.Stop("battle-alpha-menu");
        tourist.Back();

        fight.Play();
        WaitForResult<BattleAlphaDefeatScreen>(tourist);
        tourist.Stop("roster-defeat-alpha", "hud", "team");
        tourist.AskAbout(tourist.FindAll<BattleAlphaDefeatScreen>()[0].GetComponentInChildren<DragonCardUI>()!);
        var wounds = MapWalks.Map.ExplorationState!.AlphaDamageDealt;
        // The stored damage is a running total, equal to all the hp the alpha is missing and not
        // just what this battle took.
        Assert.Equal(fight.Enemies[0].Data.MaxHp - fight.Enemies[0].Stamina, wounds);

        tourist.Tap("continueHurt");
        tourist.WaitFor<BattleInfoView>();
        WaitForOutlook(tourist);
        tourist.Stop("battle-alpha-again");
        // ToList reads the labels now, while the team panel is showing; left lazy, the query would
        // run only at the comparison, after the battle view has opened.
        var told = tourist.FindAll<TeamPanel>().Single().Cards.Select(static card => card.Power.GetComponentInChildren<Label>()!.Text).ToList();
        tourist.Tap("action");
        tourist.WaitFor<BattleView>();
        tourist.Until(() => fight.Battle.Interactable);
        // Rounding up keeps a dragon that is barely alive from reading as 0: 1 hp of 300 is 0.33
        // and shows as 1 percent. The cards must also be in the same order as the dragons.
        Assert.Equal(fight.Battle.BattleSystem.AllPlayerDragons.Select(static dragon => Numbers.Percent(Math.Ceiling(100.0 * dragon.Stamina / dragon.Data.MaxHp))), told);
        // Without a wounded dragon the comparison above would pass on a team at full health and
        // prove nothing about wounds carried over.
        Assert.Contains(fight.Battle.BattleSystem.AllPlayerDragons, static dragon => dragon.Stamina < dragon.Data.MaxHp);
        fight.Play();
        WaitForResult<BattleAlphaDefeatScreen>(tourist);
        Assert.True(MapWalks.Map.ExplorationState.AlphaDamageDealt > wounds);
        tourist.Tap("rest");
        tourist.WaitFor<RootExplorationView>();
    }

    [Walk("veteran", "battle-logs-start", "battle-logs-summary", "battle-logs-combat")]
    public static void Logs(Tourist tourist)
    {
        OpenTeamScreen(tourist, 5, 1, 3);
        // The switch is static and would outlast this walk, so the finally block turns it off even
        // when a check fails.
        BattleLogManager.AreLogsEnabled = true;
        try
        {
            Begin(tourist).Play(moves: 4);
            tourist.Tap("logs");
            tourist.WaitFor<BattleLogsView>();
            foreach (var page in new[] { "start", "summary", "combat" })
            {
                tourist.Tap($"{page}Tab");
                tourist.Settle();
                tourist.Stop($"battle-logs-{page}", "BattleLogsView");
            }

            tourist.Tap("summaryTab");
            for (var wave = 1; wave <= 4; wave++)
            {
                tourist.Tap("next");
            }

            // The back-reference demands that the page number equal the page count: "Wave 3/3"
            // passes, "Wave 2/3" does not. Four taps from the first page reach the end of up to
            // five waves, and with fewer the extra taps must stay on the last page.
            Assert.Matches(@"^Wave (\d)/\1$", tourist.Read("summaryPages/title"));
            tourist.Tap("closeLogs");
            tourist.WaitFor<BattleView>();
        }
        finally
        {
            BattleLogManager.AreLogsEnabled = false;
        }
    }

    /// <summary>It is tried out beside the game, and so takes its time on a busy machine.</summary>
    public static void WaitForOutlook(Tourist tourist) => tourist.Until(() => tourist.FindAll("outlookPlate").Count > 0, "how the battle is likely to go");

    /// <summary>Each step that might help is tried out before it is advised.</summary>
    public static void WaitForAdvice(Tourist tourist, string text = "") => tourist.Until(() => tourist.Shows("growth", text), $"the advice {text}");

    /// <summary>Taps a node of the map, counted from 1.</summary>
    public static void OpenTeamScreen(Tourist tourist, int region, int chapter, int node, Action<KeptPlayer>? prepare = null)
    {
        MapWalks.GoTo(tourist, region, chapter, node, prepare);
        tourist.Tap("play");
        tourist.Until(() => MapWalks.Map.IsInExplorationView);
        MapWalks.WaitForBattle(tourist);
        tourist.Tap($"node{node}");
        tourist.WaitFor<BattleInfoView>();
    }

    /// <summary>Sends the team off from the team screen.</summary>
    public static Fight Begin(Tourist tourist)
    {
        tourist.Tap("action");
        return new Fight(tourist);
    }

    /// <summary>
    /// Passing the type's name to Until makes a failed wait say which result was missing. The film,
    /// if asked for, is taken as soon as the screen is found, before the pause that lets it play
    /// out.
    /// </summary>
    public static void WaitForResult<TScreen>(Tourist tourist, string? film = null)
        where TScreen : ResultScreen
    {
        tourist.Until(() => tourist.FindAll<TScreen>().Count > 0, typeof(TScreen).Name);
        if (film != null)
        {
            tourist.Film(film, 2.4f);
        }

        tourist.Pass(2.5f);
    }

    /// <summary>Goes from the victory through the rewards to the next node.</summary>
    public static void Collect(Tourist tourist)
    {
        tourist.Tap("collect");
        tourist.SeeRewards();
        // Closing one offer may bring up another, or a further run of rewards, so the popup is
        // read afresh each time round and the view only after settling.
        while (Tourist.Screen.CurrentPopup?.CurrentHandler is NewOfferPopupHandler offer)
        {
            offer.Close();
            tourist.Settle();
            if (Tourist.Screen.CurrentView is RewardSequenceView)
            {
                tourist.SeeRewards();
            }
        }

        // A dialogue may open in place of the map, so either view ends the wait.
        tourist.Until(() => Tourist.Screen.CurrentView is RootExplorationView or DialogueView, "the map");
        MapWalks.WaitForBattle(tourist);
    }

    /// <summary>
    /// Changes every dragon the player has: level becomes 1 and tier is capped at 1, so tier 4
    /// drops to 1 while tier 0 stays 0.
    /// </summary>
    public static void Weaken(KeptPlayer player) => player.Game.Dragons.ForEach(dragon => (dragon.Level, dragon.Tier) = (1, Math.Min(dragon.Tier, 1)));
}
