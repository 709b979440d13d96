/*
 * Four notices about the membership that share one view: the welcome, a new tower level, the
 * explanation and the locked tower. The view holds the blocks for them all, so each OnShow fills
 * in and switches on just what its notice needs, and then calls the base. Values that a caller
 * sets on a handler must be there before OnShow reads them.
 */
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Welcomes a new member.</summary>
public sealed class VipSubscribedPopupHandler : QuestionPopupHandler<VipGenericPopupView>
{
    /// <summary>
    /// Stands on the crest; to be set before OnShow.
    /// </summary>
    public int VipLevel { get; set; }

    /// <summary>The room for dragons that was gained.</summary>
    public int ExtraRosterSlots { get; set; }

    protected override Hindrance? Silence => null;

    public override void OnShow()
    {
        PopupView.ShowTitle(Localization.Get("global_vip_welcome"), VipLevel);
        PopupView.Celebration.Active = PopupView.UnlockBuilding.Active = true;
        // With 0 there is nothing to announce, and the block is not shown.
        if (ExtraRosterSlots > 0)
        {
            PopupView.ExtraRosterSpace.Show(ExtraRosterSlots);
        }

        PopupView.ShowConfirmButton(Localization.Get("global_ok"), OnConfirm);
        base.OnShow();
    }
}

/// <summary>Celebrates a new level of the tower.</summary>
public sealed class VipBuildingUpgradePopupHandler : PopupHandlerBase<VipGenericPopupView>
{
    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.ShowTitle(Localization.Get("global_level_up_unlock_vip_upgrade"), ApplicationFacade.GetModel<SubscriptionModel>().Data.SubscriptionLevel);
        PopupView.Celebration.Active = PopupView.UnlockBuilding.Active = true;
        PopupView.VipBuildingUpgrade.ShowVip();
        PopupView.ShowConfirmButton(Localization.Get("global_ok"), () => Close());
        base.OnShow();
    }
}

/// <summary>Explains the membership.</summary>
public sealed class VipInfoPopupHandler : PopupHandlerBase<VipGenericPopupView>
{
    /// <summary>
    /// The texts are numbered from 1 up to this, so raising it needs a further
    /// global_vip_info_button_content key.
    /// </summary>
    private const int Paragraphs = 5;

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.ShowTitle(Localization.Get("global_vip_info_button_title"));
        // The range gives 1 to 5, and the paragraphs are joined with an empty line between them.
        PopupView.Message.Show(string.Join("\n\n", Enumerable.Range(1, Paragraphs).Select(static number => Localization.Get($"global_vip_info_button_content{number}"))));
        PopupView.CloseButton.Active = true;
        base.OnShow();
    }
}

/// <summary>Says when the tower opens.</summary>
public sealed class VipBuildingLockedPopupHandler : PopupHandlerBase<VipGenericPopupView>
{
    /// <summary>Below 1 when no level opens it.</summary>
    public int Level { get; set; }

    public override bool CanBackOut => true;

    public static void Show()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<VipBuildingLockedPopupHandler>(out var popup);
        // Set only after ShowPopup has returned, so this counts on OnShow running later. A feature
        // that is not available gives 0, which OnShow takes as no opening level.
        popup.Level = ApplicationFacade.GetModel<PlayerModel>().IsFeatureAvailable(Feature.Subscription) ? PlayerModel.GetUnlockLevelForFeature(Feature.Subscription) : 0;
    }

    public override void OnShow()
    {
        PopupView.ShowTitle(Localization.Get("global_vip_locked_title"));
        // With Level 12 a second paragraph names that level; with 0 only the general text remains.
        PopupView.Message.Show(Localization.Get("global_vip_unlock_content") + (Level > 0 ? $"\n\n<sprite=10> {OpeningLevel.Tell("vip_opens_at", Level)}" : ""));
        PopupView.UnlockBuilding.Active = PopupView.CloseButton.Active = true;
        base.OnShow();
    }
}
