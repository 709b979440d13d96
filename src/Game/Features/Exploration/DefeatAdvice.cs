using System.Collections;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Points a player who has lost a battle to a way of getting stronger.</summary>
public static class DefeatAdvice
{
    private const int DragonsShown = 5;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>First it is tried out how the next attempt would go, which takes a moment.</summary>
    /// <param name="tryAgain">Leads to the team screen of the same battle.</param>
    public static void Offer(LostBattle lost, Action tryAgain)
    {
        // He may have trained them on his way back.
        var team = lost.Team.Select(static member => member is { IsGuest: false } ? Player.Dragons.PlayerDragons.GetValueOrDefault(member.Uid, member) : member).ToList();
        lost = lost with { Team = team, HasGrown = team.Zip(lost.Team).Any(static member => member.First?.GetPowerRating() > member.Second?.GetPowerRating()) };
        var plan = FindPlan(lost, tryAgain);
        var told = lost.HasGrown ? null : lost.Foretold;
        var trial = Task.Run(() => lost.Rehearsal is { } battle ? (Before: told ?? battle.Try([.. lost.Team]), After: plan == null ? default : battle.Try(plan.Team)) : ((Odds Before, Odds After)?)null);
        var isStillThere = ScreenGate.RememberPlace();
        RuntimeHook.StartRoutine(Await());

        IEnumerator Await()
        {
            while (!trial.IsCompleted)
            {
                yield return null;
            }

            if (trial.GetAwaiter().GetResult() is var (before, after))
            {
                lost = lost with { Outlook = Chances.Judge(before), IsLostCause = Chances.IsLostCause(before.Victories) };
                plan = lost.Outlook == Chances.Good ? null : plan?.Promise(before, after);
            }

            if (isStillThere())
            {
                ScreenGate.Offer(() => Show(lost, tryAgain, plan));
            }
        }
    }

    /// <summary>What would help, before it is known how much.</summary>
    internal static VictoryPlan? FindPlan(LostBattle lost, Action tryAgain) =>
        VictoryPlan.Find(lost.Team, lost.EnemyPower, lost.Enemies, lost.HadGuests ? null : tryAgain, restriction: lost.Restriction);

    internal static void Show(LostBattle lost, Action tryAgain, VictoryPlan? plan = null)
    {
        var filling = FindFilling(lost, tryAgain);
        if (filling != null)
        {
            // How such a team fares says nothing about the one that he finds there.
            (lost, plan) = (lost with { Outlook = null, IsLostCause = false }, null);
        }

        var isAtQuests = ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView is TieredQuestView;
        var team = FindMembers(lost).ToList();
        if (filling == null && plan == null && !lost.WasBadLuck && !isAtQuests && Player.IsFeatureUnlocked(Feature.Quests) && !team.Exists(CanGrow) && team.Exists(CanGrowByQuests))
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DefeatRedirectionQuestsPopupHandler>(out var quests);
            (quests.Lost, quests.TryAgain) = (lost, tryAgain);
            return;
        }

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DefeatRedirectionRosterPopupHandler>(out var popup);
        (popup.Lost, popup.TryAgain) = (lost, tryAgain);
        popup.Plan = plan;

        // Where the next attempt was tried out, an exchange that helps would be in the plan.
        var exchange = plan != null || lost.Outlook != null || lost.HadGuests || lost.Restriction != null ? null : FindExchange(lost, tryAgain);
        popup.Way = filling ?? plan?.Steps[0] ?? exchange?.Way ?? FindWay(lost);
        Protege.Remember(popup.Way?.Dragon);

        // Below an advice for the team, five dragons are taken for the one that it speaks of. Beside guests there is no place for five.
        var nextTeam = lost is { HadGuests: true, Restriction: { } rule } ? BattleTeamSelection.FitTeam(rule, lost.Enemies) : plan?.LineUp ?? exchange?.Team;
        popup.ShowsNextTeam = nextTeam != null;
        var dragons = nextTeam?.OfType<PlayerDragonData>().Where(static member => !member.IsGuest) ?? Player.Dragons.AllDragons.Where(dragon => lost.Restriction.Admits(dragon.Data!)).OrderByDescending(static dragon => dragon.GetPowerRating()).Take(DragonsShown);
        popup.BestDragonsUids = [.. dragons.Select(static dragon => dragon.Uid)];
    }

    /// <summary>Why the battle was lost comes first, and then what helps in the long run.</summary>
    public static string Describe(params IEnumerable<string?> sentences) => Localization.Format("popup_post_battle_defeat_way", string.Join("\n\n", sentences.Where(static sentence => !string.IsNullOrEmpty(sentence))));

    /// <summary>What is left to say where nothing in particular was to blame.</summary>
    internal static string Encourage(LostBattle lost, string key) => Describe(lost.HadStrayShots ? Localization.Get("defeat_dark_columns") : null, Localization.Get(key));

    /// <summary>Each has its own place, whichever is advised.</summary>
    /// <param name="leadsToBattle">Whether the advice is for the battle itself, or for the team with which it begins.</param>
    public static void ShowButtons(
        GenericPopupView popup, ButtonsComponentBlock.ButtonDefinition grow, ButtonsComponentBlock.ButtonDefinition fightAgain, bool leadsToBattle)
    {
        var (advised, other) = (Swatches.Buttons.GetConfirmActive(), Swatches.Buttons.GetDefault());
        popup.YesNoButtons.ShowButtons(grow with { ButtonColor = leadsToBattle ? other : advised }, fightAgain with { ButtonColor = leadsToBattle ? advised : other });
    }

    private static IEnumerable<PlayerDragonData> FindMembers(LostBattle lost) =>
        Player.Dragons.AllDragons.Where(dragon => lost.Team.Count > 0 ? lost.Team.Any(member => member?.Uid == dragon.Uid) : dragon.IsInTeam);

    /// <summary>
    /// Where no plan has been found, a lesson more would hardly help. But a new dragon might not be let into a battle that has a rule, and has hardly a place
    /// in one that guests fight. Whoever only had bad luck hears what he has at hand, and isn't sent to other battles for more.
    /// </summary>
    private static WayToGrow? FindWay(LostBattle lost)
    {
        var ways = WayToGrow.FindAll(FindMembers(lost))
            .Where(way => !lost.WasBadLuck || way.PlaceKey is not (WayToSheep.MapKey or WayToSheep.QuestsKey))
            .Where(way => !lost.HadMostlyGuests || !way.BringsNewDragon);
        return lost is { EnemyPower: > 0, Restriction: null } ? ways.OrderByDescending(static way => way.OutweighsLesson).FirstOrDefault() : ways.FirstOrDefault();
    }

    /// <summary>Beside a guest, the team screen proposes a full team again. Whoever has sent one with empty places needs nothing else.</summary>
    private static WayToGrow? FindFilling(LostBattle lost, Action tryAgain) =>
        lost is { HadGuests: true, Restriction: { } restriction }
        && BattleTeamSelection.FitTeam(restriction, lost.Enemies).Count(static member => member is { BusySpot: null }) > lost.Team.Count(static member => member != null)
            ? new(Localization.Get("way_to_grow_fill"), "popup_goto_team", tryAgain)
            : null;

    /// <summary>It costs nothing and helps at once. The saved team may hold one on its nest, for whom another has fought.</summary>
    private static (WayToGrow Way, List<PlayerDragonData?> Team)? FindExchange(LostBattle lost, Action tryAgain)
    {
        List<PlayerDragonData?> team = [.. FindMembers(lost)];
        if (Exchange.Find(team, restriction: null, lost.Enemies) is not { } exchange)
        {
            return null;
        }

        var better = team.ConvertAll(member => member == exchange.Member ? exchange.Better : member);
        return (new(exchange.Text, "popup_goto_team", TakeBetter), better);

        void TakeBetter()
        {
            VictoryPlan.SaveTeam(team, better, lost.Enemies);
            tryAgain();
        }
    }

    private static bool CanGrow(PlayerDragonData dragon) => dragon.IsReadyToTrain
        ? DragonUtils.CanPlayerAffordTrain(dragon)
        : dragon.CanReleaseDragons && Player.GetResourceAmount(ResourceType.Fish) >= dragon.Data!.GetFishCostToRelease(dragon.Level);

    /// <summary>Whether they bring something that it lacks. A newcomer's have no fish yet.</summary>
    private static bool CanGrowByQuests(PlayerDragonData dragon)
    {
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        return dragon.IsReadyToTrain
            ? RankUpInfo.Of(dragon).RequiredResources.Any(cost => Player.GetResourceAmount(cost.Key) < cost.Value && quests.BringNow(cost.Key))
            : dragon.CanReleaseDragons && quests.BringNow(ResourceType.Fish);
    }
}
