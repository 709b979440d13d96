using Kelvar.Engine;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Asks whether the chosen picture is the right one. Backing out changes nothing.</summary>
public sealed class ChangeGamerIconConfirmationPopupHandler : QuestionPopupHandler<ChangeGamerIconConfirmationPopupView>
{
    public Sprite? Icon { get; set; }

    public override void OnShow() => PopupView.Show(Icon, OnConfirm);
}

/// <summary>One picture, large, and the button that takes it.</summary>
public sealed partial class ChangeGamerIconConfirmationPopupView : SocialPopupViewBase
{
    private const string SubmitLocalizationKey = "General_Submit";

    [Authored] private ImageComponentBlock _icon;
    [Authored] private ConfirmationButtonBlock _confirmationButton;

    public void Show(Sprite? icon, Action onConfirm)
    {
        _icon.ShowWithImage(icon, null);
        _confirmationButton.ShowButton(new(onConfirm, SubmitLocalizationKey));
    }

    protected override ComponentBlockBase[] GetBlocks() => [_icon, _confirmationButton];
}
