namespace Kelvar;

/// <summary>Asks whether the player really wants to flee, and shows the loot that he would leave behind.</summary>
public sealed class FleePopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public bool ShowLootBag { get; set; }

    public override void OnShow()
    {
        PopupView.Title.Show("battle_menu_flee_prompt_title", null);
        PopupView.Message.ShowWithLocalization("battle_menu_flee_prompt_content");
        if (ShowLootBag)
        {
            PopupView.LootBag.ResetState();
            PopupView.LootBag.GameObject.Active = !PopupView.LootBag.IsEmpty;
        }

        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, "battle_menu_flee_prompt_flee", null, Swatches.Buttons.GetNo()));
        PopupView.Close.Show();
        RebuildLayout();
    }
}
