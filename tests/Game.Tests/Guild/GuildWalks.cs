/*
 * Leads a simulated player through the guild screens of the client: the walks tap, type and wait,
 * then compare the client's GuildModel with the guilds in tourist.World. Each Walk attribute
 * lists, after the state to start from, the names that its Stop calls use, in the same order;
 * names given to Film aren't in it. Account 1 is the player. What a walk changes on the server
 * during a session is done inside World.AsAWhole, and the client is then given time until it
 * shows. The extension methods hold the sequences of steps that the walks build on.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.LocalServices.Features;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Guilding;

internal static class GuildWalks
{
    public static GuildModel Model => SocialManager.Instance.GetModel<GuildModel>();

    /// <summary>
    /// The steps build on one another: the member who is kicked is the one invited back, and the
    /// lead is handed on before the player quits, as GuildRuleTests shows the server refusing a
    /// leader who wants to leave.
    /// </summary>
    [Walk("veteran", "arena-guild_profile", "guild-member", "guild-invite", "guild-edit", "guild-countries", "arena-guild_picker", "guild-as-member", "guild-report")]
    public static void Lead(Tourist tourist)
    {
        tourist.OpenGuildHall();
        tourist.Until(() => tourist.Shows("members", Numbers.Write(1985)) && tourist.Shows("applicants", "#"));
        tourist.Stop("arena-guild_profile");
        tourist.Tap("applicants/accept");
        tourist.Film("guild-admitting", 0.3f, 6);
        tourist.Until(() => Model.GuildInfo is { MemberCount: 23 } && tourist.FindAll("applicants").Count == 0);

        var kicked = tourist.OpenOtherMember();
        tourist.Stop("guild-member");
        tourist.Tap("leading/kick");
        tourist.Agree();
        // The pattern demands that a guild is there. With ?. alone, a model without any guild
        // would pass as if the member had been removed.
        tourist.Until(() => Model.GuildInfo is { } guild && guild.GetMember(kicked.AccountId) == null && tourist.FindAll("leading/kick").Count == 0);
        Assert.Null(tourist.World.Guilds.Of(kicked.AccountId));
        tourist.ClosePopups();

        tourist.Tap("invite");
        tourist.WaitForPopup<InviteMemberPopupHandler>();
        tourist.Write("panel/name", kicked.GamerInfo!.Alias);
        tourist.Write("panel/tag", kicked.GamerInfo.Tag);
        tourist.Stop("guild-invite");
        tourist.Tap("confirm/button");
        tourist.Agree();
        // The invitation is answered in the server's time, so that is moved on before the client
        // is asked for the member.
        tourist.LetNeighboursAct(TimeSpan.FromMinutes(1));
        tourist.Until(() => Model.GuildInfo?.GetMember(kicked.AccountId) != null);

        tourist.Tap("edit");
        tourist.WaitFor<EditGuildView>();
        tourist.Stop("guild-edit");
        tourist.Tap("EditGuildView/country");
        tourist.Pass(0.2f);
        tourist.Stop("guild-countries", "EditGuildView");
        tourist.Tap(tourist.FindAll("list/item")[1].Transform);
        tourist.Tap("changeIcon");
        tourist.WaitForPopup<ChangeGuildIconPopupHandler>();
        tourist.Stop("arena-guild_picker");
        tourist.Tap(tourist.FindAll<SelectableGuildIcon>().Single(cell => cell.Data!.Index == 7));
        tourist.Tap("EditGuildView/confirm");
        tourist.WaitFor<GuildView>();
        // The name wasn't touched, so 3 attempts are left although the icon and the country were
        // changed in the same edit.
        Assert.True(tourist.World.Guilds.Of(1) is { IconId: 7, Country: not null, NamesLeft: 3 });

        var heir = tourist.OpenOtherMember();
        tourist.Tap("promote");
        tourist.Agree();
        tourist.Until(() => Model.GuildInfo is { IsGuildMaster: false } guild && guild.Master == heir);
        tourist.ClosePopups();
        tourist.Stop("guild-as-member");
        Assert.Equal([heir], tourist.FindAll("members/leader").Select(mark => mark.GetComponentInParent<GuildMemberEntryPanel>()!.Data.PlayerInfo));

        tourist.Tap("profile/report");
        tourist.WaitForPopup<ReportGuildPopupHandler>();
        foreach (var choice in (string[])["panel/target", "panel/reason"])
        {
            tourist.Tap(choice);
            tourist.Tap("list/item");

            // The next list lies where the item was, and a double click isn't meant for it.
            tourist.Pass(0.4f);
        }

        tourist.Stop("guild-report");
        tourist.Tap("confirm/button");
        tourist.Agree();
        // Looked up before he quits, since Of(1) finds no guild for him afterwards.
        Assert.Equal([1], tourist.World.Guilds.Of(1)!.Alias.Reporters);

        tourist.Tap("profile/quit");
        tourist.Agree();
        tourist.Until(() => tourist.FindAll("suggestions").Count > 0);
        // Leaving of his own accord brings no popup with news, unlike the removal at the end of
        // Browse.
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Walk("veteran", "guild-find", "guild-stranger", "guild-apply", "arena-guild_browser", "guild-not-found", "guild-removed")]
    public static void Browse(Tourist tourist)
    {
        tourist.BeginWithoutGuild();
        tourist.Tap("search");
        tourist.WaitForPopup<FindGuildPopupHandler>();
        tourist.Write("panel/input", "night kites");
        tourist.Stop("guild-find");
        tourist.Tap("confirm/button");
        tourist.Until(() => Tourist.Screen.CurrentPopup == null && tourist.Shows("profile", Numbers.Write(12960)) && tourist.Shows("members", "#"));
        tourist.Settle();
        tourist.Stop("guild-stranger");

        // Whatever has the player's own state read again leaves him where he is.
        SocialManager.Instance.GetManager<GuildManager>().RefreshCurrentGuild(null);
        tourist.Settle();
        tourist.Tap("profile/join");
        tourist.WaitForPopup<RequestJoinGuildPopupHandler>();
        tourist.Stop("guild-apply");
        tourist.Tap("yes");
        tourist.Agree();
        Assert.Empty(tourist.FindAll("profile/join"));
        tourist.Back();

        tourist.LetNeighboursAct(TimeSpan.FromMinutes(1));
        tourist.Until(() => tourist.Shows("invitations", Numbers.Write(8420)));
        tourist.Settle();
        Assert.DoesNotContain("Night Kites", tourist.Read("suggestions"));
        tourist.Stop("arena-guild_browser");
        Assert.Equal(1, ApplicationFacade.GetModel<NotificationModel>().GuildRedBadgeCount);

        // Night Kites is slow to answer: in GuildRuleTests a request still waits there after two
        // minutes. So the refusal is staged on the server by clearing the guild's requests. Single
        // also makes sure that exactly one request is out.
        tourist.World.AsAWhole(() => tourist.World.Guilds.TryOpen(Model.RequestedJoin.Single().Guild.Id)!.Requests.Clear());
        tourist.Tap("hallTab");
        tourist.Until(() => Model.RequestedJoin.Count == 0, "the request that was turned down to go");

        tourist.Write("browser/name", "Nobody Here");
        tourist.Tap("refresh");
        tourist.Until(() => tourist.FindAll("none").Count > 0);
        tourist.Stop("guild-not-found");

        tourist.FollowInvitation("Harbour Lights");
        tourist.Until(() => tourist.FindAll("profile/quit").Count > 0);
        Assert.Equal(("Harbour Lights", 22, 0), (Model.GuildInfo!.Alias, Model.GuildInfo.MemberCount, Model.RequestedJoin.Count));

        tourist.Tap("profile/quit");
        var question = tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.World.AsAWhole(() => tourist.World.Guilds.Kick(1));
        // The question and the news of the removal have the same type of handler, so only the
        // comparison with the question tells them apart. Without it the wait would end at once, on
        // the question still open.
        tourist.Until(() => Tourist.Screen.CurrentPopup is { CurrentHandler: ConfirmationPopupHandler news } && news != question);
        tourist.Settle();
        // The question has to be gone, not just covered by the news.
        Assert.Single(Tourist.Screen.PopupStack);
        tourist.Stop("guild-removed");
        tourist.ClosePopups();
        Assert.False(Model.IsGuilded);
    }

    [Walk("veteran", "guild-found", "guild-founded", "guild-moderated")]
    public static void Found(Tourist tourist)
    {
        tourist.BeginWithoutGuild();
        var runes = Tourist.Player.GetResourceAmount(ResourceType.Rune);
        tourist.Tap("create");
        tourist.WaitFor<EditGuildView>();
        tourist.Write("EditGuildView/description", "No idiots, please. ");
        // The leading space, the double space and the exclamation mark are there to be cleaned
        // away: the guild ends up as "Cloud Chasers".
        tourist.Write("EditGuildView/name", " Cloud  Chasers!");
        tourist.Tap("closed");
        tourist.Stop("guild-found");
        tourist.Tap("EditGuildView/confirm");
        tourist.Tap("ConfirmationButtonBlock/button");
        tourist.WaitForPopup<GuildCreationConfirmationPopupHandler>();
        tourist.Stop("guild-founded");
        tourist.Tap("confirm/button");
        // The name is pending until its verdict is in, so this wait has to come before the alias
        // is compared.
        tourist.Until(() => Model.GuildInfo?.GuildMasterInfo is { PendingAlias: null, AliasRemainingAttempts: 3 });
        Assert.Equal(("Cloud Chasers", runes - 100), (Model.GuildInfo!.Alias, Tourist.Player.GetResourceAmount(ResourceType.Rune)));

        tourist.LetNeighboursAct(TimeSpan.FromMinutes(1));
        tourist.Until(() => tourist.Shows("applicants", "#"));
        tourist.Settle();
        tourist.Stop("guild-moderated");
        Assert.NotEmpty(tourist.FindAll("attention"));
        // The applicant is turned away and not let in because the guild is deleted next, and
        // GuildRuleTests shows that being refused to a leader who has another member.
        tourist.Tap("applicants/reject");
        tourist.Until(() => tourist.FindAll("applicants").Count == 0);

        tourist.Tap("edit");
        tourist.Tap("delete");
        tourist.Agree();
        tourist.WaitFor<GuildView>();
        tourist.Until(() => tourist.FindAll("suggestions").Count > 0);
        Assert.Null(tourist.World.Guilds.Of(1));
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Walk("beginner", "guild-locked", "guild-repairs")]
    public static void StandAtTheGate(Tourist tourist)
    {
        tourist.OpenGuildHall();
        tourist.Stop("guild-locked");
        Tourist.Player.SetFeatureAvailability(new Dictionary<string, bool> { [nameof(Feature.Guild)] = false });
        tourist.Tap("hallTab");
        tourist.Stop("guild-repairs");

        tourist.Restart(meanwhile: player =>
        {
            // The amount is taken from the content's own curve and unlock level, so the walk still
            // reaches the gate's level when either of them changes.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.Content.Options.GetFeatureUnlockLevel(Feature.Guild));
            player.State.Tutorials.Add(new() { TutorialId = TutorialsModel.GuildsTutorialId });
        });
        tourist.OpenGuild();
        tourist.Film("guild-unlocking", 1.8f);
        tourist.Until(() => tourist.FindAll("suggestions").Count > 0);
    }

    /// <summary>Opens the guild screen on whichever tab it begins with.</summary>
    public static void OpenGuild(this Tourist tourist)
    {
        tourist.Tap("ZazAvadadBottomBar/guild");
        tourist.WaitFor<GuildView>();
    }

    public static void OpenGuildHall(this Tourist tourist)
    {
        tourist.OpenGuild();
        tourist.Tap("hallTab");
        tourist.Settle();
    }

    /// <summary>Moves the server's time alone, so that the session lasts.</summary>
    public static void LetNeighboursAct(this Tourist tourist, TimeSpan time)
    {
        var world = tourist.World;
        // MoveTime takes the whole offset and not a step, so the step is added to the present one:
        // a minute adds 60000.
        world.AsAWhole(() => world.MoveTime(world.TimeOffset + (long)time.TotalMilliseconds));
        // Comes after the move, so that what has fallen due by the new time is done before the
        // walk goes on.
        world.Due.CatchUp();
    }

    /// <summary>Takes the veteran out of his guild while he is away, and leads him to the browser.</summary>
    public static void BeginWithoutGuild(this Tourist tourist)
    {
        tourist.Restart(meanwhile: player =>
        {
            var guilds = player.World.Guilds;
            // The lead goes to a neighbour before the kick, because a guild's leader has to be one
            // of its members. First throws if no neighbour is in the guild.
            guilds.HandOver(guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour));
            guilds.Kick(1);
        });
        tourist.OpenGuild();
        // The removal is announced when the guild screen opens, and that popup has to be answered
        // before the suggestions are waited for.
        tourist.Agree();
        tourist.Until(() => tourist.FindAll("suggestions").Count > 0);
    }

    /// <summary>
    /// Taps the field first so that the letters go into it, then types them one by one. Nothing is
    /// cleared beforehand, so it is meant for an empty field.
    /// </summary>
    public static void Write(this Tourist tourist, string field, string text)
    {
        tourist.Tap(field);
        Array.ForEach(text.ToCharArray(), letter => tourist.Type($"{letter}"));
    }

    /// <summary>
    /// Presses the first button in the popup's first button block, so it only suits popups where
    /// that button is the one that agrees. It waits for the popup itself, so callers can use it
    /// straight after the tap that opens one.
    /// </summary>
    public static void Agree(this Tourist tourist)
    {
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Tap(((Component)Tourist.Screen.CurrentPopup!).GetComponentInChildren<ConfirmationButtonBlock>()!.GetComponentInChildren<Button>()!);
        tourist.Settle();
    }

    /// <summary>Lets an applicant in. Neighbours ask too, from a minute after the guild was founded.</summary>
    public static void Admit(this Tourist tourist, long accountId) =>
        tourist.TapIn<UnguildedPlayerEntryPanel>(row => row.Data.Request.PlayerInfo.AccountId == accountId, "accept");

    /// <summary>Follows an invitation. Neighbours invite whoever has had no guild for a minute.</summary>
    public static void FollowInvitation(this Tourist tourist, string guild) =>
        tourist.TapIn<GuildEntryPanel>(row => row.Data.Type == GuildEntryType.Invited && row.Data.Guild.Alias == guild, "join");

    /// <summary>Opens the profile of somebody who is in sight in the list.</summary>
    public static void OpenMember(this Tourist tourist, long accountId)
    {
        tourist.Until(() => tourist.FindAll<GuildMemberEntryPanel>().Exists(IsHis), $"player {accountId} in the guild");
        tourist.Tap(tourist.FindAll<GuildMemberEntryPanel>().Find(IsHis)!);
        tourist.WaitForPopup<PlayerProfilePopupHandler>();

        bool IsHis(GuildMemberEntryPanel row) => row.Data.PlayerInfo.AccountId == accountId;
    }

    /// <summary>
    /// Picks the highest score among the rows now in the list, leaving out the player himself; of
    /// equals, the first is taken. With nobody else there MaxBy gives null and the next step fails.
    /// The PlayerInfo is returned so that callers can still identify the member once the popup is
    /// closed or the row is gone.
    /// </summary>
    public static PlayerInfo OpenOtherMember(this Tourist tourist)
    {
        tourist.Pass(0.5f);
        var player = tourist.FindAll<GuildMemberEntryPanel>().Select(row => row.Data.PlayerInfo).Where(member => member.AccountId != 1).MaxBy(member => member.PlayerScore)!;
        tourist.OpenMember(player.AccountId);
        return player;
    }
}
