/*
 * Builds mail items from server data and carries out what a press on one does. A claim marks the
 * mail as consumed, opens the reward screen empty and starts a server task. OnMailConsumed then
 * takes the answer into the player's data, fills the screen or closes it, and brings the list up
 * to date. When a claim or an acknowledgement gets no answer, an error is shown and the list is
 * fetched again. The list and its count of changes live in MailboxModel, which calls the Create
 * methods and SortMail. Reminders are scheduled between OnMailCreated and OnMailDisposed.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Ombrel.Brimlo;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using Task = OmbrelNet.Utilities.Task;

namespace Kelvar;

/// <summary>The game's kinds of mail, and what each does when it is pressed.</summary>
public sealed class MailboxImplementation : IMailbox
{
    /// <summary>
    /// The key is the number a message carries as its type, so 81 builds a GiveReward mail.
    /// ResourceEvent and the higher numbers have no entry, because those mails come from other
    /// sources and the other Create methods build them.
    /// </summary>
    private static readonly Dictionary<MailboxItemType, Func<InGameMessage, MailboxItemModelBase>> PirroMailCreator = new()
    {
        [MailboxItemType.NoAction] = static message => new NoActionMailItemModel(message),
        [MailboxItemType.GoToUrl] = static message => new GoToUrlMailItemModel(message),
        [MailboxItemType.GiveRunes] = static message => new GiveRunesMailItemModel(message),
        [MailboxItemType.GiveReward] = static message => new GiveRewardMailItemModel(message),
        [MailboxItemType.GoToStore] = static message => new GoToStoreMailItemModel(message),
        [MailboxItemType.GoToSpecialOffer] = static message => new GoToSpecialOfferMailItemModel(message),
        [MailboxItemType.GiveResource] = static message => new GiveResourceMailItemModel(message),
        [MailboxItemType.GiveDragon] = static message => new GiveDragonMailItemModel(message),
        [MailboxItemType.GiveTrust] = static message => new GiveTrustMailItemModel(message),
    };

    private readonly BusConnections _connections = new();
    private readonly MailboxItemModelComparer _mailItemComparer = new();

    public Action<bool>? RemoveInvalidMails { get; set; }

    private static MailboxModel Model => SocialManager.Instance.GetModel<MailboxModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static RewardSequenceEventBus Sequence => ApplicationFacade.GetEventBus<RewardSequenceEventBus>();

    public void CreatePirroMail(List<MailboxItemModelBase> mails, InGameMessage message)
    {
        // A message without content, without a type or with a number that isn't in the table is
        // passed over, and the list stays as it is.
        if (message.Content?.Number("type") is { } type && PirroMailCreator.TryGetValue((MailboxItemType)type, out var create))
        {
            mails.Add(create(message));
        }
    }

    public void CreateResourceMail(List<MailboxItemModelBase> mails, ScheduledEvent scheduledEvent)
    {
        if (ScheduledMessages.Read<ResourceMailEvent>(scheduledEvent) is { } live)
        {
            mails.Add(new ResourceEventMailItemModel(live));
        }
    }

    public void CreatePendingResourceMail(List<MailboxItemModelBase> mails, string mailId, GameServerMap data) =>
        mails.Add(new PendingResourcesMailItemModel(mailId, new(data)));

    public void CreatePendingAcknowledgementMail(List<MailboxItemModelBase> mails, string mailId, GameServerMap data) =>
        mails.Add(new PendingAcknowledgementMailItemModel(mailId, new(data)));

    public void CreateFacebookMail(List<MailboxItemModelBase> mails) => mails.Add(new FacebookMailItemModel());

    public void CreateSupportMail(List<MailboxItemModelBase> mails) => mails.Add(new SupportMailItemModel());

    /// <summary>
    /// List.Sort doesn't keep the order of equal items. The comparer settles equal ranks by MailId,
    /// so mails of the same kind and date don't swap places from one sort to the next.
    /// </summary>
    public void SortMail(List<MailboxItemModelBase> mails) => mails.Sort(_mailItemComparer);

    /// <summary>
    /// The reminders are worked out from the list as it is when the event is raised, not when a
    /// mail arrives.
    /// </summary>
    public void OnMailCreated() => _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, SchedulePushNotifications);

    public void OnMailDisposed() => _connections.Dispose();

    public void TriggerMailboxItemAction(MailboxItemModelBase mail)
    {
        switch (mail)
        {
            // DeleteMessage sets this status before a task starts, so a second press can't send
            // the same claim again.
            case { Status: MessageStatus.Consumed }:
                return;
            // This case must stay ahead of the next one, which would send the expired mail to the
            // server. It returns, so no click is reported.
            case var _ when mail.CanBeClaimed() && !mail.IsValid():
                // Its time has run out before the player's eyes.
                TakeOutInvalidMails();
                return;
            case var _ when mail.CanBeClaimed():
                mail.DeleteMessage();
                // A letter is claimed by its PirroMailId and any other mail by its MailId. The
                // answer is handled with the mail itself, which the callback holds on to.
                Claim(new ConsumeMailWithResourceTask(
                    mail is PirroMailboxItemModelBase letter ? $"{letter.PirroMailId}" : mail.MailId, answer => OnMailConsumed([mail], answer), OnMailFoundConsumed));
                break;
            case GoToUrlMailItemModel link:
                UrlUtils.OpenURL(link.UrlRedirect);
                break;
            case GoToSpecialOfferMailItemModel:
                ShopGachaView.Open();
                break;
            case GoToStoreMailItemModel:
                ShopView.OpenRuneShop(scrollToRunesSection: false);
                break;
            case PendingAcknowledgementMailItemModel:
                mail.DeleteMessage();
                // The popup closes without waiting for the answer. OnMailAcknowledged shows an
                // error later if none comes.
                Send(new ConsumeMailAcknowledgement(mail.MailId, OnMailAcknowledged));
                Navigation.BackOutPopup();
                break;
            case SupportMailItemModel:
                mail.DeleteMessage();
                ApplicationFacade.GetEventBus<ApplicationEventBus>().OpenSupport.Invoke();
                break;
            case FacebookMailItemModel:
                ApplicationFacade.GetEventBus<LoginEventBus>().AddCredential.Invoke(SocialManager.Services.GetFacebookService());
                break;
        }

        MessageAnalytics.SendClickEvent(NotifType.quillet_mail, mail.MailId);
    }

    public void ConsumeAllMail()
    {
        // Only mails that are already marked as consumed are picked, so the caller must mark them
        // first, while they are still in the list. FindAll makes a new list, so later changes to
        // Mails don't alter what OnMailConsumed is given.
        var claimed = Model.Mails.FindAll(static mail => mail.Status == MessageStatus.Consumed);
        var ids = claimed.ConvertAll(static mail => mail.MailId);
        MessageAnalytics.SendClaimEvent(ids, isClaimAll: true);
        Claim(new ConsumeAllMailWithResourceTask(ids, answer => OnMailConsumed(claimed, answer), OnMailFoundConsumed));
    }

    /// <summary>All other mails have commands of their own, or aren't the server's.</summary>
    public void ConsumeMail(MailboxItemModelBase mail)
    {
        // Mails that give resources are claimed through Claim, which handles the reward screen.
        // This task gets no callback, so nothing here waits for its end.
        if (mail is PirroMailboxItemModelBase letter && !mail.MailGivesResources())
        {
            Send(new ConsumeMailTask(letter.PirroMailId));
            MessageAnalytics.SendClaimEvent([mail.MailId], isClaimAll: false);
        }
    }

    private static void Claim(Task task)
    {
        // The null payload opens the screen before there is anything to show. Each way a claim can
        // end must therefore play a real payload or call LeaveRewards, or the player stays on an
        // empty screen.
        Sequence.Play.Invoke(null, RewardSequenceStep.ShowView);
        Send(task);
    }

    private static void Send(Task task)
    {
        // Raised before the task starts, so a count noted earlier differs while the request is
        // still under way. A claim that is answered raises it again in TakeOut.
        Model.Changes++;
        SocialManager.Instance.StartTask(task);
    }

    /// <summary>A day before a gift is lost.</summary>
    private static void SchedulePushNotifications()
    {
        // Never is long.MaxValue, and a reminder counted from it would be too far off for a
        // TimeSpan to hold.
        foreach (var mail in Model.Mails.Where(static mail => mail.MailGivesResources() && mail.ExpirationTime != MailboxItemModelBase.Never))
        {
            // A gift that expires in 30 hours gives 6 hours, or 21,600,000 ms. One that expires in
            // 23 hours gives a negative number and gets no reminder, and neither does one with
            // less than a second to go.
            if (mail.ExpirationTime - SocialUtil.Now - TimeSpan.MillisecondsPerDay is var dueIn and >= TimeSpan.MillisecondsPerSecond)
            {
                Reminders.Add("global_notif_general_message_center_unclaimed", NotificationFlag.Progress, TimeSpan.FromMilliseconds(dueIn), TrackingFeature.QuilletMail)
                    .StaysTrue = TimeSpan.FromDays(1);
            }
        }
    }

    private static void ShowMailError(ErrorType errorType) => ScreenGate.Insist(() => ApplicationFacade.GetResource<ErrorPopupPool>().Show(errorType));

    private static void GiveUpClaim(ErrorType errorType)
    {
        LeaveRewards();
        ShowMailError(errorType);
    }

    /// <summary>What a late purchase has brought may be shown there by now. Then the screen goes after that, or has gone already.</summary>
    private static void LeaveRewards()
    {
        // This has to be a routine, because a view that is still loading can't be removed yet.
        // Removing it at once would find nothing, and the screen would open afterwards with nobody
        // to close it.
        RuntimeHook.StartRoutine(LeaveOnceThere());

        static IEnumerator LeaveOnceThere()
        {
            // A quick answer comes while the screen is still on its way.
            while (Navigation.Model.NavigationQueue.Count > 0)
            {
                yield return null;
            }

            if (Navigation.Model.IsViewLoaded<RewardSequenceView>() && !ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay)
            {
                Navigation.RemoveView<RewardSequenceView>();
            }
        }
    }

    /// <summary>The player has it all, and is shown what it was.</summary>
    private static void OnMailFoundConsumed()
    {
        LeaveRewards();
        AskAgain();
    }

    /// <summary>A new level that opens something is celebrated in the village.</summary>
    private static void OnRewardsShown(int previousLevel)
    {
        // The level is read again once the rewards have been shown. Going from 7 to 8 passes the
        // first test, while an unchanged level ends here without looking up any unlocks.
        var level = Player.GetCurrentLevel();
        if (level > previousLevel
            && (level == PlayerModel.GetUnlockLevelForFeature(Feature.Guild) || PlayerLevelUpPopupHandler.GetLevelUpPayload(level, previousLevel).UnlockedBuildings.Count > 0))
        {
            ScreenGate.Offer(static () => Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true));
        }
    }

    /// <summary>The list shows a chest, but not what is in it.</summary>
    private static bool IsSurprise(MailboxItemModelBase mail) => FindReward(mail) is { } reward && RewardsDatabase.Get().GetOutcomes(reward).Count > 1;

    /// <summary>
    /// Only these two kinds of mail name a reward. The others give null, which IsSurprise takes as
    /// no surprise and OnMailConsumed as no chest.
    /// </summary>
    private static Entity? FindReward(MailboxItemModelBase mail) =>
        ((mail as GiveRewardMailItemModel)?.RewardNameId ?? (mail as ResourceEventMailItemModel)?.RewardNameId) is { } name
            ? RewardsDatabase.Get().GetEntityByName(name)
            : null;

    private void OnMailConsumed(List<MailboxItemModelBase> claimed, ConsumedMailResponse? answer)
    {
        if (answer == null)
        {
            GiveUpClaim(ErrorType.Mail);
            AskAgain();
            return;
        }

        // Both must be read before the next lines overwrite them. Read later, they would equal the
        // new values, and neither the gain in trust nor a new level could be told.
        var (previousTrust, previousLevel) = (Player.CaptureTrust(), Player.GetCurrentLevel());
        Player.SetResources(answer.UpdatedResources);
        Player.SetTrusts(answer.Trust);
        var newDragonIds = Player.UpdateDragons(answer.Rewards.PlayerDragonsGiven, updateCache: true);
        // Raised after all three updates, so that listeners find resources, trust and dragons in
        // step, and also when the answer holds no rewards.
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        if (answer.Rewards.HasRewards)
        {
            // Connected before Play, so that the end of the sequence can't be missed.
            Sequence.SequenceDone.ConnectOnce(() => OnRewardsShown(previousLevel));

            // Each letter tells what is in it, but not what all of them come to.
            var hasSurprise = claimed.Exists(IsSurprise);
            // One letter with a fixed reward counts as listed. Two letters, or a chest with
            // several outcomes, don't. A chest is looked up only when a single mail was claimed,
            // since several could name different ones.
            var gain = new RewardSequencePayload(answer.Rewards, newDragonIds, previousTrust)
            {
                ComesTogether = true,
                WasListed = claimed.Count == 1 && !hasSurprise,
                ComesFromChest = hasSurprise,
                ChestId = claimed is [var only] ? RewardUtil.GetSingleChestReward(FindReward(only)?.Guid)?.AdditionalData : null,
            };
            Sequence.Play.Invoke(gain, RewardSequenceStep.ShowView | RewardSequenceStep.Execute);
        }
        else if (answer.MessageCenterData.PendingResourceMailData.Count > 0)
        {
            GiveUpClaim(ErrorType.MailNoRewards);
        }
        else
        {
            // Its time has run out on the way, or the player has claimed it on another device.
            LeaveRewards();
        }

        // The claimed mails go first, then the pending ones are built anew from the answer. One
        // that the server still holds thus comes back; in the other order TakeOut would remove it
        // again by its id.
        Model.TakeOut(claimed.ConvertAll(static mail => mail.MailId));
        Model.UpdatePendingResourceMail(answer.MessageCenterData.PendingResourceMailData);
        TakeStatuses(answer.MessageCenterData);
    }

    private void OnMailAcknowledged(ConsumeMailAcknowledgedResponse? answer)
    {
        if (answer == null)
        {
            ShowMailError(ErrorType.Mail);
            AskAgain();
            return;
        }

        Model.UpdatePendingAcknowledgementMail(answer.MessageCenterData.PendingAcknowledgementMailData);
        TakeStatuses(answer.MessageCenterData);
    }

    /// <summary>The mail is out of the list already, and comes back if the server still has it.</summary>
    private static void AskAgain() => SocialManager.Instance.GetManager<MessageCenterManager>().GetMessageCenter();

    private void TakeStatuses(MessageCenterData data)
    {
        Model.UpdateMailStatus(data.MessageStatusData);
        TakeOutInvalidMails();
    }

    private void TakeOutInvalidMails()
    {
        // With no handler set, only the view is told to refresh.
        RemoveInvalidMails?.Invoke(true);
        SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().RefreshMessageCenter.Invoke(true);
    }
}
