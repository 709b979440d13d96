using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Asks whether the player really wants to flee, and shows the loot that he would leave behind.</summary>
public sealed class FleePopupHandler : PopupHandlerBase<GenericPopupView>
{
    private bool _isConfirmed;

    public bool ShowLootBag { get; set; }

    public Action? ButtonCallback { get; set; }

    /// <summary>When the player stays.</summary>
    public Action? CloseCallback { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show("battle_menu_flee_prompt_title", null);
        PopupView.Message.ShowWithLocalization("battle_menu_flee_prompt_content");
        if (ShowLootBag)
        {
            PopupView.LootBag.ResetState();
            PopupView.LootBag.Show();
        }

        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, "global_accept_btn", null, null));
        PopupView.Close.Show();
        RebuildLayout();
    }

    public override void OnClose()
    {
        if (!_isConfirmed)
        {
            CloseCallback?.Invoke();
        }
    }

    private void OnConfirm()
    {
        _isConfirmed = true;
        Close();
        ButtonCallback?.Invoke();
    }
}
