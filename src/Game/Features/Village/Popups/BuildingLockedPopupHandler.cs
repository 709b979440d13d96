using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Says when a building or feature opens.</summary>
public sealed class BuildingLockedPopupHandler : PopupHandlerBase<GenericPopupView>
{
    /// <summary>As the player reads it.</summary>
    public string Title { get; set; } = "";

    public string Message { get; set; } = "";

    public int Level { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show(Title);
        PopupView.Message.Show(Message);
        PopupView.UnlockLevel.Show(Level);
        PopupView.Close.Show();
        base.OnShow();
    }
}
