using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Says what is missing, and offers a way to get it. Exactly one of the two callbacks runs.</summary>
public sealed class UpsellPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private bool _confirmed;

    public UpsellPopupHandler() => RebuildLayoutOnShow = true;

    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public string? ButtonLocalizationKey { get; set; }

    public string? ButtonText { get; set; }

    /// <summary>What the player lacks.</summary>
    public IReadOnlyDictionary<ResourceType, int> ResourceList { get; set; } = new Dictionary<ResourceType, int>();

    /// <summary>Runs when the popup is gone.</summary>
    public Action? ButtonCallback { get; set; }

    public Action? CloseCallback { get; set; }

    public bool ShowConfirmButton { get; set; } = true;

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        _confirmed = false;
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        if (ResourceList.Count > 0)
        {
            PopupView.ResourceList.Show(ResourceList);
        }

        PopupView.InfoBox.InfoText.Show(MessageLocalizationKey, MessageText);
        PopupView.InfoBox.Show();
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
}
