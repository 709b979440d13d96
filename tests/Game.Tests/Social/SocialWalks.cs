/*
 * Leads a Tourist through the mailbox, the announced offers, the profiles and the choice of a
 * name, and calls Stop at each view of interest. A Walk attribute gives the kind of player and
 * then the names of the stops, and each of these has its Stop in the method below, so both must
 * change together. Each walk begins with the player at home and closes or leaves one view before
 * it opens the next. The extension methods at the end are steps that the walks share, some of them
 * with the profile tests.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.LocalServices.Features;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.People;

internal static class SocialWalks
{
    /// <summary>
    /// The names need not be in the order of the walk: social-letter is reached before arena-news.
    /// </summary>
    [Walk("veteran", "arena-mail", "arena-news", "social-news", "social-letter", "social-gifts", "social-gift", "social-no-mail")]
    public static void ReadMail(Tourist tourist)
    {
        tourist.OpenMailbox();
        tourist.Stop("arena-mail");
        // Single wants exactly one letter of this type and throws on none or two, so the veteran's
        // mailbox has to keep to that.
        var letter = tourist.FindAll<MailboxItemPanel>().Single(row => row.Mail!.Type == MailboxItemType.NoAction);
        tourist.ScrollTo(letter);
        tourist.Tap(letter);
        tourist.WaitForPopup<MessagePopupHandler>();
        tourist.Stop("social-letter");
        tourist.Tap("center/button");

        tourist.Tap("news");
        tourist.Until(() => tourist.FindAll("banner").Count > 0);
        tourist.Stop("arena-news");
        tourist.Tap(tourist.FindAll<NewsItemPanel>()[0]);
        tourist.WaitForPopup<MessagePopupHandler>();
        tourist.Stop("social-news");
        tourist.Back();

        tourist.Tap("mail");
        tourist.Tap("claimAll");
        tourist.SeeRewards();
        // The four letters go out in one change, so the game has to fetch the mailbox just once to
        // have them all.
        tourist.ChangeMail(mail => Array.ForEach(["almanac", "a stray", "a chest from the guildhall", "a shy visitor"], letter => mail.Send(letter)));
        tourist.Until(() => tourist.FindAll("image").Count > 0);
        tourist.Stop("social-gifts");
        // Opened by the event instead of a tap on the row, with the mail of the one row that gives
        // a dragon.
        SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().ShowMailPopup.Invoke(tourist.FindAll<MailboxItemPanel>().Single(row => row.Mail!.Type == MailboxItemType.GiveDragon).Mail!);
        tourist.WaitForPopup<MessagePopupHandler>();
        tourist.Stop("social-gift");
        tourist.Back();

        tourist.World.ChangePlayer(1, player => player.State.Mail.Mails.Clear());
        // Changes nothing itself. It is called for what ChangeMail does afterwards: fetch the
        // mailbox and wait until the game has it, here with the mails already cleared.
        tourist.ChangeMail(_ => { });
        tourist.Until(() => tourist.FindAll<MailboxItemPanel>().Count == 0);
        tourist.Stop("social-no-mail");
    }

    [Walk("veteran", "social-interstitial", "social-offer", "social-soft-prompt", "social-bundle", "social-chest")]
    public static void ComeBack(Tourist tourist)
    {
        // The absences add up to 9, 14 and then 19 days after the start. What is announced depends
        // on the day, so a change to one of them moves all later returns.
        tourist.ComeHomeAfter(days: 9);
        tourist.Stop("social-interstitial");
        tourist.ClosePopups();

        tourist.ComeHomeAfter(days: 5);
        var interstitials = SocialManager.Instance.GetModel<InterstitialModel>();
        // Holds the stop to its name: if another kind of notice were due on this day, the walk
        // would end here and not show the wrong one as an offer.
        Assert.Equal(InterstitialEventType.SpecialOffer, interstitials.View!.CurrentItem!.InterstitialEvent.Type);
        tourist.Stop("social-offer");
        tourist.ClosePopups();

        ApplicationFacade.GetEventBus<NotificationEventBus>().ForceDisplaySoftPrompt.Invoke();
        tourist.WaitForPopup<NotificationSoftPromptPopupHandler>();
        tourist.Stop("social-soft-prompt");
        tourist.ClosePopups();

        // On a Thursday on which two offers are announced at a time.
        tourist.ComeHomeAfter(days: 5, notices: 3);
        // The template picks the item in the model, and its TrackingId then finds the thumbnail on
        // the screen, which knows only that. The chest has to stay last, as the action tapped
        // after the loop belongs to the item chosen last.
        foreach (var (stop, template) in new[] { ("social-bundle", "Bundle"), ("social-chest", "Chest") })
        {
            var item = SocialManager.Instance.GetModel<InterstitialModel>().AllInterstitialItems.Single(item => item.InterstitialEvent.TemplateId == template);
            tourist.Tap(tourist.FindAll<InterstitialThumbnailComponentBlock>().Single(thumbnail => thumbnail.InterstitialId == item.InterstitialEvent.TrackingId));
            tourist.Pass(1);
            tourist.Stop(stop);
        }

        // What is still due comes back after the rewards of a purchase.
        tourist.Tap("action");
        // Confirms through the handler itself, without a tap on a button.
        tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        tourist.SeeRewards();
        tourist.WaitForPopup<InterstitialPopupHandler>();
    }

    [Walk("veteran", "arena-profile", "social-pictures", "social-picture", "social-rename", "social-renamed", "social-neighbour", "social-report")]
    public static void LookAtProfiles(Tourist tourist)
    {
        tourist.Tap("ring");
        tourist.WaitFor<KelvarPlayerProfileView>();
        // The points read "0" until the guild's figures have come in, so the stop waits for
        // another text.
        tourist.Until(() => tourist.Shows("guildPoints", static points => points != "0"));
        tourist.Stop("arena-profile");
        tourist.Tap("ownPoints");
        tourist.Until(Tourist.Screen.IsToolTipDisplayed);
        // Put away through the event, or the tooltip would still lie over the screen at the
        // following stops.
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        tourist.Tap("changeIcon");
        tourist.WaitForPopup<ChangeGamerIconPopupHandler>();
        tourist.Stop("social-pictures");
        tourist.Tap(tourist.FindAll<SelectableGamerIcon>()[5]);
        tourist.WaitForPopup<ChangeGamerIconConfirmationPopupHandler>();
        tourist.Stop("social-picture");
        tourist.Tap("confirm/button");
        tourist.Settle();

        tourist.TypeName("Marigold");
        tourist.Stop("social-rename");
        tourist.Tap("confirm/button");
        // The rename may end in either of two popups, and the walk takes both. With no popup open
        // yet the pattern is false and the wait goes on.
        tourist.Until(() => Tourist.Screen.CurrentPopup?.CurrentHandler is ConfirmationPopupHandler or YesNoPopupHandler);
        tourist.Settle();
        tourist.Stop("social-renamed");
        tourist.ClosePopups();

        tourist.OpenProfile(tourist.World.Neighbours.All[3].Id);
        tourist.Stop("social-neighbour");
        tourist.Tap("report");
        tourist.WaitForPopup<ReportGamerIdPopupHandler>();
        tourist.Stop("social-report");
        tourist.Tap("reason/field");
        // The tap before this opens the list; its last button is then the last reason on offer.
        tourist.Tap(tourist.FindAll<Dropdown>()[0].GetComponentsInChildren<Button>()[^1]);
        tourist.Tap("confirm/button");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
    }

    [Walk("beginner", "social-first-name", "social-drawn-name", "social-beginner")]
    public static void FindAName(Tourist tourist)
    {
        tourist.Tap("ring");
        tourist.WaitFor<KelvarPlayerProfileView>();
        tourist.Stop("social-beginner");
        // Typed but not confirmed. The popup is closed afterwards, so the beginner still has no
        // name for the next part.
        tourist.TypeName("x");
        tourist.Stop("social-first-name");
        tourist.ClosePopups();

        // Brings up the view with drawn names by its event, so the walk needs no age law in the
        // world as the child's test does.
        SocialManager.Instance.GetEventBus<GamerIdViewEventBus>().ShowChangeCoppaView.Invoke(ChangeGamerIdContext.Gate);
        tourist.Until(() => tourist.FindAll("reroll").Count > 0);
        tourist.Settle();
        tourist.Stop("social-drawn-name");
    }

    /// <summary>Leaves for some days, and comes back to what is announced.</summary>
    public static void ComeHomeAfter(this Tourist tourist, int days, int notices = 1)
    {
        tourist.Restart(TimeSpan.FromDays(days), arrives: false);
        tourist.Game.Start();
        // Set when the online options are complete, because LoadedConfig has to exist by then. It
        // is the most that the queue may hold: one notice by default, three for the day with two
        // offers.
        TestGame.Application.InitOnlineOptionsComplete.Connect(() => OrvaneConfig.LoadedConfig!.SocialConfig!.InterstitialQueueMaximum = notices);
        tourist.WaitForPopup<InterstitialPopupHandler>();
        tourist.Pass(1);
    }

    /// <summary>
    /// Ends on the mail tab, whichever tab the view opens with.
    /// </summary>
    public static void OpenMailbox(this Tourist tourist)
    {
        tourist.Tap("post");
        tourist.WaitFor<MessageCenterView>();
        tourist.Tap("mail");
        tourist.Settle();
    }

    /// <summary>Changes the mailbox on the server, and waits until the game has it.</summary>
    public static void ChangeMail(this Tourist tourist, Action<Mailbox> change)
    {
        var hasArrived = false;
        tourist.World.ChangePlayer(1, player => change(player.Mail));
        // Connected before the request, or an answer could come while nobody listens. ConnectOnce
        // leaves no listener behind for the next call.
        SocialManager.Instance.GetEventBus<MessageCenterEventBus>().MessageCenterUpdated.ConnectOnce(() => hasArrived = true);
        SocialManager.Instance.GetManager<MessageCenterManager>().GetMessageCenter();
        tourist.Until(() => hasArrived);
        tourist.Settle();
    }

    public static void OpenProfile(this Tourist tourist, long accountId)
    {
        var player = PlayerInfo.GetPlayer(accountId);
        SocialManager.Instance.GetEventBus<PlayerProfileEventBus>().ShowPlayerPublicProfileView.Invoke(player, false);
        tourist.WaitForPopup<PlayerProfilePopupHandler>();
        // Waits for both parts of the profile, which arrive after the popup. For a player seen
        // before they are already there, so this may return with older data while new data is
        // still being fetched.
        tourist.Until(() => player is { GameInfo: not null, GamerInfo: not null });
        tourist.Settle();
    }

    /// <summary>From the own profile.</summary>
    public static void TypeName(this Tourist tourist, string name)
    {
        tourist.Tap("rename");
        tourist.Settle();
        // Some renames ask a question first and others go straight to the input. Settle gives the
        // question time to appear, and it is answered only if it did.
        if (tourist.FindAll("yes").Count > 0)
        {
            tourist.Tap("yes");
        }

        // The field is tapped before typing so that it takes the text. The name stays unconfirmed;
        // a caller who wants it kept taps confirm/button.
        tourist.Tap("input");
        tourist.Type(name);
        tourist.Settle();
    }
}
