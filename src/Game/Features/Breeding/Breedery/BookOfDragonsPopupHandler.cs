using Kelvar.Navigation;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells from which parents a kind of the book can be bred. It stays open when its button is pressed.</summary>
public sealed class BookOfDragonsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string DragonId { get; set; } = "";

    public DragonBreeding? Breeding { get; set; }

    public string? ConfirmButtonLocalizationKey { get; set; }

    public Action? ConfirmCallback { get; set; }

    /// <summary>Whether it has a button.</summary>
    public bool IsVisible { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show(LocalizationUtils.GetDragonName(DragonId));
        Refresh();
        if (IsVisible)
        {
            PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ConfirmButtonLocalizationKey));
        }

        PopupView.Close.Show();
        RebuildLayout();
    }

    public void Refresh()
    {
        if (Breeding != null && !IsDismissed && PopupView.CurrentHandler == this)
        {
            PopupView.BreedingBlock.Show(Breeding);
        }
    }

    public void OnConfirm() => ConfirmCallback?.Invoke();
}
