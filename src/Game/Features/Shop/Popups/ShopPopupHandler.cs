using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Lists all that an offer gives, and sells it.</summary>
public sealed class ShopPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private bool _confirmed;

    public string? TitleText { get; set; }

    public string SubtitleText { get; set; } = "";

    public string? ButtonText { get; set; }

    public IReadOnlyList<string> RewardGuids { get; set; } = [];

    public Action? ButtonCallback { get; set; }

    /// <summary>Runs when it is left without buying.</summary>
    public Action? CloseCallback { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleText);
        PopupView.CardContainer.ShowRewards(RewardGuids);
        if (SubtitleText.Length > 0)
        {
            PopupView.Message.Show(SubtitleText);
        }

        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonText: ButtonText, ButtonColor: Swatches.Buttons.GetConfirmActive()));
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
