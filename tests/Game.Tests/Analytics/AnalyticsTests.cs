/*
 * Runs the game against a test server, on a clock that begins at a fixed time, raises analytics
 * events and checks what they leave in the journal. ServedGame holds the running game, Events
 * gives its event bus, and Reports reads the journal back: Of returns what one action added, while
 * Events and UserProperty search the whole of it. The journal outlives a Restart, so a test can
 * count events over two starts. Several steps build on what earlier ones left behind, such as an
 * entry point, a consent state or a running battle, so their order matters.
 */
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Analytics;

public sealed class AnalyticsTests : IDisposable
{
    private static readonly DateTimeOffset Start = new(2030, 5, 4, 12, 0, 0, TimeSpan.Zero);

    private readonly ServedGame _served = new(now: Start);

    /// <summary>
    /// Looked up at each use and not kept in a field, so after a Restart it is the bus that the
    /// facade holds by then.
    /// </summary>
    private static AnalyticsEventBus Events => ApplicationFacade.GetEventBus<AnalyticsEventBus>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void A_first_start_and_a_return_leave_their_story_and_no_secret()
    {
        // The whole list is compared, so a step that is missing, doubled or out of order fails.
        Assert.Equal(
            ["before splash", "models ready", "before registry", "wait for oo", "home screen", "init done"],
            Reports.Events("bootstrapStep").Select(step => (string)step["bootstrap_step"]!));
        Assert.All(Reports.Events("bootstrapStep"), step => Assert.Equal("2030-05-04", (string?)step["event_date"]));
        Assert.True((bool)Reports.Events("bootstrapStep")[^1]["online_options_downloaded"]!);
        Assert.Equal(("01", "000001", "na_android"), ($"{Reports.UserProperty("user_level")}", $"{Reports.UserProperty("customer_support_key")}", $"{Reports.UserProperty("last_idfa_answer")}"));
        Assert.Equal(ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.Coin), (int)Reports.UserProperty("balance_coin")!);

        _served.Game.Stage.Run(seconds: 7);
        // Losing the focus is what writes end_session. The session may have begun before the 7
        // seconds, during the start, so they are the least it can report and the time since Start
        // is the most.
        RuntimeHook.OnApplicationFocused!.Invoke(false);
        Assert.InRange((long)Reports.Events("end_session").Single()["session_duration"]!, 7, (long)(_served.Game.Stage.Clock.GetUtcNow() - Start).TotalSeconds);

        _served.ChangeOnServer(player => player.Wallet[ResourceType.Xp] = 5000);
        _served.Restart();
        // The journal now covers two starts. The account must be reported as new just once, and
        // the last bootstrap step says this time that no options were downloaded.
        Assert.Single(Reports.Events("New Account"));
        Assert.False((bool)Reports.Events("bootstrapStep")[^1]["online_options_downloaded"]!);
        // Lines without a token give null, which OfType leaves out, so this is the list of tokens
        // from both starts.
        Assert.Equal(["tutor1"], Reports.All.Select(line => (string?)line["token"]).OfType<string>());

        // Salts, tokens and the visitor's password are all long hexadecimal words. The only ones here name the installation.
        var journal = File.ReadAllText(Journal.OfThisDevice().FilePath);
        // These two identifiers may stand in the journal; any other run of 24 or more hexadecimal
        // digits fails the test.
        string[] names = [ApplicationFacade.GetService<IDeviceInformation>()!.DeviceUid, ApplicationFacade.GetResource<AttributionClient>().Adid];
        Assert.Empty(Regex.Matches(journal, "[0-9a-fA-F]{24,}").Select(word => word.Value).Except(names));
    }

    [Fact]
    public void Each_feature_event_has_its_name_and_properties()
    {
        (Action Raise, string Report)[] cases =
        [
            (() => AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.Roster, HudEntryPoint.DragonsHUD, ViewType.user_select),
                "Hud: EntryPoint=Roster EntryPointMinor=DragonsHUD view_type=user_select target=NA Funnel=Views"),
            (() => Events.HudPet.Invoke("kit", 1.5f), "Hud: EntryPoint=Roster EntryPointMinor=DragonsHUD action_duration=1.5 target=kit Funnel=Pet"),
            (() => Events.BasicTutorialStep.Invoke("LoginPrompt"), "ftueStep: ftue_step_nb=002 ftue_step=LoginPrompt ftue_type=Basic"),
            (() => Events.InAppViews.Invoke(PurchaseEntryPoint.Popup, ListPool.GetCopy(["a", "b"]), ListPool.GetCopy(["rune_pack"])),
                "InAppPurchase: game_feature=Roster EntryPoint=Popup Funnel=Views Product=a,b IAP_type=rune_pack"),
            (() => Events.InAppPurchase.Invoke(PurchaseEntryPoint.Popup, PurchaseResult.Purchase_Failure, "a", "rune_pack"),
                "InAppPurchase: game_feature=Offers EntryPoint=Popup Funnel=Purchase_Failure Product=a IAP_type=rune_pack"),
            (() => Events.RuvadaVevuEvent.Invoke(SubscriptionPurchaseEntryPoint.Duties, IapAnalyticsAction.View), "RuvadaVevu: EntryPoint=Duties Funnel=View"),
            (() => Events.NotificationsClaim.Invoke(NotifType.quillet_mail, ListPool.GetCopy(["1", "2"]), true),
                "Notifications: game_feature=Roster notif_type=quillet_mail Funnel=Claim_All target=1,2"),
            (() => Events.NotificationsSend.Invoke(NotifType.local_notif, TrackingFeature.Invalid, "Full"),
                "Notifications: game_feature=Invalid notif_type=local_notif Funnel=Sends target=Full"),
            (() => Events.RewardVideoInteract.Invoke(PlacementCategory.HomeView, RewardVideoFunnel.AdRequest, ""),
                "adVideo: ad_id=HomeView context=HUD funnel=AdRequest is_available=False reward_id=na"),
            (() => Events.DownloadAllAssets.Invoke(DownloadAssetsState.Finished, 12, 4), "downloadAssets: state=Finished duration=4 mbPerSecond=3"),
            (() => Events.DownloadAllAssets.Invoke(DownloadAssetsState.Cancelled, 12, 0), "downloadAssets: state=Cancelled duration=0 mbPerSecond=0"),
            (() => Events.CdnAssetDownloadStarted.Invoke("a.png"), ""),
            (() => Events.CdnAssetDownloadFinished.Invoke("a.png"), "cdnAssetDownloaded: fileName=a.png duration=0"),
            (() => Events.CdnAssetDownloadFinished.Invoke("a.png"), ""),
        ];

        // The actions run here, in the order of the list. The pet, shop view and claim cases
        // expect the Roster of the first case without passing it, so moving them changes their
        // reports. The second CdnAssetDownloadFinished expects nothing, because the first has used
        // up the one start. The speed is 12 / 4 = 3, and a duration of 0 gives 0 instead of a
        // division by zero.
        Assert.All(cases, each => Assert.Equal(each.Report, Reports.Of(each.Raise)));

        // A list that went back to its pool twice would next be two lists at once.
        MessageAnalytics.SendViewEvent(NotifType.news, ["1"]);
        MessageAnalytics.SendClaimEvent(["1"], isClaimAll: false);
        Assert.NotSame(ListPool.Get<string>(), ListPool.Get<string>());
    }

    [Fact]
    public void Ignored_events_and_children_are_not_reported_and_a_failing_report_stops_nobody()
    {
        var options = OrvaneConfig.LoadedConfig!;
        options.AnalyticsConfig!.IgnoredEvents = ["Hud"];
        // The list names the event as it is reported, Hud, and not the member that raises it.
        // Events of other names still come through.
        Assert.Equal("", Reports.Of(() => Events.HudClick.Invoke("a")));
        Assert.NotEqual("", Reports.Of(() => Events.BasicTutorialStep.Invoke("a")));

        ApplicationFacade.GetService<Coppa>()!.CurrentState = LegislationState.Underage;
        GameSettings.Settings.MusicEnabled = false;
        Assert.Equal("", Reports.Of(() => Events.BasicTutorialStep.Invoke("a")));
        // Music is off by now, but nothing may be written for an underage player, so the property
        // keeps the true it had before.
        Events.SettingsChanged.Invoke();
        Assert.True((bool)Reports.UserProperty("is_music_enabled")!);

        // With this option an underage player is reported after all, and the same event now writes
        // the false.
        options.CoppaConfig!.AmplitudeTracking = true;
        Events.SettingsChanged.Invoke();
        Assert.False((bool)Reports.UserProperty("is_music_enabled")!);

        // The null makes a handler fail. Invoke must return all the same, and the failure turns up
        // as one error of the game.
        Events.BattleOnAbilityLaunched.Invoke(null!);
        Assert.Single(_served.Game.TakeErrors());
    }

    [Fact]
    public void A_continued_battle_ends_twice_and_a_test_battle_never()
    {
        var battle = ApplicationFacade.GetModel<BattleModel>();
        battle.SetupBattle(new BattleModel.BattleSetupInfo { Type = BattleType.Alpha });
        battle.SetRawBattleData(new BattleData { Id = "R1C1N1" });
        // The request comes ahead of the waves and turns, so that there is a battle for them to
        // count towards.
        ApplicationFacade.GetEventBus<BattleEventBus>().BattleRequest.Invoke();
        Events.WaveCompleted.Invoke();
        Events.WaveCompleted.Invoke();
        Events.PlayerTurn.Invoke();

        // Alpha is reported as Exploration. The two WaveCompleted calls come out as one completed
        // wave here, and the one PlayerTurn as one turn.
        Assert.StartsWith(
            "battleEnd: battle_id=R1C1N1 battle_type=Exploration battle_outcome=Continue nb_waves_completed=1 player_nb_turns=1", Reports.Of(Events.BattleContinueUsed.Invoke));
        // The counts begin anew after the continue, so the win reports one wave and no turn,
        // although a turn was played before.
        Events.WaveCompleted.Invoke();
        Assert.Matches("battle_outcome=Win nb_waves_completed=1 player_nb_turns=0 .* continue_attempt=true .* region=forest$", Reports.Of(Events.BattleWon.Invoke));

        battle.SetupInfo.Type = BattleType.PvP;
        // The bot_id of the report is that of this entry in the battle history.
        ApplicationFacade.GetModel<PlayerModel>().ArenaData.Remote = new() { BattleHistory = [new() { BattleTypeIndex = (int)ArenaBattleType.Offensive, BotId = "bot" }] };
        // A dot doesn't match a line break, so the pattern from ^ to $ also demands that the loss
        // brings about a single event. Raising it again must add none.
        Assert.Matches("^battleArenaEnd: battle_id=arn_1_0 .* opponent_account_id=NA .* bot_id=bot current_streak=0$", Reports.Of(Events.BattleLost.Invoke));
        Assert.Equal("", Reports.Of(Events.BattleLost.Invoke));

        battle.SetupInfo.Type = BattleType.Test;
        Assert.Equal("", Reports.Of(Events.BattleFled.Invoke));
    }
}
