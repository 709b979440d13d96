using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Says what is missing, and offers a way to get it. Exactly one of the two callbacks runs.</summary>
public sealed partial class UpsellPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private bool _confirmed;

    public UpsellPopupHandler() => RebuildLayoutOnShow = true;

    /// <summary>What is missing.</summary>
    public enum PopupState
    {
        Resource = 0,
        EggCapacity = 1,
        RosterCapacity = 2,
        DragonCopy = 3,
        DragonScales = 4,
        ResourceStorage = 5,
        ShopCards = 6,
    }

    public PopupState State { get; set; }

    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public string? ButtonLocalizationKey { get; set; }

    public string? ButtonText { get; set; }

    /// <summary>What the player lacks.</summary>
    public IReadOnlyDictionary<ResourceType, int> ResourceList { get; set; } = new Dictionary<ResourceType, int>();

    /// <summary>The kind of dragon of which copies are missing.</summary>
    public string? DragonCopyId { get; set; }

    public int DragonCopyAmount { get; set; }

    public CapacityStruct Capacity { get; set; }

    /// <summary>A subscription would bring more room for dragons.</summary>
    public bool ShowVip { get; set; }

    /// <summary>Runs when the popup is gone.</summary>
    public Action? ButtonCallback { get; set; }

    public Action? CloseCallback { get; set; }

    public bool ShowConfirmButton { get; set; } = true;

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        _confirmed = false;
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        SetupForState();
        if (ShowConfirmButton)
        {
            PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonLocalizationKey, ButtonText, Swatches.Buttons.GetConfirmActive()));
            PopupView.ConfirmationButton.Interactable = true;
        }

        PopupView.Close.Show();
        base.OnShow();
    }

    public override void OnClose()
    {
        if (!_confirmed)
        {
            CloseCallback?.Invoke();
        }
    }

    public void OnConfirm()
    {
        _confirmed = true;
        Close();
        ButtonCallback?.Invoke();
    }

    /// <summary>A storage before and after the offer is taken, and what doesn't fit without that.</summary>
    public readonly record struct CapacityStruct(ResourceType ResourceType, int AmountToBeLost, int CurrentAmount, int CurrentCapacity, int FutureCapacity);
}
