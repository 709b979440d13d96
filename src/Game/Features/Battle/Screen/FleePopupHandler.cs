using Kelvar.Engine;

namespace Kelvar;

/// <summary>Asks whether the player really wants to flee, and shows the loot that he would leave behind.</summary>
public sealed class FleePopupHandler : QuestionPopupHandler<GenericPopupView>
{
    /// <summary>The text that tells what it costs.</summary>
    public string PriceKey { get; set; } = "battle_menu_flee_prompt_content";

    public bool ShowLootBag { get; set; }

    public override void OnShow()
    {
        PopupView.Title.Show("battle_menu_flee_prompt_title", null);
        PopupView.Illustration.ShowWithImage(Sprites.Get("icons/leave"), null);
        PopupView.Message.ShowWithLocalization(PriceKey);
        if (ShowLootBag)
        {
            PopupView.LootBag.ResetState();
            PopupView.LootBag.GameObject.Active = !PopupView.LootBag.IsEmpty;
            PopupView.Illustration.GameObject.Active = PopupView.LootBag.IsEmpty;
        }

        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, "battle_menu_flee_prompt_flee", null, Swatches.Buttons.GetNo()));
        PopupView.Close.Show();
        RebuildLayout();
    }
}
