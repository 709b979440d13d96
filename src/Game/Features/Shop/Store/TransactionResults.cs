using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Takes what the server says of a purchase in the store.</summary>
public static class TransactionResults
{
    public static void Success(TransactionEvent transaction)
    {
        // A purchase that was broken off is settled during the login. The player's state that follows has it.
        if (ApplicationFacade.GetModel<PlayerModel>().ShopState == null)
        {
            return;
        }

        IdfaManager.TriggerAdjustEvents(transaction.SkanFlagsOld, transaction.SkanFlagsNew);
        if (transaction.Drafts is { } drafts)
        {
            ApplicationFacade.GetModel<DraftsModel>().DraftsStateData = drafts;
        }

        var delivery = new Delivery(transaction.ShopState, transaction.UpdatedResources, transaction.TrustState, transaction.Rewards);
        var store = ApplicationFacade.GetModel<IapModel>();
        if (!store.IsAwaited)
        {
            // An older purchase is settled while the player does something else.
            delivery.TakeLate();

            // It may have been an early access, of which only the quests themselves tell.
            ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.TieredQuests);
            return;
        }

        var (onSuccess, onSeen, isShown) = (store.TransactionSuccessEvent, store.TransactionRewardSequenceEndEvent, !store.SkipRewardSequenceForNextTransaction);
        store.ForgetTransaction();
        delivery.Take(onSeen, isShown);
        onSuccess?.Invoke();
    }

    /// <summary>The server has refused it, and it has cost nothing.</summary>
    public static void Error(TransactionEventError transaction)
    {
        if (ApplicationFacade.GetModel<PlayerModel>().ShopState == null)
        {
            // The player hears of one that was broken off as soon as he is back.
            ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.ConnectOnce(TellRefusal);
            return;
        }

        ApplicationFacade.GetModel<IapModel>().ForgetTransaction();
        TellRefusal();
    }

    private static void TellRefusal() => ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.IapProductUnavailable);
}
