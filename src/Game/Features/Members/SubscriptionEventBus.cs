/*
 * Links the views of the membership with SubscriptionController, which carries out their requests
 * and reports back through SubscriptionUpdated and DailyRunesCollected.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>The VIP subscription.</summary>
public sealed class SubscriptionEventBus : EventBus
{
    /// <summary>
    /// Raised once the new data is in PlayerModel, so a listener can read SubscriptionModel right
    /// away.
    /// </summary>
    public readonly BusEvent SubscriptionUpdated = new();

    /// <summary>Payload: visibilityUpdate.</summary>
    public readonly BusEvent<bool> VipVisibilityUpdate = new();

    public readonly BusEvent CollectDailyRunes = new();

    /// <summary>Payload: amount, hasLevelUp.</summary>
    public readonly BusEvent<int, bool> DailyRunesCollected = new();

    public readonly BusEvent RunesCollectorNonVipTapped = new();
    public readonly BusEvent UpdateVipView = new();
    /// <summary>Payload: entryPoint, callback.</summary>
    public readonly BusEvent<SubscriptionPurchaseEntryPoint, Action?> ShowSubscriptionPopup = new();

    public readonly BusEvent ShowFreeTrial = new();
}
