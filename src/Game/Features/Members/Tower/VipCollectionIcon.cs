/*
 * Decides what the icon over the tower shows and what a tap on it does. Readiness is worked out
 * from SubscriptionModel each time, so UpdateVisuals has to be called again when time has passed.
 * HandleTap only sends events, and WorldMapVipNode calls OnRunesCollected once the server's answer
 * has come back.
 */
using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The rune over the tower. A member collects it; to anybody else it is an invitation, now and then.</summary>
public sealed class VipCollectionIcon(WorldMapIcon icon) : IWorldMapIcon
{
    private static SubscriptionModel Model => ApplicationFacade.GetModel<SubscriptionModel>();

    /// <summary>
    /// A member waits for the next collection, anybody else until the configured hours since his
    /// last tap are over.
    /// </summary>
    private static bool IsReady => Model.IsSubscribed() ? Model.IsVipReadyToCollect() : Model.IsCollectorPromptDue();

    public void OnActivated() => icon.IconImage.Art = AssetDatabase.ResourceIcons.GetIcon(ResourceType.Rune)?.Icon;

    public void UpdateVisuals()
    {
        icon.SetInvites(!Model.IsSubscribed());
        icon.SetState(IsReady ? ResourceState.HalfFull : ResourceState.Empty);
    }

    /// <summary>
    /// False means that the tap wasn't used, and WorldMapVipNode.Tap then opens something else.
    /// </summary>
    public bool HandleTap()
    {
        if (!IsReady)
        {
            return false;
        }

        var events = ApplicationFacade.GetEventBus<SubscriptionEventBus>();
        if (Model.IsSubscribed())
        {
            events.CollectDailyRunes.Invoke();
        }
        else
        {
            events.RunesCollectorNonVipTapped.Invoke();
            events.ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.RuneCollector, null);
        }

        return true;
    }

    public void OnRunesCollected(int amountCollected)
    {
        icon.CollectAmountText.Text = Numbers.Write($"+{amountCollected}");
        icon.Animator.SetTrigger("collect");
        icon.SetState(ResourceState.Empty);
        ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadTopBar>()?.FlyIn(ResourceType.Rune, icon.Transform.Position);
    }
}
