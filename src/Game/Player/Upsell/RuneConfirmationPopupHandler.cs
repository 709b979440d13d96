/*
 * Shows what is bought, the balance and a checkbox, and lets the player confirm or close. OnShow
 * fills the view from the Question, and the base class puts the price on the button and keeps it
 * current. OnConfirm saves the checkbox's choice before the base class handles the answer.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks before many runes are spent. The player can say that no more questions are wanted.</summary>
public sealed class RuneConfirmationPopupHandler : RunePricePopupHandler
{
    public RuneConfirmationPopupHandler() => RebuildLayoutOnShow = true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_rune_confirmation_title");
        PopupView.Illustration.ShowWithImage(Sprites.Get(Question.Illustration ?? "shop/goods/runes_3"), null);
        var balance = Localization.Format("popup_rune_confirmation_description", ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.Rune));
        // The goods go in large type above the balance. When none are named, the balance stands
        // alone, without an empty line on top.
        PopupView.Message.Show(Question.Goods.Length > 0 ? $"<size=54>{Question.Goods}</size>\n{balance}" : balance);
        var checkbox = PopupView.InfoBox.DoNotShowAgain;
        // Cleared at each showing, so that an earlier tick isn't taken for this answer.
        checkbox.Toggle.IsOn = false;
        checkbox.Text.SetLocalizedText("popup_rune_confirmation_donot");
        checkbox.Show();
        PopupView.InfoBox.Show();
        ShowPayButton("popup_rune_confirmation_button");
        PopupView.Close.Show();
        base.OnShow();
    }

    public override void OnConfirm()
    {
        // The tick is read only on confirming, so ticking the box alone changes no setting.
        if (!IsDismissed && PopupView.InfoBox.DoNotShowAgain.Toggle.IsOn)
        {
            GameSettings.Settings.RuneConfirmationEnabled = false;
            GameSettings.Save();
        }

        base.OnConfirm();
    }
}
