/*
 * Walks a player through the guild raid on screen, stopping at named views, and offers the steps
 * that the raid tests share. The usual path is OpenTab, OpenTeamScreen, a tap on "action" and then
 * Join, which hands back the running battle. OnServer changes the raid behind the client's back,
 * so a walk waits afterwards until the client shows the change. Raids, Energy, Keys and OwnDamage
 * read the client's own view, which makes comparisons with them a check that the news has arrived.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Roster;
using Kelvar.LocalServices.Features;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Raid;

/// <summary>From the village into the guild's raid, and on to its keys and the chest.</summary>
internal static class RaidWalks
{
    /// <summary>
    /// Looked up on each access and not kept, so that it also holds after a restart of the game
    /// within a test.
    /// </summary>
    public static WorldAlphaModel Raids => ApplicationFacade.GetModel<WorldAlphaModel>();

    public static int Energy => Tourist.Player.GetResourceAmount(ResourceType.GuildEnergy);

    private static int Keys => Tourist.Player.GetResourceAmount(ResourceType.AlphaKeys);

    /// <summary>
    /// The first name is the account that the walk starts with; the others are the stops it makes.
    /// A new Stop needs its name here too, while films are not listed.
    /// </summary>
    [Walk("veteran", "raid-village", "arena-guild_raid", "raid-best", "raid-story", "raid-past", "raid-team", "raid-connecting", "raid-battle", "roster-raid-end")]
    public static void Attack(Tourist tourist)
    {
        tourist.Until(() => tourist.FindAll<WorldMapWorldAlphaIsland>() is [{ DragonId: not null }]);
        tourist.Pass(1);
        tourist.Stop("raid-village");
        OpenTab(tourist, door: "raidNode/running/alpha");
        // Only neighbours strike, never the player, so that his own damage changes through his
        // battle alone. The slice below needs at least eight of them.
        var mates = tourist.World.Guilds.Of(1)!.MemberIds.Where(Neighbourhood.IsNeighbour).ToList();
        OnServer(tourist, raids => raids.Strike(raids.Current, mates[0], 88240));
        // Seven mates deal between 8000 and 33260, for example 20630 for an id that leaves 3 when
        // divided by 7. All stay below 88240, which keeps the first mate at the top.
        OnServer(tourist, raids => mates[1..8].ForEach(id => raids.Strike(raids.Current, id, 8000 + (id % 7 * 4210))));
        tourist.Until(() => tourist.Shows("latest/fighters", Numbers.Write(88240)) && tourist.Shows("latest/fourth", "Wren"), "the others' blows");
        tourist.Settle();
        tourist.Stop("arena-guild_raid");
        tourist.Tap("latest/best");
        tourist.WaitForPopup<AlphaLeaderboardPopupHandler>();
        tourist.Stop("raid-best");
        tourist.Back();
        tourist.Tap("latest/story");
        tourist.WaitForPopup<AlphaLogPopupHandler>();
        tourist.Stop("raid-story");
        tourist.Back();
        Assert.Equal(5, tourist.FindAll<WorldAlphaDetail>().Count);
        tourist.ScrollTo(tourist.FindAll<WorldAlphaDetail>()[2]);
        tourist.Stop("raid-past");
        tourist.ScrollTo("latest/fight");

        // Taken after the others' blows and before the battle, as the figures that the result is
        // measured against.
        var (energy, keys, before) = (Energy, Keys, OwnDamage());
        OpenTeamScreen(tourist);
        BattleWalks.WaitForOutlook(tourist);
        tourist.Stop("raid-team");
        tourist.Tap("action");
        // Waits until the way in has got at least this far, relying on the order of the enum's
        // values.
        tourist.Until(() => Raids.LoopState >= WorldAlphaLoopState.GoToServerLoop);

        // Somebody strikes after the team screen has taken the alpha's health.
        OnServer(tourist, raids => raids.Strike(raids.Current, mates[0], 777));
        var fight = Join(tourist);
        tourist.Stop("raid-battle", "hud", "team");
        fight.Play();
        // The fight ends with the team beaten, and that is the normal end here: its damage counts
        // all the same.
        tourist.Until(() => Sound.Mixer.Voices.Any(static voice => voice is { IsPlaying: true, Clip.Name: "battle/defeat" }), "the sound of a defeat");
        BattleWalks.WaitForResult<BattleGuildAlphaEndScreen>(tourist, film: "raid-end-intro");
        tourist.Stop("roster-raid-end", "hud", "team");
        var result = fight.Battle.Model.GuildAlphaBattleEndData!;
        // The battle went through without a rollback, although the alpha's health changed on the
        // server after the client had read it.
        Assert.Equal(0, ApplicationFacade.GetManager<AuthorityManager>().RollBacks);
        Assert.InRange(result.DamageDealt, 1, int.MaxValue);
        // One energy is spent, five keys come at once with the result, and the new damage is added
        // to what the player had dealt in this raid before.
        Assert.Equal((energy - 1, keys + 5, 5, before + result.DamageDealt), (Energy, Keys, result.KeysReceived, OwnDamage()));

        tourist.Tap("collect");
        Assert.Equal(GuildView.Tabs.Alpha, tourist.WaitFor<GuildView>().ActiveTab);
        Assert.Contains(Numbers.Write(before + result.DamageDealt), tourist.Read("latest/fighters"));
        // Collecting the result also gives up the player's place in the loop on the server.
        Assert.Null(tourist.World.RaidLoops.FindLoop(1));

        // On this machine the way in takes no time.
        ApplicationFacade.GetManager<Navigation.KelvarNavigationManager>().ShowPopup<WorldAlphaConnectingPopupHandler>(out var connecting);
        Raids.CurrentBattleLoadingStep = WorldAlphaModel.LoadingSteps.GoToServerLoopStep;
        // The popup is opened by hand and put at a chosen step, as it would otherwise be gone
        // before it could be seen.
        tourist.WaitForPopup<WorldAlphaConnectingPopupHandler>();
        Assert.Contains("3/5", tourist.Read());
        tourist.Stop("raid-connecting");
        connecting.Close();

        // The chat has come along into the second session.
        tourist.Tap("chatTab");
        tourist.Tap("agree");
        tourist.Until(() => tourist.FindAll("talk").Count > 0 && tourist.FindAll("silence").Count == 0 && tourist.Shows("messages", static text => text != ""), "the chat");
    }

    [Walk("veteran", "raid-village-key", "arena-guild_raid_over", "raid-chest-full", "raid-waiting")]
    public static void Spoils(Tourist tourist)
    {
        // 18 keys short of the 250 that the chest costs, so that the claim below fills it.
        tourist.Change(player => player.Wallet[ResourceType.AlphaKeys] = 232);
        // The player needs damage of his own in the raid, or there would be nothing for him to
        // claim.
        OnServer(tourist, raids => raids.Strike(raids.Current, 1, 90_000));
        OnServer(tourist, raids => raids.Strike(raids.Current, tourist.World.Guilds.Of(1)!.MemberIds.First(), long.MaxValue));
        tourist.Until(() => Raids.GetLatestBattle()?.State == WorldAlphaState.Defeated);
        tourist.Pass(1);
        tourist.Stop("raid-village-key");
        OpenTab(tourist);
        tourist.Stop("arena-guild_raid_over", "alpha");
        // Read before the claim, while the text still announces the keys; the number gained is
        // then looked for in it.
        var words = tourist.Read("latest/ended");
        tourist.Tap("latest/claim");
        tourist.Until(() => Keys > 232);
        Assert.Contains($", {Keys - 232} ", words);
        tourist.Film("raid-key", 2.2f);
        tourist.Until(() => tourist.FindAll("waiting").Count > 0);
        tourist.Stop("raid-chest-full", "alpha", "tabs");

        var keys = Keys;
        tourist.Tap("openChest");
        tourist.SeeRewards();
        tourist.WaitFor<GuildView>();
        // The chest takes 250 and the rest counts towards the next one at 500. A claim of 40 makes
        // 272 and leaves 22/500.
        Assert.Contains($"{keys - 250}/500", tourist.Read("raid/filling"));
        tourist.Stop("raid-waiting", "alpha");
    }

    [Walk("veteran", "raid-alpha-tooltip", "raid-end-defeated")]
    public static void LastBlow(Tourist tourist)
    {
        OpenTab(tourist);
        // Held for 0.6 seconds, which brings up the tooltip where a short tap would not serve.
        tourist.Tap(tourist.FindAll<WorldAlphaDetail>()[0].GetComponentInChildren<DragonCardUI>()!, seconds: 0.6f);
        tourist.Until(Tourist.Screen.IsToolTipDisplayed);
        tourist.Pass(1);
        tourist.Stop("raid-alpha-tooltip");
        tourist.Back();

        // Leaves the alpha 10 health: at 1000 with 400 dealt, the neighbour strikes for 590.
        // Whatever the player's team then manages is enough for the last blow.
        OnServer(tourist, raids => raids.Strike(raids.Current, tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour), raids.Current.AlphaHp - raids.Current.TotalDamage - 10));
        OpenTeamScreen(tourist);
        tourist.Tap("action");
        Join(tourist).Play();
        BattleWalks.WaitForResult<BattleGuildAlphaEndScreen>(tourist, film: "raid-end-defeated-intro");
        tourist.Stop("raid-end-defeated", "hud", "team");
        tourist.Tap("collect");
        tourist.WaitFor<GuildView>();
        Assert.Equal(WorldAlphaState.Defeated, Raids.GetLatestBattle()!.State);
    }

    [Walk("veteran", "raid-timeout", "raid-escaped", "raid-pending", "raid-repairs")]
    public static void Escape(Tourist tourist)
    {
        OpenTab(tourist);
        OpenTeamScreen(tourist);
        tourist.Tap("action");
        Join(tourist);
        // Six minutes past its end the raid is settled as escaped, while one minute past it,
        // further down, it is still pending.
        EndRaid(tourist, minutesAgo: 6);
        tourist.Until(() => tourist.FindAll<ErrorPopupHandler>().Count > 0);
        tourist.Pass(1);
        tourist.Stop("raid-timeout");
        CloseError(tourist, LocalizationManager.GetLocalizedValue("global_guild_error_world_alpha_expire"));
        tourist.WaitFor<GuildView>();
        tourist.Pass(1);
        tourist.Stop("raid-escaped", "alpha");
        var keys = Keys;
        tourist.Tap("latest/claim");
        tourist.Until(() => tourist.FindAll("waiting").Count > 0);
        // An escaped raid can be claimed, but it brings no keys.
        Assert.Equal(keys, Keys);

        // The next raid ends while the team is being chosen.
        OnServer(tourist, raids => raids.SetWindow(tourist.World.Now - TimeSpan.MillisecondsPerMinute, tourist.World.Now + TimeSpan.MillisecondsPerHour));
        OpenTeamScreen(tourist);
        EndRaid(tourist, minutesAgo: 1);
        // No error needs closing this time: the client leaves the team screen by itself when the
        // raid ends.
        tourist.WaitFor<GuildView>();
        tourist.Stop("raid-pending", "alpha");
        Assert.Empty(tourist.FindAll("latest/fight"));

        Tourist.Player.SetFeatureAvailability(new Dictionary<string, bool> { [nameof(Feature.Guild_WorldAlpha)] = false });
        // Going to another tab and back makes the raid tab appear anew, now with the feature
        // switched off.
        tourist.Tap("hallTab");
        tourist.Tap("raidTab");
        tourist.Settle();
        tourist.Stop("raid-repairs");
        Assert.Empty(tourist.FindAll<WorldAlphaDetail>());
    }

    /// <summary>
    /// Waits for the client to know the current raid before it taps, since the node leads nowhere
    /// useful without one. Another door can be given when a different part of the node is to be
    /// tapped.
    /// </summary>
    public static void OpenTab(Tourist tourist, string door = "raidNode")
    {
        tourist.Until(() => Raids.CurrentBattle != null);
        tourist.Tap(door);
        tourist.WaitFor<GuildView>();
        tourist.Pass(1);
    }

    /// <summary>
    /// Needs the raid tab open and a raid that can be fought, as the button is missing otherwise.
    /// </summary>
    public static void OpenTeamScreen(Tourist tourist)
    {
        tourist.Tap("latest/fight");
        tourist.WaitFor<BattleInfoView>();
    }

    /// <summary>Waits for the battle, and closes the rules of its alpha.</summary>
    public static Fight Join(Tourist tourist)
    {
        var fight = new Fight(tourist);
        tourist.WaitForPopup<AlphaRulePopupHandler>();
        tourist.Back();
        fight.Rest();
        return fight;
    }

    /// <summary>
    /// The popup shows the error's number, so the enum value is compared as digits within the text.
    /// </summary>
    public static void CloseError(Tourist tourist, ErrorType expected) => CloseError(tourist, $"{(int)expected}");

    private static void CloseError(Tourist tourist, string expected)
    {
        tourist.Until(() => tourist.FindAll<ErrorPopupHandler>().Exists(popup => popup.IsOpen), $"the error {expected}");
        Assert.Contains(expected, tourist.Read());
        // Single throws if more than one error is open, so a second popup on top of the expected
        // one fails the test.
        tourist.FindAll<ErrorPopupHandler>().Single(popup => popup.IsOpen).ClosePopup();
    }

    /// <summary>
    /// Account 1 is the player. He has to be in a guild, or there are no raids to hand to the
    /// change.
    /// </summary>
    public static void OnServer(Tourist tourist, Action<GuildRaids> change) => tourist.World.ChangePlayer(1, player => change(GuildRaids.Of(player)!));

    /// <summary>
    /// Throws when the player has no entry in the latest raid, so he must have dealt damage there
    /// first.
    /// </summary>
    public static long OwnDamage() => Raids.GetLatestBattle()!.Damage.Single(entry => entry.AccountId == 1).Damage;

    /// <summary>
    /// The begin is put one hour back, so minutesAgo has to stay below 60 for the end to come after
    /// it.
    /// </summary>
    private static void EndRaid(Tourist tourist, int minutesAgo) =>
        OnServer(tourist, raids => raids.SetWindow(tourist.World.Now - TimeSpan.MillisecondsPerHour, tourist.World.Now - (minutesAgo * TimeSpan.MillisecondsPerMinute)));
}
